import { Routes, UrlSegment } from '@angular/router';

/** Pages that are still to come. One that joins gets its line below and leaves this list. */
export const laterPages = ['delivery-map', 'delivery-map-native'];

const kinds = ['orders', 'questions', 'delivery', 'delivery_orders', 'normal'];

const isRoom = (_route: unknown, [id, kind]: UrlSegment[]) =>
  !laterPages.includes(id.path) && (!kind || kinds.includes(kind.path));

const room = () => import('./room-page').then((page) => page.RoomPage);

const courier = () => import('@/delivery/courier/lalamove-orders').then((page) => page.LalamoveOrders);

/** All pages around a conversation stand beside the same side menu. Fixed paths come before those of rooms. */
export const ChatMenuPageModule: Routes = [
  {
    path: '',
    loadComponent: () => import('./chat-menu').then((page) => page.ChatMenu),
    children: [
      {
        path: 'order-detail/:id',
        loadComponent: () => import('@/orders/pages/order-detail-page').then((page) => page.OrderDetailPage),
      },
      { path: 'lalamove-orders/chats/:room_id/orders/:order_id', loadComponent: courier },
      { path: 'lalamove-orders/orders/:order_id', loadComponent: courier },
      {
        path: 'change-order-items/chats/:room_id/orders/:order_id',
        loadComponent: () => import('./change-order-items').then((page) => page.ChangeOrderItems),
      },
      { path: ':id/:type/:type_id', canMatch: [isRoom], loadComponent: room },
      { path: ':id', canMatch: [isRoom], loadComponent: room },
    ],
  },
];
