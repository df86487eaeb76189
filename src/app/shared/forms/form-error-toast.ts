import { Injectable, inject } from '@angular/core';
import { AbstractControl, FormArray, FormGroup } from '@angular/forms';
import { TranslateService } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';

export interface FormError {
  controlName: string;
  errorName: string;
  errorValue: unknown;
}

const labels: Record<string, string> = {
  category: '카테고리',
  title: '제목',
  blog_url: '블로그URL',
  radius: '배달반경',
  name: '이름',
  tags: '태그',
  shop_category_id: '카테고리',
  country: '국가',
  city: '도시',
  industry: '업종',
  timezone: '시간대',
  currency: '화페',
  lat: '위도',
  lng: '경도',
  address: '주소',
  calling_code: '국제번호',
  telephone: '전화번호',
  movie_url: '유투브URL',
  sales_time_start_static: '영업시간',
  sales_time_end_static: '영업시간',
  ship_price: '배달요금',
  limit_price: '제한금액',
  add_delivery_duration_minute: '예상배달추가시간',
  add_delivery_distance: '무료배달가능거리',
  each_distance: '배달요금',
  each_distance_price: '배달요금',
  save_point_percent: '리뷰적립포인트',
  discount: '할인율',
  discount_limit: '할인제한금액',
  service_product_limit: '서비스제산금액',
  description: '상세설명',
  shop_id: '상점',
  category_id: '카테고리',
  price: '가격',
  stock: '재고수량',
  sort: '정렬순서',
  main_sort: '메인메뉴정렬순서',
  note: '입금자명',
  payment_price: '결제금액',
  payment_method: '결제방법',
  day_week: '요일',
  cooking_minute: '조리(준비)시간',
};

/** What a broken rule is called, in the toast and beside the field. */
export const ruleTexts: Record<string, string> = {
  required: '필수 입력 필드입니다',
  pattern: '입력값을 확인 해주세요',
  max: '최대 설정값을 확인해주세요',
  maxlength: '글자수를 확인해주세요',
  whitespace: '공백없이 입력해주세요',
};

/** Says what is wrong with a form that can't be saved. */
@Injectable({ providedIn: 'root' })
export class FormErrorToast {
  private readonly toasts = inject(ToastService);
  private readonly translate = inject(TranslateService);

  /** One toast for each rule that a field breaks, in the order of the fields. */
  toastFirstError(form: FormGroup): void {
    for (const error of this.calculateErrors(form)) {
      void this.toasts.warningMiddleToast(this.getErrorMessage(error));
    }
  }

  /** Two recipients without a phone are one error. */
  calculateErrors(form: FormGroup | FormArray): FormError[] {
    const seen = new Set<string>();
    return errorsOf(form).filter(({ controlName, errorName }) => {
      const pair = `${controlName} ${errorName}`;
      return !seen.has(pair) && seen.add(pair);
    });
  }

  getErrorMessage({ controlName, errorName }: FormError): string {
    const label = labels[controlName] ?? controlName;
    const message = ruleTexts[errorName];
    return message ? `${this.text(label)}:${this.text(message)}` : `unknown error ${label} [${errorName}]`;
  }

  private text(key: string) {
    return this.translate.instant(key) as string;
  }
}

function errorsOf(form: FormGroup | FormArray): FormError[] {
  return Object.entries(form.controls as Record<string, AbstractControl>).flatMap(([controlName, control]) =>
    control instanceof FormGroup || control instanceof FormArray
      ? errorsOf(control)
      : Object.entries(control.errors ?? {}).map(([errorName, errorValue]) => ({
          controlName,
          errorName,
          errorValue: errorValue as unknown,
        })),
  );
}
