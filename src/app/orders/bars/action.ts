import {
  bicycleOutline,
  carOutline,
  checkmarkDoneOutline,
  closeCircleOutline,
  flagOutline,
  locateOutline,
  locationOutline,
  logOutOutline,
  notificationsOutline,
  readerOutline,
  receiptOutline,
  restaurantOutline,
  timeOutline,
} from 'ionicons/icons';

import { Order } from '@/core/records/order';
import { OrderStatus } from '@/core/records/order-status';

/** One thing that can be done with an order, as a bar shows it. */
export interface Action {
  /** A translation key. */
  text: string;
  /** The drawing, from `ionicons/icons`. */
  icon?: string | undefined;
  /** `main` is what comes next: one for each bar. */
  look?: 'main' | 'done' | 'danger' | 'dark' | undefined;
  disabled?: boolean;
  /** Stands behind the text. */
  count?: number | undefined;
  /** Stands at the end of a row. */
  minutes?: number | undefined;
  act: () => void;
}

/** The actions that several bars have; each adds what it does. */
export const usual = {
  finish: { text: '주문마감', icon: logOutOutline, look: 'dark' },
  cancel: { text: '주문취소|단계', icon: closeCircleOutline, look: 'danger' },
  cancelDelivery: { text: '배달취소', icon: closeCircleOutline, look: 'danger' },
  accept: { text: '배달수락|단계', icon: checkmarkDoneOutline, look: 'main' },
  withdraw: { text: '배달수락취소', icon: closeCircleOutline, look: 'danger' },
  endQuestion: { text: '문의종료', icon: logOutOutline, look: 'danger' },
  sendLocation: { text: '내위치전송', icon: locateOutline },
  details: { text: '주문상세', icon: readerOutline },
  jobDetails: { text: '주문상세', icon: readerOutline },
  map: { text: '주문위치', icon: locationOutline },
  delay: { text: '배달 지연시간 변경', icon: timeOutline },
  arrived: { text: '도착알림', icon: notificationsOutline },
  ride: { text: '그랩부르기', icon: carOutline },
} as const satisfies Record<string, Omit<Action, 'act'>>;

/** What the statuses look like, from cancelled to completed. */
const usualIcons = [
  closeCircleOutline,
  receiptOutline,
  checkmarkDoneOutline,
  restaurantOutline,
  bicycleOutline,
  locationOutline,
  flagOutline,
];

/** The backend may name another of these for a status. */
const drawings: Record<string, string> = {
  'bicycle-outline': bicycleOutline,
  'checkmark-done-outline': checkmarkDoneOutline,
  'close-circle-outline': closeCircleOutline,
  'flag-outline': flagOutline,
  'location-outline': locationOutline,
  'receipt-outline': receiptOutline,
  'restaurant-outline': restaurantOutline,
};

/** A status in the backend's words; one without any is called by its number. */
export function statusOf({ status_options }: Pick<Order, 'status_options'>, status: OrderStatus) {
  const option = status_options?.find(({ value }) => Number(value) === status);
  return {
    text: option?.label?.trim() || String(status),
    icon: drawings[option?.icon?.trim() ?? ''] ?? usualIcons[status],
  };
}

/** Texts for buttons: the bare name of a status reads as if the order were there already. */
const steps = [
  '주문확인|단계',
  '준비중|단계',
  '배달중|단계',
  '도착|단계',
  '준비완료|단계',
  '배달완료|단계',
  '서비스완료|단계',
];

/** The way to a status, for a button. */
export function stepTo(order: Pick<Order, 'status_options'>, status: OrderStatus) {
  const { text, icon } = statusOf(order, status);
  return { text: steps.find((step) => step.split('|')[0] === text) ?? text, icon };
}

export const minutesOf = (seconds: number | null | undefined): number | undefined =>
  seconds ? Math.floor(seconds / 60) : undefined;
