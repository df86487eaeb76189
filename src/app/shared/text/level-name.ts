import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** What a level is called. The operator may have put letters of their own before the word: "XX실버" is an XX Silver. */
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
