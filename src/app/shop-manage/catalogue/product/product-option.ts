import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronDown, chevronUp, closeOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Product, ProductOption, ProductOptionSet } from '@/core/records/product';

import { SelectField } from '../fields/select-field';
import { SwitchField } from '../fields/switch-field';
import { TextField } from '../fields/text-field';
import { Translations } from '../translations/translations';
import { optionControls, setControls } from './option-controls';
import { untranslated } from './product-fields';

/** Groups and options whose language panel is open. */
const opened = new WeakSet<ProductOptionSet | ProductOption>();

/** What customers choose from when they order a dish. It all changes in the given list itself. */
@Component({
  selector: 'app-product-option',
  imports: [Icon, NgTemplateOutlet, SelectField, SwitchField, TextField, TranslatePipe, Translations],
  templateUrl: './product-option.html',
  styleUrl: './product-option.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductOptionEditor {
  protected readonly icons = { chevronDown, chevronUp, closeOutline };

  readonly product = input.required<Pick<Product, 'option_sets' | 'currency'>>();

  protected readonly productOptionSetOptions = [
    { value: 'single', label: '한가지만선택' },
    { value: 'multi', label: '여러가지선택' },
  ];
  protected readonly opened = opened;
  protected readonly setControls = setControls;
  protected readonly optionControls = optionControls;

  addOptionSet(): void {
    this.product().option_sets!.push({ options: [], selected_options: [], translations: [untranslated('name')] });
  }

  addOption(set: ProductOptionSet): void {
    set.options.push({ translations: [untranslated('name')] });
  }

  protected remove<T>(list: T[], one: T): void {
    list.splice(list.indexOf(one), 1);
  }

  protected toggle(record: ProductOptionSet | ProductOption): void {
    if (!opened.delete(record)) opened.add(record);
  }
}
