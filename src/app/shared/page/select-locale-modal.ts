import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { checkmarkOutline, closeSharp } from 'ionicons/icons';

import { LoadingService } from '@/core/feedback/loading-service';
import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Locale } from '@/core/records/common';
import { UserService } from '@/core/user/user-service';

export interface LocaleChoice {
  state: 'close' | 'same' | 'changed';
}

const languages: { label: string; value: Locale }[] = [
  { label: '한국어', value: 'ko' },
  { label: 'English', value: 'en' },
  { label: 'Tiếng Việt', value: 'vi' },
  { label: '日本', value: 'ja' },
  { label: '中国', value: 'zh' },
  { label: 'ภาษาไทย', value: 'th' },
];

/** Stores the chosen language. The caller loads the app again to use it. */
@Component({
  selector: 'app-select-locale-modal',
  imports: [Icon, TranslatePipe],
  template: `
    <header>
      <h1 class="section-title">Language</h1>
      <button class="round-button" type="button" [attr.aria-label]="'닫기' | translate" (click)="close()">
        <app-icon [icon]="icons.closeSharp" />
      </button>
    </header>
    <ul class="ion-content-scroll-host">
      @for (language of languages; track language.value) {
        <li>
          <button type="button" [attr.aria-current]="language.value === stored()" (click)="selectLanguage(language)">
            <span [lang]="language.value">{{ language.label }}</span>
            @if (language.value === stored()) {
              <app-icon [icon]="icons.checkmarkOutline" />
            }
            <img [src]="'assets/images/flags/' + language.value + '.png'" alt="" width="35" height="26" />
          </button>
        </li>
      }
    </ul>
  `,
  styleUrl: './select-locale-modal.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectLocaleModal {
  private readonly loadingService = inject(LoadingService);
  private readonly overlay = inject(OwnOverlay);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);
  protected readonly icons = { checkmarkOutline, closeSharp };

  protected readonly languages = languages;
  protected readonly stored = signal<Locale | undefined>(undefined);

  constructor() {
    void this.userService.getLocale().then((locale) => this.stored.set(locale));
  }

  selectLanguage({ value }: { value: Locale }): void {
    if (value === this.translate.getCurrentLang()) return this.end('same');
    void this.loadingService.presentCleanLoading();
    void this.userService.saveLocale(value);
    this.end('changed');
  }

  close(): void {
    this.end('close');
  }

  private end(state: LocaleChoice['state']): void {
    void this.overlay.close({ state } satisfies LocaleChoice);
  }
}
