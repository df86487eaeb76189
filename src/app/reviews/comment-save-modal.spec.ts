import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, Observable, of, throwError } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { BugReportService } from '@/core/http/bug-report-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';

import { AppReviewService } from './app-review-service';
import { CommentSaveModal } from './comment-save-modal';
import { Reader } from './reader';
import { ShopComment } from './records';
import { ShopCommentEventService } from './shop-comment-event-service';
import { ShopCommentService } from './shop-comment-service';

interface Case {
  record?: ShopComment;
  edit?: () => Observable<ShopComment>;
  add?: () => Observable<ShopComment>;
  savedPoint?: () => Promise<void>;
}

async function write({ record = {}, edit, add, savedPoint }: Case = {}) {
  const steps: string[] = [];
  const did =
    (name: string, answer: unknown = undefined) =>
    (...args: unknown[]) => {
      steps.push([name, ...args.filter((arg) => typeof arg === 'string')].join(' '));
      return answer;
    };
  const stored = { id: 5 };
  const addComment = vi.fn(add ?? (() => of(stored)));
  const updateComment = vi.fn(() => of(stored));
  const questions: (() => void)[] = [];
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideTranslateService(),
      { provide: AlertService, useValue: { confirm: async (_: string, yes: () => void) => void questions.push(yes) } },
      { provide: AppReviewService, useValue: { invite: did('invite') } },
      { provide: BugReportService, useValue: { add: () => of({}) } },
      { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss: () => {} }) } },
      { provide: OwnOverlay, useValue: { close: ({ state }: { state: string }) => did('close')(state) } },
      { provide: OrderRealtimeService, useValue: { updateSavedPoint: savedPoint ?? did('mark', Promise.resolve()) } },
      { provide: Reader, useValue: { user: () => ({ id: 1 }) } },
      {
        provide: ShopCommentService,
        useValue: { edit: edit ?? (() => of(record)), addComment, updateComment },
      },
      {
        provide: ShopCommentEventService,
        useValue: { publishShopCommentAdded: did('added'), publishShopCommentUpdated: did('updated') },
      },
      {
        provide: ToastService,
        useValue: { warningTopToast: did('say'), warningMiddleToast: did('warn') },
      },
    ],
  });
  const fixture = TestBed.createComponent(CommentSaveModal);
  fixture.componentRef.setInput('shopId', 1);
  fixture.componentRef.setInput('shopCommentId', record.id ?? 'new');
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const area = page.querySelector('textarea')!;
  const type = (text: string) => {
    area.value = text;
    area.dispatchEvent(new Event('input'));
  };
  const button = () => page.querySelector<HTMLButtonElement>('.action-bar button')!;
  const confirm = async () => {
    questions.splice(0).forEach((yes) => yes());
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  };
  return { steps, type, area, button, confirm, questions, addComment, updateComment, fixture };
}

it.each<[string, ShopComment, string[]]>([
  ['of an order', { order_id: 12 }, ['mark', 'invite', 'say 리뷰 포인트가 적립되었습니다', 'added', 'close add']],
  ['without an order', {}, ['say 리뷰가 저장되었습니다', 'added', 'close add']],
  ['that answers one', { order_id: 12, parent_id: 4 }, ['say 리뷰가 저장되었습니다', 'added', 'close add']],
  ['that is changed', { id: 5, order_id: 12, comment: 'Old' }, ['close update', 'updated']],
])('a review %s ends in its own steps', async (_name, record, expected) => {
  const { steps, type, button, confirm } = await write({ record });
  type('Good');
  button().click();
  await confirm();
  expect(steps).toEqual(expected);
});

it('two taps ask once and write once', async () => {
  const { type, button, questions, confirm, addComment } = await write({ add: () => NEVER });
  type('Good');
  button().click();
  button().click();
  expect(questions).toHaveLength(1);
  questions.push(questions[0]);
  await confirm();
  expect(addComment).toHaveBeenCalledOnce();
  expect(button().disabled).toBe(true);
});

it('a refused review stays as it was written, ready for another try', async () => {
  const { steps, type, area, button, confirm } = await write({ add: () => throwError(() => 'offline') });
  type('Good');
  button().click();
  await confirm();
  expect(steps).toEqual([]);
  expect(area.value).toBe('Good');
  expect(button().disabled).toBe(false);
});

it('finishes although the live database refuses to mark the order as reviewed', async () => {
  const savedPoint = () => Promise.reject(new Error('refused'));
  const { steps, type, button, confirm } = await write({ record: { order_id: 12 }, savedPoint });
  type('Good');
  button().click();
  await confirm();
  expect(steps.at(-1)).toBe('close add');
});

it('nothing can be saved before the backend has told what there is', async () => {
  const answers = [throwError(() => ''), of({ id: 5, comment: 'Old', rating: 5, is_owner: false })];
  const { type, area, button, confirm, updateComment, fixture } = await write({ edit: () => answers.shift()! });
  type('New');
  const page = fixture.nativeElement as HTMLElement;
  page.querySelectorAll<HTMLButtonElement>('app-star-rating button')[1].click();
  const onlyForOwner = page.querySelector<HTMLInputElement>('.check input')!;
  onlyForOwner.click();
  expect(button().textContent).toContain('다시 시도');
  button().click();
  await fixture.whenStable();
  expect(button().textContent).toContain('리뷰 작성 완료');
  expect(area.value).toBe('New');
  expect(onlyForOwner.checked).toBe(true);
  button().click();
  await confirm();
  expect(updateComment).toHaveBeenCalledWith(5, expect.objectContaining({ comment: 'New', rating: 2, is_owner: true }));
});
