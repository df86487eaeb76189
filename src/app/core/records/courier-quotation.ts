import { Id } from './common';

/** What the courier asks for one delivery, as long as the quote holds. */
export interface CourierQuotation {
  status: string;
  shop_id: Id;
  ship_lat?: number | string;
  ship_lng?: number | string;
  /** In milliseconds since 1970. */
  expires_timestamp?: number;
  delivery_price?: number;
  currency?: string;
  /** The rest concerns the shop that calls the courier. `distance` is in metres. */
  service_type?: string;
  distance?: number;
  special_requests?: string[] | null;
  warring_message?: string | null;
}
