import { Signal, inject } from '@angular/core';

import { ToastService } from '@/core/feedback/toast-service';
import { Transform } from '@/shared/text/transform';
import { TranslateMessagePipe } from '@/shared/text/translate-message';

import { ShownMessage } from './message-groups';
import { MessageList } from './message-list';

/** What comes in below is told to whoever reads further up, and to a screen reader with the name beside it. */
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
