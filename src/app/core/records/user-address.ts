import { Id } from './common';

/** A delivery address that a customer keeps. */
export interface UserAddress {
  id?: Id;
  user_id?: Id;
  name?: string;
  lat?: number | string;
  lng?: number | string;
  address?: string;
  short_address?: string;
  address_detail?: string;
}
