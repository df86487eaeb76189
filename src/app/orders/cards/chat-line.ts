import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { chatbubbleEllipsesOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { OrderChatActivity } from '@/realtime/records';
import { ReplaceHtmlTagsPipe } from '@/shared/text/plain-text';
import { TranslateMessagePipe } from '@/shared/text/translate-message';

/** The last word of a record's room, and how many wait there. */
@Component({
  selector: 'app-chat-line',
  imports: [Icon, ReplaceHtmlTagsPipe, TranslateMessagePipe],
  template: `
    <app-icon [icon]="icon" />
    <span class="cut">{{ activity()?.last_message | translateMessage | replaceHtmlTags }}</span>
    @if (activity()?.no_seen_count; as count) {
      <span class="count-badge">{{ count }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-width: 0;
      color: var(--muted);
      font-size: var(--text-s);
    }

    app-icon {
      font-size: 18px;
    }

    .cut {
      flex: 1;
      min-width: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatLine {
  protected readonly icon = chatbubbleEllipsesOutline;
  readonly activity = input<OrderChatActivity>();
}
