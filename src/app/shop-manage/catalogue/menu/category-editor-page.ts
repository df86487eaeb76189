import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { map, of } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ProductService } from '@/core/market/product-service';
import { ShopService } from '@/core/market/shop-service';
import { Product, ProductCategory } from '@/core/records/product';
import { Form } from '@/shared/forms/form';
import { FormErrorToast } from '@/shared/forms/form-error-toast';
import { ListState } from '@/shared/lists/list-state';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';

import { refuse, refusedFinder, showMissing } from '../fields/editor-field';
import { EditorTabs } from '../fields/editor-tabs';
import { numberOf } from '../fields/number-of';
import { SwitchField } from '../fields/switch-field';
import { editedRecord } from '../records/edited-record';
import { findSent } from '../records/record-saving';
import { nameIn } from '../translations/in-language';
import { Translations } from '../translations/translations';
import { CategoryBase } from './category-base';
import { keptProducts } from './kept-products';
import { ProductCategoryEventService } from './product-category-event-service';
import { ProductCategoryService } from './product-category-service';

type CategoryForm = ReturnType<Form['productCategoryNewForm']>;

const segments = [
  { id: 'base', text: '기본정보' },
  { id: 'translation', text: '언어' },
  { id: 'admin', text: '관리자' },
];

/** A part of a shop's menu: what it is called, when it is served and what is in it. */
@Component({
  selector: 'app-product-category',
  imports: [
    CategoryBase,
    EditorTabs,
    IonContent,
    IonFooter,
    IonProgressBar,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    ListState,
    PageHeader,
    SwitchField,
    TranslatePipe,
    Translations,
  ],
  templateUrl: './category-editor-page.html',
  styleUrl: '../fields/editor-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CategoryEditorPage implements OnInit {
  private readonly events = inject(ProductCategoryEventService);
  private readonly formErrorToast = inject(FormErrorToast);
  private readonly forms = inject(Form);
  private readonly productCategoryService = inject(ProductCategoryService);
  private readonly productService = inject(ProductService);
  private readonly shopService = inject(ShopService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);

  private readonly route = inject(ActivatedRoute).snapshot.paramMap;
  protected readonly shopId = this.route.get('shop_id')!;
  protected readonly page = editedRecord(
    (id) => (id === 'new' ? of({ shop_id: this.shopId }) : this.productCategoryService.getById(id)),
    (category: Partial<ProductCategory>) => this.show(category),
    () => this.productCategoryForm()!.getRawValue(),
    `/shop-manage/shops/${this.shopId}/products`,
  );
  protected readonly segments = computed(() => segments.filter(({ id }) => id !== 'admin' || this.page.isManager()));

  /** The category as it is stored. */
  protected readonly productCategory = computed(() => this.page.state.value() ?? {});
  private readonly language = inject(TranslateService).getCurrentLang();
  protected readonly title = computed(() =>
    this.page.isNew ? '카테고리등록하기' : nameIn(this.language, this.productCategory()),
  );
  protected readonly productCategoryForm = signal<CategoryForm | undefined>(undefined);
  protected readonly productCategorySegId = signal('base');
  private readonly showRefused = refusedFinder();

  protected readonly products = pagedList<Product>((page) =>
    this.productService.getAll({ search_text: '', category_id: this.page.id, page }),
  );
  protected readonly deleteConfirm = keptProducts(this.products);

  protected readonly doRefresh = pullToRefresh(async (event) => {
    if (!this.page.isNew) await Promise.all([this.page.state.refresh(), this.products.refresh()]);
    await (event.target as HTMLIonRefresherElement).complete();
  });

  ngOnInit(): void {
    void this.page.load();
    if (!this.page.isNew) void this.products.refresh();
  }

  private show(category: Partial<ProductCategory>): void {
    if (!this.page.isNew) {
      this.productCategoryForm.set(this.forms.productCategoryEditForm(category));
      return;
    }
    const form = this.forms.productCategoryNewForm();
    form.patchValue(category);
    // Shows at once which fields are missing.
    form.markAllAsTouched();
    this.productCategoryForm.set(form);
  }

  protected async save(): Promise<void> {
    const form = this.productCategoryForm()!;
    showMissing(form);
    const isNamed = !!form.value.name;
    if (!isNamed || form.invalid) {
      void this.soundService.playError();
      if (isNamed) this.formErrorToast.toastFirstError(form);
      else void this.toastService.warningMiddleToast('카테고리 이름을 입력해 주세요');
      if (!isNamed) refuse(form.controls.name, '카테고리 이름을 입력해 주세요');
      this.productCategorySegId.set('base');
      this.showRefused();
      return;
    }
    await (this.page.isNew ? this.add(form) : this.update(form));
  }

  private bodyOf = (category: ReturnType<CategoryForm['getRawValue']>) =>
    this.productCategoryService.transForm({ ...category, sort: numberOf(category.sort) });

  private add(form: CategoryForm): Promise<void> {
    const category = form.getRawValue();
    const { name, desc, is_hidden, is_limit_time } = category;
    const names = [name, nameIn(this.language, category as ProductCategory)];
    return this.page.send(
      () => this.productCategoryService.add(this.bodyOf(form.getRawValue())),
      async (category) => {
        await this.page.goOn(`/shop-manage/shops/${category.shop_id}/product-categories/${category.id}`);
        this.events.publishProductCategoryAdded(category);
        void this.toastService.successTopToast('등록되었습니다');
      },
      {
        form,
        update: (id) => this.productCategoryService.update(id, this.bodyOf(form.getRawValue())),
        find: () =>
          findSent(
            this.shopService.getProductCategoriesUpdate(this.shopId),
            names,
            this.productCategoryService.getById,
            { name, desc, is_hidden, is_limit_time },
          ),
      },
    );
  }

  private update(form: CategoryForm): Promise<void> {
    const { id } = this.page;
    return this.page.update({
      form,
      theirs: () =>
        this.productCategoryService
          .getById(id)
          .pipe(map((category) => this.forms.productCategoryEditForm(category).getRawValue())),
      // The answer may come without translations and hours: those stay as they were sent.
      write: (category) =>
        this.productCategoryService
          .update(id, this.bodyOf(category))
          .pipe(map((saved) => ({ ...category, ...saved }) as ProductCategory)),
      done: (category) => {
        this.page.showStored(category);
        this.events.publishProductCategoryUpdated(category);
        void this.toastService.successTopToast('수정되었습니다');
      },
    });
  }
}
