import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { CodeGroupOption } from '@/core/records/code-group';

type Code = string | number | null | undefined;

/** The first entry whose code is the value; the number 2 and the text "2" are one. */
const find = <T>(value: Code, list: readonly T[] | null | undefined, codeOf: (entry: T) => unknown) =>
  list?.find((entry) => String(codeOf(entry)) === String(value));

/** A label of the backend as people read it; without one, the value itself. */
function textOf(translate: TranslateService, label: string | null | undefined, value: Code): string {
  const key = label?.trim();
  return key ? (translate.instant(key) as string) : String(value ?? '');
}

@Pipe({ name: 'codeGroupLabel' })
export class CodeGroupLabelPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  /** With `kind` "phone" the value is a calling code: "+84". */
  transform(value: Code, options: readonly CodeGroupOption[] | null | undefined, kind = ''): string {
    const option = find(value, options, (entry) => entry.value);
    return kind === 'phone' ? `+${option?.value ?? ''}` : textOf(this.translate, option?.label, value);
  }
}

@Pipe({ name: 'orderStatusLabel' })
export class OrderStatusLabelPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(value: Code, options: readonly CodeGroupOption[] | null | undefined): string {
    return textOf(this.translate, find(value, options, (entry) => entry.value)?.label, value);
  }
}

@Pipe({ name: 'orderStatusIcon' })
export class OrderStatusIconPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(value: Code, options: readonly CodeGroupOption[] | null | undefined): string {
    return textOf(this.translate, find(value, options, (entry) => entry.value)?.icon, value);
  }
}

@Pipe({ name: 'serviceAreaName' })
export class ServiceAreaNamePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(code: Code, areas: readonly { code?: unknown; name?: string | null }[] | null | undefined): string {
    return textOf(this.translate, find(code, areas, (entry) => entry.code)?.name, code);
  }
}
