import { Observable } from 'rxjs';

import { ShopService } from '@/core/market/shop-service';
import { Paged } from '@/core/records/common';
import { Product } from '@/core/records/product';

/** A shop's dishes in the order of what people did with them. */
export interface Ranking {
  heading: string;
  /** The text for a shop without any. */
  none: string;
  /** Whether the heading stands over that, too. */
  isHeaded?: boolean;
  load(shops: ShopService, shopId: string, page: number): Observable<Paged<Product>>;
}

export const mostLiked: Ranking = {
  heading: '찜메뉴순위',
  none: '찜 받은 메뉴가 없어요',
  load: (shops, id, page) => shops.getLikeProductsV2(id, { page }),
};

export const mostOrdered: Ranking = {
  heading: '최근 주문 메뉴 순위',
  none: '주문 받은 메뉴가 없어요',
  isHeaded: true,
  load: (shops, id, page) => shops.getOrderProductsV2(id, { page }),
};
