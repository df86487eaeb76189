import { Injectable, computed, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Subscription } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { ShopEventService } from '@/core/events/shop-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { readDate } from '@/core/format/date';
import { quietly } from '@/core/http/api';
import { BugReportService, errorText } from '@/core/http/bug-report-service';
import { AgencyService } from '@/core/market/agency-service';
import { ShopService } from '@/core/market/shop-service';
import { Id, Locale } from '@/core/records/common';
import { isJobOver, isUnderWay, orderStatus } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { User } from '@/core/records/user';
import { serverNow } from '@/core/server-now';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { OrderService } from '@/core/transactions/order-service';
import { QuestionService } from '@/core/transactions/question-service';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { firstOf } from '@/shared/text/item-names';

import { ConnectService } from './connect-service';
import { DeliveryOrderRealtimeService } from './delivery-order-realtime-service';
import { LiveList } from './live-list';
import { OrderRealtimeService } from './order-realtime-service';
import { QuestionRealtimeService } from './question-realtime-service';
import { RealtimeDeliveryOrder, RealtimeOrder, RealtimeQuestion } from './records';

const newFor = 3600_000;
const month = 30 * 24 * 3600_000;

/** The user's roles as a text, which tells when they change while the app is open. */
const workOf = ({ has_shop_count, roles }: User) =>
  [has_shop_count ?? 0, ...(roles ?? []).map(({ name }) => name).sort()].join();

const isNew = (timestamp: unknown) => !!timestamp && serverNow() - Number(timestamp) < newFor;

/** Every live list that the signed-in user has to see, by role. Screens read these and ask the database nothing. */
@Injectable({ providedIn: 'root' })
export class OrderSyncService {
  private readonly agencyService = inject(AgencyService);
  private readonly auth = inject(Auth);
  private readonly bugReportService = inject(BugReportService);
  private readonly connectService = inject(ConnectService);
  private readonly deliveryOrderRealtimeService = inject(DeliveryOrderRealtimeService);
  private readonly deliveryOrderService = inject(DeliveryOrderService);
  private readonly loginEventService = inject(LoginEventService);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly questionRealtimeService = inject(QuestionRealtimeService);
  private readonly questionService = inject(QuestionService);
  private readonly shopEventService = inject(ShopEventService);
  private readonly shopService = inject(ShopService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);

  private subTime = 0;
  private userId?: Id;
  private work = '';
  /** Counts sign-ins and logouts, so that work begun before one of them ends without effect. */
  private session = 0;
  private business = new Subscription();
  private askingAgencies = new Subscription();
  /** Whose jobs are followed. */
  private agencyIds?: string;

  /** Placed within the last month, or booked for a day since then. */
  private readonly inWindow = ({ timestamp, reservation_date }: { timestamp?: unknown; reservation_date?: unknown }) =>
    Number(timestamp) > this.subTime || Number(readDate(reservation_date)) > this.subTime;
  private readonly inProgress = (order: RealtimeOrder) => this.inWindow(order) && isUnderWay(order);
  private readonly isOpen = (question: RealtimeQuestion) => this.inWindow(question) && question.status === 1;

  private readonly customers = new LiveList<RealtimeOrder>({
    keep: this.inProgress,
    save: (rows) => this.orderService.setUserProcessOrdersCache(rows),
    failed: this.report('getUserProcessOrders'),
  });
  private readonly completed = new LiveList<RealtimeOrder>({
    keep: ({ status }) => status === orderStatus.completed,
    save: (rows) => this.orderService.setUserCompleteOrdersCache(rows),
    failed: this.report('getUserCompleteOrders'),
  });
  private readonly owners = new LiveList<RealtimeOrder>({
    keep: this.inProgress,
    save: (rows) => this.orderService.setShopOwnerOrdersCache(rows),
    failed: this.report('getShopOwnerOrders'),
  });
  private readonly workers = new LiveList<RealtimeOrder>({
    keep: (order) => this.inProgress(order) && !sameId(order.shop?.user_id, this.userId),
    save: (rows) => this.orderService.setShopWorkerOrdersCache(rows),
    failed: this.report('getShopWorkerOrders'),
  });
  private readonly agencies = new LiveList<RealtimeDeliveryOrder>({
    keep: (job) => this.inWindow({ ...job.order, ...job }) && !isJobOver(job),
    save: (rows) => this.deliveryOrderService.setAgencyDeliveryOrdersCache(rows),
  });
  private readonly questions = new LiveList<RealtimeQuestion>({
    keep: this.isOpen,
    save: (rows) => this.questionService.setUserProcessQuestionsCache(rows),
    failed: this.report('getUserProcessQuestions'),
  });
  private readonly shopQuestions = new LiveList<RealtimeQuestion>({
    keep: this.isOpen,
    save: (rows) => this.questionService.setShopOwnerProcessQuestionsCache(rows),
    failed: this.report('getShopOwnerProcessQuestions'),
  });
  private readonly all = [
    this.customers,
    this.completed,
    this.owners,
    this.workers,
    this.agencies,
    this.questions,
    this.shopQuestions,
  ];

  readonly processedOrders = this.customers.rows.asReadonly();
  readonly completedOrders = this.completed.rows.asReadonly();
  readonly ownerOrders = this.owners.rows.asReadonly();
  readonly workerOrders = this.workers.rows.asReadonly();
  readonly agencyDeliveryOrders = this.agencies.rows.asReadonly();
  readonly processQuestions = this.questions.rows.asReadonly();
  readonly ownerQuestions = this.shopQuestions.rows.asReadonly();

  readonly recepOrders = computed(() => this.ownerOrders().filter(({ status }) => status === orderStatus.received));
  readonly proOrders = computed(() =>
    this.ownerOrders().filter((order) => !order.reservation_date && order.status > orderStatus.received),
  );
  readonly rezOrders = computed(() =>
    this.ownerOrders().filter((order) => order.reservation_date && order.status !== orderStatus.received),
  );

  readonly processedOrdersLoading = this.customers.loading;
  readonly completedOrdersLoading = this.completed.loading;
  readonly ownerOrdersLoading = this.owners.loading;
  readonly workerOrdersLoading = this.workers.loading;
  readonly agencyDeliveryOrdersLoading = this.agencies.loading;
  readonly processQuestionsLoading = this.questions.loading;

  /** False until somebody's lists are asked for: before, an empty list says nothing. */
  readonly hasBegun = signal(false);

  readonly chatTypeTabIndex = signal('');

  async init(): Promise<void> {
    this.subTime = Date.now() - month;
    this.shopEventService.getShopAddedObservable().subscribe(() => void this.refreshOwnerShops());
    this.loginEventService.getFirebaseLoginBeforeObservable().subscribe(() => this.contentLoading());
    this.loginEventService.getFirebaseLoginAfterObservable().subscribe(() => void this.start());
    this.loginEventService.getLogoutBeforeObservable().subscribe(() => this.stop());
    this.loginEventService.getCurrentUserChangedObservable().subscribe((user) => {
      if (!this.userId) return;
      if (workOf(user) !== this.work) void this.getOrders();
      // Their record doesn't tell of another agency.
      else if (user.roles?.some(({ name }) => name === 'agency')) this.followAgencies();
    });
    await this.ordersQuestionsCacheLoad();
  }

  async ordersQuestionsCacheLoad(): Promise<void> {
    const { orderService, questionService, deliveryOrderService, session } = this;
    const show = async <T extends { id?: Id }>(list: LiveList<T>, remembered: Promise<T[] | null>) => {
      const rows = await remembered.catch(() => null);
      if (session === this.session) list.show(rows);
    };
    await Promise.all([
      show(this.customers, orderService.getUserProcessOrdersCache()),
      show(this.completed, orderService.getUserCompleteOrdersCache()),
      show(this.owners, orderService.getShopOwnerOrdersCache()),
      show(this.workers, orderService.getShopWorkerOrdersCache()),
      show(this.questions, questionService.getUserProcessQuestionsCache()),
      show(this.shopQuestions, questionService.getShopOwnerProcessQuestionsCache()),
      show(this.agencies, deliveryOrderService.getAgencyDeliveryOrdersCache()),
    ]);
  }

  async getOrders(): Promise<void> {
    const { session } = this;
    const [user, isWorker, isAgency] = await Promise.all([
      this.userService.getCurrentUser(),
      this.auth.isWorker(),
      this.auth.isAgency(),
    ]);
    const id = user?.id;
    if (!id || session !== this.session) return;
    this.userId = id;
    this.work = workOf(user);
    this.customers.follow([[id, this.orderRealtimeService.getUserProcessOrders(id)]]);
    this.completed.follow([[id, this.orderRealtimeService.getUserCompleteOrders(id)]]);
    this.workers.follow(isWorker ? [[id, this.orderRealtimeService.getShopWorkerOrders(id)]] : []);
    this.followBusiness(isAgency);
  }

  async getQuestion(): Promise<void> {
    const { session } = this;
    const id = (await this.userService.getCurrentUser())?.id;
    if (id && session === this.session) {
      this.questions.follow([[id, this.questionRealtimeService.getUserProcessQuestions(id)]]);
    }
  }

  async refreshOwnerShops(): Promise<void> {
    const { session } = this;
    const isAgency = await this.auth.isAgency();
    if (this.userId && session === this.session) this.followBusiness(isAgency);
  }

  contentLoading(): void {
    this.hasBegun.set(true);
    for (const list of this.all) list.wait();
  }

  getNewLabel(timestamp: unknown): string {
    return isNew(timestamp) ? '신규' : '';
  }

  /** In the reader's language; `items` are in the customer's. */
  orderItemName({ items, items_name_locale_messages: names }: RealtimeOrder): string {
    const own = names?.[this.translate.getCurrentLang() as Locale];
    return own || firstOf(items?.[0]?.product?.name, items?.length ?? 0, this.translate);
  }

  isNewLabel(): boolean {
    const lists = [this.customers, this.questions, this.shopQuestions, this.owners, this.workers];
    return lists.some((list) => list.rows().some(({ timestamp }) => isNew(timestamp)));
  }

  isOrderLoading = () =>
    [this.customers, this.completed, this.owners, this.workers, this.agencies].some((list) => list.loading());
  isQuestionLoading = () => this.processQuestionsLoading();
  isOrderEmpty = () => !this.getOrderCount() && !this.completedOrders().length;
  isRecepEmpty = () => !this.recepOrders().length;
  isProEmpty = () => !this.proOrders().length;
  isRezEmpty = () => !this.rezOrders().length;
  isQuestionEmpty = () => !this.getQuestionCount();

  totalCount = () => this.getOrderCount() + this.getQuestionCount();
  getOrderCount = () =>
    this.processedOrders().length +
    this.ownerOrders().length +
    this.workerOrders().length +
    this.agencyDeliveryOrders().length;
  getQuestionCount = () => this.processQuestions().length + this.ownerQuestions().length;

  /** Whether a room may be left; says why not. */
  valid(roomId: string): boolean {
    const has = (rows: { room_id?: string }[]) => rows.some(({ room_id }) => room_id === roomId);
    const say = (header: string, text: string) => void this.toastService.warningMiddleToast(header, text);
    if ([this.ownerOrders(), this.processedOrders(), this.workerOrders()].some(has)) {
      say('현재 진행중이 주문이 있습니다', '먼저 주문을 종료해주세요');
      return false;
    }
    if ([this.ownerQuestions(), this.processQuestions()].some(has)) {
      say('현재 진행중이 문의가 있습니다', '먼저 문의를 종료해주세요');
      return false;
    }
    return true;
  }

  private async start(): Promise<void> {
    this.end();
    const { session } = this;
    await this.ordersQuestionsCacheLoad();
    if (session === this.session) await Promise.all([this.getOrders(), this.getQuestion()]);
  }

  private stop(): void {
    this.hasBegun.set(false);
    this.userId = undefined;
    this.end();
    for (const list of this.all) list.clear();
  }

  private end(): void {
    this.session++;
    this.business.unsubscribe();
    for (const list of this.all) list.end();
  }

  /** Shops and agencies change while the app runs, so their ids are asked anew each time. Until then the lists go on. */
  private followBusiness(isAgency: boolean): void {
    this.business.unsubscribe();
    this.business = new Subscription();
    this.owners.wait();
    this.shopQuestions.wait();
    this.business.add(
      this.shopService
        .getMyshopIds(quietly())
        .pipe(this.connectService.untilAnswered({ orRefused: true }))
        .subscribe({
          next: (ids) => {
            this.owners.follow(ids.map((id) => [id, this.orderRealtimeService.getShopOrders(id)]));
            this.shopQuestions.follow(ids.map((id) => [id, this.questionRealtimeService.getShopQuestions(id)]));
          },
          error: () => {
            this.owners.refuse();
            this.shopQuestions.refuse();
          },
        }),
    );
    this.agencyIds = undefined;
    if (!isAgency) return this.agencies.follow([]);
    this.agencies.wait();
    this.followAgencies();
  }

  private followAgencies(): void {
    this.askingAgencies.unsubscribe();
    this.askingAgencies = this.agencyService
      .getMyAgencyIds(quietly())
      .pipe(this.connectService.untilAnswered({ orRefused: true }))
      .subscribe({
        next: (ids) => {
          if (ids.join() === this.agencyIds) return;
          this.agencyIds = ids.join();
          this.agencies.follow(
            ids.map((id) => [id, this.deliveryOrderRealtimeService.getAgencyDeliveryOrdersHome(id)]),
          );
        },
        error: () => this.agencies.refuse(),
      });
    this.business.add(this.askingAgencies);
  }

  private report(category: string) {
    return (error: unknown) =>
      this.bugReportService.add({ category, description: errorText(error) }).subscribe({ error: () => {} });
  }
}
