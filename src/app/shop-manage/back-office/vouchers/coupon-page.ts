import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';

import { CouponEdit, CouponService } from '@/checkout/savings/coupon-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Coupon } from '@/core/records/coupon';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { Form } from '@/shared/forms/form';
import { ListState } from '@/shared/lists/list-state';
import { isSame } from '@/shared/once/merge';
import { OfficeHeader } from '@/shared/page/office-header';
import { Choice } from '@/shop-manage/catalogue/fields/choice';
import { followed } from '@/shop-manage/catalogue/fields/followed';
import { refuse, refusedFinder } from '@/shop-manage/catalogue/fields/editor-field';
import { FormSection } from '@/shop-manage/catalogue/fields/form-section';
import { SelectField } from '@/shop-manage/catalogue/fields/select-field';
import { SwitchField } from '@/shop-manage/catalogue/fields/switch-field';
import { TextField } from '@/shop-manage/catalogue/fields/text-field';
import { utcOf } from '@/shop-manage/catalogue/fields/utc-of';
import { editedRecord } from '@/shop-manage/catalogue/records/edited-record';
import { inLanguage } from '@/shop-manage/catalogue/translations/in-language';

import { ShopSearchRow } from '../shop-search-row';
import { CouponEventService } from './coupon-event-service';
import { MomentField } from './moment-field';

type CouponForm = ReturnType<Form['couponNewForm']>;

const dates = ['use_start_at', 'use_end_at', 'display_start_at', 'display_end_at'] as const;

/** The fields by which a saved voucher is recognised after a lost answer. */
const told = ['type', 'shop_id', 'currency', 'price', 'limit_price', 'use_type', 'period_day', 'use_start_at'] as const;

/** What a voucher takes off, where, and for how long. */
@Component({
  selector: 'app-shop-coupon',
  imports: [
    FormSection,
    IonContent,
    ListState,
    MomentField,
    OfficeHeader,
    SelectField,
    ShopSearchRow,
    SwitchField,
    TextField,
    TranslatePipe,
  ],
  templateUrl: './coupon-page.html',
  styleUrl: '../record-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CouponPage {
  private readonly couponService = inject(CouponService);
  private readonly events = inject(CouponEventService);
  private readonly forms = inject(Form);
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly language = this.translate.getCurrentLang();
  private readonly selectedShopId = inject(ActivatedRoute).snapshot.queryParamMap.get('selected_shop_id') ?? '';

  protected readonly page = editedRecord(
    (id) =>
      id === 'new' ? this.couponService.create({ selected_shop_id: this.selectedShopId }) : this.couponService.edit(id),
    (answer: CouponEdit) => this.show(answer),
    () => this.form().value,
    '/shop-manage/shop-coupons',
  );
  private readonly showRefused = refusedFinder();
  private coupon: Coupon = {};
  protected readonly lists = signal<CouponEdit | undefined>(undefined);
  protected readonly form = signal<CouponForm>(this.forms.couponNewForm());
  private readonly now = followed(this.form);
  protected readonly values = computed(() => this.now().getRawValue());

  protected readonly hasShop = computed(
    () => this.page.isNew && ['shop', 'shop_coupon'].includes(this.values().type ?? ''),
  );
  protected readonly shops = computed(() =>
    (this.lists()?.myshops ?? []).map(({ id, name }): Choice => ({ value: id!, text: name })),
  );
  protected readonly shopName = computed(
    () => this.shops().find(({ value }) => sameId(value, this.values().shop_id))?.text,
  );
  /** The shop's currency decides which amounts there are. */
  protected readonly lacksShop = computed(() => this.hasShop() && !this.values().shop_id && !this.values().currency);
  protected readonly shopFirst = { value: '', label: '먼저 상점을 선택해주세요', disabled: true };
  protected readonly prices = computed((): Choice[] => {
    if (this.lacksShop()) return [this.shopFirst];
    const { currency, price } = this.values();
    const offered = (this.lists()?.price_options[currency ?? ''] ?? []).map(Number);
    const choice = (value: number) => ({ value, text: this.mycurrency.transform(value, currency) });
    // A manager's own amount shows as it is, but isn't among the offers.
    const own = price && !offered.includes(Number(price)) ? [{ ...choice(price), disabled: true }] : [];
    return [...offered.map(choice), ...own];
  });
  protected readonly useTypes: Choice[] = [
    { value: 'day', label: '사용자 발급일 기준' },
    { value: 'period', label: '기간' },
  ];
  protected readonly names = (
    [
      ['en_name', '영어'],
      ['vi_name', '베트남어'],
      ['ja_name', '일본어'],
      ['zh_name', '중국어'],
      ['th_name', '태국어'],
    ] as const
  ).map(([name, language]) => ({ name, label: `${this.text('이름|항목')} (${this.text(language)})` }));

  constructor() {
    void this.page.load();
  }

  protected changeShop(): void {
    const shop = this.lists()?.myshops.find(({ id }) => sameId(id, this.values().shop_id));
    this.form().patchValue({ currency: shop?.currency ?? '', price: null });
  }

  protected changeCurrency(): void {
    this.form().patchValue({ price: null });
  }

  protected chooseShop(shop: Partial<Shop>): void {
    if (sameId(shop.id, this.values().shop_id)) return;
    this.lists.update((lists) => lists && { ...lists, myshops: [...lists.myshops, shop] });
    this.form().patchValue({ shop_id: shop.id });
    // An amount stays while its currency does; a shop that was found by its name may come without one.
    if (shop.currency && shop.currency !== this.values().currency) this.changeShop();
  }

  protected async saveCoupon(): Promise<void> {
    const form = this.form();
    if (!this.valid() || !this.page.accepts(form)) return;
    await (this.page.isNew ? this.add(form) : this.update(form));
  }

  private bodyOf(value: CouponForm['value']) {
    return { ...value, ...Object.fromEntries(dates.map((name) => [name, utcOf(value[name])])) };
  }

  private add(form: CouponForm): Promise<void> {
    const all = form.getRawValue();
    const sent = Object.fromEntries(told.map((name) => [name, all[name]]));
    // Lists show the voucher's name in the reader's language.
    const names = [all.name, ...this.names.map(({ name }) => all[name])];
    const isIt = (coupon: Coupon) => {
      const stored = this.forms.couponEditForm(coupon).getRawValue();
      return names.some((name) => isSame(stored, { ...sent, name }));
    };
    return this.page.send(
      () => this.couponService.add(this.bodyOf(form.value)),
      async (coupon) => {
        void this.toastService.successTopToast('등록되었습니다');
        const shop = this.lists()?.myshops.find(({ id }) => sameId(id, coupon.shop_id));
        this.events.publishCouponAdded(inLanguage(this.language, { shop, ...coupon }));
        await this.page.leave();
      },
      {
        form,
        update: (id) => this.couponService.update(id, this.bodyOf(form.value)),
        find: () => this.couponService.getAllMass({ page: '1' }).pipe(map(({ data }) => data.find(isIt))),
      },
    );
  }

  private update(form: CouponForm): Promise<void> {
    const { id } = this.page;
    return this.page.update({
      form,
      theirs: () => this.couponService.edit(id).pipe(map(({ coupon }) => this.forms.couponEditForm(coupon).value)),
      write: (coupon) => this.couponService.update(id, this.bodyOf(coupon)),
      done: (coupon) => {
        void this.toastService.successTopToast('수정되었습니다');
        this.events.publishCouponUpdated(inLanguage(this.language, coupon));
        this.page.showStored({ ...this.lists()!, coupon });
      },
    });
  }

  protected deleteConfirm(): void {
    this.page.ask('삭제하시겠습니까?', () =>
      this.page.send(
        () => this.couponService.delete(this.page.id),
        async () => {
          void this.toastService.successTopToast('삭제되었습니다');
          this.events.publishCouponDeleted(this.coupon);
          await this.page.leave();
        },
      ),
    );
  }

  private show(answer: CouponEdit): void {
    this.lists.set(answer);
    this.coupon = answer.coupon;
    if (!this.page.isNew) {
      this.form.set(this.forms.couponEditForm(answer.coupon));
      return;
    }
    const form = this.forms.couponNewForm();
    const shop = answer.myshops.find(({ id }) => sameId(id, this.selectedShopId));
    form.patchValue({ type: answer.type, shop_id: this.selectedShopId, currency: shop?.currency ?? '' });
    // Shows at once which fields are missing.
    form.markAllAsTouched();
    this.form.set(form);
  }

  /** Checks that the voucher has either a number of days or two dates. */
  private valid(): boolean {
    const { use_type, period_day, use_start_at, use_end_at } = this.form().controls;
    const isByDay = use_type.value === 'day';
    const missing = isByDay
      ? [period_day].filter(({ value }) => !Number(value))
      : [use_start_at, use_end_at].filter(({ value }) => !value);
    if (!missing.length) return true;
    const text = isByDay ? '사용자 발급일로부터 사용 일수를 입력해 주세요' : '사용 기간을 입력해 주세요';
    void this.toastService.warningTopToast(text);
    for (const field of missing) refuse(field, text);
    this.showRefused();
    return false;
  }

  private text(key: string): string {
    return this.translate.instant(key) as string;
  }
}
