import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { ReplaceLineBreakPipe } from '@/shared/text/plain-text';
import { ImageUpload } from '@/shared/upload/image-upload';

import { followed } from '../fields/followed';
import { FormSection } from '../fields/form-section';
import { RichTextField } from '../fields/rich-text-field';
import { SelectField } from '../fields/select-field';
import { SwitchField } from '../fields/switch-field';
import { TextField } from '../fields/text-field';
import { ProductEditor } from './product-editor';

const inOneLine = new ReplaceLineBreakPipe();

/** What a dish is, what it costs, and where it stands on the menu. */
@Component({
  selector: 'app-product-base',
  imports: [FormSection, ImageUpload, RichTextField, SelectField, SwitchField, TextField, TranslatePipe],
  templateUrl: './product-base.html',
  styleUrl: '../fields/form-columns.scss',
  styles: `
    // On a phone, what only packed goods have comes after what every dish has.
    @media (max-width: 767px) {
      .column {
        display: contents;
      }

      .last {
        order: 1;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductBase {
  protected readonly editor = inject(ProductEditor);

  protected readonly categories = computed(() =>
    this.editor.shopProductCategories().map(({ id, name }) => ({ value: id!, text: name })),
  );
  protected readonly kinds = computed(() =>
    this.editor.menuCategories().map(({ id, name }) => ({ value: id, text: inOneLine.transform(name) })),
  );

  private readonly stocked = followed(computed(() => this.editor.productForm()!.controls.is_stock));
  protected readonly isStock = computed(() => !!this.stocked().value);
}
