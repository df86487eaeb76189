import { Signal, inject } from '@angular/core';

import { ToastService } from '@/core/feedback/toast-service';
import { Transform } from '@/shared/text/transform';
import { TranslateMessagePipe } from '@/shared/text/translate-message';

import { ShownMessage } from './message-groups';

/** Whoever reads further up hears of what comes in below. */
export function tellNewest(isReading: Signal<boolean>): (newest: ShownMessage) => void {
  const phrases = inject(TranslateMessagePipe);
  const toasts = inject(ToastService);
  const transform = inject(Transform);
  return ({ message, trx }) => {
    const text = phrases.transform(message);
    if (isReading()) void toasts.warningBottomToast((trx ? transform.formatBody(text) : text).trim());
  };
}
