import { TestBed } from '@angular/core/testing';
import { Subject, of } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';

import { OfficeQuery, officeList } from './office-list';

interface Row {
  id: number;
  name: string;
  shop?: string;
  isOn?: boolean;
}

const row = (id: number, name = 'old'): Row => ({ id, name });
const enter = (keyCode = 13) => ({ keyCode, target: { blur: () => {} }, preventDefault: () => {} }) as unknown as Event;

describe('officeList', () => {
  const [added, updated, deleted] = [new Subject<Row>(), new Subject<Row>(), new Subject<Row>()];
  const listed = (id: number) => ({ ...row(id), shop: 'Quán', isOn: true });
  const request = vi.fn(({ page }: OfficeQuery) => of({ data: [listed(2 * +page - 1), listed(2 * +page)], total: 6 }));

  const open = async () => {
    request.mockClear();
    TestBed.configureTestingModule({ providers: [{ provide: SoundService, useValue: {} }] });
    const list = TestBed.runInInjectionContext(() => officeList(request, { added, updated, deleted }));
    await list.refresh();
    return list;
  };

  it('searches on "enter" only, and its later pages belong to what was searched for', async () => {
    const list = await open();
    list.searchText.set('ba');
    list.search(enter(229));
    await list.next();
    expect(request).toHaveBeenLastCalledWith({ page: '2', search_text: '' });

    list.search(enter());
    await list.refresh();
    list.searchText.set('banh');
    await list.next();
    expect(request).toHaveBeenLastCalledWith({ page: '2', search_text: 'ba' });
  });

  it('follows what other pages tell of its records', async () => {
    const list = await open();
    added.next(row(9, 'new'));
    updated.next(row(2, 'changed'));
    updated.next(row(77, 'unknown'));
    deleted.next(row(1));
    deleted.next(row(78));
    expect(list.rows()).toEqual([row(9, 'new'), { ...row(2, 'changed'), shop: 'Quán' }]);
  });
});
