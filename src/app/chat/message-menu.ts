import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { copyOutline, languageOutline, shareSocialOutline, trashOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Locale } from '@/core/records/common';

const drawings = {
  copy: { text: '복사', icon: copyOutline },
  share: { text: '공유', icon: shareSocialOutline },
  translate: { text: '번역하기', icon: languageOutline },
  delete: { text: '삭제', icon: trashOutline },
} as const;

export type MessageChoice = keyof typeof drawings;

/** What can be done with a message. The choice is the role with which it closes. */
@Component({
  selector: 'app-normal-chat-message-popover',
  imports: [Icon, TranslatePipe],
  template: `
    @for (choice of choices(); track choice) {
      <button
        class="row"
        type="button"
        [class.danger]="choice === 'delete'"
        [disabled]="choice === 'delete' && disabledDelete()"
        (click)="close(choice)"
      >
        <app-icon [icon]="drawings[choice].icon" />
        {{ drawings[choice].text | translate }}
      </button>
    }
  `,
  styleUrl: './message-menu.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageMenu {
  private readonly overlay = inject(OwnOverlay);
  protected readonly drawings = drawings;

  readonly choices = input<readonly MessageChoice[]>([]);
  readonly disabledDelete = input(false);

  protected close(choice: MessageChoice): void {
    void this.overlay.close(undefined, choice);
  }
}

const languages: { locale: Locale; name: string }[] = [
  { locale: 'ko', name: '한국어' },
  { locale: 'en', name: '영어' },
  { locale: 'vi', name: '베트남어' },
  { locale: 'zh', name: '중국어' },
  { locale: 'ja', name: '일본어' },
  { locale: 'th', name: '태국어' },
];

/** The order as it was placed, to copy or pass on in any language. */
@Component({
  selector: 'app-trx-chat-message-popover',
  imports: [Icon, TranslatePipe],
  template: `
    @for (language of languages; track language.locale) {
      <div class="row">
        <span class="name">{{ language.name | translate }}</span>
        @for (choice of choices(); track choice) {
          <button
            class="round-button"
            type="button"
            [attr.aria-label]="(language.name | translate) + ', ' + (drawings[choice].text | translate)"
            (click)="close(choice, language.locale)"
          >
            <app-icon [icon]="drawings[choice].icon" />
          </button>
        }
      </div>
    }
  `,
  styleUrl: './message-menu.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderMessageMenu {
  private readonly overlay = inject(OwnOverlay);
  protected readonly drawings = drawings;
  protected readonly languages = languages;

  readonly choices = input<readonly ('copy' | 'share')[]>([]);

  protected close(choice: 'copy' | 'share', locale: Locale): void {
    void this.overlay.close(locale, choice);
  }
}
