import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { defer, switchMap, throwError } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { User } from '@/core/records/user';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { FirebaseAuthService } from '@/realtime/firebase-auth-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { RealtimeDatabase } from '@/realtime/realtime-database';

import { LiveCity, openLiveCity, soon } from '../../../testing/live-city';
import { SignOutService } from './sign-out-service';

describe('signing out', () => {
  let city: LiveCity;
  let user: User;
  const lists = ['/question/question_users/process/1', '/transaction/order_users/process/1'];
  const isIn = async () => (await TestBed.inject(RealtimeDatabase).open()).isSignedIn();

  beforeAll(async () => {
    city = await openLiveCity();
  });
  afterAll(() => city.close());

  beforeEach(async () => {
    const cover = { presentLoading: () => Promise.resolve({ dismiss: () => Promise.resolve(true) }) };
    await city.startPhone([
      { provide: AlertService, useValue: {} },
      { provide: LoadingService, useValue: cover },
      { provide: NavController, useValue: { navigateRoot: () => Promise.resolve(true) } },
      { provide: ToastService, useValue: { dangerTopToast: () => Promise.resolve() } },
    ]);
    user = await city.signIn('customer');
    await TestBed.inject(OrderSyncService).init();
    await TestBed.inject(FirebaseAuthService).init();
    await soon(() => expect(city.followed()).toEqual(expect.arrayContaining(lists)));
  });

  it('leaves nobody signed in, neither to the app nor to the live database', async () => {
    await TestBed.inject(SignOutService).logout(user);
    expect([await TestBed.inject(UserService).getCurrentUser(), await isIn(), city.followed()]).toEqual([
      null,
      false,
      [],
    ]);
  });

  it('also ends the live lists that have begun again while the backend was asked', async () => {
    const auth = TestBed.inject(Auth);
    const leave = auth.logout;
    const comeBack = () => TestBed.inject(FirebaseAuthService).tryFirebaseLogin();
    vi.spyOn(auth, 'logout').mockReturnValue(defer(comeBack).pipe(switchMap(leave)));
    await TestBed.inject(SignOutService).logout(user);
    expect(TestBed.inject(OrderSyncService).hasBegun()).toBe(false);
  });

  it('that fails leaves the live lists as they were', async () => {
    vi.spyOn(TestBed.inject(Auth), 'logout').mockReturnValue(throwError(() => 'Server Error'));
    await TestBed.inject(SignOutService).logout(user);
    await soon(() => expect(city.followed()).toEqual(expect.arrayContaining(lists)));
    expect(await isIn()).toBe(true);
  });
});
