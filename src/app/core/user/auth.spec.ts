import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Observable, firstValueFrom, lastValueFrom } from 'rxjs';

import { Facebook } from '@/platform/facebook';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { provideTextsIn } from '../../../testing/texts';
import { environment } from '../environment';
import { LoginEventService } from '../events/login-event-service';
import { errorInterceptor } from '../http/error-interceptor';
import { noAnswer } from '../records/common';
import { User } from '../records/user';
import { Auth } from './auth';
import { UserService } from './user-service';

describe('the signed-in user', () => {
  let auth: Auth;
  let users: UserService;
  let backend: HttpTestingController;

  const minh = {
    ...{ id: 7, name: 'Minh', email: 'minh@example.com', point: 10, unread_count: 3 },
    ...{ roles: [{ name: 'worker' }], permission_names: ['deliver'] },
  } as User;
  const answer = (path: string, body: object) => backend.expectOne(environment.apiUrl + path).flush(body);

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([errorInterceptor])),
        provideHttpClientTesting(),
        provideTextsIn('en'),
        { provide: KeyValueStore, useClass: MemoryStore },
        { provide: Facebook, useValue: {} },
      ],
    });
    auth = TestBed.inject(Auth);
    users = TestBed.inject(UserService);
    backend = TestBed.inject(HttpTestingController);
  });

  it('is refreshed, keeps what the answer leaves out but for counts, and is stored before anyone hears of it', async () => {
    await users.saveCurrentUser(minh);
    const heard = firstValueFrom(TestBed.inject(LoginEventService).getCurrentUserChangedObservable()).then(() =>
      users.getCurrentUser(),
    );
    const refreshed = lastValueFrom(auth.myinfo());
    answer('/myinfo', { name: 'Minh An', point: 25, has_shop_count: 1, roles: [], email: 'not merged' });
    const { email, permission_names } = minh;
    const refreshedFields = { name: 'Minh An', point: 25, has_shop_count: 1, roles: [], unread_count: 0 };
    const expected = { id: 7, ...refreshedFields, email, permission_names };
    expect(await refreshed).toMatchObject(expected);
    expect(await heard).toMatchObject(expected);
  });

  it('stays as it was after an empty answer', async () => {
    await users.saveCurrentUser(minh);
    const refreshed = lastValueFrom(auth.myinfo());
    answer('/myinfo', {});
    await expect(refreshed).rejects.toBe(noAnswer);
    expect(await users.getCurrentUser()).toEqual(minh);
  });

  it('takes a new benefit', async () => {
    await users.saveCurrentUser(minh);
    const benefits = lastValueFrom(auth.getBenefit());
    answer('/benefit', { benefit: { level_name: 'Gold' }, benefit_list: ['free delivery'] });
    expect(await benefits).toMatchObject({
      currentUser: { name: 'Minh', benefit: { level_name: 'Gold' } },
      benefitList: ['free delivery'],
    });
  });

  it.each<[string, () => Observable<unknown>, User | null]>([
    ['/myinfo', () => auth.myinfo(), null],
    ['/benefit', () => auth.getBenefit(), null],
    ['/myinfo', () => auth.myinfo(), { id: 8, name: 'Ba' }],
  ])('does not come back with a late answer to %s', async (path, ask, next) => {
    await users.saveCurrentUser(minh);
    await users.saveAuthToken('abc');
    const heard = vi.fn();
    TestBed.inject(LoginEventService).getCurrentUserChangedObservable().subscribe(heard);
    const late = lastValueFrom(ask(), { defaultValue: 'nothing' });
    await auth.logoutStorage();
    if (next) await users.saveCurrentUser(next);
    answer(path, { name: 'Minh', benefit: {}, benefit_list: [] });
    expect(await late).toBe('nothing');
    expect([await users.getCurrentUser(), await users.getAuthToken()]).toEqual([next, null]);
    expect(heard).not.toHaveBeenCalled();
  });

  it.each([
    [undefined, [false, false, false, false]],
    [[], [false, false, false, false]],
    [['worker'], [false, true, false, false]],
    [
      ['agency', 'shop-area-manager'],
      [true, false, true, false],
    ],
    [['system'], [true, false, false, true]],
  ])('with the roles %j is manager, worker, agency, system: %j', async (roles, expected) => {
    if (roles) await users.saveCurrentUser({ ...minh, roles: roles.map((name) => ({ name })) });
    expect(await Promise.all([auth.isManager(), auth.isWorker(), auth.isAgency(), auth.isSystem()])).toEqual(expected);
  });
});
