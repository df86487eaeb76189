import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject, of, throwError } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { noAnswer } from '@/core/records/common';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { NotificationService } from '@/realtime/notifications/notification-service';

import { DevicesPage } from './devices-page';

it('a switch goes back when the line is dead, though the list can’t be read again', async () => {
  const getTokens = vi.fn(() => of([{ token: 'phone', disabled_push: false }]));
  const answer = new Subject<void>();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideTranslateService(),
      { provide: Auth, useValue: {} },
      { provide: NotificationService, useValue: { getCachedPushToken: async () => 'phone' } },
      { provide: ToastService, useValue: { dangerTopToast: vi.fn() } },
      {
        provide: UserService,
        useValue: { getCurrentUser: async () => ({ id: 7 }), getTokens, updateDisabledPush: () => answer },
      },
    ],
  });
  const fixture = TestBed.createComponent(DevicesPage);
  const toggle = () => (fixture.nativeElement as HTMLElement).querySelector('ion-toggle')!;
  await vi.waitFor(() => expect(toggle()?.checked).toBe(true));
  toggle().checked = false;
  toggle().dispatchEvent(new CustomEvent('ionChange', { detail: { checked: false } }));
  await fixture.whenStable();
  getTokens.mockReturnValue(throwError(() => noAnswer));
  answer.error(noAnswer);
  await fixture.whenStable();
  expect(toggle().checked).toBe(true);
});
