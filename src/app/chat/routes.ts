import { Routes, UrlSegment } from '@angular/router';

const kinds = ['orders', 'questions', 'delivery', 'delivery_orders', 'normal'];

const isRoom = (_route: unknown, [, kind]: UrlSegment[]) => !kind || kinds.includes(kind.path);

const room = {
  canMatch: [isRoom],
  data: { isRoom: true },
  loadComponent: () => import('./room-page').then((page) => page.RoomPage),
};

const map = () => import('@/delivery/map/delivery-map-page').then((page) => page.DeliveryMapPage);

const courier = () => import('@/delivery/courier/lalamove-orders').then((page) => page.LalamoveOrders);

/** All pages around a conversation stand beside the same side menu. Fixed paths come before those of rooms. */
export const ChatMenuPageModule: Routes = [
  { path: '', pathMatch: 'full', redirectTo: '/order?orderSegId=chats' },
  {
    path: '',
    loadComponent: () => import('./chat-menu').then((page) => page.ChatMenu),
    children: [
      {
        path: 'order-detail/:id',
        loadComponent: () => import('@/orders/pages/order-detail-page').then((page) => page.OrderDetailPage),
      },
      { path: 'delivery-map/orders/:order_id', loadComponent: map },
      { path: 'delivery-map-native/orders/:order_id', data: { isDevice: true }, loadComponent: map },
      { path: 'lalamove-orders/chats/:room_id/orders/:order_id', loadComponent: courier },
      { path: 'lalamove-orders/orders/:order_id', loadComponent: courier },
      {
        path: 'change-order-items/chats/:room_id/orders/:order_id',
        loadComponent: () => import('./change-order-items').then((page) => page.ChangeOrderItems),
      },
      { path: ':id/:type/:type_id', ...room },
      { path: ':id', ...room },
    ],
  },
];
