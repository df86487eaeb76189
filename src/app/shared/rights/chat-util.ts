import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';
import { Id } from '@/core/records/common';
import { DeliveryOrder, Order, Question, shopNameIn } from '@/core/records/order';
import { hasEnded, isUnderWay, orderStatus } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { User } from '@/core/records/user';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';

/** Takes both backend records and live copies, which differ only in `timestamp`. */
type Some<T> = Partial<Omit<T, 'timestamp'>> | null | undefined;
type Person = { id?: Id } | null | undefined;
type OfShop = { shop?: Partial<Shop> | null } | null | undefined;

const isOwner = (record: OfShop, id: Id | undefined) => sameId(record?.shop?.user_id, id);
const isMaster = (record: OfShop, id: Id | undefined) => sameId(record?.shop?.master_user_id, id);
const isShopSide = (record: OfShop, user: Person) => isOwner(record, user?.id) || isMaster(record, user?.id);

const courierOnItsWay = ['ON_GOING', 'PICKED_UP', 'ASSIGNING_DRIVER'];

/**
 * Who is who in an order, a question or a delivery order, and what they may do. The shop side is the owner and
 * the representative manager. Screens ask here what to show and offer; the backend decides again by itself.
 */
@Injectable({ providedIn: 'root' })
export class ChatUtil {
  private readonly auth = inject(Auth);
  private readonly nav = inject(NavController);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);

  /** A deliverer can't read an order that has ended. */
  async canOrderReadAnd(order: Some<Order>): Promise<boolean> {
    const user = await this.userService.getCurrentUser();
    if (await this.auth.isManager()) return true;
    return order && hasEnded(order)
      ? sameId(order?.user_id, user?.id) || isShopSide(order, user)
      : this.canOrderRead(order, user);
  }

  canOrderRead = (order: Some<Order>, user: Person): boolean => this.canUpdateOrder(order, user);

  canOrderCancel(order: Some<Order>, user: Person): boolean {
    if (!order || !isUnderWay(order)) return false;
    const status = Number(order.status);
    const { received, confirmed } = orderStatus;
    const isEarly = status === received || (status === confirmed && !!order.reservation_date);
    return isShopSide(order, user) || (isEarly && sameId(order?.user_id, user?.id));
  }

  async canQuestionReadAnd(question: Some<Question>): Promise<boolean> {
    const user = await this.userService.getCurrentUser();
    return (await this.auth.isManager()) || sameId(question?.user_id, user?.id) || isShopSide(question, user);
  }

  async canDeliveryOrderReadAnd(job: Some<DeliveryOrder>): Promise<boolean> {
    const user = await this.userService.getCurrentUser();
    return (await this.auth.isManager()) || this.canDeliveryOrderRead(job, user);
  }

  canDeliveryOrderRead = (job: Some<DeliveryOrder>, user: Person): boolean =>
    sameId(job?.agency?.owner?.id, user?.id) || sameId(job?.worker_id, user?.id) || isShopSide(job, user);

  canDeliveryOrderCancel = (job: Some<DeliveryOrder>, user: Person): boolean =>
    ['reception', 'pending', 'processing'].includes(job?.status ?? '') &&
    (sameId(job?.agency?.owner?.id, user?.id) || isShopSide(job, user));

  /** Without the customer; `canUpdateOrder` has them. */
  canReadOrder = (order: Some<Order>, user: Person): boolean =>
    sameId(order?.worker_id, user?.id) || isShopSide(order, user);

  canUpdateOrder = (order: Some<Order>, user: Person): boolean =>
    this.canReadOrder(order, user) || sameId(order?.user_id, user?.id);

  /** Whether this person may cancel the order at all; `canOrderCancel` says whether they still can. */
  canCancelOrder = (order: Some<Order>, user: Person): boolean =>
    sameId(order?.user_id, user?.id) || isShopSide(order, user);

  progressOrder = (order: Some<Order>): boolean => !!order?.id && !hasEnded(order);

  progressQuestion = (question: Some<Question>): boolean => !!question?.id && ![0, 2].includes(Number(question.status));

  progressLalamove = (courierOrder: { lalamove_status?: string } | null | undefined): boolean =>
    courierOnItsWay.includes(courierOrder?.lalamove_status ?? '');

  /** Who brings the order; "app" is the shop itself. A courier's ride under way counts more than a later choice. */
  shipPartner = (order: Some<Order>): string | undefined =>
    this.progressLalamove(order?.progress_lalamove_api_order) ? 'lalamove' : order?.shop_delivery_type;

  isWithCourier = (order: Some<Order>): boolean => (this.shipPartner(order) || 'app') !== 'app';

  disabledLalamove = (order: Some<Order>): boolean =>
    !this.progressOrder(order) && !this.progressLalamove(order?.progress_lalamove_api_order);

  iamShop = (record: Some<Order | Question | DeliveryOrder>, user: Person): boolean =>
    !!record?.id && isShopSide(record, user);

  /** The points that a customer pays with become the shop's money, nobody else's. */
  earnsPoints = (order: Some<Order>, user: Person): boolean =>
    Number(order?.payment_point) > 0 && this.iamShop(order, user);

  iamWorker = (order: Some<Order>, user: Person): boolean => !!order?.id && sameId(order.worker_id, user?.id);

  iamUser = (record: Some<Order | Question>, user: Person): boolean => !!record?.id && sameId(record.user_id, user?.id);

  iamAgency = (job: Some<DeliveryOrder>, user: Person): boolean => !!job?.id && sameId(job.agency?.owner_id, user?.id);

  iamAgencyWorker = (job: Some<DeliveryOrder>, user: Person): boolean =>
    !!job?.id && !!job.agency && sameId(job.worker_id, user?.id);

  chatUserName(
    { user_id: id, user_name }: { user_id?: Id; user_name?: string },
    order: Some<Order>,
    question: Some<Question>,
  ): string {
    if (isOwner(order, id)) return this.shopName(order);
    if (isMaster(order, id)) return this.text('대표관리자');
    if (sameId(order?.worker_id, id)) return this.text('배달원');
    if (isOwner(question, id)) return this.shopName(question);
    return user_name ?? '';
  }

  private shopName = (record: Some<Order> | Some<Question>) => shopNameIn(record, this.translate.getCurrentLang());

  chatUserPosition(
    { id }: { id?: Id },
    order: Some<Order>,
    question: Some<Question>,
    job: Some<DeliveryOrder>,
  ): string | undefined {
    if (isOwner(order, id)) return this.text('사장님');
    if (isMaster(order, id)) return this.text('대표관리자');
    if (sameId(order?.worker_id, id)) return this.text('배달원');
    for (const record of [question, job]) {
      if (isOwner(record, id)) return this.text('사장님');
      if (isMaster(record, id)) return this.text('대표관리자');
    }
    return sameId(job?.agency?.owner_id, id) ? this.text('대행사 매니저') : undefined;
  }

  async orderChatTitleAnd(order: Some<Order>): Promise<string> {
    const user = await this.userService.getCurrentUser();
    const label = this.text(`${order?.order_label ?? ''}주문`);
    if (this.iamUser(order, user)) return title(this.shopName(order), label);
    return this.iamShop(order, user) ? title(order?.id, order?.ship?.buyer_name, label) : '';
  }

  async questionChatTitleAnd(question: Some<Question>): Promise<string> {
    const user = await this.userService.getCurrentUser();
    if (this.iamUser(question, user)) return title(this.shopName(question));
    return this.iamShop(question, user) ? title(question?.id, question?.buyer?.name) : '';
  }

  async deliveryOrderTitleAnd(job: Some<DeliveryOrder>): Promise<string> {
    const user = await this.userService.getCurrentUser();
    if (this.iamAgency(job, user)) return title(job?.id, job?.shop?.name);
    return this.iamShop(job, user) ? title(job?.id, job?.agency?.name) : '';
  }

  /** How many members have not seen the message yet. Those who have left the room don't count. */
  messageNoSeenCount(
    marks: { id: string; no_seen_user_ids?: Record<string, true> }[],
    messageId: string,
    members: { id?: Id }[],
  ): number {
    const unseen = marks.find(({ id }) => id === messageId)?.no_seen_user_ids ?? {};
    return members.filter(({ id }) => unseen[String(id)]).length;
  }

  orderId = (order: Some<Order>, job: Some<DeliveryOrder>): Id | undefined => job?.order_id || order?.id;

  shopId = (order: Some<Order>, question: Some<Question>, job: Some<DeliveryOrder>): Id =>
    order?.shop_id || question?.shop_id || job?.shop_id || '';

  ownerId = (order: Some<Order>, question: Some<Question>): Id => order?.shop?.user_id || question?.shop?.user_id || '';

  userLevelName(level: Id | null | undefined): string {
    const names: Record<string, string> = { 2: '실버', 3: '골드', 4: 'VIP' };
    return this.text(names[String(level)] ?? '브론즈');
  }

  /** A ride service brings the order for its own fare, in place of the shop's delivery fee. Amounts may be text. */
  orderGrandTotal(order: Some<Order>): number {
    if (order?.delivery_type !== 'grab' || !order.grab_price) return order?.grand_total ?? 0;
    return Number(order.grand_total ?? 0) - Number(order.ship_price ?? 0) + Number(order.grab_price);
  }

  /** The avatar that a message carries: the shop's people may write under another one than their own. */
  getShopOwnerAvatarUrl(shop: Partial<Shop> | null | undefined, user: Partial<User> | null | undefined): string {
    return (sameId(shop?.user_id, user?.id) ? shop?.owner?.avatar_url : user?.avatar_url) || '';
  }

  async authError(): Promise<void> {
    void this.toastService.dangerTopToast('권한이 없습니다');
    await this.gotoOrders();
  }

  gotoOrders = () => this.nav.navigateRoot('/order');

  private text(key: string) {
    return this.translate.instant(key) as string;
  }
}

const title = (...pieces: (Id | null | undefined)[]) => pieces.filter(Boolean).join(' ');
