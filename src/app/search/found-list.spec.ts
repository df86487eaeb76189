import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { Paged } from '@/core/records/common';

import { foundList } from './found-list';

describe('foundList', () => {
  const create = () => {
    const answers: Record<string, Subject<Paged<{ id: number }>>> = {};
    const list = TestBed.runInInjectionContext(() =>
      foundList((text) => (page) => (answers[`${text} ${page}`] = new Subject<Paged<{ id: number }>>())),
    );
    const answer = async (asked: string, ...ids: number[]) => {
      answers[asked].next({ data: ids.map((id) => ({ id })), total: 4 });
      answers[asked].complete();
      await new Promise((resolve) => setTimeout(resolve));
    };
    return { answers, answer, list, ids: () => list.rows().map(({ id }) => id) };
  };

  it('goes on with the text whose rows it holds', async () => {
    const { answers, answer, list, ids } = create();
    void list.search('pho');
    await answer('pho 1', 1, 2);
    list.forget();
    void list.search('bun');
    answers['bun 1'].error('No');
    await new Promise((resolve) => setTimeout(resolve));
    expect([list.text(), list.isLoaded(), list.searching()]).toEqual(['pho', false, false]);

    void list.next();
    await answer('pho 2', 3, 4);
    expect(ids()).toEqual([1, 2, 3, 4]);
  });

  it('has found nothing yet when the answer lacks its rows', async () => {
    const { answers, list } = create();
    const search = list.search('pho');
    answers['pho 1'].next({} as Paged<{ id: number }>);
    await search;
    expect([list.isLoaded(), list.failed()]).toEqual([false, true]);
  });

  it('shows nothing of an overtaken search', async () => {
    const { answers, answer, list, ids } = create();
    void list.search('pho');
    void list.search('bun');
    expect(answers['pho 1'].observed).toBe(false);
    expect(list.searching()).toBe(true);
    await answer('bun 1', 5);
    expect([list.text(), ids(), list.searching()]).toEqual(['bun', [5], false]);
  });
});
