import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** The name of a customer's level. The operator may put letters before the word: "XX실버" is "XX Silver". */
@Pipe({ name: 'levelName' })
export class LevelNamePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(name: string | null | undefined): string {
    const [, letters = '', word = name] = /^([A-Z]+)\s*([가-힣]+)$/.exec(name ?? '') ?? [];
    if (!word) return '';
    const translated = this.translate.instant(word) as string;
    return translated === word ? name! : `${letters} ${translated}`.trim();
  }
}
