import { listsOf, putBack } from '@/core/records/lists';
import { Order } from '@/core/records/order';
import { Shop } from '@/core/records/shop';
import { User } from '@/core/records/user';
import { whole } from '@/core/records/whole';

import { ChatActivity, RealtimeDeliveryOrder, RealtimeOrder, RealtimeQuestion } from './records';

// The database keeps neither empty lists nor null, and older copies hold some numbers as text. Records pass here as
// they arrive, so that everybody else can rely on their types.

const orderLists = listsOf(new Order());
const shopLists = listsOf(new Shop());
const userLists = listsOf(new User());

export function wholeOrder(order: RealtimeOrder): RealtimeOrder {
  putBack(orderLists, order);
  putBack(shopLists, order.shop);
  for (const person of [order.shop?.owner, order.ship?.buyer, order.worker]) putBack(userLists, person);
  order.worker ??= null;
  return whole(order);
}

export function wholeQuestion(question: RealtimeQuestion): RealtimeQuestion {
  for (const person of [question.shop?.owner, question.buyer]) putBack(userLists, person);
  return whole(question);
}

export function wholeDeliveryOrder(job: RealtimeDeliveryOrder): RealtimeDeliveryOrder {
  for (const person of [job.shop?.owner, job.agency?.owner, job.worker]) putBack(userLists, person);
  return whole(job);
}

export function wholeActivity(activity: ChatActivity): ChatActivity {
  activity.to_users ??= [];
  return whole(activity);
}
