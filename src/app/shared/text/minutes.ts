import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

@Pipe({ name: 'secondToMinuteText' })
export class SecondToMinuteTextPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(seconds: number | null | undefined): string {
    if (!seconds) return this.translate.instant('정보없음') as string;
    const minutes = Math.floor(seconds / 60);
    return minutes ? `${minutes}${this.translate.instant('분')}` : `1${this.translate.instant('분 이내')}`;
  }
}

/** An average as a range of minutes, a margin to both sides. */
@Pipe({ name: 'timeAvgText' })
export class TimeAvgTextPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(seconds: number | null | undefined, margin?: number | null): string {
    const average = seconds ?? 0;
    const around = margin || 120;
    const from = Math.floor((average - around) / 60);
    if (from <= 0) return `${Math.floor(around / 60)} ${this.translate.instant('분 이내')}`;
    const minutes = this.translate.instant('분') as string;
    return `${from}${minutes} ~ ${Math.floor((average + around) / 60)}${minutes}`;
  }
}

/** Translates the minute words in a duration that the backend wrote. */
@Pipe({ name: 'translateEtc' })
export class TranslateEtcPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(text: string | null | undefined): string {
    return ['분 이내', '분'].reduce(
      (result, word) => result.replace(word, () => this.translate.instant(word) as string),
      text ?? '',
    );
  }
}
