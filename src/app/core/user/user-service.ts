import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, map } from 'rxjs';

import { Params, api, form, quietly } from '../http/api';
import { Id, Locale, Paged } from '../records/common';
import { UserCoupon } from '../records/coupon';
import { withLists } from '../records/lists';
import { Order } from '../records/order';
import { sameId } from '../records/same-id';
import { MySettings, OrderShip, User, isSamePlace } from '../records/user';
import { SignedIn } from '../storage/signed-in';
import { StorageService } from '../storage/storage-service';

export interface UserPayment {
  id: Id;
  card_no: string;
  card_type: string;
  token_exp: string;
}

export interface DeliveryBusiness {
  id: Id;
  name: string;
  address?: string;
  lat?: number;
  lng?: number;
  worker: { is_ready: boolean; is_approve: boolean };
}

export interface DeviceToken {
  token: string;
  disabled_push: boolean;
  user_agent: string;
  platform?: string | null;
  app_version?: string;
  created_at?: string;
}

/** Who is signed in, and where they want things delivered. */
@Injectable({ providedIn: 'root' })
export class UserService {
  private readonly http = inject(HttpClient);
  private readonly signedIn = inject(SignedIn);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);

  getCurrentUser = async () => (await this.signedIn.read()).user;
  saveCurrentUser = (user: User) => this.signedIn.saveUser(user);
  removeCurrentUser = () => this.signedIn.removeUser();

  getAuthToken = async () => (await this.signedIn.read()).token;
  saveAuthToken = (token: string) => this.signedIn.saveToken(token);
  saveSignIn = (user: User, token: string) => this.signedIn.begin(user, token);

  getLocale = async (): Promise<Locale> => ((await this.storage.getText('tovelo:locale')) as Locale) || 'ko';
  saveLocale = (locale: Locale) => this.storage.set('tovelo:locale', locale);
  isEmptyLocale = async () => !(await this.storage.getText('tovelo:locale'));

  getOrderShip = () => this.storage.getRecord<OrderShip>('tovelo:order_ship');
  saveOrderShip = (place: OrderShip) => this.storage.set('tovelo:order_ship', place);

  /** Typed at the checkout in place of the delivery location's `address_detail`, until that is ordered or replaced. */
  async getTypedDoor(): Promise<string | null> {
    const typed = await this.storage.getRecord<{ door: string; place: OrderShip }>('tovelo:typed_door');
    // Another window may show, and have typed for, another place than the one that is stored.
    return typed && isSamePlace(await this.getOrderShip(), typed.place) ? typed.door : null;
  }
  saveTypedDoor = (door: string, place: OrderShip) => this.storage.set('tovelo:typed_door', { door, place });
  removeTypedDoor = () => this.storage.remove('tovelo:typed_door');

  /** The place that the address bus stored last. */
  getOrderShipCache = () => this.storage.getRecord<OrderShip>('tovelo:order_ship_cache');
  saveOrderShipCache = (place: OrderShip) => this.storage.set('tovelo:order_ship_cache', place);

  getOrderShipDisplay(place?: OrderShip | null): string {
    if (!place) return this.translate.instant('주소를 선택해주세요') as string;
    const { short_address: short, address_detail: detail } = place;
    return (short?.trim() && short) || (detail?.trim() && detail) || (place.address ?? '');
  }

  async saveOrderShipAndSaveLatest(place: OrderShip): Promise<void> {
    const latest = await this.getLatestAddresses();
    await this.saveOrderShip(place);
    place.id = Date.now();
    const isKnown = latest.some(
      (known) => known.address === place.address && known.address_detail === place.address_detail,
    );
    // A rough position has no address: it would be an empty line.
    await this.saveLatestAddresses(isKnown || !place.address ? latest : [...latest, place]);
  }

  async getLatestAddresses(): Promise<OrderShip[]> {
    const latest = (await this.storage.getList<OrderShip>('tovelo:latest_addresses')) ?? [];
    return latest.sort((a, b) => Number(b.id) - Number(a.id));
  }

  saveLatestAddresses = (places: OrderShip[]) => this.storage.set('tovelo:latest_addresses', places);

  async deleteLatestAddress(place: OrderShip): Promise<void> {
    const latest = await this.getLatestAddresses();
    await this.saveLatestAddresses(latest.filter(({ id }) => !sameId(id, place.id)));
  }

  getIsLocationWatch = async () => (await this.storage.get<boolean>('tovelo:is_location_watch')) ?? false;
  saveIsLocationWatch = (isWatched: boolean) => this.storage.set('tovelo:is_location_watch', isWatched);

  getAppInstallTimestamp = async () => (await this.storage.get<number>('tovelo:app_install_timestamp')) ?? 0;
  saveAppInstallTimestamp = (time: number) => this.storage.set('tovelo:app_install_timestamp', time);

  getIsSaveOrderComment = () => this.storage.get<boolean>('tovelo:is_save_order_comment');
  saveIsSaveOrderComment = (isSaved: boolean) => this.storage.set('tovelo:is_save_order_comment', isSaved);

  getOrderComment = () => this.storage.getText('tovelo:order_comment');
  saveOrderComment = (comment: string) => this.storage.set('tovelo:order_comment', comment);

  getUserProfile = (id: Id): Observable<User> => this.http.get<User>(api`/users/${id}/profile`);
  updateUserProfile = (user: Partial<User>) => this.http.put(api`/users/${user.id!}/profile`, user);
  updatePassword = (passwords: { password: string; password_confirmation: string }) =>
    this.http.put(api`/user/password`, passwords);
  updateDisabledPush = (pushToken: string, disabled: boolean) =>
    this.http.put(api`/user/disabled-push/${pushToken}`, { disabled_push: disabled });

  getMyPayments = () => this.http.get<UserPayment[]>(api`/users/my/payments`);
  deleteUserPayment = ({ id }: Pick<UserPayment, 'id'>) => this.http.delete(api`/users/payments/${id}`);

  /** Whole, as they are saved: an answer may leave out what is off. */
  getMySettings = () =>
    this.signedIn
      .personal(this.http.get<Partial<MySettings>>(api`/users/my/settings`))
      .pipe(map((settings) => ({ ...new MySettings(), ...settings })));
  updateMySettings = (settings: MySettings) =>
    this.signedIn.personal(this.http.put<MySettings>(api`/users/my/settings`, settings));

  getMyDeliveryBusiness = (params: Params = {}) =>
    this.http
      .get<{ contract_shops: DeliveryBusiness[]; contract_agencies: DeliveryBusiness[] }>(api`/my-delivery-business`, {
        params,
      })
      .pipe(withLists('contract_shops', 'contract_agencies'));
  getMyDeliveryBusinessIds = () =>
    this.http
      .get<{ shop_ids: Id[]; agency_ids: Id[] }>(api`/my-delivery-business-ids`, quietly())
      .pipe(withLists('shop_ids', 'agency_ids'));
  toggleDeliveryBusinessReady = (
    type: 'shop' | 'agency',
    id: Id,
    ready: { is_ready: '1' | '0'; order_count: number; lat?: number; lng?: number },
  ) => this.http.put(api`/my-delivery-business/${type}/${id}/ready`, form(ready));

  getMyCoupons = (params: Params) => this.http.get<Paged<UserCoupon>>(api`/users/my/coupons`, { params });
  getMyOrders = (params: Params, how = {}) => this.http.get<Paged<Order>>(api`/users/my/orders`, { params, ...how });
  deleteUserOrder = (userId: Id, orderId: Id) => this.http.delete(api`/users/${userId}/orders/${orderId}`);
  getTokens = (id: Id) => this.http.get<DeviceToken[]>(api`/users/${id}/tokens`);

  getMyShopStatus = (params: Params = {}) => this.http.get<unknown>(api`/users/my/shop-status`, { params });
  getMyAddresses = (params: Params = {}) => this.http.get<unknown>(api`/users/my/addresses`, { params });
  getUserShopEventInfo = (id: Id) => this.http.get<unknown>(api`/users/${id}/shop-events`);
  getAll = (params: Params = {}) => this.http.get<Paged<User>>(api`/users`, { params });
  getById = (id: Id) => this.http.get<User>(api`/users/${id}`);
  add = (user: Partial<User>) => this.http.post<User>(api`/users`, user);
  update = (user: Partial<User>) => this.http.put<User>(api`/users/${user.id!}`, user);
  delete = (id: Id) => this.http.delete(api`/users/${id}`);
}
