import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, chatbubbleEllipsesOutline, mailOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Shell } from '@/platform/shell';
import { InAppBrowserService } from '@/shared/outside/in-app-browser-service';

import { AppContact } from './contact-service';

const icons: Record<string, string> = {
  kakao: chatbubbleEllipsesOutline,
  mailto: mailOutline,
  tel: callOutline,
};

/** The ways to reach the operator. */
@Component({
  selector: 'app-contacts',
  imports: [Icon, TranslatePipe],
  template: `
    <ul class="rows">
      @for (contact of contacts(); track $index) {
        <li>
          <a
            class="row"
            [attr.href]="addressOf(contact)"
            [attr.target]="contact.type === 'kakao' ? '_blank' : null"
            rel="noopener"
            (click)="clickAppContact(contact, $event)"
          >
            @if (icons[contact.type]; as icon) {
              <app-icon [icon]="icon" />
            }
            {{ contact.name }}
            <span class="end muted">{{ contact.sub_name | translate }}</span>
          </a>
        </li>
      }
    </ul>
  `,
  styles: `
    :host {
      display: block;
    }

    .end {
      flex: none;
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppContacts {
  private readonly inAppBrowserService = inject(InAppBrowserService);
  private readonly shell = inject(Shell);
  protected readonly icons = icons;

  readonly contacts = input.required<AppContact[]>();

  protected addressOf({ type, value }: AppContact): string | null {
    if (type === 'kakao') return value;
    if (type === 'mailto') return `mailto:${value}`;
    return type === 'tel' ? `tel:+${value}` : null;
  }

  /** Browsers follow the KakaoTalk link by themselves; the native app leaves it to the device. */
  protected clickAppContact({ type, value }: AppContact, event: Event): void {
    if (type !== 'kakao' || !this.shell.isNative) return;
    event.preventDefault();
    this.inAppBrowserService.system(value);
  }
}
