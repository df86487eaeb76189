import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, filter, from, map, switchMap } from 'rxjs';

import { Facebook } from '@/platform/facebook';

import { environment } from '../environment';
import { LoginEventService } from '../events/login-event-service';
import { answered, api, handedOutByBackend, quietly } from '../http/api';
import { Id } from '../records/common';
import { User, UserBenefit } from '../records/user';
import { SignedIn } from '../storage/signed-in';
import { StorageService } from '../storage/storage-service';
import { UserService } from './user-service';

export interface LoginResponse {
  user: User;
  token: string;
  firebase_token: string;
}

/** Comes with a sent code and goes back with the typed one. */
export interface PhoneCodeTicket {
  expires: number | string;
  signature: string;
}

export type PhoneLoginResult = { signup_url: string } | LoginResponse[];
export type PhoneCodeType = 'aws' | 'kakao_at';

/** Fields of the stored user that are taken from the backend's answer, if it has them. The others stay. */
const refreshed = [
  'benefit',
  'level',
  'name',
  'unread_count',
  'has_shop_count',
  'is_order',
  'point',
  'comment_count',
  'available_coupon_count',
  'roles',
  'permission_names',
  'shop_color',
  'unread_coupons_count',
] satisfies (keyof User)[];

/** Some backends leave out what is zero. */
const none = { unread_count: 0, unread_coupons_count: 0, available_coupon_count: 0, comment_count: 0, point: 0 };

export interface Benefits<T = unknown> {
  currentUser: User;
  benefitList: T[];
}

const managerRoles = ['shop-manager', 'shop-area-manager', 'system'];

/** Signing in and out, and the roles of the signed-in user. `UserService` knows who that is. */
@Injectable({ providedIn: 'root' })
export class Auth {
  private readonly facebook = inject(Facebook);
  private readonly http = inject(HttpClient);
  private readonly loginEventService = inject(LoginEventService);
  private readonly signedIn = inject(SignedIn);
  private readonly storage = inject(StorageService);
  private readonly userService = inject(UserService);

  login = (email: string, password: string, token: string) =>
    this.http.post<LoginResponse>(api`/login`, { email, password, ...checked(token) });
  register = (user: object, token: string) => this.http.post(api`/register`, { ...user, ...checked(token) });
  existsUser = (kind: string, record: object) =>
    this.http.post<{ message?: string }>(api`/login/exists/${kind}`, record);
  sendForgotPassword = (email: string) => this.http.post(api`/password/send`, { email });

  sendFindUserIdSms = (type: PhoneCodeType, callingCode: string, telephone: string, token: string) =>
    this.http.post<PhoneCodeTicket>(api`/find-user-id-sms`, {
      calling_code: callingCode,
      telephone,
      type,
      ...checked(token),
    });
  telephoneLogin = (callingCode: string, telephone: string, code: string, ticket: PhoneCodeTicket) =>
    this.http.get<PhoneLoginResult>(api`/login/telephone/${callingCode}/${telephone}/${code}`, {
      params: { expires: ticket.expires, signature: ticket.signature },
    });
  telephoneSignup = (signupUrl: string, record: object) =>
    this.http.post<LoginResponse>(signupUrl, record, { context: handedOutByBackend() });

  sendTelephoneVerificationSms = (type: PhoneCodeType, callingCode: string, telephone: string, token: string) =>
    this.http.post<PhoneCodeTicket>(api`/telephone-verification-sms`, {
      calling_code: callingCode,
      telephone,
      type,
      ...checked(token),
    });
  telephoneVerify = (userId: Id, code: string, ticket: PhoneCodeTicket) =>
    this.http.get<User>(api`/telephone/verify/${userId}/${code}`, {
      params: { expires: ticket.expires, signature: ticket.signature },
    });
  sendVerificationEmail = () => this.http.get(api`/email/resend`);

  me = () => this.signedIn.personal(this.http.get<User>(api`/me`));
  myUnread = () =>
    this.signedIn.personal(this.http.get<{ unread_count?: number; unread_coupons_count?: number }>(api`/my-unread`));

  /** Completes without a value when the sign-in has ended by the time the answer comes. */
  myinfo(how = answered()): Observable<User> {
    return this.signedIn.personal(this.http.get<Partial<User>>(api`/myinfo`, how)).pipe(
      switchMap((answer) => {
        const info = { ...none, ...answer };
        const carried = refreshed.filter((name) => name in info);
        return this.refreshUser(Object.fromEntries(carried.map((name) => [name, info[name]])));
      }),
    );
  }

  getBenefit<T>(): Observable<Benefits<T>> {
    return this.signedIn
      .personal(this.http.get<{ benefit: UserBenefit; benefit_list: T[] }>(api`/benefit`))
      .pipe(
        switchMap(({ benefit, benefit_list }) =>
          this.refreshUser({ benefit }).pipe(map((currentUser) => ({ currentUser, benefitList: benefit_list }))),
        ),
      );
  }

  /** Asked for again and again during an outage; `FirebaseAuthService` explains it once. */
  getFirebaseCustomToken = () => this.signedIn.personal(this.http.get<string>(api`/firebase-custom-token`, quietly()));

  logout = () => this.http.post(api`/logout`, {});
  /** Signs out the user's other devices. */
  logoutApi = () => this.http.put(api`/me/logout`, {});
  logoutUserApi = (id: Id) => this.http.put(api`/users/${id}/logout`, {});
  expire = () => this.http.post(api`/expire`, {});

  /** Resolves once both are removed: the realtime sign-in would come back for a stored user. */
  logoutStorage = () => this.signedIn.remove();
  logoutFacebook = () => this.facebook.logout();

  saveFirebaseAccessToken = (token: string) => this.storage.set('tovelo:firebase:access_token', token);
  getFirebaseAccessToken = () => this.storage.get<string>('tovelo:firebase:access_token');

  isRole = (name: string) => this.hasRole([name]);
  isManager = () => this.hasRole(managerRoles);
  isWorker = () => this.isRole('worker');
  isAgency = () => this.isRole('agency');
  isSystem = () => this.isRole('system');

  private async hasRole(names: string[]): Promise<boolean> {
    const user = await this.userService.getCurrentUser();
    return !!user?.roles?.some(({ name }) => names.includes(name));
  }

  private refreshUser(fields: Partial<User>): Observable<User> {
    return from(this.userService.getCurrentUser()).pipe(
      filter((user) => !!user?.id),
      switchMap((stored) => {
        const user = { ...stored!, ...fields };
        return from(this.loginEventService.publishCurrentUserChanged(user)).pipe(map(() => user));
      }),
    );
  }
}

const checked = (token: string) => ({ site_key: environment.recaptchaSiteKey, token });
