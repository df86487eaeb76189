import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { CodeGroupService } from '@/core/market/code-group-service';
import { noAnswer } from '@/core/records/common';
import { Auth } from '@/core/user/auth';

import { provideShell } from '../../../../testing/fake-shell';
import { RequestPointPage } from './request-point-page';
import { RequestPointEventService, RequestPointService } from './request-point-service';

it('tells lists nothing of a request that can’t be read again: theirs may be newer', async () => {
  const edit = vi.fn(() => of({ request_point: { id: 5, status: 'pending' }, myshops: [], price_options: {} }));
  const unanswered = () => throwError(() => noAnswer);
  const paramMap = convertToParamMap({ id: '5' });
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      provideShell('browser'),
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap, queryParamMap: convertToParamMap({}) } } },
      { provide: AlertService, useValue: { confirm: (_: string, confirmed: () => void) => confirmed() } },
      { provide: Auth, useValue: { isManager: async () => true } },
      { provide: CodeGroupService, useValue: { getCodeGroupsByIdMulti: () => of({}) } },
      { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss: () => undefined }) } },
      { provide: RequestPointService, useValue: { edit, approve: unanswered } },
      { provide: ToastService, useValue: { dangerTopToast: () => undefined } },
    ],
  });
  const updated = vi.fn();
  TestBed.inject(RequestPointEventService).getRequestPointUpdatedObservable().subscribe(updated);
  const fixture = TestBed.createComponent(RequestPointPage);
  await fixture.whenStable();
  edit.mockImplementation(unanswered);
  (fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('ion-footer .success')!.click();
  await vi.waitFor(() => expect(edit).toHaveBeenCalledTimes(2));
  await fixture.whenStable();
  expect(updated).not.toHaveBeenCalled();
});
