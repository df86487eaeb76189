import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';

import { ToastService } from '../feedback/toast-service';
import { User } from '../records/user';
import { Auth } from './auth';
import { loginGuard } from './login-guard';
import { managerGuard } from './manager-guard';
import { UserService } from './user-service';

@Component({ template: '' })
class Page {}

const customer = { id: 1, roles: [] } as unknown as User;
const manager = { id: 2, roles: [{ name: 'shop-manager' }] } as unknown as User;

describe('guards', () => {
  it.each<[string, User | undefined, string, string[]]>([
    ['/checkout/delivery', undefined, '/session/login', ['로그인이 필요한 서비스입니다']],
    ['/checkout/delivery', customer, '/checkout/delivery', []],
    ['/manager-home', undefined, '/session/login', ['로그인이 필요한 서비스입니다']],
    ['/manager-home', customer, '/myinfo', ['권한이 없습니다']],
    ['/manager-home', manager, '/manager-home', []],
  ])('lead from %s, for %o, to %s', async (url, user, end, said) => {
    const toasts: string[] = [];
    const say = (text: string) => Promise.resolve(toasts.push(text));
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'checkout/:type', component: Page, canActivate: [loginGuard] },
          { path: 'manager-home', component: Page, canActivate: [loginGuard, managerGuard] },
          { path: '**', component: Page },
        ]),
        { provide: ToastService, useValue: { warningTopToast: say, dangerTopToast: say } },
        {
          provide: UserService,
          useValue: { getCurrentUser: () => Promise.resolve(user ?? null) },
        },
        { provide: Auth, useValue: { isManager: () => Promise.resolve(user === manager) } },
      ],
    });
    const router = TestBed.inject(Router);
    await router.navigateByUrl(url);
    expect(router.url).toBe(end);
    expect(toasts).toEqual(said);
  });
});
