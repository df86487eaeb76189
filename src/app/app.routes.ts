import { Route, Routes } from '@angular/router';

import { loginGuard } from '@/core/user/login-guard';
import { managerGuard } from '@/core/user/manager-guard';
import { ChatMenuPageModule } from '@/chat/routes';
import { CategoryShopsPageModule, ServiceMapPageModule, TabsPageModule } from '@/home/routes';

import { extraRoutes } from './extra-routes';

const shop = () => import('@/shop/routes');
const shopMore = () => import('@/shop/more/routes');
const reviews = () => import('@/reviews/routes');
const shopSearch = () => import('@/shop/search/routes');
const checkout = () => import('@/checkout/routes');
const orders = () => import('@/orders/routes');
const customers = () => import('@/shop-manage/back-office/customers/routes');
const dashboard = () => import('@/shop-manage/back-office/dashboard/routes');
const vouchers = () => import('@/shop-manage/back-office/vouchers/routes');
const bizMoney = () => import('@/shop-manage/back-office/biz-money/routes');
const statistics = () => import('@/shop-manage/back-office/statistics/routes');
const operator = () => import('@/shop-manage/back-office/operator/routes');
const advertising = () => import('@/shop-manage/back-office/advertising/routes');
const joins = () => import('@/shop-manage/back-office/joins/routes');
const payments = () => import('@/shop-manage/back-office/payments/routes');
const ownAreas = () => import('@/shop-manage/catalogue/areas/routes');
const ownMenu = () => import('@/shop-manage/catalogue/menu/routes');
const ownProduct = () => import('@/shop-manage/catalogue/product/routes');
const ownShops = () => import('@/shop-manage/catalogue/shop/routes');
const search = () => import('@/home/search/routes');
const lists = () => import('@/home/lists/routes');
const feed = () => import('@/home/feed/routes');
const news = () => import('@/home/news/routes');
const notifications = () => import('@/realtime/routes');
const addresses = () => import('@/location/routes');
const account = () => import('@/account/routes');
const delivery = () => import('@/delivery/routes');

const login = { canActivate: [loginGuard] };
const managers = { canActivate: [loginGuard, managerGuard] };
/** Matches this address only: pages below it have routes of their own. */
const alone = { pathMatch: 'full' } as const;

/** A page that loads with the others of its folder, which exports it as `name`. */
const page = <Name extends string>(
  path: string,
  folder: () => Promise<Record<Name, Routes>>,
  name: NoInfer<Name>,
  ...more: Partial<Route>[]
): Route => Object.assign({ path, loadChildren: () => folder().then((pages) => pages[name]) }, ...more) as Route;

/** The whole map of the app. Each page but the home page loads with its first visit; an unknown address leads home. */
export const routes: Routes = [
  { path: '', children: TabsPageModule },
  page('shops/:id', shop, 'ShopPageModule'),
  page('shops/:id/action/:act', shop, 'ShopPageModule'),
  page('shops/:id/details', shop, 'ShopDetailsPageModule'),
  page('shops/:id/images', shopMore, 'ImagesPageModule'),
  page('shops/:id/order-products', shopMore, 'OrderProductsPageModule'),
  page('shops/:id/product-categories', shopMore, 'ShopProductCategoriesPageModule'),
  page('shops/:id/product-likes', shopMore, 'ProductLikesPageModule'),
  page('shops/:id/question', shopMore, 'QuestionPageModule', login),
  page('shops/:id/recent-view-products', shopMore, 'ShopRecentViewProductsPageModule'),
  page('shops/:id/shop-tab-groups/:shop_tab_group_id', shopMore, 'ShopTabGroupPageModule'),
  page('shops/:id/reviews', reviews, 'ReviewsPageModule'),
  page('my-reviews', reviews, 'MyReviewsPageModule', login),
  page('users/:id/reviews', reviews, 'UserReviewsPageModule'),
  page('recommend-reviews', reviews, 'RecommendReviewsPageModule'),
  page('shops/:id/search-products', shopSearch, 'SearchProductsPageModule'),
  page('review-shops/:id', shop, 'ShopPageModule'),
  page('products/:id/shop/:shop_id', shop, 'ProductPageModule'),
  page('cart-basic', checkout, 'CartBasicPageModule'),
  page('checkout', checkout, 'CheckoutPageModule', login),
  page('checkout/:type', checkout, 'CheckoutPageModule', login),
  { path: 'chats', ...login, children: ChatMenuPageModule },
  page('my-orders', orders, 'MyOrdersPageModule'),
  page('shop-manage/orders', orders, 'OrdersPageModule', login),
  page('shop-manage/shop-customers', customers, 'ShopCustomersPageModule', login, alone),
  page('shop-manage/shop-customers/:id', customers, 'ShopCustomerPageModule', login),
  page('shop-manage/app-events', customers, 'AppEventPageModule', login, alone),
  page('shop-manage/app-events/:category', customers, 'AppEventPageModule', login),
  page('shop-manage/app-likes', customers, 'AppLikesPageModule', login, alone),
  page('shop-manage/app-likes/:type', customers, 'AppLikesPageModule', login),
  page('ceo-home', dashboard, 'CeoHomePageModule', login),
  page('shop-manage/shop-coupons', vouchers, 'ShopCouponsPageModule', login, alone),
  page('shop-manage/shop-coupons/:id', vouchers, 'ShopCouponPageModule', login),
  page('shop-manage/user-coupons', vouchers, 'UserCouponsPageModule', login, alone),
  page('shop-manage/send-coupon/shops/:shop_id/users/:user_id', vouchers, 'SendCouponPageModule', login),
  page('shop-manage/request-points', bizMoney, 'RequestPointsPageModule', login, alone),
  page('shop-manage/request-points/:id', bizMoney, 'RequestPointPageModule', login),
  page('shop-manage/shop-transactions', bizMoney, 'ShopTransactionsPageModule', login),
  page('shop-manage/shop-notices', statistics, 'ShopNoticesPageModule', login),
  page('shop-manage/order-items', statistics, 'OrderItemsPageModule', login, alone),
  page('shop-manage/order-items/:period', statistics, 'OrderItemsPageModule', login),
  page('shop-manage/manager-home', operator, 'ManagerHomePageModule', managers),
  page('shop-manage/supporter-home', operator, 'SupporterHomePageModule', login),
  page('shop-manage/todos', operator, 'TodosPageModule', login, alone),
  page('shop-manage/todos/:id', operator, 'TodoPageModule', login),
  page('shop-manage/app-products', advertising, 'AppProductsPageModule', login),
  page('shop-manage/app-orders', advertising, 'AppOrdersPageModule', login, alone),
  page('shop-manage/app-orders/:id', advertising, 'AppOrderPageModule', login),
  page('shop-manage/owner-joins', joins, 'OwnerJoinsPageModule', login, alone),
  page('shop-manage/owner-joins/:id', joins, 'OwnerJoinPageModule', login),
  page('onboard/onboard-register', joins, 'OnboardRegisterPageModule', login),
  page('shop-manage/order-invoices', payments, 'OrderInvoicesPageModule'),
  page('shop-manage/shop-invoices', payments, 'ShopInvoicesPageModule', alone),
  page('shop-manage/shop-invoices/:id', payments, 'ShopInvoicePageModule'),
  page('shop-manage/shop-sale-areas', ownAreas, 'ShopSaleAreasPageModule', login),
  page('shop-manage/shops/:shop_id/products', ownMenu, 'ProductsPageModule', login),
  page('shop-manage/shops/:shop_id/product-categories/:id', ownMenu, 'ProductCategoryPageModule', login),
  page('shop-manage/shops/:shop_id/products/:product_id', ownProduct, 'ProductPageModule', login),
  page('shop-manage/shops/:shop_id/products/:product_id/category/:category_id', ownProduct, 'ProductPageModule', login),
  page('delivery-order-detail', orders, 'DeliveryOrderDetailPageModule'),
  page('shop-manage/shops', ownShops, 'ShopsPageModule', login, alone),
  page('shop-manage/shops/:id', ownShops, 'ShopPageModule', login),
  page('bluetooth-connect', orders, 'BluetoothConnectPageModule'),
  page('payments', checkout, 'PaymentsPageModule'),
  page('my-payments', checkout, 'MyPaymentsPageModule'),
  page('my-coupons', checkout, 'MyCouponsPageModule'),
  page('my-transactions', checkout, 'MyTransactionsPageModule', login),
  { path: 'category-shops', children: CategoryShopsPageModule },
  { path: 'service-map', children: ServiceMapPageModule },
  page('integrated-search', search, 'IntegratedSearchPageModule'),
  page('search', search, 'SearchPageModule'),
  page('new-shops', lists, 'NewShopsPageModule'),
  page('now-order-shops', lists, 'NowOrderShopsPageModule'),
  page('discount-shops', lists, 'DiscountShopsPageModule'),
  page('tag-shops', lists, 'TagShopsPageModule'),
  page('rank-products', lists, 'RankProductsPageModule'),
  page('menu-products', lists, 'MenuProductsPageModule'),
  page('lately', lists, 'LatelyPageModule'),
  page('likes', lists, 'LikesPageModule'),
  page('posts/:id', feed, 'PostDetailPageModule'),
  page('menus/:id', feed, 'MenusPageModule'),
  page('notices', news, 'NoticesPageModule'),
  page('notices/:id', news, 'NoticePageModule'),
  page('promotions', news, 'PromotionsPageModule'),
  page('promotions/:id', news, 'PromotionPageModule'),
  page('promotions/:id/:from_path', news, 'PromotionPageModule'),
  page('notifications', notifications, 'NotificationsPageModule', login),
  page('notifications/:id', notifications, 'NotificationPageModule', login),
  page('delivery-address/:type', addresses, 'DeliveryAddressPageModule'),
  page('delivery-address/:type/:from', addresses, 'DeliveryAddressPageModule'),
  page('delivery-location/:type', addresses, 'DeliveryLocationPageModule'),
  page('delivery-location-native/:type', addresses, 'DeliveryLocationNativePageModule'),
  page('my-addresses', addresses, 'MyAddressesPageModule'),
  page('my-address/:id', addresses, 'MyAddressPageModule', login),
  page('session', account, 'SessionPageModule'),
  page('profile', account, 'ProfilePageModule', login),
  page('setting', account, 'SettingPageModule'),
  page('contact', account, 'ContactPageModule'),
  page('benefits', account, 'BenefitsPageModule', login),
  page('policy/menus', account, 'PolicyMenusPageModule'),
  page('policy/terms', account, 'TermsPageModule'),
  page('policy/privacy', account, 'PrivacyPageModule'),
  page('policy/location', account, 'LocationPageModule'),
  page('policy/biz', account, 'BizPageModule'),
  page('worker-home', delivery, 'WorkerHomePageModule', login),
  page('shop-manage/shops/:shop_id/shop-workers', delivery, 'ShopWorkersPageModule', login),
  page('shop-manage/shop-deliverers', delivery, 'ShopDeliverersPageModule', login),
  page('shop-manage/shop-deliverers-native', delivery, 'ShopDeliverersNativePageModule', login),
  ...extraRoutes,
  { path: '**', redirectTo: '/' },
];
