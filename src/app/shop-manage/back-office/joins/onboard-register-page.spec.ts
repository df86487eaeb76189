import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Auth } from '@/core/user/auth';

import { provideShell } from '../../../../testing/fake-shell';
import { OnboardRegisterPage } from './onboard-register-page';
import { ShopTask } from './shop-task-build-form';
import { ShopTaskService } from './shop-task-service';

const complete: ShopTask = {
  task_shop_name: 'Linh Tea',
  task_shop_calling_code: '84',
  task_shop_telephone: '905112202',
  city: 'danang',
  status: 'pending',
  type: 'new',
  manager_user_id: 7,
};

async function open(form: ShopTask) {
  const options = { service_area_options: [], shop_task_inflow_options: [], shop_task_status_options: [] };
  const requests = {
    createEditOnboard: () => of({ id: '', form, options }),
    store: vi.fn((_: { shop_task_form: ShopTask }) => of({ shop_task: { id: 61 } })),
    update: vi.fn(() => of({})),
  };
  const told = vi.fn();
  const playError = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      provideShell('browser'),
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap: convertToParamMap({}) } } },
      { provide: AlertService, useValue: { confirm: (_: string, confirmed: () => void) => confirmed() } },
      { provide: Auth, useValue: { isManager: async () => false } },
      { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss: () => undefined }) } },
      { provide: ShopTaskService, useValue: requests },
      { provide: SoundService, useValue: { playError } },
      { provide: ToastService, useValue: { successTopToast: told } },
    ],
  });
  const fixture = TestBed.createComponent(OnboardRegisterPage);
  await fixture.whenStable();
  const save = async () => {
    (fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('ion-footer button')!.click();
    await fixture.whenStable();
  };
  return { requests, playError, told, save };
}

it('makes one request, and changes it from then on', async () => {
  const { requests, told, save } = await open(complete);
  await save();
  // All that came, except for what only the backend sets.
  const { manager_user_id: _, ...sent } = complete;
  expect(requests.store.mock.calls[0][0]).toEqual({ shop_task_form: sent });
  await save();
  expect(requests.store).toHaveBeenCalledOnce();
  expect(requests.update).toHaveBeenCalledExactlyOnceWith(61, expect.anything());
  expect(told.mock.calls).toEqual([['입점 요청이 완료되었습니다'], ['수정되었습니다']]);
});

it.each([
  { city: '' },
  { status: '' },
  { task_shop_name: null },
  { task_shop_telephone: '' },
  { task_shop_telephone: '090-5' },
  { task_shop_calling_code: '+84' },
])('sends nothing with %o', async (changes) => {
  const { requests, playError, save } = await open({ ...complete, ...changes });
  await save();
  expect(playError).toHaveBeenCalledOnce();
  expect(requests.store).not.toHaveBeenCalled();
});
