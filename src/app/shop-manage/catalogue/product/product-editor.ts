import { Injectable, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { firstValueFrom, from } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MenuCategory, MenuCategoryService } from '@/core/market/menu-category-service';
import { ProductService } from '@/core/market/product-service';
import { ShopService } from '@/core/market/shop-service';
import { Product, ProductCategory } from '@/core/records/product';
import { Auth } from '@/core/user/auth';
import { FormErrorToast } from '@/shared/forms/form-error-toast';
import { busy } from '@/shared/once/busy';
import { UploadFile, isUploading } from '@/shared/upload/upload-file';
import { ProductEventService } from '@/shop/product/product-event-service';

import { refuse, refusedFinder, showMissing } from '../fields/editor-field';
import { isEmpty } from '../fields/number-of';
import { checkOptions } from './option-controls';
import { ProductBuildForm, ProductField, ProductForm, bodyOf } from './product-build-form';
import { ValidService } from './valid-service';

export type Segment = 'base' | 'option' | 'translation' | 'admin';

/** The dish that is being edited: its form, and how it is saved. */
@Injectable()
export class ProductEditor {
  private readonly formErrorToast = inject(FormErrorToast);
  private readonly menuCategoryService = inject(MenuCategoryService);
  private readonly navigation = inject(NavController);
  private readonly productBuildForm = inject(ProductBuildForm);
  private readonly productEventService = inject(ProductEventService);
  private readonly productService = inject(ProductService);
  private readonly shopService = inject(ShopService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly validService = inject(ValidService);

  private readonly route = inject(ActivatedRoute).snapshot;
  readonly shopId = this.route.paramMap.get('shop_id') ?? '';
  private readonly categoryId = this.route.paramMap.get('category_id') ?? '';
  private readonly productId = this.route.paramMap.get('product_id') ?? '';
  readonly isNew = this.productId === 'new';
  readonly isManager = toSignal(from(inject(Auth).isManager()), { initialValue: false });

  /** As it is stored. */
  readonly product = signal<Partial<Product>>({ shop_id: this.shopId, category_id: this.categoryId });
  readonly productForm = signal<ProductForm | undefined>(undefined);
  readonly fileList = signal<UploadFile[]>([]);
  readonly isUploading = isUploading(this.fileList);
  readonly shopProductCategories = signal<ProductCategory[]>([]);
  readonly menuCategories = signal<MenuCategory[]>([]);

  readonly productSegmentId = signal<Segment>('base');
  /** Where a field kept the dish from being saved. */
  readonly refusedSegments = signal<ReadonlySet<Segment>>(new Set());
  readonly loading = signal(false);
  readonly failed = signal(false);
  readonly saving = busy({ overlay: true });
  private readonly showRefused = refusedFinder();
  readonly title = computed(() => (this.isNew ? '메뉴등록' : (this.product().name ?? '')));

  async open(): Promise<void> {
    // Without its choices a select isn't there; why has been told.
    this.shopService
      .getProductCategoriesUpdate(this.shopId)
      .subscribe({ next: (categories) => this.shopProductCategories.set(categories), error: () => {} });
    this.menuCategoryService
      .getAll()
      .subscribe({ next: (categories) => this.menuCategories.set(categories), error: () => {} });
    if (!this.isNew) return this.getProduct();
    const form = this.productBuildForm.buildProductNewForm();
    const sku = this.route.queryParamMap.get('sku');
    form.patchValue({ shop_id: this.shopId, category_id: this.categoryId, sku });
    this.productForm.set(form);
  }

  async getProduct(): Promise<void> {
    this.loading.set(true);
    this.failed.set(false);
    try {
      this.initField(await firstValueFrom(this.productService.getById(this.productId)));
    } catch {
      this.failed.set(!this.productForm());
    } finally {
      this.loading.set(false);
    }
  }

  private initField(product: Product): void {
    this.product.set(product);
    this.fileList.set((product.files ?? []).map((file) => ({ ...file, uid: String(file.id), status: 'done' })));
    this.refusedSegments.set(new Set());
    this.productForm.set(this.productBuildForm.buildProductEditForm(product));
  }

  async save(): Promise<void> {
    const form = this.productForm()!;
    showMissing(form);
    this.refusedSegments.set(new Set());
    if (!this.valid(form) || !this.hasNamedOptions(form) || !this.isComplete(form)) return;
    try {
      await (this.isNew ? this.store(form) : this.update(form));
    } catch {
      // Why has been said, and what was typed is still there.
    }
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

  private hasNamedOptions(form: ProductForm): boolean {
    const sets = form.value.option_sets ?? [];
    if (this.validService.isProductOptionName(sets)) return true;
    checkOptions(sets);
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

  /** Saving lasts until its own editor is here: before that, another tap would make a second one. */
  private store(form: ProductForm): Promise<void> {
    return this.saving.run(async () => {
      const { product } = await firstValueFrom(this.productService.add(bodyOf(form)));
      const editor = `/shop-manage/shops/${product.shop_id}/products/${product.id}`;
      await this.navigation.navigateForward(editor, { replaceUrl: true, animated: false });
      void this.toastService.successTopToast('등록되었습니다');
      this.productEventService.publishProductAdded(product);
    });
  }

  private async update(form: ProductForm): Promise<void> {
    const { product } = await this.saving.run(() => this.productService.update(this.productId, bodyOf(form)));
    this.initField(product);
    this.productEventService.publishProductUpdated(product);
    void this.toastService.successTopToast('수정되었습니다');
  }
}
