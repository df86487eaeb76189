import { Signal, inject } from '@angular/core';

import { ToastService } from '@/core/feedback/toast-service';
import { Transform } from '@/shared/text/transform';
import { TranslateMessagePipe } from '@/shared/text/translate-message';

import { ShownMessage } from './message-groups';
import { MessageList } from './message-list';

/** Announces new messages: in a toast to those who have scrolled up, and to screen readers with the sender's name. */
export function tellNewest(
  list: Signal<MessageList | undefined>,
  nameOf: (message: ShownMessage) => string,
): (newest: ShownMessage) => void {
  const phrases = inject(TranslateMessagePipe);
  const toasts = inject(ToastService);
  const transform = inject(Transform);
  return (newest) => {
    const { message, trx, type } = newest;
    const words = phrases.transform(message);
    const text = (trx ? transform.formatBody(words) : words).trim();
    const name = !trx && type !== 'noti' && nameOf(newest);
    if (list()?.lockScroll()) void toasts.warningBottomToast(text);
    else list()?.say(name ? `${name}: ${text}` : text);
  };
}
