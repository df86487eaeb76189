import { Injectable } from '@angular/core';
import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';

import { Coupon } from '@/core/records/coupon';
import { CourierContact, CourierOrderForm, CourierStop } from '@/core/records/courier';
import { ProductCategory } from '@/core/records/product';
import { RequestPoint } from '@/core/records/request-point';
import { ShopArea, ShopAreaOption } from '@/core/records/shop-area';
import { UserAddress } from '@/core/records/user-address';

import {
  coupon,
  Field,
  inputMinute,
  productCategory,
  requestPoint,
  shopArea,
  shopAreaOption,
  userAddress,
} from './form-fields';

// `any` lets fields of every type stand in one table; what each holds is kept by `FormOf`.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Fields = Record<string, Field<any>>;
export type FormOf<F extends Fields> = FormGroup<{ [K in keyof F]: FormControl<F[K]['start'] | null> }>;

/** The forms of the editors, each empty or filled from its record. */
@Injectable({ providedIn: 'root' })
export class Form {
  userAddressNewForm() {
    return emptyForm(userAddress);
  }

  userAddressEditForm(address: UserAddress) {
    return filledForm(userAddress, address);
  }

  requestPointNewForm() {
    return emptyForm(requestPoint);
  }

  requestPointEditForm(request: RequestPoint) {
    return filledForm(requestPoint, request);
  }

  productCategoryNewForm() {
    return emptyForm(productCategory);
  }

  productCategoryEditForm(category: ProductCategory) {
    return filledForm(productCategory, category);
  }

  couponNewForm() {
    return emptyForm(coupon);
  }

  couponEditForm(voucher: Coupon) {
    return filledForm(coupon, voucher);
  }

  shopAreaNewForm() {
    return emptyForm(shopArea);
  }

  shopAreaEditForm(area: ShopArea) {
    return filledForm(shopArea, area);
  }

  shopAreaOptionNewForm() {
    return emptyForm(shopAreaOption);
  }

  shopAreaOptionEditForm(option: ShopAreaOption) {
    return filledForm(shopAreaOption, option);
  }

  lalamoveApiOrderNewForm(quotation: CourierOrderForm) {
    const contact = ({ stopId, name, phone }: CourierContact) => ({
      stopId: neededText(stopId),
      name: neededText(name),
      phone: neededText(phone),
    });
    return new FormGroup({
      quotationId: neededText(quotation.quotationId),
      sender: new FormGroup(contact(quotation.sender)),
      recipients: new FormArray(
        quotation.recipients.map(
          (recipient) => new FormGroup({ ...contact(recipient), remarks: neededText(recipient.remarks) }),
        ),
      ),
      isPODEnabled: new FormControl(quotation.isPODEnabled),
      isRecipientSMSEnabled: new FormControl(quotation.isRecipientSMSEnabled),
      partner: new FormControl(quotation.partner),
      metadata: new FormGroup({ order_id: new FormControl(quotation.metadata.order_id) }),
    });
  }

  /** The stops of a courier order, to send it elsewhere. The sender is the first and takes no remarks. */
  lalamoveApiOrderStopEditForm(stops: CourierStop[]) {
    return new FormArray(
      stops.map((stop, i) => {
        const [lat, lng] = i ? [String(stop.lat), String(stop.lng)] : [stop.send_lat, stop.send_lng];
        return new FormGroup({
          coordinates: new FormGroup({ lat: new FormControl(lat), lng: new FormControl(lng) }),
          address: new FormControl(stop.address),
          name: new FormControl(stop.name),
          phone: new FormControl(stop.send_phone),
          ...(i && { remarks: new FormControl(stop.remarks) }),
        });
      }),
    );
  }

  /** A moment as date-time inputs take it: local, to the minute. */
  convertUTCToLocal(date: string | null | undefined): string | null {
    return inputMinute(date);
  }
}

const neededText = (value: string) => new FormControl(value, Validators.required);

export function emptyForm<F extends Fields>(fields: F): FormOf<F> {
  return formOf(fields, ({ start, rules }) => new FormControl(structuredClone(start), rules));
}

/** What the record lacks stays undefined, so that it isn't sent unless somebody fills it in. */
export function filledForm<F extends Fields>(fields: F, record: object): FormOf<F> {
  const values = record as Record<string, unknown>;
  return formOf(fields, ({ rules, edit }, name) => {
    const value = edit.read ? edit.read(values[name], values) : values[name];
    return new FormControl({ value, disabled: !!edit.disabled }, edit.rules ?? (edit.disabled ? [] : rules));
  });
}

function formOf<F extends Fields>(fields: F, control: (field: Field<unknown>, name: string) => FormControl): FormOf<F> {
  return new FormGroup(
    Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, control(field, name)])),
  ) as unknown as FormOf<F>;
}
