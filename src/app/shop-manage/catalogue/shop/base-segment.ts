import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { ServiceArea } from '@/core/records/service-area';
import { ReplaceLineBreakPipe } from '@/shared/text/plain-text';
import { ImageUpload } from '@/shared/upload/image-upload';

import { Choice } from '../fields/choice';
import { FormSection } from '../fields/form-section';
import { RichTextField } from '../fields/rich-text-field';
import { SelectField } from '../fields/select-field';
import { TextField } from '../fields/text-field';
import { AddressField } from './address-field';
import { ShopEditor } from './shop-editor';
import { ShopLists } from './shop-lists';

const inOneLine = new ReplaceLineBreakPipe();

/** Who the shop is, where it is and how to reach it. All that a new shop needs. */
@Component({
  selector: 'app-base-segment',
  imports: [AddressField, FormSection, ImageUpload, RichTextField, SelectField, TextField],
  templateUrl: './base-segment.html',
  styleUrl: '../fields/form-columns.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BaseSegment {
  private readonly translate = inject(TranslateService);
  protected readonly editor = inject(ShopEditor);
  protected readonly lists = inject(ShopLists);

  /** Where a shop is and what it is called stays as agreed with the operator. */
  protected readonly isOpen = computed(() => this.editor.isNew || this.editor.isManager());

  protected readonly cities = computed(() =>
    this.lists.cities().map(({ code, name }) => ({ value: code!, label: name })),
  );
  protected readonly countries = this.perCountry(({ code, name }) => ({ value: code!, label: name }));
  protected readonly currencies = this.perCountry(({ currency, name }) => ({
    value: currency!,
    text: `${this.translate.instant(name)} (${currency})`,
  }));
  protected readonly callingCodes = this.perCountry(({ calling_code, name }) => ({
    value: calling_code!,
    text: `${this.translate.instant(name)} (+${calling_code})`,
  }));
  protected readonly categories = computed(() =>
    this.lists.shopCategories().map(({ id, name }): Choice => ({ value: id, text: inOneLine.transform(name) })),
  );

  private perCountry(choice: (country: ServiceArea) => Choice) {
    return computed(() => this.lists.countries().map(choice));
  }
}
