import { ChangeDetectionStrategy, Component, ElementRef, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { closeCircle } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { TranslationRow } from '@/core/records/common';
import { Auth } from '@/core/user/auth';
import { busy } from '@/shared/once/busy';
import { GoogleTranslateService } from '@/shared/text/google-translate-service';

import { RichText } from '../fields/rich-text';

interface Kind {
  /** Of the cards, by column; without any, the card needs no title. */
  titles?: Partial<Record<string, string>>;
  /** Without an English name there is no title either. */
  isTitleOfEnglish?: boolean;
  rich?: string[];
  /** The columns that a machine translates by default; undefined where people translate everything. */
  machine?: string[];
  /** The field that only the operator's people may change. */
  closed?: string;
}

const kinds: Record<string, Kind> = {
  'app-product-translation': {
    titles: { name: '메뉴이름', tags: '태그', description: '메뉴소개' },
    rich: ['description'],
    machine: ['name', 'tags', 'description'],
  },
  'app-shop-translation': {
    titles: {
      name: '업소이름',
      tags: '태그',
      description: '사장님 공지사항',
      menu_description: '메뉴소개',
      blackboard: '상단 공지',
    },
    rich: ['description', 'menu_description'],
    closed: 'name',
  },
  'app-product-category-translation': {
    titles: { name: '카테고리 이름', desc: '설명' },
    isTitleOfEnglish: true,
    machine: ['name'],
  },
  'app-product-option-set-translation': { machine: ['name'] },
  'app-product-option-translation': { machine: ['name'] },
};

/**
 * A record's texts in the other languages. They are written into the given rows themselves, which the
 * record's form holds, so whatever saves the form saves them. The element's name says what is translated:
 *
 *   <app-product-translation [record]="product()" [rows]="form.controls.translations.value" />
 */
@Component({
  selector: `app-product-translation, app-shop-translation, app-product-category-translation,
    app-product-option-set-translation, app-product-option-translation`,
  imports: [FormsModule, Icon, IonSpinner, RichText, TranslatePipe],
  templateUrl: './translations.html',
  styleUrl: './translations.scss',
  host: { '[class.grid]': '!!kind.titles' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Translations {
  private readonly machine = inject(GoogleTranslateService);
  private readonly toastService = inject(ToastService);
  protected readonly icon = closeCircle;

  /** Its own texts are the Korean ones. */
  readonly record = input.required<object>();
  readonly rows = input.required<TranslationRow[]>();

  protected readonly kind = kinds[inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.localName];
  protected readonly languages = [
    { code: 'en', name: '영어' },
    { code: 'vi', name: '베트남어' },
    { code: 'ja', name: '일본어' },
    { code: 'zh', name: '중국어' },
    { code: 'th', name: '태국어' },
  ] as const;
  protected readonly isManager = signal(false);
  protected readonly translating = busy();

  constructor() {
    if (this.kind.closed)
      void inject(Auth)
        .isManager()
        .then((isManager) => this.isManager.set(isManager));
  }

  async translate(columns = this.kind.machine ?? []): Promise<void> {
    const sources = this.machine.makeSources(this.record(), columns);
    if (!sources.length) {
      void this.toastService.dangerTopToast('번역할 텍스트가 없습니다');
      return;
    }
    try {
      await this.translating.run(async () => {
        const texts = await firstValueFrom(this.machine.translateMulti({ sources }));
        for (const row of this.rows().filter(({ column }) => columns.includes(column) && texts[column])) {
          for (const { code } of this.languages) row[code] = texts[row.column][code];
        }
      });
    } catch {
      // The user has seen the error; what was typed stays.
    }
  }

  /** The record's own Korean text, as an example. */
  protected korean(column: string): string {
    const { titles = { name: '' }, rich } = this.kind;
    const texts = this.record() as Record<string, string | undefined>;
    return (column in titles && !rich?.includes(column) && texts[column]) || '';
  }
}
