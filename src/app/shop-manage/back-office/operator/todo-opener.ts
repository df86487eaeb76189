import { inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Auth } from '@/core/user/auth';
import { openChatModal } from '@/orders/open-chat-modal';

import { ManageTodo } from './manage-todo-service';

/**
 * Leads to what a to-do is about: a page of the back office, or the conversation in which a flagged word was said,
 * "/chats/ROOM/orders/7", which only managers may read. Call it where a component is built.
 */
export function todoOpener(): (todo: ManageTodo) => Promise<unknown> {
  const auth = inject(Auth);
  const modals = inject(ModalController);
  const navigation = inject(NavController);
  const toasts = inject(ToastService);

  return async ({ redirect_path, type }) => {
    const isSaid = type === 'inspection-word';
    if (!redirect_path || (isSaid && !(await auth.isManager()))) {
      return toasts.warningMiddleToast('관리자 사이트에서 확인');
    }
    if (!isSaid) return navigation.navigateForward(`/shop-manage${redirect_path}`);
    const parts = redirect_path.split('/');
    const [, , room = '', roomType = '', id = ''] = parts.length > 4 ? parts : [];
    return openChatModal(modals, room, roomType, id);
  };
}
