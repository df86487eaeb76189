/** The fields of a record that are sent, each with the fields inside it; undefined sends all of them. */
type Fields = Map<string, Fields | undefined>;

/**
 * The fields that the backend promises for each answer. Answers that aren't listed here, like most of the back office,
 * are sent whole. A word with a capital stands for the fields under that name, "*" for any name, and a list for each of
 * its records.
 */
const table = `
  Paged = total
  Benefit = level_name level_text need_amount_text need_amount_value monthly_order_amount_text review_bonus_text
  Me = benefit(Benefit) level name unread_count has_shop_count is_order point comment_count available_coupon_count
    roles(name) permission_names shop_color unread_coupons_count
  User = Me id email avatar_url calling_code telephone telephone_verified_at provider
  Contact = id name avatar_url level calling_code telephone locale
  Option = value label icon byDefault
  File = id name class url type size
  Film = id hls_url hls_thumb_url mp_thumb_url poster_thumb_url
  Translation = column en vi ja zh th
  Address = id name lat lng address short_address address_detail user_id
  Area = id code name parent_id timezone calling_code currency default_lat default_lng default_address
    default_short_address

  ShopRow = id name thumb_url on_sale industry_label direct_coupon_formated_price is_new is_test can_packing has_coupon
    is_door_to_door add_info_label low_price_label rate comments_count limit_price currency is_distance_limit_price
    score sort_num tags is_delivery delivery_time_text distance delivery_title delivery_type_label is_order_label
    is_order_color is_card is_point event_count is_highlight videos_count view_type
  Hours = sales_time_start_static sales_time_end_static delivery_time_start_static delivery_time_end_static
    break_time_start_static break_time_end_static
  ShopPage = Hours id name user_id master_user_id owner(name email) city address lat lng distance thumb_url files(url)
    files_count videos(Film) menu_description description tags calling_code telephone nationality hygiene is_question
    rate comments_count owner_comments_count likes_count product_likes_count view_count recent_trx_text recent_trx_count
    all_trx_count created_at updated_at is_delivery can_pickup can_packing packing_discount_price limit_price
    is_distance_limit_price currency payment_methods delivery_type delivery_title delivery_type_label is_door_to_door
    ship_price add_delivery_distance each_distance each_distance_price low_price_label promotions(text) on_pre_order
    default_reservation_date blackboard reply_time_text delivery_time_text
  OwnShop = id name point currency is_premium premium_end_at_static highlight_end_at_static holiday disabled_delivery
    disabled_modify thumb_url updated_at owner(name) distance user_id is_order_label is_order_color is_approve
    is_display closed_delivery on_sale_time on_delivery on_break is_holiday is_weekly_holiday

  Product = id shop_id shop_name category_id name thumb_url price discount_price discount discount_except
    shop_discount_limit currency is_order is_display is_stock stock is_new is_freeze is_drink option_sets_count
    files_count videos_count order_items_count likes_count score
  FoundProduct = id shop_id name price discount_price discount currency limit_price shop_name distance is_order
    is_order_label is_order_color thumb_url score
  WholeProduct = Product owner_id description files(url) videos(Film)
    option_sets(id name type options(id name price discount_price disabled)) is_edit rate up_comments_count
    down_comments_count exist_comments_count shop_comment_files(url shop_comment_id)
    exist_comments(comment rating created_at)
  Category = id category_id name desc is_limit_time sales_time_start sales_time_end sales_time_start_static
    sales_time_end_static new_products_count products_count
  Menu = only_category product_categories(Category products(Product)) view_products(Product) view_product_title
  Group = id shop_id name desc row_count
  Tab = id name product_type shop_tab_groups(Group products(Product))
    shop_tab_banners(id thumb_url link_type link_path) shop_tab_product_categories(id grid_name)
  OwnProduct = id shop_id category_id sort name locale_name is_hidden is_main is_display thumb_url price currency sku
    is_stock stock tags is_translate

  Review = id shop_id shop_name shop_owner_id shop_master_id user_id user_name order_id parent_id rating comment
    trans_text origin_comment files(File) thumb_url order_items(product(id name is_order)) created_at is_owner is_blind
    is_pin is_edit is_pending
  Reviews = Review ancestors(Review) descendants(Review)
  ReviewInfo = shop_name rate rating_count comments_count owner_comments_count pending_comments_count
    shop_comment_sort_options(Option)
  Coupon = id name price currency limit_price

  CartProduct = id name price currency sku thumb_url discount_price shop_discount_limit
  Line = id product(CartProduct) product_price qty discount is_option_discount options(id name price discount_price)
  Amounts = currency sub_total discount_amount packing_discount_price payment_point ship_price grab_price grand_total
  OrderShop = id name address lat lng thumb_url telephone calling_code user_id master_user_id reply_time owner(Contact)
  OrderShip = buyer_name buyer_id buyer(Contact) telephone calling_code address address_detail lat lng
    delivery_distance_text delivery_duration_text
  Times = created_at updated_at reply_time reservation_date cooking_minute pre_shipping_sec pre_moving_sec pre_delay_sec
    arrived_count
  Invoice = id status status_name grand_total currency payment_transaction_id transaction_id provider created_at
  Order = Amounts Times id display_id room_id type order_label status status_options(Option)
    status_message_options(Option) is_pickup timestamp user_id shop_id worker_id worker(Contact) shop(OrderShop)
    ship(OrderShip) comment items(Line) ecount_items(id qty product(name sku thumb_url ecount_position))
    shop_name_locale_messages items_locale_messages items_name_locale_messages service_product_name
    review_service_product_name payment_method meet_cash_method_label bank_account without_pending_invoices(Invoice)
    user_coupon saved_point save_point benefit_point delivery_type shop_delivery_type available_ship_partners agency_id
    delivery_order_id delivery_room_id delivery_start_timestamp delivery_time progress_lalamove_api_order
    complete_lalamove_api_order
  PlacedOrder = Amounts Times id display_id room_id status status_options(Option) order_label type user_id shop_id
    worker_id payment_method bank_account delivery_type shop_delivery_type delivery_order_id
    ship(buyer_id buyer_name buyer(Contact) lat lng address address_detail)
    shop(id name user_id master_user_id owner(Contact) reply_time lat lng address)
  Accepted = order(PlacedOrder) order_message
  Job = id status order_id order(Order) agency_id agency(name address calling_code telephone owner_id owner(Contact))
    shop_id shop(name address user_id master_user_id owner(Contact)) worker_id worker(Contact) room_id currency
    base_ship_price add_delivery_distance each_distance each_distance_price grand_total created_at updated_at
  Question = id room_id comment status user_id shop_id buyer(Contact) shop(id name user_id master_user_id owner(Contact))

  POST /login = user(User) token firebase_token
  GET /me = User
  GET /myinfo = Me
  GET /my-unread = unread_count unread_coupons_count
  GET /benefit = benefit(Benefit) benefit_list(level_text level_name limit_order_amount_text review_bonus_text)
  GET /users/:id/profile = name avatar_url
  GET /users/my/settings = is_push is_notice is_promotion is_coupon is_silence toggle_is_order_voice is_manager_noti
  GET /users/:id/tokens = token disabled_push user_agent platform app_version created_at
  GET /user-notifications-table = Paged data(id data(message detail) created_at read_at)
  GET /user-notification/:id = id data(message detail) created_at read_at
  GET /contact/index = app_contacts(name sub_name type value) often_notices(id title created_at)
  GET /code-groups-by-id/:id, GET /code-groups-delivery-types, GET /shop-trx-options/:industry = Option
  GET /code-groups-by-id-multi = *(Option)

  GET /home-index = mart_list(id name thumb_url)
    shop_page(data(id name files(url) is_order_label is_order_color rate comments_count distance delivery_type
    pre_delivery_price currency tags videos_count view_type)) shop_categories(id name type image_url badge_text
    badge_color) last_notices(id title) last_promotions(id title) menu_categories(id name) tag_words
    app_info(biz_name biz_address biz_ceo_name biz_number)
    home_banners(id position files(url) url type type_url product_id shop_id)
  HomeShop = id name thumb_url is_discount discount delivery_time_start_static delivery_time_end_static videos_count
    view_type
  HomeProduct = id shop_id name thumb_url price discount_price discount currency videos_count is_order limit_price
    files_count option_sets_count
  PromotionShop = id name thumb_url is_order_label is_order_color add_info_label low_price_label promotions(text)
  GET /home-shops-products-v2 = all_promotion_shops(PromotionShop) all_promotion_shop_total new_shops(HomeShop)
    new_shop_total is_order_shops(HomeShop) is_order_shop_total cheap_products(HomeProduct) cheap_product_total
    rank_products(HomeProduct) rank_product_total
    shop_comments(id shop_id shop_name user_name rating comment thumb_url) shop_comment_total
  GET /category-shops/index = shop_categories(id name image_url type) sort_column_options(Option)
    shop_filter_delivery_price_options(Option) shop_filter_rate_options(Option)
    shop_filter_limit_price_options(Option) shop_filter_etc_options(Option)
  GET /radius-shops-v4 = Paged data(ShopRow shop_class delivery_type) query_type has_next_page
  GET /type-shops/:type, GET /radius-is-order-shops/:lat/:lng, GET /tag-shops, GET /search/shops =
    Paged data(ShopRow lat lng)
  GET /promotion-shops = Paged data(PromotionShop)
  GET /radius-menu-rank-v2/:lat/:lng, GET /menus/:menu_id/products, GET /search/products-v2 = Paged data(FoundProduct)
  GET /search = shop_data(Paged data(ShopRow)) product_data(Paged data(FoundProduct))
    mart_product_data(Paged data(FoundProduct))
  GET /view/content-v2 = store_shops(ShopRow) latest_shops(ShopRow) store_products(FoundProduct)
    latest_products(FoundProduct)
  GET /pick-page = config product_row_page_size product_page_data(Paged data(Product) has_next_page)
    video_page_data(data(id shop_id product_id product(Product) shop(ShopRow) hls_thumb_url poster_thumb_url)
    has_next_page)
  GET /posts/:id = id name subname description shop_id shop(ShopRow) files(url) created_at created_user_id
    created_user_name descendants
  GET /promotions, GET /notices-user, GET /notices-owner = Paged data(id title thumb_url created_at category)
  GET /notices/:id = id title created_at category description
  GET /promotions/:id = id title created_at files(url) description

  GET /shop-page/:id/index = shop(ShopPage) shop_coupons(price currency) product_categories_data(Menu)
    is_third_part_delivery is_shop_tab_view shop_tab_views(shop_tab(Tab) loaded loading loading_product page page_size
    total products chunked_products chunked_skeleton_products select_product_category_index)
    product_grid_categories(id thumb_url grid_name) product_grid_category_total
  GET /shop-page/:id/third-part-delivery = status delivery_price currency expires_timestamp shop_id ship_lat ship_lng
  GET /shops/:id/social-share = description files(url)
  GET /shops/:id/base = id name description thumb_url is_delivery sales_time_start_static sales_time_end_static
    delivery_time_start_static delivery_time_end_static
  GET /shops/:id/pieces = id name thumb_url description view_count likes_count comments_count lat lng
  GET /shops/:id/location = lat lng
  GET /shops/:id/images = Paged data(type id url)
  GET /shops/:id/product-search-v2 = Paged data(Product is_header desc) row_count
  GET /shops/:id/product-categories-display = id name product_list_type
  GET /shops/:id/product-categories-update = id name is_hidden is_limit_time sales_time_start_static
    sales_time_end_static
  GET /shops/:id/order-products-v2, GET /shops/:id/like-products-v2 = Paged data(Product)
  GET /shops/:id/resent-products = Product
  GET /shops/:id/products = id name price currency thumb_url
  GET /shop-tabs/:id = shop_tab(Tab)
  GET /shop-tab-groups/:id/products = shop_tab_group(Group) page_data(Paged data(Product) row_count)
  GET /user-order-products/shops/:id/order/products = page_data(Paged data(Product) row_count)
  GET /product-category-page/:id/index = shop(id name is_question user_id calling_code telephone)
    product_grid_categories(Category grid_name thumb_url) product_no_grid_categories(Category grid_name thumb_url)
  GET /product-display-v2/:id = WholeProduct
  GET /product-page/:shop_id/:id/index = shop(ShopPage) product(WholeProduct) product_categories_data(Menu)
  GET /products/all/params = row_count products(Product)
  GET /products-images = Paged data(id shop_id thumb_url)
  GET /questions/shops/:id/checkout-info = shop_name shop_description owner_id owner_name owner_avatar_url no_partner
    no_sale is_delay

  GET /shops/:id/detail-review-info = description
    rate_info(shop_comment_pin(Reviews) shop_comment_info(ReviewInfo)) shop_comments(Reviews)
  GET /shops/:id/name-review-info = rate_info(shop_comment_pin(Reviews) shop_comment_info(ReviewInfo))
    shop_comments(Reviews) review_total has_next_page
  GET /shops/:id/shop-comment-info = ReviewInfo
  GET /shops/:id/reviews = Paged data(Reviews) has_next_page
  GET /users/:id/reviews, GET /my-reviews, GET /products/:id/shop-comments = Paged data(Reviews)
  GET /recommend-shop-comments = Paged data(id shop_id shop_name user_name rating comment thumb_url)
  GET /products/:id/comments = Paged data(comment rating created_at)
  GET /shop-comments-display/:id, GET /shop-comments-simple-display/:id, POST /shop-comments, PUT /shop-comments/:id =
    Reviews

  GET /user-addresses = Paged data(Address)
  GET /user-addresses/:id, POST /user-addresses, PUT /user-addresses/:id = Address
  GET /place/addresses = id description main_text lat lng
  GET /service-areas-location = city country timezone calling_code currency
  GET /service-areas-info = countries(Area) cities(Area) streets(Area)
  GET /service-areas-parent = Area
  GET /service-areas-public = name children(Area)

  POST /orders/check-cart = promotions(type text) shop_coupons(Coupon use_end_at disabled downloaded) is_block
    is_third_part_delivery cart(shop_id sub_total discount_amount items(id product_id qty status status_text
    options(id name price discount_price) product(CartProduct is_order is_stock stock discount discount_except)))
    shop(id name currency owner(id) is_delivery delivery_btn_label delivery_btn_color is_order on_pre_order can_packing
    packing_btn_label packing_btn_color is_packing_order can_reservation reservation_btn_label reservation_btn_color
    is_reservation_order can_pickup pre_delivery_price limit_free_price packing_discount_price limit_price
    is_distance_limit_price delivery_title delivery_type delivery_type_label free_delivery_text is_service_product
    service_product_id service_product_limit service_product(name) ship_price add_delivery_distance each_distance
    each_distance_price)
  GET /coupons/shops/:shop_id/shop_coupons = shop_coupons(Coupon use_end_at disabled downloaded)
  POST /orders/checkout-info = is_order_available order_label
    order(currency discount packing_discount_price discount_amount grand_total sub_total payment_method ship_price
    shop_id status service_product_name items(product(id name price) qty options(id name price)) type shop_delivery_type
    limit_free_price is_door_to_door meet_cash_method ship(address address_detail buyer_id buyer_name calling_code
    telephone lat lng delivery_distance_text delivery_distance_value delivery_duration_text delivery_duration_value))
    shop_info(shop_name is_partner is_delay disabled_other_discount can_pickup is_require_location location_label
    limit_price limit_free_price is_order on_pre_order message default_reservation_date disabled_reservation_date
    support_lang payment_options meet_cash_method_options(Option) bank_account korea_bank_account gcash_account
    review_service_product_name is_point point_options delivery_title delivery_type_label btn_color btn_label)
    user_info(user_coupons(Coupon disabled))
    payment_info(provider order_one_pay_transaction user_payments(id card_no card_type token_exp) one_pay_banks)
  GET /users/my/payments = id card_no card_type token_exp
  GET /users/my/coupons = Paged data(Coupon shop_id shop(name) use_end_at)
  GET /user-transactions-mass = Paged data(id user_transaction_category_name status status_name shop(name) point
    created_at)
  POST /orders/place-order-v2, POST /payments/one-pay, POST /payments/order-invoices/:id/check = Accepted

  GET /orders = Paged data(Order)
  GET /orders/:id, GET /orders/:id/simple = Order
  GET /orders/:id/location = id type is_pickup worker_id worker(id)
    shop(name address lat lng thumb_url calling_code telephone user_id)
    ship(buyer_name address address_detail lat lng calling_code telephone)
  GET /orders/:id/items = Line
  GET /users/my/orders = Paged data(id user_id shop_id shop(id name user_id) created_at saved_point save_point
    benefit_point items(Line) ship_price grand_total currency)
  GET /chat-transaction-page/:type/:type_id/index = order(Order place_order_message delivery_start_message)
    shop_customer(id memo)
  PUT /orders/:id/change-status/:status = order_message delivery_start_timestamp reply_time delivery_time updated_at
  PUT /orders/:id/reply-time, PUT /questions/:id/reply-time = reply_time
  PUT /orders/:id/arrived-count = arrived_count
  PUT /orders/:id/reservation-date = reservation_date
  PUT /orders/:id/change-price = order(ship_price grand_total)
  PUT /orders/:id/change-shipping-time = order(cooking_minute pre_delay_sec pre_shipping_sec)
  PUT /orders/:id/change-shop-delivery-type = order(shop_delivery_type ship_price grand_total)
  PUT /orders/:id/delivery = worker_id worker(Contact) delivery_type agency_id grab_price delivery_room_id
    delivery_order_id updated_at order_message delivery_order(Job)
  GET /delivery-orders/:id = Job
  PUT /delivery-orders/:id/delivery = worker_id worker(Contact) updated_at order(Order) order_message
  PUT /delivery-orders/:id/change-status/:status = message
    delivery_order(status worker_id worker(Contact) updated_at order(Order))
  GET /questions/:id, POST /questions/place-order = Question
  PUT /questions/:id/change-status = Question reply_time updated_at
  POST /questions/place-order-notification/:id = id shop_id
  GET /agencies/orders/:order_id = id name thumb_url on_sale delivery_price currency sales_time_start_static
    sales_time_end_static
  Business = id name address lat lng worker(is_ready is_approve)
  GET /my-delivery-business = contract_shops(Business) contract_agencies(Business)
  GET /shops/:id/workers-v2 = id name avatar_url calling_code telephone is_approve

  GET /dashboard/owner = notices(id title updated_at) app_contacts(type value name sub_name) shops(OwnShop)
    shop_task(id status)
  GET /myshops = OwnShop radius lat lng is_order
  GET /shops/:id/field-shops = id limit_price currency on_pre_order is_product_grid_list name radius lat lng is_order
  GET /shops = Paged data(id thumb_url name updated_at owner(name) distance user_id is_approve is_display)
  GET /products, GET /shops/:id/simple-product-page = Paged data(OwnProduct)
  GET /shop-customers = Paged data(id shop(name) user(name avatar_url locale is_coupon) order_count is_block)
  GET /shop-customers/shops/:shop_id/users/:user_id = id
  GET /search-text/shops = id name thumb_url owner(name)
  GET /search/user-email/:email = id name email avatar_url
`;

/** Reads the fields up to the closing bracket. */
function fieldsIn(words: string[], groups: Map<string, Fields>): Fields {
  const fields: Fields = new Map();
  for (let word = words.shift(); word && word !== ')'; word = words.shift()) {
    if (words[0] === '(') {
      words.shift();
      fields.set(word, fieldsIn(words, groups));
    } else if (/^[A-Z]/.test(word)) {
      const group = groups.get(word);
      if (!group) throw new Error(`No fields under "${word}"`);
      for (const [name, own] of group) fields.set(name, own);
    } else fields.set(word, undefined);
  }
  return fields;
}

function read(text: string): Map<string, Fields> {
  const groups = new Map<string, Fields>();
  // An indented line continues the one before.
  for (const entry of text.trim().split(/\n+ {2}(?=\S)/)) {
    const [names = '', fields = ''] = entry.split(' =');
    const told = fieldsIn(fields.match(/[\w*]+|[()]/g) ?? [], groups);
    for (const name of names.split(',')) groups.set(name.trim(), told);
  }
  return groups;
}

const promises = read(table);

function only(fields: Fields, value: unknown): unknown {
  if (Array.isArray(value)) return value.map((entry) => only(fields, entry));
  if (!value || typeof value !== 'object') return value;
  const told: Record<string, unknown> = {};
  for (const [name, entry] of Object.entries(value)) {
    const key = fields.has(name) ? name : '*';
    if (!fields.has(key)) continue;
    const own = fields.get(key);
    told[name] = own ? only(own, entry) : entry;
  }
  return told;
}

/** The answer to a request such as "GET /shops/:id/base", with what is promised. */
export function promised(route: string, answer: unknown): unknown {
  const fields = promises.get(route);
  return fields ? only(fields, answer) : answer;
}
