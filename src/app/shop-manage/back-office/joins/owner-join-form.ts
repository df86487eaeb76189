import { FormControl, FormGroup, Validators } from '@angular/forms';

import { OwnerJoin } from './owner-join-service';

const text = (value = '') => new FormControl(value, { nonNullable: true });
const needed = (value = '') => new FormControl(value, { nonNullable: true, validators: Validators.required });
const coordinate = (value?: number | string | null) => new FormControl(value, Validators.required);

/** The applicant's form. It is locked once the operator has begun with it. */
export function ownerJoinForm(join: OwnerJoin) {
  const form = new FormGroup({
    owner_name: needed(join.owner_name),
    owner_calling_code: needed(join.owner_calling_code),
    owner_telephone: needed(join.owner_telephone),
    messenger_type: text(join.messenger_type),
    messenger_id: text(join.messenger_id),
    busy_number: text(join.busy_number),
    city_text: text(join.city_text),
    shop_name: needed(join.shop_name),
    shop_calling_code: text(join.shop_calling_code),
    shop_telephone: text(join.shop_telephone),
    address: needed(join.address),
    lat: coordinate(join.lat),
    lng: coordinate(join.lng),
    is_delivery: new FormControl(!!join.is_delivery, { nonNullable: true }),
  });
  if (join.status !== 'reception') form.disable();
  return form;
}

export type OwnerJoinForm = ReturnType<typeof ownerJoinForm>;
type Field = keyof OwnerJoinForm['controls'];

const checks: [text: string, ...fields: Field[]][] = [
  ['사업자명을 입력해주세요', 'owner_name'],
  ['상점명을 입력해주세요', 'shop_name'],
  ['사업자전화번호을 입력해주세요', 'owner_telephone', 'owner_calling_code'],
  ['주소를 선택해주세요', 'lat', 'lng', 'address'],
];

/** The first thing without which the operator can't begin; nothing when all is there. */
export const missingIn = ({ controls }: OwnerJoinForm): string | undefined =>
  checks.find(([, ...fields]) => fields.some((field) => controls[field].invalid))?.[0];
