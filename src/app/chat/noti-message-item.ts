import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';

import { TranslateEtcPipe } from '@/shared/text/minutes';
import { TranslateMessagePipe } from '@/shared/text/translate-message';

import { ShownMessage } from './message-groups';

/** A notice in the conversation: somebody joined or left, or the order changed. */
@Component({
  selector: 'app-chat-noti-message-item',
  template: `{{ text() }}`,
  styles: `
    :host {
      display: block;
      padding: var(--space-2) var(--space-8);
      color: var(--muted);
      font-size: var(--text-s);
      text-align: center;
      white-space: pre-line;
    }
  `,
  providers: [TranslateEtcPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatNotiMessageItem {
  private readonly notices = inject(TranslateMessagePipe);
  private readonly minutes = inject(TranslateEtcPipe);

  readonly chatMessage = input.required<ShownMessage>();
  protected readonly text = computed(() => this.minutes.transform(this.notices.transform(this.chatMessage().message)));
}
