import { Id } from './common';
import { CourierQuotation } from './courier-quotation';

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
  /** The sender's position, as the courier wants it back when stops change. */
  send_lat?: number | string;
  send_lng?: number | string;
  address?: string;
  name?: string;
  /** For people to read, and as the courier takes it. */
  phone?: string;
  send_phone?: string;
  remarks?: string;
  /** Whether the goods were handed over, in the courier's words. */
  lalamove_pod_status?: string;
}

export interface CourierDriver {
  id?: Id;
  name?: string;
  phone?: string;
  photo?: string | null;
  plate_number?: string;
}

export type CourierStatus =
  'ASSIGNING_DRIVER' | 'ON_GOING' | 'PICKED_UP' | 'COMPLETED' | 'CANCELED' | 'REJECTED' | 'EXPIRED';

/** One ride that a shop has ordered from the courier. Only the backend changes it. */
export interface CourierOrder {
  /** The backend's own; `lalamove_order_id` is the courier's. */
  id?: Id;
  lalamove_order_id?: string;
  lalamove_status?: CourierStatus;
  /** The courier's page about the ride. */
  share_link?: string | null;
  schedule_at?: string | null;
  currency?: string;
  total_price?: number;
  base_price?: number;
  extra_mileage?: number;
  special_request_price?: number;
  surcharge?: number;
  /** What the shop adds so that a driver is found sooner. */
  priority_fee?: number | null;
  /** In metres. */
  distance?: number;
  stops?: CourierStop[];
  driver?: CourierDriver | null;
  driver_assigned_at_timestamp?: number | null;
  driver_change_count?: number | null;
  order_change_count?: number | null;
}

/** Something more that the driver does or brings. */
export interface SpecialRequest {
  value: string;
  label: string;
  desc: string;
  selected?: boolean;
  disabled?: boolean;
  is_display?: boolean;
}

export interface CourierRefusal {
  /** Markup. */
  message: string;
  sub_message?: string;
}

/** A price with the form to order at it, the ride that runs already, or why there is none. */
export interface CourierQuotationResult {
  error_id?: string;
  error_message?: CourierRefusal | string;
  progress_lalamove_api_order?: CourierOrder | null;
  form?: CourierOrderForm;
  quotation?: Partial<CourierQuotation>;
  sender_stop?: CourierStop;
  recipient_stops?: CourierStop[];
  special_request_options?: SpecialRequest[];
}
