import type { ChartDataset } from 'chart.js';

import { Id } from '@/core/records/common';

/** One figure of a shop by hour, weekday and day of the month. The lines and bars come ready to be drawn. */
export interface SalesChartData {
  hour_of_day_labels?: string[];
  hour_of_day_values?: ChartDataset[];
  hour_of_day_sum?: number;
  hour_of_yesterday_sum?: number;
  hour_of_sub_week_sum?: number;
  day_of_week_labels?: string[];
  day_of_week_values?: ChartDataset[];
  day_of_to_week_sum?: number;
  day_of_sub_week_sum?: number;
  day_of_month_labels?: string[];
  day_of_month_values?: ChartDataset[];
  day_of_to_month_sum?: number;
  day_of_sub_month_sum?: number;
}

export interface NamedShop {
  id: Id;
  name: string;
}

export interface ShopChart extends NamedShop {
  chart_data: SalesChartData;
}

export interface ShopSale extends NamedShop {
  currency?: string;
  /** Amounts, and the number of orders behind them. */
  chart_data_sum: SalesChartData;
  chart_data_cnt: SalesChartData;
}

export interface ShopTransactions extends NamedShop {
  delivery_sum?: number;
  question_sum?: number;
  call_sum?: number;
  grab_sum?: number;
}

export interface ShopLikes extends NamedShop {
  shop_like_sum?: number;
  shop_product_like_sum?: number;
}

/** What was counted from `start` to `end`. */
export interface Counted<T> {
  start?: string;
  end?: string;
  data?: T[];
}

export interface OrderedItem {
  id?: Id;
  product?: { name?: string; shop?: { name?: string } | null } | null;
  qty_count?: number;
  qty_sum?: number;
}

export interface ShopStatistics {
  shop_view?: ShopChart[];
  shop_transaction?: ShopChart[];
  shop_sale?: ShopSale[];
  shop_category_transaction?: ShopTransactions[];
  shop_like?: ShopLikes[];
  feedback?: Counted<{ title: string; count?: number }> | null;
  sales_item?: Counted<OrderedItem> | null;
}
