import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';

import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Auth } from '@/core/user/auth';

import { todoOpener } from './todo-opener';

it.each([
  [{ type: 'complaint' }, ['told', '관리자 사이트에서 확인']],
  [{ type: 'inspection-word', redirect_path: '' }, ['told', '관리자 사이트에서 확인']],
  [{ type: 'owner-join', redirect_path: '/owner-joins/7' }, ['page', '/shop-manage/owner-joins/7']],
  [
    { type: 'inspection-word', redirect_path: '/chats/r-1/questions/9' },
    ['room', { roomId: 'r-1', type: 'questions', typeId: '9' }],
  ],
  [{ type: 'inspection-word', redirect_path: '/chats/r-1/questions' }, ['room', { roomId: '', type: '', typeId: '' }]],
  [{ type: 'inspection-word', redirect_path: '/chats/r-1/questions/9' }, ['told', '관리자 사이트에서 확인'], false],
])('leads from the to-do %o to its subject, or says where that is', async (todo, end, isManager = true) => {
  const ends: unknown[] = [];
  const note = (kind: string) => (what: unknown) => Promise.resolve(void ends.push([kind, what]));
  const modal = { onWillDismiss: () => Promise.resolve({}), present: () => Promise.resolve(), addEventListener() {} };
  const create = ({ componentProps }: { componentProps: unknown }) => (note('room')(componentProps), modal);
  TestBed.configureTestingModule({
    providers: [
      { provide: Auth, useValue: { isManager: () => Promise.resolve(isManager) } },
      { provide: ToastService, useValue: { warningMiddleToast: note('told') } },
      { provide: NavController, useValue: { navigateForward: note('page') } },
      { provide: ModalController, useValue: { create } },
    ],
  });
  await TestBed.runInInjectionContext(todoOpener)(todo);
  expect(ends).toEqual([end]);
});
