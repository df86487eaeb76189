import { Routes } from '@angular/router';

import { loginGuard } from '@/core/user/login-guard';
import { managerGuard } from '@/core/user/manager-guard';
import { ChatMenuPageModule } from '@/chat/routes';
import { CategoryShopsPageModule, ServiceMapPageModule, TabsPageModule } from '@/home/routes';

import { extraRoutes } from './extra-routes';

const login = [loginGuard];

/** The whole map of the app. Each page but the home page loads with its first visit; an unknown address leads home. */
export const routes: Routes = [
  { path: '', children: TabsPageModule },
  { path: 'shops/:id', loadChildren: () => import('@/shop/routes').then((room) => room.ShopPageModule) },
  { path: 'shops/:id/action/:act', loadChildren: () => import('@/shop/routes').then((room) => room.ShopPageModule) },
  { path: 'shops/:id/details', loadChildren: () => import('@/shop/routes').then((room) => room.ShopDetailsPageModule) },
  {
    path: 'shops/:id/images',
    loadChildren: () => import('@/shop/more/routes').then((room) => room.ImagesPageModule),
  },
  {
    path: 'shops/:id/order-products',
    loadChildren: () => import('@/shop/more/routes').then((room) => room.OrderProductsPageModule),
  },
  {
    path: 'shops/:id/product-categories',
    loadChildren: () => import('@/shop/more/routes').then((room) => room.ShopProductCategoriesPageModule),
  },
  {
    path: 'shops/:id/product-likes',
    loadChildren: () => import('@/shop/more/routes').then((room) => room.ProductLikesPageModule),
  },
  {
    path: 'shops/:id/question',
    canActivate: login,
    loadChildren: () => import('@/shop/more/routes').then((room) => room.QuestionPageModule),
  },
  {
    path: 'shops/:id/recent-view-products',
    loadChildren: () => import('@/shop/more/routes').then((room) => room.ShopRecentViewProductsPageModule),
  },
  {
    path: 'shops/:id/shop-tab-groups/:shop_tab_group_id',
    loadChildren: () => import('@/shop/more/routes').then((room) => room.ShopTabGroupPageModule),
  },
  { path: 'shops/:id/reviews', loadChildren: () => import('@/reviews/routes').then((room) => room.ReviewsPageModule) },
  {
    path: 'my-reviews',
    canActivate: login,
    loadChildren: () => import('@/reviews/routes').then((room) => room.MyReviewsPageModule),
  },
  {
    path: 'users/:id/reviews',
    loadChildren: () => import('@/reviews/routes').then((room) => room.UserReviewsPageModule),
  },
  {
    path: 'recommend-reviews',
    loadChildren: () => import('@/reviews/routes').then((room) => room.RecommendReviewsPageModule),
  },
  {
    path: 'shops/:id/search-products',
    loadChildren: () => import('@/shop/search/routes').then((room) => room.SearchProductsPageModule),
  },
  { path: 'review-shops/:id', loadChildren: () => import('@/shop/routes').then((room) => room.ShopPageModule) },
  {
    path: 'products/:id/shop/:shop_id',
    loadChildren: () => import('@/shop/routes').then((room) => room.ProductPageModule),
  },
  { path: 'cart-basic', loadChildren: () => import('@/checkout/routes').then((room) => room.CartBasicPageModule) },
  {
    path: 'checkout',
    canActivate: login,
    loadChildren: () => import('@/checkout/routes').then((room) => room.CheckoutPageModule),
  },
  {
    path: 'checkout/:type',
    canActivate: login,
    loadChildren: () => import('@/checkout/routes').then((room) => room.CheckoutPageModule),
  },
  { path: 'chats', canActivate: login, children: ChatMenuPageModule },
  { path: 'my-orders', loadChildren: () => import('@/orders/routes').then((room) => room.MyOrdersPageModule) },
  {
    path: 'shop-manage/orders',
    canActivate: login,
    loadChildren: () => import('@/orders/routes').then((room) => room.OrdersPageModule),
  },
  {
    path: 'shop-manage/shop-customers',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () =>
      import('@/shop-manage/back-office/customers/routes').then((room) => room.ShopCustomersPageModule),
  },
  {
    path: 'shop-manage/shop-customers/:id',
    canActivate: login,
    loadChildren: () =>
      import('@/shop-manage/back-office/customers/routes').then((room) => room.ShopCustomerPageModule),
  },
  {
    path: 'shop-manage/app-events',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/customers/routes').then((room) => room.AppEventPageModule),
  },
  {
    path: 'shop-manage/app-events/:category',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/customers/routes').then((room) => room.AppEventPageModule),
  },
  {
    path: 'shop-manage/app-likes',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/customers/routes').then((room) => room.AppLikesPageModule),
  },
  {
    path: 'shop-manage/app-likes/:type',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/customers/routes').then((room) => room.AppLikesPageModule),
  },
  {
    path: 'ceo-home',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/dashboard/routes').then((room) => room.CeoHomePageModule),
  },
  {
    path: 'shop-manage/shop-coupons',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/vouchers/routes').then((room) => room.ShopCouponsPageModule),
  },
  {
    path: 'shop-manage/shop-coupons/:id',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/vouchers/routes').then((room) => room.ShopCouponPageModule),
  },
  {
    path: 'shop-manage/user-coupons',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/vouchers/routes').then((room) => room.UserCouponsPageModule),
  },
  {
    path: 'shop-manage/send-coupon/shops/:shop_id/users/:user_id',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/vouchers/routes').then((room) => room.SendCouponPageModule),
  },
  {
    path: 'shop-manage/request-points',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () =>
      import('@/shop-manage/back-office/biz-money/routes').then((room) => room.RequestPointsPageModule),
  },
  {
    path: 'shop-manage/request-points/:id',
    canActivate: login,
    loadChildren: () =>
      import('@/shop-manage/back-office/biz-money/routes').then((room) => room.RequestPointPageModule),
  },
  {
    path: 'shop-manage/shop-transactions',
    canActivate: login,
    loadChildren: () =>
      import('@/shop-manage/back-office/biz-money/routes').then((room) => room.ShopTransactionsPageModule),
  },
  {
    path: 'shop-manage/shop-notices',
    canActivate: login,
    loadChildren: () =>
      import('@/shop-manage/back-office/statistics/routes').then((room) => room.ShopNoticesPageModule),
  },
  {
    path: 'shop-manage/order-items',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/statistics/routes').then((room) => room.OrderItemsPageModule),
  },
  {
    path: 'shop-manage/order-items/:period',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/statistics/routes').then((room) => room.OrderItemsPageModule),
  },
  {
    path: 'shop-manage/manager-home',
    canActivate: [...login, managerGuard],
    loadChildren: () => import('@/shop-manage/back-office/operator/routes').then((room) => room.ManagerHomePageModule),
  },
  {
    path: 'shop-manage/supporter-home',
    canActivate: login,
    loadChildren: () =>
      import('@/shop-manage/back-office/operator/routes').then((room) => room.SupporterHomePageModule),
  },
  {
    path: 'shop-manage/todos',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/operator/routes').then((room) => room.TodosPageModule),
  },
  {
    path: 'shop-manage/todos/:id',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/operator/routes').then((room) => room.TodoPageModule),
  },
  {
    path: 'shop-manage/app-products',
    canActivate: login,
    loadChildren: () =>
      import('@/shop-manage/back-office/advertising/routes').then((room) => room.AppProductsPageModule),
  },
  {
    path: 'shop-manage/app-orders',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/advertising/routes').then((room) => room.AppOrdersPageModule),
  },
  {
    path: 'shop-manage/app-orders/:id',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/advertising/routes').then((room) => room.AppOrderPageModule),
  },
  {
    path: 'shop-manage/owner-joins',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/joins/routes').then((room) => room.OwnerJoinsPageModule),
  },
  {
    path: 'shop-manage/owner-joins/:id',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/joins/routes').then((room) => room.OwnerJoinPageModule),
  },
  {
    path: 'onboard/onboard-register',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/back-office/joins/routes').then((room) => room.OnboardRegisterPageModule),
  },
  {
    path: 'shop-manage/order-invoices',
    loadChildren: () =>
      import('@/shop-manage/back-office/payments/routes').then((room) => room.OrderInvoicesPageModule),
  },
  {
    path: 'shop-manage/shop-invoices',
    pathMatch: 'full',
    loadChildren: () => import('@/shop-manage/back-office/payments/routes').then((room) => room.ShopInvoicesPageModule),
  },
  {
    path: 'shop-manage/shop-invoices/:id',
    loadChildren: () => import('@/shop-manage/back-office/payments/routes').then((room) => room.ShopInvoicePageModule),
  },
  {
    path: 'shop-manage/shop-sale-areas',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/catalogue/areas/routes').then((room) => room.ShopSaleAreasPageModule),
  },
  {
    path: 'shop-manage/shops/:shop_id/products',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/catalogue/menu/routes').then((room) => room.ProductsPageModule),
  },
  {
    path: 'shop-manage/shops/:shop_id/product-categories/:id',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/catalogue/menu/routes').then((room) => room.ProductCategoryPageModule),
  },
  {
    path: 'shop-manage/shops/:shop_id/products/:product_id',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/catalogue/product/routes').then((room) => room.ProductPageModule),
  },
  {
    path: 'shop-manage/shops/:shop_id/products/:product_id/category/:category_id',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/catalogue/product/routes').then((room) => room.ProductPageModule),
  },
  {
    path: 'delivery-order-detail',
    loadChildren: () => import('@/orders/routes').then((room) => room.DeliveryOrderDetailPageModule),
  },
  {
    path: 'shop-manage/shops',
    pathMatch: 'full',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/catalogue/shop/routes').then((room) => room.ShopsPageModule),
  },
  {
    path: 'shop-manage/shops/:id',
    canActivate: login,
    loadChildren: () => import('@/shop-manage/catalogue/shop/routes').then((room) => room.ShopPageModule),
  },
  {
    path: 'bluetooth-connect',
    loadChildren: () => import('@/orders/routes').then((room) => room.BluetoothConnectPageModule),
  },
  { path: 'payments', loadChildren: () => import('@/checkout/routes').then((room) => room.PaymentsPageModule) },
  { path: 'my-payments', loadChildren: () => import('@/checkout/routes').then((room) => room.MyPaymentsPageModule) },
  { path: 'my-coupons', loadChildren: () => import('@/checkout/routes').then((room) => room.MyCouponsPageModule) },
  {
    path: 'my-transactions',
    canActivate: login,
    loadChildren: () => import('@/checkout/routes').then((room) => room.MyTransactionsPageModule),
  },
  { path: 'category-shops', children: CategoryShopsPageModule },
  { path: 'service-map', children: ServiceMapPageModule },
  {
    path: 'integrated-search',
    loadChildren: () => import('@/home/search/routes').then((room) => room.IntegratedSearchPageModule),
  },
  { path: 'search', loadChildren: () => import('@/home/search/routes').then((room) => room.SearchPageModule) },
  { path: 'new-shops', loadChildren: () => import('@/home/lists/routes').then((room) => room.NewShopsPageModule) },
  {
    path: 'now-order-shops',
    loadChildren: () => import('@/home/lists/routes').then((room) => room.NowOrderShopsPageModule),
  },
  {
    path: 'discount-shops',
    loadChildren: () => import('@/home/lists/routes').then((room) => room.DiscountShopsPageModule),
  },
  { path: 'tag-shops', loadChildren: () => import('@/home/lists/routes').then((room) => room.TagShopsPageModule) },
  {
    path: 'rank-products',
    loadChildren: () => import('@/home/lists/routes').then((room) => room.RankProductsPageModule),
  },
  {
    path: 'menu-products',
    loadChildren: () => import('@/home/lists/routes').then((room) => room.MenuProductsPageModule),
  },
  { path: 'lately', loadChildren: () => import('@/home/lists/routes').then((room) => room.LatelyPageModule) },
  { path: 'likes', loadChildren: () => import('@/home/lists/routes').then((room) => room.LikesPageModule) },
  { path: 'posts/:id', loadChildren: () => import('@/home/feed/routes').then((room) => room.PostDetailPageModule) },
  { path: 'menus/:id', loadChildren: () => import('@/home/feed/routes').then((room) => room.MenusPageModule) },
  { path: 'notices', loadChildren: () => import('@/home/news/routes').then((room) => room.NoticesPageModule) },
  { path: 'notices/:id', loadChildren: () => import('@/home/news/routes').then((room) => room.NoticePageModule) },
  { path: 'promotions', loadChildren: () => import('@/home/news/routes').then((room) => room.PromotionsPageModule) },
  { path: 'promotions/:id', loadChildren: () => import('@/home/news/routes').then((room) => room.PromotionPageModule) },
  {
    path: 'promotions/:id/:from_path',
    loadChildren: () => import('@/home/news/routes').then((room) => room.PromotionPageModule),
  },
  {
    path: 'notifications',
    canActivate: login,
    loadChildren: () => import('@/realtime/routes').then((room) => room.NotificationsPageModule),
  },
  {
    path: 'notifications/:id',
    canActivate: login,
    loadChildren: () => import('@/realtime/routes').then((room) => room.NotificationPageModule),
  },
  {
    path: 'delivery-address/:type',
    loadChildren: () => import('@/location/routes').then((room) => room.DeliveryAddressPageModule),
  },
  {
    path: 'delivery-address/:type/:from',
    loadChildren: () => import('@/location/routes').then((room) => room.DeliveryAddressPageModule),
  },
  {
    path: 'delivery-location/:type',
    loadChildren: () => import('@/location/routes').then((room) => room.DeliveryLocationPageModule),
  },
  {
    path: 'delivery-location-native/:type',
    loadChildren: () => import('@/location/routes').then((room) => room.DeliveryLocationNativePageModule),
  },
  { path: 'my-addresses', loadChildren: () => import('@/location/routes').then((room) => room.MyAddressesPageModule) },
  {
    path: 'my-address/:id',
    canActivate: login,
    loadChildren: () => import('@/location/routes').then((room) => room.MyAddressPageModule),
  },
  { path: 'session', loadChildren: () => import('@/account/routes').then((room) => room.SessionPageModule) },
  {
    path: 'profile',
    canActivate: login,
    loadChildren: () => import('@/account/routes').then((room) => room.ProfilePageModule),
  },
  { path: 'setting', loadChildren: () => import('@/account/routes').then((room) => room.SettingPageModule) },
  { path: 'contact', loadChildren: () => import('@/account/routes').then((room) => room.ContactPageModule) },
  {
    path: 'benefits',
    canActivate: login,
    loadChildren: () => import('@/account/routes').then((room) => room.BenefitsPageModule),
  },
  { path: 'policy/menus', loadChildren: () => import('@/account/routes').then((room) => room.PolicyMenusPageModule) },
  { path: 'policy/terms', loadChildren: () => import('@/account/routes').then((room) => room.TermsPageModule) },
  { path: 'policy/privacy', loadChildren: () => import('@/account/routes').then((room) => room.PrivacyPageModule) },
  { path: 'policy/location', loadChildren: () => import('@/account/routes').then((room) => room.LocationPageModule) },
  { path: 'policy/biz', loadChildren: () => import('@/account/routes').then((room) => room.BizPageModule) },
  {
    path: 'worker-home',
    canActivate: login,
    loadChildren: () => import('@/delivery/routes').then((room) => room.WorkerHomePageModule),
  },
  {
    path: 'shop-manage/shops/:shop_id/shop-workers',
    canActivate: login,
    loadChildren: () => import('@/delivery/routes').then((room) => room.ShopWorkersPageModule),
  },
  {
    path: 'shop-manage/shop-deliverers',
    canActivate: login,
    loadChildren: () => import('@/delivery/routes').then((room) => room.ShopDeliverersPageModule),
  },
  {
    path: 'shop-manage/shop-deliverers-native',
    canActivate: login,
    loadChildren: () => import('@/delivery/routes').then((room) => room.ShopDeliverersNativePageModule),
  },
  ...extraRoutes,
  { path: '**', redirectTo: '/' },
];
