import type { Locale } from '../../src/app/core/records/common';
import { text } from '../city/words';

/**
 * Sentences that leave the backend ready-made, in the order ko, en, vi, ja, zh, th. The live
 * database keeps the Korean ones, and the app translates them: what is new there also belongs in
 * `shared/text/notice-phrases.ts` and in a row of `i18n/`, of which `npm run check` reminds you.
 */
const table = {
  delivery: '배달해주세요 | Delivery order | Đơn giao hàng | 配達のご注文 | 外卖订单 | ออเดอร์จัดส่ง',
  packing: '포장해주세요 | Pick-up order | Đơn tự đến lấy | お持ち帰りのご注文 | 自取订单 | ออเดอร์รับเอง',
  reservation: '서비스이용 예약 부탁드려요 | Booking | Đặt trước | ご予約 | 预约 | การจอง',
  goods: '주문결제금액 | Items | Tiền hàng | 商品代金 | 商品金额 | ค่าสินค้า',
  fee: '배달비 | Delivery fee | Phí giao hàng | 配達料 | 配送费 | ค่าส่ง',
  discount: '할인금액 | Discount | Giảm giá | 割引 | 优惠 | ส่วนลด',
  points: '포인트사용 | Points | Điểm | ポイント | 积分 | แต้ม',
  voucher: '바우처사용 | Voucher | Voucher | クーポン | 优惠券 | คูปอง',
  total: '최종결제금액 | Total | Tổng cộng | お支払い合計 | 合计 | ยอดรวม',
  payment: '결제방법 | Payment | Thanh toán | お支払い方法 | 支付方式 | การชำระเงิน',
  date: '예약요청일 | Requested for | Thời gian hẹn | ご希望日時 | 预约时间 | วันเวลาที่ต้องการ',
  request: '추가요청사항 | Note | Ghi chú | ご要望 | 备注 | หมายเหตุ',
  address: '배달지정보 | Deliver to | Giao đến | お届け先 | 送至 | จัดส่งที่',
  pickUpFrom: '배달요청업소 | Pick up at | Lấy hàng tại | 受け取り先 | 取货商家 | รับของที่',
  gift: '서비스 메뉴 | Gift | Quà tặng | サービス | 赠品 | ของแถม',
  reviewGift: '리뷰약속서비스 | Gift for a review | Quà khi đánh giá | レビュー特典 | 评价赠品 | ของแถมสำหรับรีวิว',
  'meet-cash': '만나서 현금결제 | Cash | Tiền mặt | 現金 | 现金 | เงินสด',
  'meet-card': '만나서 카드결제 | Card in person | Quẹt thẻ khi nhận | 対面カード | 当面刷卡 | บัตรตอนรับของ',
  'online-card': '온라인 결제 | Paid online | Thanh toán online | オンライン決済 | 在线支付 | จ่ายออนไลน์',
  'bank-transfer': '계좌이체 | Bank transfer | Chuyển khoản | 銀行振込 | 银行转账 | โอนเงิน',
  gcash: 'GCASH | GCASH | GCASH | GCASH | GCASH | GCASH',
  left: '#개 남았어요 | Only # left | Chỉ còn # | 残り#個です | 仅剩#份 | เหลือ # ชิ้น',
  soldOut: '품절이에요 | Sold out | Hết hàng | 売り切れです | 已售罄 | หมดแล้ว',
  offSale: '지금은 팔지 않아요 | Not on sale now | Tạm ngừng bán | ただいま販売していません | 暂停销售 | งดขายชั่วคราว',
  gone: '메뉴에서 사라졌어요 | No longer on the menu | Món không còn trong thực đơn | メニューからなくなりました | 已从菜单下架 | ไม่มีในเมนูแล้ว',
  optionGone:
    '옵션이 바뀌었어요. 다시 담아주세요 | Its options have changed. Please add it again | Tùy chọn đã thay đổi, bạn thêm lại nhé | オプションが変わりました。もう一度追加してください | 选项已变更，请重新添加 | ตัวเลือกเปลี่ยนแล้ว กรุณาเพิ่มใหม่',
  buttonDelivery: '배달 | Delivery | Giao hàng | 配達 | 外卖 | จัดส่ง',
  buttonPacking: '포장 | Pick-up | Tự đến lấy | お持ち帰り | 自取 | รับเอง',
  buttonReservation: '예약 | Booking | Đặt trước | 予約 | 预约 | จอง',
  freeFrom:
    '# 이상 주문하면 무료배달 | Free delivery from # | Miễn phí giao hàng từ # | #以上で配達無料 | 满#免配送费 | ส่งฟรีเมื่อสั่งครบ #',
  confirm:
    '가게가 확인하면 바로 알려드려요 | You hear at once when the shop has confirmed | Bạn sẽ được báo ngay khi quán xác nhận | お店が確認しだいお知らせします | 商家接单后立即通知您 | เราจะแจ้งทันทีที่ร้านยืนยัน',
  courierTooFar:
    "드라이버가 갈 수 없는 거리예요 | The courier doesn't go that far | Tài xế không giao xa đến vậy | 配達できない距離です | 超出骑手配送范围 | ไกลเกินกว่าที่คนขับจะไปส่งได้",
  courierTooFarHint:
    '#km 안의 목적지로 바꿔주세요 | Choose a destination within # km | Hãy chọn điểm đến trong vòng # km | #km以内のお届け先を選んでください | 请选择#公里以内的目的地 | กรุณาเลือกปลายทางในระยะ # กม.',
  courierClosed:
    '이미 끝난 주문이에요 | This order has ended | Đơn hàng này đã kết thúc | この注文は終了しています | 该订单已结束 | ออเดอร์นี้สิ้นสุดแล้ว',
  today: '오늘 | Today | Hôm nay | 今日 | 今天 | วันนี้',
  yesterday: '어제 | Yesterday | Hôm qua | 昨日 | 昨天 | เมื่อวาน',
  weekBefore: '지난주 | A week ago | Tuần trước | 先週 | 上周 | สัปดาห์ก่อน',
  thisWeek: '이번주 | This week | Tuần này | 今週 | 本周 | สัปดาห์นี้',
  lastWeek: '지난주 | Last week | Tuần trước | 先週 | 上周 | สัปดาห์ก่อน',
  thisMonth: '이번달 | This month | Tháng này | 今月 | 本月 | เดือนนี้',
  lastMonth: '지난달 | Last month | Tháng trước | 先月 | 上月 | เดือนก่อน',
} as const;

export type Sentence = keyof typeof table;

const sentences = new Map(Object.entries(table).map(([name, cells]) => [name, text(cells.split(' | '))]));

/** The sentence in this language; "#" takes the given word. */
export const say = (sentence: Sentence, locale: Locale, word: string | number = ''): string =>
  sentences.get(sentence)![locale].replace('#', () => String(word));

export const isSentence = (name: string): name is Sentence => sentences.has(name);
