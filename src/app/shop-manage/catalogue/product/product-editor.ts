import { Injectable, WritableSignal, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { Observable, map, of } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MenuCategory, MenuCategoryService } from '@/core/market/menu-category-service';
import { ProductService } from '@/core/market/product-service';
import { ShopService } from '@/core/market/shop-service';
import { Product, ProductCategory } from '@/core/records/product';
import { FormErrorToast } from '@/shared/forms/form-error-toast';
import { UploadFile, isUploading, shownFiles } from '@/shared/upload/upload-file';
import { ProductEventService } from '@/shop/product/product-event-service';

import { refuse, refusedFinder, showMissing } from '../fields/editor-field';
import { isEmpty } from '../fields/number-of';
import { editedRecord } from '../records/edited-record';
import { findSent } from '../records/record-saving';
import { inLanguage, nameIn } from '../translations/in-language';
import { checkOptions } from './option-controls';
import { ProductBuildForm, ProductField, ProductForm, bodyOf } from './product-build-form';
import { ValidService } from './valid-service';

export type Segment = 'base' | 'option' | 'translation' | 'admin';

/** The dish that is being edited: its form, and how it is saved. */
@Injectable()
export class ProductEditor {
  private readonly formErrorToast = inject(FormErrorToast);
  private readonly menuCategoryService = inject(MenuCategoryService);
  private readonly productBuildForm = inject(ProductBuildForm);
  private readonly productEventService = inject(ProductEventService);
  private readonly productService = inject(ProductService);
  private readonly shopService = inject(ShopService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly validService = inject(ValidService);

  private readonly route = inject(ActivatedRoute).snapshot;
  readonly shopId = this.route.paramMap.get('shop_id') ?? '';
  readonly page = editedRecord(
    (id) => (id === 'new' ? of<Partial<Product>>(this.blank()) : this.productService.getById(id)),
    (product: Partial<Product>) => this.show(product),
    () => this.productForm()!.getRawValue(),
    `/shop-manage/shops/${this.shopId}/products`,
    'product_id',
  );

  /** The dish as it is stored. */
  readonly product = computed(() => this.page.state.value() ?? {});
  readonly productForm = signal<ProductForm | undefined>(undefined);
  readonly fileList = signal<UploadFile[]>([]);
  readonly isUploading = isUploading(this.fileList);
  readonly shopProductCategories = signal<ProductCategory[]>([]);
  readonly menuCategories = signal<MenuCategory[]>([]);

  readonly productSegmentId = signal<Segment>('base');
  /** The parts with an error, which kept the dish from being saved. */
  readonly refusedSegments = signal<ReadonlySet<Segment>>(new Set());
  private readonly showRefused = refusedFinder();
  private readonly language = inject(TranslateService).getCurrentLang();
  readonly title = computed(() => (this.page.isNew ? '메뉴등록' : nameIn(this.language, this.product())));

  open(): Promise<void> {
    this.loadLists();
    return this.page.load();
  }

  /** Also brings the selects that were left out. A new dish isn't stored, and keeps what was typed. */
  async refresh(): Promise<void> {
    this.loadLists();
    if (!this.page.isNew) await this.page.state.refresh();
  }

  private loadLists(): void {
    this.fill(this.shopProductCategories, this.shopService.getProductCategoriesUpdate(this.shopId));
    this.fill(this.menuCategories, this.menuCategoryService.getAll());
  }

  /** Only what is missing. On failure, which has been shown, the select is left out. */
  private fill<T>(list: WritableSignal<T[]>, answer: Observable<T[]>): void {
    if (!list().length) answer.subscribe({ next: (rows) => list.set(rows), error: () => {} });
  }

  private blank = () => ({
    shop_id: this.shopId,
    category_id: this.route.paramMap.get('category_id') ?? '',
  });

  private show(product: Partial<Product>): void {
    this.refusedSegments.set(new Set());
    if (this.page.isNew) {
      const form = this.productBuildForm.buildProductNewForm();
      form.patchValue({ ...this.blank(), sku: this.route.queryParamMap.get('sku') });
      this.productForm.set(form);
      return;
    }
    this.fileList.update((before) => shownFiles(product.files, before));
    this.productForm.set(this.productBuildForm.buildProductEditForm(product));
  }

  async save(): Promise<void> {
    const form = this.productForm()!;
    showMissing(form);
    this.refusedSegments.set(new Set());
    if (!this.valid(form) || !this.hasWholeOptions(form) || !this.isComplete(form)) return;
    await (this.page.isNew ? this.store(form) : this.update(form));
  }

  private valid(form: ProductForm): boolean {
    const { name, price, discount_value } = form.getRawValue();
    if (!name) return this.refuse('name', '메뉴 이름을 입력해 주세요');
    if (isEmpty(price)) return this.refuse('price', '가격을 입력해 주세요');
    if (!isEmpty(discount_value) && parseFloat(String(discount_value)) >= parseFloat(String(price)))
      return this.refuse('discount_value', '할인 가격은 가격보다 크거나 같을 수 없습니다');
    return true;
  }

  private refuse(field: ProductField, text: string): false {
    if (field === 'discount_value') void this.toastService.warningTopToast(text);
    else void this.toastService.warningMiddleToast(text);
    refuse(this.productForm()!.controls[field], text);
    void this.soundService.playError();
    this.productSegmentId.set('base');
    this.showRefused();
    return false;
  }

  /** Whether each option has a name and a valid price. */
  private hasWholeOptions(form: ProductForm): boolean {
    const sets = form.value.option_sets ?? [];
    const isWhole = checkOptions(sets);
    if (this.validService.isProductOptionName(sets)) {
      if (isWhole) return true;
      void this.toastService.warningTopToast('옵션 설정을 확인해주세요');
    }
    this.productSegmentId.set('option');
    this.showRefused();
    return false;
  }

  private isComplete(form: ProductForm): boolean {
    if (form.valid) return true;
    void this.soundService.playError();
    this.formErrorToast.toastFirstError(form);
    this.refusedSegments.set(new Set(['base']));
    this.showRefused();
    return false;
  }

  private store(form: ProductForm): Promise<void> {
    const { category_id, name, price, sku, size_desc } = form.getRawValue();
    const sent = { name, price: Number(price), sku, size_desc };
    return this.page.send(
      () => this.productService.add(bodyOf(form.getRawValue())).pipe(map(({ product }) => product)),
      async (product) => {
        await this.page.goOn(`/shop-manage/shops/${product.shop_id}/products/${product.id}`);
        void this.toastService.successTopToast('등록되었습니다');
        this.productEventService.publishProductAdded(inLanguage(this.language, product));
      },
      {
        form,
        update: (id) => this.productService.update(id, bodyOf(form.getRawValue())).pipe(map(({ product }) => product)),
        find: () =>
          findSent(
            this.productService
              .getShopSimpleProductPage(this.shopId, { search_text: name!, category_id: category_id!, page: 1 })
              .pipe(map(({ data }) => data)),
            [name],
            this.productService.getById,
            sent,
          ),
      },
    );
  }

  private update(form: ProductForm): Promise<void> {
    const { id } = this.page;
    return this.page.update({
      form,
      theirs: () =>
        this.productService
          .getById(id)
          .pipe(map((product) => this.productBuildForm.buildProductEditForm(product).getRawValue())),
      write: (product) => this.productService.update(id, bodyOf(product)),
      done: ({ product }) => {
        this.page.showStored(product);
        this.productEventService.publishProductUpdated(inLanguage(this.language, product));
        void this.toastService.successTopToast('수정되었습니다');
      },
    });
  }
}
