import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { of, throwError } from 'rxjs';

import { GaService } from '@/core/analytics/ga-service';
import { AppsFlyerService } from '@/core/device/apps-flyer-service';
import { OrderEventService } from '@/core/events/order-event-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { BugReportService } from '@/core/http/bug-report-service';
import { AppEventService } from '@/core/market/app-event-service';
import { User } from '@/core/records/user';
import { QuestionService } from '@/core/transactions/question-service';
import { QuestionRealtimeService } from '@/realtime/question-realtime-service';
import { Rs } from '@/realtime/realtime-paths';

import { QuestionSending } from './question-sending';

type Step = 'place' | 'live' | 'notify';

/** Sends texts one after the other, while one of the steps fails. Returns what happens, in its order. */
async function send(failing?: Step, ...further: string[]): Promise<string[]> {
  const log: string[] = [];
  let rooms = 0;
  const says = (word: string) => () => void log.push(word);
  const step = (name: Step, answer: unknown) => (record: { id?: number; room_id?: string }) => {
    log.push(`${name} ${record.id ?? record.room_id}`);
    return failing === name ? throwError(() => 'No') : of(answer);
  };
  const live = step('live', undefined);
  const toast = { onDidDismiss: async () => void log.push('read') };
  TestBed.configureTestingModule({
    providers: [
      QuestionSending,
      { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss: () => {} }) } },
      { provide: Rs, useValue: { getRoomId: () => `room${++rooms}` } },
      {
        provide: QuestionService,
        useValue: {
          placeQuestion: step('place', { id: 7 }),
          placeQuestionNotification: step('notify', { id: 7, shop_id: 5 }),
        },
      },
      {
        provide: QuestionRealtimeService,
        useValue: {
          createQuestion: async (question: object, call: () => Promise<unknown>) => {
            await new Promise((done, fail) => live(question).subscribe({ next: done, error: fail }));
            await call();
          },
        },
      },
      { provide: ToastService, useValue: { successTopToast: says('received'), networkToast: async () => toast } },
      { provide: OrderEventService, useValue: { publishOrderSegChange: (segment: string) => log.push(segment) } },
      { provide: NavController, useValue: { navigateRoot: async (path: string) => void log.push(path) } },
      { provide: AppEventService, useValue: { add: () => of(log.push('event')) } },
      { provide: GaService, useValue: { track: () => {} } },
      { provide: AppsFlyerService, useValue: { logEvent: async () => {} } },
      { provide: BugReportService, useValue: { add: ({ category }: { category: string }) => of(log.push(category)) } },
      { provide: DOCUMENT, useValue: { location: { reload: says('reload') } } },
    ],
  });
  for (const text of ['Is it hot?', ...further]) {
    await TestBed.inject(QuestionSending).send({ ...new User(), id: 2 }, '5', text);
  }
  return log;
}

it.each<[Step | undefined, string[]]>([
  [undefined, ['place room1', 'live 7', 'notify 7', 'received', 'questions', '/order', 'event']],
  ['place', ['place room1']],
  ['live', ['place room1', 'live 7', 'createQuestion', 'read', 'reload']],
  ['notify', ['place room1', 'live 7', 'notify 7', 'placeQuestionNotification', 'read']],
])('sends a question up to the step that fails: %s', async (failing, happened) => {
  expect(await send(failing)).toEqual(happened);
});

it('asks once, however often the answer is lost', async () => {
  expect(await send('place', 'Is it hot?', 'Is it cold?')).toEqual(['place room1', 'place room1', 'place room2']);
});
