import { Injectable, inject } from '@angular/core';

import { environment } from '@/core/environment';
import { Id } from '@/core/records/common';
import { pushKey } from '@/realtime/notifications/push/push-key';

import { RealtimeDatabase } from './realtime-database';

/** Where everything lives in the realtime database. Builds that aren't for production keep to a tree of their own. */
@Injectable({ providedIn: 'root' })
export class Rs {
  private readonly database = inject(RealtimeDatabase);

  readonly root = environment.production ? '/' : '/test';

  getRootRef = () => this.database;

  getOrdersHome = () => this.at('transaction/orders');
  getUserProcessOrdersHome = (userId: Id) => this.at(`transaction/order_users/process/${userId}`);
  getUserCompleteOrdersHome = (userId: Id) => this.at(`transaction/order_users/complete/${userId}`);
  getShopOrdersHome = (shopId: Id) => this.at(`transaction/order_shops/${shopId}`);
  getWorkerOrdersHome = (workerId: Id) => this.at(`transaction/worker_orders/${workerId}`);
  getAgencyDeliveryOrdersHome = (agencyId: Id) => this.at(`transaction/agency_delivery_orders/${agencyId}`);
  getShopDeliveryOrdersHome = (shopId: Id) => this.at(`transaction/shop_delivery_orders/${shopId}`);
  getDeliveryOrdersHome = () => this.at('transaction/delivery_orders');

  getQuestionsHome = () => this.at('question/questions');
  getShopQuestionsHome = (shopId: Id) => this.at(`question/question_shops/${shopId}`);
  getUserQuestionsHome = (userId: Id) => this.at(`question/question_users/process/${userId}`);

  getShopWorkersHome = (shopId: Id) => this.at(`delivery/shop_workers/${shopId}`);
  getWorkerShopsHome = (workerId: Id) => this.at(`delivery/worker_shops/${workerId}`);
  getWorkerAgenciesHome = (workerId: Id) => this.at(`delivery/worker_agencies/${workerId}`);
  getAgencyWorkersHome = (agencyId: Id) => this.at(`delivery/agency_workers/${agencyId}`);
  getWorkerLocationsHome = () => this.at('delivery/workers_location');

  getChatRoomsHome = () => this.at('chats/rooms');
  getChatUsersHome = (roomId: string) => this.at(`chats/users/${roomId}`);
  getChatMessagesHome = (roomId: string) => this.at(`chats/messages/${roomId}`);
  getChatMessageSeensHome = (roomId: string) => this.at(`chats/messages_seens/${roomId}`);
  getNoSeenUsersHome = (roomId: string, messageId: string) =>
    `${this.getChatMessageSeensHome(roomId)}/${messageId}/no_seen_user_ids`;
  getChatActivitiesHome = (userId: Id) => this.at(`chats/activities/${userId}`);

  getRoomId = () => pushKey(this.database.now());
  getChatMessageId = (_roomId: string) => pushKey(this.database.now());

  private at(path: string): string {
    return `${this.root === '/' ? '' : this.root}/${path}`;
  }
}
