import { Type, inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';

import { ChangePreDelaySecModal } from './change-pre-delay-sec-modal';
import { PackingChangeModal } from './packing-change-modal';

/** What becomes of these minutes: the questions and complaints on the way, and what is handed back. */
async function confirm(modal: Type<unknown>, inputs: Record<string, unknown>, typed: string): Promise<unknown[]> {
  const heard: unknown[] = [];
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideTranslateService(),
      { provide: OwnOverlay, useValue: { close: (data: object, role: string) => heard.push(role, data) } },
      { provide: ToastService, useValue: { warningMiddleToast: (text: string) => heard.push(text) } },
      {
        provide: AlertService,
        useValue: { confirm: (text: string, yes: () => void) => (heard.push(text), yes()) },
      },
    ],
  });
  const bindings = Object.entries(inputs).map(([name, value]) => inputBinding(name, () => value));
  const fixture = TestBed.createComponent(modal, { bindings });
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const field = element.querySelector('input')!;
  field.value = typed;
  field.dispatchEvent(new Event('input'));
  element.querySelector<HTMLButtonElement>('.main')!.click();
  return heard;
}

const sure = '준비시간을 변경하시겠습니까?';
const tooLong = '조리(준비)시간은  60분이상으로 설정할 수 없습니다';
const noNumber = '숫자로만 입력해 주세요';

it.each<[string, before: number | undefined, isRequire: boolean, unknown[]]>([
  ['60', 15, true, [sure, 'changed', { cookingMinute: 60 }]],
  ['20', 15, false, ['changed', { cookingMinute: 20 }]],
  ['0', undefined, false, ['changed', { cookingMinute: 0 }]],
  ['61', 15, true, [tooLong]],
  ['-5', 15, true, [noNumber]],
  ['1.', 15, false, [noNumber]],
  ['', undefined, true, ['준비시간을 입력해주세요']],
  ['', 15, false, ['close', { cookingMinute: 15 }]],
  ['15', 15, true, ['close', { cookingMinute: 15 }]],
])('minutes to cook: "%s" after %s, required: %s', async (typed, cooking_minute, isRequire, heard) => {
  expect(await confirm(PackingChangeModal, { order: { cooking_minute }, isRequire }, typed)).toEqual(heard);
});

const late = '배달 지연시간을 변경하시겠습니까?';

it.each<[string, before: number | undefined, unknown[]]>([
  ['15', undefined, [late, 'changed', { preDelaySec: 900 }]],
  ['0', undefined, [late, 'changed', { preDelaySec: 0 }]],
  ['2', 150, ['close', {}]],
  ['1e', 150, [noNumber]],
  ['', 150, ['배달 지연시간을 입력해주세요']],
])('minutes late: "%s" after %s seconds', async (typed, pre_delay_sec, heard) => {
  expect(await confirm(ChangePreDelaySecModal, { order: { pre_delay_sec } }, typed)).toEqual(heard);
});
