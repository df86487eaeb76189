import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { PopoverController } from '@/core/overlays/popover-controller';

import { openPopover } from '../once/open-popover';

/** What a delivery costs at a shop, as its fields say. */
export interface DeliveryFees {
  ship_price?: number | null;
  add_delivery_distance?: number | null;
  each_distance?: number | null;
  each_distance_price?: number | null;
  currency?: string;
}

/** Short explanations beside small info icons. */
@Injectable({ providedIn: 'root' })
export class PopoverService {
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly popovers = inject(PopoverController);
  private readonly translate = inject(TranslateService);

  openHintPopover(event: Event, key: string) {
    return this.open(event, this.text(key));
  }

  openDeliveryTipPopover(event: Event, shop?: DeliveryFees) {
    const fees = shop ? this.feeLine(shop) : '';
    const rule = this.text(
      '배달비는 가게사장님이 결정하시며, 실제 도로상 거리나 주문금액, 시간, 날씨, 교통상황등에 따라 달라질 수 있습니다',
    );
    return this.open(event, fees ? `${rule}<br><small>${fees}</small>` : rule);
  }

  openDoorToDoorPopover(event: Event) {
    return this.openHintPopover(
      event,
      '문 앞 배송을 원칙으로 하지만 보안이 강한 아파트나 호텔일 경우 문 앞까지 배달 드리지 못하는 점 양해 부탁드립니다',
    );
  }

  /** The base fee, how far it goes, and what each further step costs. */
  feeLine({ ship_price, add_delivery_distance, each_distance, each_distance_price, currency }: DeliveryFees): string {
    const hasSteps = !!each_distance && !!each_distance_price;
    if (!ship_price && !(add_delivery_distance && hasSteps)) return '';
    const money = (amount: number) => this.mycurrency.transform(amount, currency);
    const base = ship_price ? `${this.text('기본|요금')} ${money(ship_price)}` : '';
    if (!hasSteps) return base;
    const step = { from: add_delivery_distance ?? 0, each: each_distance, price: money(each_distance_price) };
    const further = this.text(
      add_delivery_distance ? 'fromKM 이상시 eachKM 마다 price 추가' : 'eachKM 마다 price 추가',
      step,
    );
    return `${base} ${further}`.trim();
  }

  private async open(event: Event, message: string) {
    const { HintPopover } = await import('./hint-popover');
    const options = { mode: 'ios', cssClass: 'hint-popover address-confirm' } as const;
    return openPopover(this.popovers, HintPopover, event, { message }, options);
  }

  private text = (key: string, values?: Record<string, string | number>) =>
    this.translate.instant(key, values) as string;
}
