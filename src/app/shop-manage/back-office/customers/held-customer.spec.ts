import { Subject, of, throwError } from 'rxjs';

import { ShopCustomer } from '@/core/records/shop-customer';

import { heldCustomer } from './held-customer';

describe('heldCustomer', () => {
  const open = (inBackend: ShopCustomer = { id: 7, memo: 'old', is_block: false }, mayReplace = true) => {
    const puts: { sent: ShopCustomer; answer: Subject<ShopCustomer> }[] = [];
    const getById = vi.fn(() => of(inBackend));
    const update = (sent: ShopCustomer) => {
      const answer = new Subject<ShopCustomer>();
      puts.push({ sent, answer });
      return answer;
    };
    const asked: string[] = [];
    const held = heldCustomer({ getById, update }, async (memo) => {
      asked.push(memo);
      return mayReplace;
    });
    held.show({ id: 7, memo: 'old', is_block: false });
    const answer = async (fails: boolean | 'lost' = false) => {
      await vi.waitFor(() => expect(puts.length).toBeGreaterThan(0));
      const { sent, answer } = puts.shift()!;
      if (fails !== true) inBackend = sent;
      if (fails) answer.error('offline');
      else answer.next(sent);
      return sent;
    };
    return { asked, held, answer, puts, getById };
  };

  it('sends one change after the other, each with those before it', async () => {
    const { held, answer, puts } = open();
    const saved = [held.save({ memo: 'new' }), held.save({ is_block: true })];
    expect(held.record()).toMatchObject({ memo: 'new', is_block: true });
    await vi.waitFor(() => expect(puts).toHaveLength(1));
    expect(await answer()).toMatchObject({ memo: 'new', is_block: false });
    expect(await answer()).toMatchObject({ memo: 'new', is_block: true });
    expect(await Promise.all(saved)).toHaveLength(2);
    expect(held.changes()).toEqual([]);
  });

  it('takes a change back that failed, and sends the next one without it', async () => {
    const { held, answer } = open();
    const memo = held.save({ memo: 'new' });
    const block = held.save({ is_block: true });
    await answer(true);
    await expect(memo).rejects.toBe('offline');
    expect(held.record()).toMatchObject({ memo: 'old', is_block: true });
    expect(await answer()).toMatchObject({ memo: 'old', is_block: true });
    await block;
  });

  it('undoes nothing that somebody else did, and asks before their memo is lost', async () => {
    const theirs = { id: 7, memo: 'from another phone', is_block: true };
    const first = open(theirs, false);
    for (const asked of [[theirs.memo], [theirs.memo, theirs.memo]]) {
      await expect(first.held.save({ memo: 'new' })).rejects.toThrow();
      expect([first.asked, first.puts, first.held.record()]).toEqual([asked, [], theirs]);
    }

    const second = open(theirs);
    const saved = second.held.save({ memo: 'new' });
    expect(await second.answer()).toEqual({ ...theirs, memo: 'new' });
    await saved;
  });

  it("doesn't take its own memo for somebody else's after a lost answer", async () => {
    const { asked, held, answer, puts } = open();
    const lost = held.save({ memo: 'allergic' });
    await answer('lost');
    await expect(lost).rejects.toBe('offline');
    void held.save({ memo: 'allergic to nuts' });
    await vi.waitFor(() => expect(puts).toHaveLength(1));
    expect(asked).toEqual([]);
  });

  it('shows the old value when not even loading it anew works', async () => {
    const { held, getById } = open();
    getById.mockReturnValue(throwError(() => 'offline'));
    const block = held.save({ is_block: true });
    await expect(block).rejects.toBe('offline');
    expect(held.record()).toMatchObject({ memo: 'old', is_block: false });
  });
});
