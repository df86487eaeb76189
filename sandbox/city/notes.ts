import type { Text } from './records';
import { lines, text } from './words';

const bank = (table: string): Text[] => lines(table).map(text);

/** What owners tell their customers: one for kitchens, one for the counter, one for places that people visit. */
export const greetings = {
  food: bank(`
    주문이 들어오면 그때부터 불을 올립니다. 조금만 기다려 주세요. | We light the fire when your order arrives. Give us a few minutes. | Có đơn là quán mới lên lửa, bạn chờ quán chút nhé. | ご注文をいただいてから火を入れます。少々お待ちください。 | 接单后现做，请稍等片刻。 | เราเริ่มปรุงเมื่อได้รับออเดอร์ รอสักครู่นะคะ
    매일 아침 시장에서 장을 봅니다. 재료가 떨어지면 일찍 닫아요. | We shop at the market every morning and close early when we run out. | Quán đi chợ mỗi sáng, hết nguyên liệu thì nghỉ sớm. | 毎朝市場で仕入れています。材料がなくなり次第閉店します。 | 每天早上去市场采购，卖完提前打烊。 | เราจ่ายตลาดทุกเช้า ของหมดปิดก่อนเวลา
    알레르기가 있으시면 주문 메모에 적어 주세요. | Tell us about allergies in the order note. | Nếu bạn dị ứng món nào, hãy ghi vào phần ghi chú. | アレルギーがある方は注文メモにお書きください。 | 如有过敏，请在订单备注中告知。 | หากแพ้อาหาร กรุณาระบุในหมายเหตุ
    리뷰를 남겨 주시면 다음 주문에 음료를 드려요. | Leave a review and get a drink with your next order. | Viết đánh giá để được tặng nước ở đơn sau. | レビューを書いていただくと、次回ドリンクをプレゼントします。 | 写评价，下次送饮料。 | รีวิวแล้วรับเครื่องดื่มฟรีในออเดอร์ถัดไป
  `),
  visit: bank(`
    예약 후 방문해 주세요. 차와 과일을 준비해 둘게요. | Please book before you come. Tea and fruit will be waiting. | Bạn vui lòng đặt lịch trước, trà và trái cây sẽ sẵn sàng. | ご予約のうえお越しください。お茶と果物をご用意します。 | 请先预约，我们会备好茶和水果。 | กรุณาจองก่อน เราเตรียมชาและผลไม้ไว้ให้
    예약 시간 10분 전까지 와 주시면 충분히 쉬실 수 있어요. | Come ten minutes early to take your time. | Bạn đến sớm 10 phút để thư giãn trọn vẹn nhé. | 10分前にお越しいただくと、ゆっくりお過ごしいただけます。 | 提前十分钟到店，可以更从容。 | มาก่อนเวลา 10 นาที จะได้พักผ่อนเต็มที่
  `),
  mart: bank(`
    무거운 물건도 문 앞까지 가져다드려요. | We carry the heavy things to your door. | Đồ nặng quán cũng mang tận cửa. | 重いものも玄関までお届けします。 | 重物也送到家门口。 | ของหนักเราก็ส่งถึงหน้าประตู
    품절된 상품은 채팅으로 먼저 여쭤보고 바꿔 드려요. | If something is out, we ask you in the chat before we replace it. | Món nào hết, quán nhắn hỏi bạn trước khi đổi. | 品切れの場合はチャットで確認してから代わりの品をお届けします。 | 缺货时会先在聊天中询问再更换。 | ถ้าของหมด เราจะแชตถามก่อนเปลี่ยน
  `),
};

export const menuNotes: Text[] = bank(`
  모든 메뉴는 2인분 기준으로 넉넉하게 담아 드립니다. | Portions are generous: two dishes feed three. | Phần ăn đầy đặn, hai món đủ ba người. | ボリュームたっぷり。2品で3人分です。 | 分量十足，两道菜够三人吃。 | ให้เยอะ สั่งสองอย่างกินได้สามคน
  소스는 따로 담아 드려요. | Sauces come in their own cups. | Nước chấm để riêng. | ソースは別の容器でお届けします。 | 酱料单独包装。 | ซอสแยกถ้วยให้
  일회용 수저가 필요하시면 메모에 적어 주세요. | Ask for cutlery in the note if you need it. | Cần muỗng đũa, bạn ghi chú giúp quán. | お箸やスプーンが必要な方はメモにお書きください。 | 需要餐具请备注。 | ถ้าต้องการช้อนส้อม กรุณาระบุในหมายเหตุ
`);

export const boards: Text[] = bank(`
  비가 오는 날은 배달이 10분 정도 늦어질 수 있어요 | On rainy days delivery may take ten minutes longer | Trời mưa, giao hàng có thể chậm 10 phút | 雨の日は配達が10分ほど遅れることがあります | 雨天配送可能晚十分钟 | วันฝนตกอาจส่งช้าขึ้น 10 นาที
  이번 주 금요일은 오후 3시에 문을 엽니다 | This Friday we open at 3 pm | Thứ sáu này quán mở cửa lúc 15 giờ | 今週の金曜日は午後3時に開店します | 本周五下午三点开门 | วันศุกร์นี้เปิดบ่ายสามโมง
`);

/** What a shop gives with an order; "%" and "#" take amounts, "@" a dish. */
export const offers = {
  discount: text([
    '전 메뉴 % 할인',
    '% off the whole menu',
    'Giảm % toàn bộ thực đơn',
    '全メニュー%オフ',
    '全场立减%',
    'ลด % ทุกเมนู',
  ]),
  discountFrom: text([
    '# 이상 주문 시 전 메뉴 % 할인',
    '% off the menu from #',
    'Giảm % cho đơn từ #',
    '#以上のご注文で%オフ',
    '满#立减%',
    'สั่งครบ # ลด %',
  ]),
  free: text([
    '# 이상 주문 시 무료배달',
    'Free delivery from #',
    'Miễn phí giao hàng cho đơn từ #',
    '#以上で配達無料',
    '满#免配送费',
    'ส่งฟรีเมื่อสั่งครบ #',
  ]),
  gift: text([
    '# 이상 주문 시 @ 증정',
    '@ on the house from #',
    'Tặng @ cho đơn từ #',
    '#以上で@をプレゼント',
    '满#送@',
    'สั่งครบ # แถม @',
  ]),
  review: text([
    '리뷰를 약속하면 @ 증정',
    'Promise a review, get @',
    'Hứa viết đánh giá, tặng @',
    'レビューのお約束で@をプレゼント',
    '承诺写评价送@',
    'สัญญาว่าจะรีวิว รับ @',
  ]),
  packing: text([
    '포장 주문 시 # 할인',
    '# off when you pick up',
    'Giảm # khi tự đến lấy',
    'お持ち帰りで#引き',
    '自取立减#',
    'รับเองลด #',
  ]),
};
