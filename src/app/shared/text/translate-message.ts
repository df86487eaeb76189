import { Injectable, Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { messagePhrases } from './message-phrases';
import { noticePhrases } from './notice-phrases';

/** Rooms keep their fixed sentences in Korean; each member reads them in their own language. */
function translatePhrases(text: string | null | undefined, phrases: readonly string[], translate: TranslateService) {
  return phrases.reduce(
    (result, phrase) =>
      result.includes(phrase) ? result.replace(phrase, () => translate.instant(phrase) as string) : result,
    text ?? '',
  );
}

@Pipe({ name: 'translateChatMessagePipe' })
export class TranslateChatMessagePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(text: string | null | undefined, ..._others: unknown[]): string {
    return translatePhrases(text, messagePhrases, this.translate);
  }
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'translateMessage' })
export class TranslateMessagePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(text: string | null | undefined, ..._others: unknown[]): string {
    return translatePhrases(text, noticePhrases, this.translate);
  }
}
