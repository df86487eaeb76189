import { TestBed } from '@angular/core/testing';
import { EMPTY, Observable, Subject, of, throwError } from 'rxjs';

import { Paged } from '@/core/records/common';

import { PagedListOptions, pagedList } from './paged-list';

interface Row {
  id: number;
  name?: string;
}

/** A backend whose answers the test gives itself. */
function backend(options?: PagedListOptions<Row>) {
  const asked: { page: number; answer: Subject<Paged<Row>> }[] = [];
  const list = TestBed.runInInjectionContext(() =>
    pagedList<Row>((page) => {
      const answer = new Subject<Paged<Row>>();
      asked.push({ page, answer });
      return answer;
    }, options),
  );
  const answer = (ids: number[], total: number, of = asked.length - 1) =>
    asked[of].answer.next({ data: ids.map((id) => ({ id })), total });
  const ids = () => list.rows().map((row) => row.id);
  return { list, asked, answer, ids, pages: () => asked.map((request) => request.page) };
}

const control = () => {
  const complete = vi.fn();
  return { event: { target: { complete } } as unknown as Event, complete };
};

describe('pagedList', () => {
  it('walks through the pages and stops at the last', async () => {
    const { list, answer, ids, pages } = backend();
    expect(list.waiting()).toBe(true);

    const first = list.refresh();
    answer([1, 2], 3);
    await first;
    const second = list.next();
    answer([3], 3);
    await second;
    await list.next();

    expect(ids()).toEqual([1, 2, 3]);
    expect(pages()).toEqual([1, 2]);
    expect([list.ended(), list.loading(), list.waiting(), list.empty()]).toEqual([true, false, false, false]);
  });

  it('asks again for the page that failed, and lets the scroll control go', async () => {
    const { list, asked, answer, ids, pages } = backend();
    void list.refresh();
    answer([1], 2);
    const scroll = control();
    const failed = list.next(scroll.event);
    asked[1].answer.error('Try later');
    await failed;

    expect(scroll.complete).toHaveBeenCalledOnce();
    expect([list.failed(), list.error(), list.loading()]).toEqual([true, 'Try later', false]);
    expect(ids()).toEqual([1]);

    void list.next();
    answer([2], 2);
    expect(pages()).toEqual([1, 2, 2]);
    expect(ids()).toEqual([1, 2]);
    expect(list.failed()).toBe(false);
  });

  it('drops an answer that a newer request overtook', async () => {
    const { list, answer, ids, pages } = backend();
    void list.refresh();
    answer([1, 2], 9);
    const scroll = control();
    const overtaken = list.next(scroll.event);
    const newer = list.restart();
    expect([ids(), list.waiting()]).toEqual([[], true]);
    answer([3, 4], 9, 1);
    answer([8, 9], 9, 2);
    await Promise.all([overtaken, newer]);

    expect(ids()).toEqual([8, 9]);
    expect(scroll.complete).toHaveBeenCalledOnce();
    void list.next();
    expect(pages()).toEqual([1, 2, 1, 2]);
  });

  it('reads again all that is loaded, and shows the old rows until the last page is there', async () => {
    const { list, asked, answer, ids, pages } = backend();
    void list.refresh();
    answer([1, 2], 6);
    void list.next();
    answer([3, 4], 6);

    const failed = list.reread();
    answer([9, 1], 7);
    asked[3].answer.error('Try later');
    await failed;
    expect([ids(), list.failed()]).toEqual([[1, 2, 3, 4], true]);

    const read = list.reread();
    answer([9, 1], 7);
    expect([ids(), list.pageEnds()]).toEqual([
      [1, 2, 3, 4],
      [2, 4],
    ]);
    answer([2, 3], 7);
    await read;
    expect([ids(), list.total(), list.failed()]).toEqual([[9, 1, 2, 3], 7, false]);

    void list.next();
    expect(pages()).toEqual([1, 2, 1, 2, 1, 2, 3]);
  });

  it('asks once although the scroll control fires twice', async () => {
    const { list, answer, pages } = backend();
    void list.refresh();
    answer([1], 3);
    const [one, two] = [control(), control()];
    const both = Promise.all([list.next(one.event), list.next(two.event)]);
    answer([2], 3);
    await both;

    expect(pages()).toEqual([1, 2]);
    expect(one.complete).toHaveBeenCalledOnce();
    expect(two.complete).toHaveBeenCalledOnce();
  });

  it('shows a row once that slid to the next page', () => {
    const { list, answer, ids } = backend();
    void list.refresh();
    answer([5, 4], 5);
    void list.next();
    answer([4, 3], 5);
    expect(ids()).toEqual([5, 4, 3]);
  });

  it('misses no row after one was removed', () => {
    const { list, answer, ids, pages } = backend();
    void list.refresh();
    answer([1, 2], 4);
    list.remove((row) => row.id === 1);
    expect([ids(), list.total()]).toEqual([[2], 3]);

    void list.next();
    answer([2, 3], 3);
    void list.next();
    answer([4], 3);
    expect(pages()).toEqual([1, 1, 2]);
    expect(ids()).toEqual([2, 3, 4]);
  });

  it('asks for what is left when all its rows are removed', () => {
    const { list, answer, pages } = backend();
    void list.refresh();
    answer([1, 2], 3);
    list.remove(() => true);
    expect(pages()).toEqual([1, 1]);
    expect([list.waiting(), list.empty()]).toEqual([true, false]);
    answer([3], 1);
    list.remove(() => true);
    expect(pages()).toEqual([1, 1]);
  });

  it.each<[string, Observable<Paged<Row>>, 'empty' | 'failed']>([
    ['no rows', of({ data: [], total: 0 }), 'empty'],
    ['a failure', throwError(() => 'No'), 'failed'],
    ['null', of(null) as never, 'failed'],
    ['an answer without its rows', of({ total: 3 }) as never, 'failed'],
    ['a request that ends without an answer', EMPTY, 'failed'],
  ])('is empty only if the answer says so, and else has failed: %s', async (_what, answer, state) => {
    const list = TestBed.runInInjectionContext(() => pagedList(() => answer));
    await list.refresh();
    expect([list.waiting(), list.loading(), list.empty(), list.failed()]).toEqual([
      false,
      false,
      state === 'empty',
      state === 'failed',
    ]);
  });
});
