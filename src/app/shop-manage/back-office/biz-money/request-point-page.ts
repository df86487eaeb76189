import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { Observable } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { Failures } from '@/core/feedback/failures';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { Id } from '@/core/records/common';
import { RequestPoint } from '@/core/records/request-point';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { Form } from '@/shared/forms/form';
import { ListState } from '@/shared/lists/list-state';
import { Newest } from '@/shared/once/newest';
import { OfficeHeader } from '@/shared/page/office-header';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { CodeGroupLabelPipe } from '@/shared/status/labels';
import { Markup } from '@/shared/text/markup';
import { Choice } from '@/shop-manage/catalogue/fields/choice';
import { followed } from '@/shop-manage/catalogue/fields/followed';
import { SelectField } from '@/shop-manage/catalogue/fields/select-field';
import { TextField } from '@/shop-manage/catalogue/fields/text-field';
import { editedRecord } from '@/shop-manage/catalogue/records/edited-record';

import { codeGroups } from '../code-groups';
import { Fact } from '../facts';
import { ShopSearchRow } from '../shop-search-row';
import { AccountLine } from './account-line';
import { RequestPointEdit, RequestPointEventService, RequestPointService } from './request-point-service';

const list = '/shop-manage/request-points';

/** A request to buy biz money: shops make it here, and the operator's people decide about it. */
@Component({
  selector: 'app-request-point',
  imports: [
    AccountLine,
    CodeGroupLabelPipe,
    DefaultStatusColorPipe,
    Fact,
    Icon,
    IonContent,
    IonFooter,
    ListState,
    Markup,
    MycurrencyPipe,
    OfficeHeader,
    ReactiveFormsModule,
    SelectField,
    ShopSearchRow,
    TextField,
    TranslatePipe,
  ],
  templateUrl: './request-point-page.html',
  styleUrls: ['../record-page.scss', './request-point-page.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RequestPointPage {
  private readonly events = inject(RequestPointEventService);
  private readonly failures = inject(Failures);
  private readonly forms = inject(Form);
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly router = inject(Router);
  private readonly shopEvents = inject(ShopEventService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  protected readonly requests = inject(RequestPointService);
  private selectedShopId = inject(ActivatedRoute).snapshot.queryParamMap.get('selected_shop_id') ?? '';

  protected readonly icon = closeOutline;
  protected readonly groups = codeGroups(['default-status', 'payment-method']);
  protected readonly page = editedRecord(
    (id) => (id === 'new' ? this.requests.create({ selected_shop_id: this.selectedShopId }) : this.requests.edit(id)),
    (answer: RequestPointEdit) => this.show(answer),
    () => this.form().getRawValue(),
    list,
  );

  /** The stored request, or what the backend proposes for a new one. */
  protected readonly request = signal<RequestPoint>({});
  protected readonly lists = signal<RequestPointEdit | undefined>(undefined);
  protected readonly form = signal(this.forms.requestPointNewForm());
  private readonly now = followed(this.form);
  protected readonly values = computed(() => this.now().getRawValue());
  protected readonly shown = computed(() => (this.page.isNew ? this.values() : this.request()));

  protected readonly shopName = computed(() => {
    const { shop_id, shop } = this.request();
    return shop_id && shop ? this.choice(shop).text : undefined;
  });
  protected readonly shops = computed(() => (this.lists()?.myshops ?? []).map((shop) => this.choice(shop)));
  protected readonly prices = computed(() => {
    const { payment_currency, is_tax, tax_percent } = this.values();
    const tax = is_tax ? ` ( ${tax_percent} % ${this.translate.instant('VAT 별도') as string} )` : '';
    return (this.lists()?.price_options[payment_currency ?? ''] ?? []).map(Number).map((value): Choice => ({
      value,
      text: this.mycurrency.transform(value, payment_currency) + tax,
    }));
  });
  /** The bank accounts to choose from. */
  protected readonly accounts = signal<string[]>([]);
  private readonly quote = new Newest();
  protected readonly isQuoting = this.quote.loading;

  constructor() {
    void this.page.load();
  }

  protected async changeShop(id: Id): Promise<void> {
    this.selectedShopId = String(id);
    const queryParams = { selected_shop_id: id };
    await this.router.navigate(['/shop-manage/request-points/new'], { queryParams, replaceUrl: true });
    await this.page.load();
  }

  protected chooseShop(shop: Partial<Shop>): void {
    this.request.update((request) => ({ ...request, shop_id: shop.id, shop }));
    this.lists.update(
      (lists) => lists && { ...lists, myshops: [...lists.myshops.filter(({ id }) => !sameId(id, shop.id)), shop] },
    );
    this.form().patchValue({ shop_id: shop.id });
    if (this.values().payment_price) this.changePrice();
  }

  protected changeCurrency(): void {
    this.form().patchValue({ payment_price: null });
    this.changePrice();
    this.setupBankAccounts();
  }

  /** The sum to deposit always belongs to the amount that is chosen; until it is known there is none. */
  protected changePrice(): void {
    const { shop_id, payment_price, payment_method, payment_currency } = this.values();
    this.quote.cancel();
    this.form().patchValue({ grand_total: null, credit_point: null });
    if (!payment_price || !shop_id) return;
    this.quote.run(this.requests.changePrice(shop_id, { payment_price, payment_method, payment_currency })).subscribe({
      next: ({ grand_total, credit_point }) => this.form().patchValue({ grand_total, credit_point }),
      error: (reason: unknown) => this.failures.tell(reason),
    });
  }

  protected send(): void {
    if (!this.page.accepts(this.form())) return;
    // The sum couldn't be loaded: asks for it again, and sends nothing.
    if (this.values().grand_total == null) return this.changePrice();
    const question = '비즈 머니 충전 요청 후 표시된 계좌로 송금 부탁드립니다. 충전 요청하시겠습니까?';
    this.page.ask(question, () => {
      // The list must be loaded again, even if this gets no answer.
      this.requests.init = true;
      return this.page.send(
        () => this.requests.add(this.form().getRawValue()),
        async (request) => {
          this.requests.init = false;
          await this.page.goOn(`${list}/${request.id}`);
          this.events.publishRequestPointAdded({ shop: this.request().shop, ...request });
          void this.toastService.successTopToast('요청이 완료되었습니다');
        },
        { list },
      );
    });
  }

  protected act(
    question: string,
    action: (request: RequestPoint) => Observable<RequestPoint>,
    told: string,
    button?: string,
  ): void {
    const send = async () => {
      let isDone = false;
      await this.page.send(
        () => action(this.request()),
        (request) => {
          isDone = true;
          this.request.set(request);
          void this.toastService.successTopToast(told);
        },
      );
      // After a failure it may be done all the same: the list is loaded again on return, and nothing more is offered until
      // the request has been read again.
      this.requests.init = !isDone;
      await (isDone ? this.page.state.refresh() : this.page.load());
      // What couldn't be read again may be older than what lists show by now.
      if (this.page.state.value()) this.events.publishRequestPointUpdated(this.request());
      // The shop's balance may have changed, which the homes show, too.
      this.shopEvents.publishShopUpdated({ id: this.request().shop_id });
    };
    this.page.ask(question, send, button);
  }

  protected approve(): void {
    const question = this.request().status === 'pending' ? '입금확인 하시겠습니까?' : '요청을 승인하시겠습니까?';
    this.act(question, this.requests.approve, '요청이 처리되었습니다');
  }

  private show(answer: RequestPointEdit): void {
    const { request_point } = answer;
    this.lists.set(answer);
    this.request.set(request_point);
    if (!this.page.isNew) {
      this.form.set(this.forms.requestPointEditForm(request_point));
      return;
    }
    const form = this.forms.requestPointNewForm();
    const { shop_id, payment_method, payment_currency, is_tax, tax_percent, ewt_percent } = request_point;
    form.patchValue({ shop_id, payment_method, payment_currency, is_tax, tax_percent, ewt_percent });
    // Shows at once which fields are missing.
    form.markAllAsTouched();
    this.quote.cancel();
    this.form.set(form);
    this.setupBankAccounts();
  }

  /** Pesos can also be paid as a bill, which then comes first. */
  private setupBankAccounts(): void {
    const currency = this.form().value.payment_currency ?? '';
    const { [currency]: own, BILLPAYMENT: bill } = this.lists()?.bank_accounts ?? {};
    const accounts = [currency === 'PHP' ? bill : undefined, own].filter((account) => !!account) as string[];
    this.accounts.set(accounts);
    this.form().patchValue({ bank_account: accounts[0] ?? '' });
  }

  private choice({ id, name, point }: Partial<Shop>): Choice {
    return { value: id!, text: `${name} / ${(point ?? 0).toLocaleString('en-US')}` };
  }
}
