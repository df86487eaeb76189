import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { record } from './record';

it('keeps what is shown while it is asked for again, until the newest answer', async () => {
  const asked: Subject<string | null>[] = [];
  const notice = TestBed.runInInjectionContext(() =>
    record(() => {
      const answer = new Subject<string | null>();
      asked.push(answer);
      return answer;
    }),
  );
  const state = () => [notice.value(), notice.waiting(), notice.failed(), notice.empty()];
  expect(state()).toEqual([undefined, true, false, false]);

  const first = notice.refresh();
  asked[0].error('Try later');
  await first;
  expect([...state(), notice.error()]).toEqual([undefined, false, true, false, 'Try later']);

  void notice.refresh();
  asked[1].next('Closed on Monday');
  const [overtaken, newest] = [notice.refresh(), notice.refresh()];
  asked[2].next('Closed on Tuesday');
  asked[3].error('Try later');
  await Promise.all([overtaken, newest]);
  expect(state()).toEqual(['Closed on Monday', false, true, false]);

  void notice.restart();
  asked[4].next(null);
  expect(state()).toEqual([undefined, false, false, true]);
});
