import { Injectable, Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { messagePhrases } from './message-phrases';
import { noticePhrases } from './notice-phrases';

/** Rooms keep their fixed sentences in Korean; each member reads them in their own language. */
export function translatePhrases(
  text: string | null | undefined,
  phrases: readonly string[],
  translate: TranslateService,
) {
  return phrases.reduce((result, phrase) => {
    const [words] = phrase.split('|');
    const at = placeOf(words, result);
    return at < 0
      ? result
      : result.slice(0, at) + (translate.instant(phrase) as string) + result.slice(at + words.length);
  }, text ?? '');
}

/** Where more of the word follows, somebody typed it: "취소해 주세요" is no "취소". */
function placeOf(phrase: string, text: string): number {
  let at = text.indexOf(phrase);
  while (at >= 0 && /[가-힣]/.test(text.charAt(at + phrase.length))) at = text.indexOf(phrase, at + 1);
  return at;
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
