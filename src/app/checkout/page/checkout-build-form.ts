import { Injectable, inject } from '@angular/core';
import { FormBuilder, FormControl, ValidatorFn, Validators } from '@angular/forms';

import { Pattern } from '@/shared/forms/pattern';

import { CheckoutOrder, CheckoutShip, PlaceOrderRequest } from './checkout-info';

const emptyShip: CheckoutShip = {
  address: '',
  address_detail: '',
  buyer_id: '',
  buyer_name: '',
  delivery_distance_text: '',
  delivery_distance_value: '',
  delivery_duration_text: '',
  delivery_duration_value: '',
  calling_code: '',
  telephone: '',
};

/** The two forms of the checkout: the order, and where and to whom it goes. */
@Injectable({ providedIn: 'root' })
export class CheckoutBuildForm {
  private readonly forms = inject(FormBuilder).nonNullable;
  private readonly pattern = inject(Pattern);

  buildOrderShipNewForm() {
    return this.buildOrderShipEditForm(emptyShip);
  }

  /** What the telephone may look like follows its calling code. */
  buildOrderShipEditForm(ship: CheckoutShip) {
    const form = this.forms.group({
      address: ship.address ?? '',
      address_detail: ship.address_detail ?? '',
      buyer_id: ship.buyer_id ?? '',
      buyer_name: ship.buyer_name ?? '',
      delivery_distance_text: ship.delivery_distance_text ?? '',
      delivery_distance_value: ship.delivery_distance_value ?? '',
      delivery_duration_text: ship.delivery_duration_text ?? '',
      delivery_duration_value: ship.delivery_duration_value ?? '',
      lat: ship.lat ?? null,
      lng: ship.lng ?? null,
      calling_code: ship.calling_code ?? '',
      telephone: [ship.telephone ?? '', this.telephoneRules(ship.calling_code)],
      is_verify: false,
    });
    const { calling_code, telephone } = form.controls;
    calling_code.valueChanges.subscribe((code) => {
      telephone.setValidators(this.telephoneRules(code));
      telephone.updateValueAndValidity();
    });
    return form;
  }

  buildOrderCheckoutForm(order: CheckoutOrder) {
    return this.forms.group({
      currency: order.currency,
      discount: order.discount,
      packing_discount_price: order.packing_discount_price,
      discount_amount: order.discount_amount,
      grand_total: order.grand_total,
      sub_total: order.sub_total,
      payment_method: order.payment_method,
      ship_price: order.ship_price,
      shop_id: order.shop_id,
      status: order.status,
      is_pickup: false,
      room_id: '',
      comment: '',
      review_service_product_name: '',
      service_product_name: order.service_product_name,
      // The builder would take a list for a control with its rules.
      items: new FormControl(order.items, { nonNullable: true }),
      ship: new FormControl<PlaceOrderRequest['ship']>(null),
      use_point: 0,
      payment_point: 0,
      user_coupon_id: new FormControl<PlaceOrderRequest['user_coupon_id']>(''),
      bank_account: '',
      reservation_date: '',
      type: order.type,
      shop_delivery_type: order.shop_delivery_type,
      limit_free_price: order.limit_free_price,
      is_door_to_door: order.is_door_to_door,
      meet_cash_method: order.meet_cash_method,
    });
  }

  private telephoneRules(callingCode?: string): ValidatorFn[] {
    return [Validators.required, Validators.maxLength(15), Validators.pattern(this.pattern.telephone(callingCode))];
  }
}
