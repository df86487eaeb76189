import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { fastFoodOutline } from 'ionicons/icons';
import { firstValueFrom, from } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ProductService } from '@/core/market/product-service';
import { Product, ProductCategory } from '@/core/records/product';
import { Auth } from '@/core/user/auth';
import { Shell } from '@/platform/shell';
import { Form } from '@/shared/forms/form';
import { FormErrorToast } from '@/shared/forms/form-error-toast';
import { Empty } from '@/shared/lists/empty';
import { PageHeader } from '@/shared/lists/page-header';
import { busy } from '@/shared/once/busy';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';

import { refuse, refusedFinder, showMissing } from '../fields/editor-field';
import { EditorTabs } from '../fields/editor-tabs';
import { numberOf } from '../fields/number-of';
import { SwitchField } from '../fields/switch-field';
import { Translations } from '../translations/translations';
import { CategoryBase } from './category-base';
import { keptProducts } from './kept-products';
import { ProductCategoryEventService } from './product-category-event-service';
import { ProductCategoryService } from './product-category-service';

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
    Empty,
    IonContent,
    IonFooter,
    IonProgressBar,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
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
  private readonly navigation = inject(NavController);
  private readonly productCategoryService = inject(ProductCategoryService);
  private readonly productService = inject(ProductService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);

  private readonly route = inject(ActivatedRoute).snapshot.paramMap;
  private readonly id = this.route.get('id')!;
  protected readonly shopId = this.route.get('shop_id')!;
  protected readonly isNew = this.id === 'new';
  protected readonly isManager = toSignal(from(inject(Auth).isManager()), { initialValue: false });
  protected readonly segments = computed(() => segments.filter(({ id }) => id !== 'admin' || this.isManager()));

  /** As it is stored. */
  protected readonly productCategory = signal<Partial<ProductCategory>>({ shop_id: this.shopId });
  protected readonly productCategoryForm = signal<ReturnType<Form['productCategoryNewForm']> | undefined>(undefined);
  protected readonly productCategorySegId = signal('base');
  protected readonly loading = signal(false);
  protected readonly failed = signal(false);
  protected readonly saving = busy({ overlay: true });
  private readonly showRefused = refusedFinder();
  protected readonly failure = {
    title: '내용을 불러오지 못했습니다',
    button_text: '다시 시도',
    button_event: 'add_comment',
  };

  protected readonly products = pagedList<Product>((page) =>
    this.productService.getAll({ search_text: '', category_id: this.id, page }),
  );
  protected readonly deleteConfirm = keptProducts(this.products);

  protected readonly pullingIcon = inject(Shell).isAndroid ? fastFoodOutline : undefined;
  protected readonly doRefresh = pullToRefresh(async (event) => {
    if (!this.isNew) await Promise.all([this.getCategory(), this.products.refresh()]);
    await (event.target as HTMLIonRefresherElement).complete();
  });

  ngOnInit(): void {
    if (this.isNew) {
      const form = this.forms.productCategoryNewForm();
      form.patchValue({ shop_id: this.shopId });
      // It says at once what it needs.
      form.markAllAsTouched();
      this.productCategoryForm.set(form);
      return;
    }
    void this.getCategory();
    void this.products.refresh();
  }

  protected async getCategory(): Promise<void> {
    this.loading.set(true);
    this.failed.set(false);
    try {
      const category = await firstValueFrom(this.productCategoryService.getById(this.id));
      this.productCategory.set(category);
      this.productCategoryForm.set(this.forms.productCategoryEditForm(category));
    } catch {
      this.failed.set(!this.productCategoryForm());
    } finally {
      this.loading.set(false);
    }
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
    const body = this.productCategoryService.transForm({ ...form.getRawValue(), sort: numberOf(form.value.sort) });
    try {
      await (this.isNew ? this.add(body) : this.update(body));
    } catch {
      // Why has been said, and what was typed is still there.
    }
  }

  /** Saving lasts until its own editor is here: before that, another tap would make a second one. */
  private add(body: object): Promise<void> {
    return this.saving.run(async () => {
      const category = await firstValueFrom(this.productCategoryService.add(body));
      const editor = `/shop-manage/shops/${category.shop_id}/product-categories/${category.id}`;
      await this.navigation.navigateForward(editor, { replaceUrl: true, animated: false });
      this.events.publishProductCategoryAdded(category);
      void this.toastService.successTopToast('등록되었습니다');
    });
  }

  private async update(body: object): Promise<void> {
    const category = await this.saving.run(() => this.productCategoryService.update(this.id, body));
    this.productCategory.set(category);
    this.events.publishProductCategoryUpdated(category);
    void this.toastService.successTopToast('수정되었습니다');
  }
}
