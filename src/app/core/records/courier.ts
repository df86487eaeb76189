import { Id } from './common';

export interface CourierContact {
  stopId: string;
  name: string;
  phone: string;
}

/** What the courier wants to know before it takes an order; the names are the courier's own. */
export interface CourierOrderForm {
  quotationId: string;
  sender: CourierContact;
  recipients: (CourierContact & { remarks: string })[];
  isPODEnabled: boolean;
  isRecipientSMSEnabled: boolean;
  partner: string;
  metadata: { order_id: Id };
}

/** A stop of a courier order in progress. The first one is the sender. */
export interface CourierStop {
  lat?: number | string;
  lng?: number | string;
  send_lat?: number | string;
  send_lng?: number | string;
  address?: string;
  name?: string;
  send_phone?: string;
  remarks?: string;
}
