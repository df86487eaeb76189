import { SalesChart } from '@/shop-manage/back-office/statistics/sales-chart';

import { ShopManageMenuItems } from './shop-manage-menu-items';

/** What the homes of owners, managers and supporters share. The compiler keeps what a page uses of it. */
export const ShopManageWidgetsModule = [SalesChart, ShopManageMenuItems] as const;
