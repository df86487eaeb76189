const names = (text: string): ReadonlySet<string> => new Set(text.trim().split(/\s+/));

// What each field of the backend's records is. A new one belongs in its list: some backends write amounts as text, yes
// and no as 1 and 0, and an empty list as null.

/** Amounts, counts, measures and states. Not `send_lat` and `send_lng`: the courier wants them back as they came. */
export const numbers = names(`
  add_delivery_distance add_delivery_duration_minute all_promotion_shop_total all_trx_count amount app_events_count
  app_install_timestamp arrived_count available_coupon_count base_price base_ship_price before_shop_point
  benefit_point call_sum change_shop_point cheap_product_total comment_count comments_count cooking_minute count
  credit_point day_of_sub_month_sum day_of_sub_week_sum day_of_to_month_sum day_of_to_week_sum default_lat default_lng
  delivery_price delivery_start_timestamp delivery_sum delivery_total discount discount_amount discount_limit
  discount_price distance down_comments_count driver_assigned_at_timestamp driver_change_count duration each_distance
  each_distance_price event_count ewt_percent exist_comments_count expires_timestamp extra_mileage files_count
  filter_limit_price filter_price filter_status final_shop_point grab_price grab_sum grand_total has_shop_count
  hour_of_day_sum hour_of_sub_week_sum hour_of_yesterday_sum image_count is_order_shop_total lat like_count
  likes_count limit limit_free_price limit_price lng locale_min_score main_sort max_ship_price mileage min_score
  min_ship_price minute new_products_count new_shop_total no_door_price no_seen_count option_sets_count
  order_change_count order_count order_invoices_count order_items_count owner_comments_count packing_discount_price
  page_size payment_point payment_price pending_comments_count percent point point_count pre_delay_sec
  pre_delivery_price pre_moving_sec pre_shipping_sec price priority_fee product_filter_delivery_price
  product_filter_limit_price product_filter_rate product_grid_category_total product_likes_count product_price
  product_row_page_size products_count qty qty_count qty_sum question_sum radius rank_product_total rate rating
  rating_count recent_trx_count remittance_amount remitted_amount reply_total require_shop_point review_total
  row_count save_point save_point_percent score sec service_product_limit ship_lat ship_lng ship_price
  shop_comment_total shop_discount_limit shop_filter_delivery_price shop_filter_limit_price shop_filter_rate
  shop_like_sum shop_likes_count shop_product_like_sum size sort special_request_price status stock sub_total sum
  surcharge target_status tax_percent timestamp total total_price trx_status unread_count unread_coupons_count
  up_comments_count use_point user_qty videos_count view_count
`);

export const lists = names(`
  agency_areas agency_workers all_promotion_shops ancestors app_contacts app_orders areas banners break_time_weeks
  categories cheap_products children comments contract_shops coupons currency_options delivery_time_weeks descendants
  ecount_items exist_comments files filter_payment_method_options first_shops groups home_banners invoices
  is_order_shops items last_notices last_promotions latest_products latest_search_words latest_shops locale_items
  meet_cash_method_options menu_categories names new_shops notices often_notices option_sets options order_invoices
  order_items order_shops owner_joins payment_options payments permission_names point_options price_options processing
  product_categories product_comments product_filter_delivery_price_options product_filter_etc_options
  product_filter_limit_price_options product_filter_rate_options product_grid_categories product_no_grid_categories
  product_translations products promotions push_tokens question_shops rank_products recent_view_all_products
  recent_view_shop_products reception recipient_stops request_points requests roles sale_time_weeks selected_options
  service_area_options sets shop_categories shop_comment_files shop_comment_sort_options shop_comments shop_coupons
  shop_filter_delivery_price_options shop_filter_etc_options shop_filter_limit_price_options shop_filter_rate_options
  shop_tab_banners shop_tab_groups shop_tab_product_categories shop_tab_views shop_task_inflow_options
  shop_task_status_options shop_workers shops sort_column_options special_request_options special_requests
  status_message_options status_options stops store_products store_shops tag_words tokens translations type_options
  user_coupons user_payments videos view_products views weekly_holiday_weeks weeks without_pending_invoices words
  worker_shops workers
`);

/** Fields that are true or false. */
export const flags = names(`
  byDefault can_packing can_pickup can_reservation checked closed_delivery disabled disabled_app_sound disabled_chat
  disabled_delivery disabled_fore_sound disabled_modify disabled_modify_owner disabled_other_discount disabled_push
  disabled_reservation disabled_reservation_date disabled_watch discount_except downloaded email_valid enable_push
  fixed_delivery_time has_coupon has_next_page have_offline hide_info holiday is_added_product is_app_review
  is_approve is_biz_money is_blind is_block is_card is_chat_sound is_counsel is_coupon is_default is_delay is_delete
  is_delivery is_discount is_discounted_fee is_display is_distance_limit_price is_door_to_door is_drink is_edit
  is_education is_email_valid is_event_notification is_file_reset is_first_launch is_freeze is_header is_hidden
  is_highlight is_holiday is_limit_time is_location is_location_watch is_main is_manager_noti is_master_noti is_new
  is_notice is_notification is_only_photo is_only_photo_review is_option_discount is_order is_order_available
  is_order_fee is_owner is_packing_order is_partner is_pending is_pickup is_pin is_point is_premium
  is_product_grid_list is_promotion is_push is_question is_ready is_recent is_require_location is_reservation_order
  is_review_resent is_review_service is_sale_question is_save_order_comment is_save_payment is_service_product
  is_shop_tab_view is_side is_silence is_stock is_tax is_test is_third_part_delivery is_translate is_unknown is_use
  is_verify is_waive is_weekly_holiday loaded location_granted marketing_accepted new_day no_partner no_sale on_break
  on_delivery on_pre_order on_sale on_sale_time only_category saved_point selected selected_down selected_up
  service_able show_info success toggle_disabled_chat toggle_disabled_delivery toggle_disabled_reservation
  toggle_is_delivery toggle_is_order_voice toggle_is_sales user_is_coupon with_qrcode
`);
