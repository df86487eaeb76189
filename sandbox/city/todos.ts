import { ids } from './people';
import type { Text } from './records';
import { lines, text } from './words';

const words = (table: string): Record<string, Text> =>
  Object.fromEntries(lines(table).map(([key, ...cells]) => [key, text(cells)]));

export const statusNames = words(`
  reception  | 접수   | Received    | Đã tiếp nhận | 受付   | 已受理 | รับเรื่องแล้ว
  processing | 처리중 | Processing  | Đang xử lý   | 処理中 | 处理中 | กำลังดำเนินการ
  completed  | 완료   | Done        | Hoàn tất     | 完了   | 已完成 | เสร็จสิ้น
`);

/** What comes up by itself, by its type; whom or what it is about follows. */
export const subjects = words(`
  inspection-word | 대화 속 금지어 | Flagged word      | Từ bị gắn cờ       | 禁止語を含む会話 | 对话含违禁词 | คำต้องห้ามในแชท
  complaint       | 신고           | Report            | Báo cáo            | 通報             | 举报         | รายงาน
  owner-join      | 상점 가입 신청 | Shop application  | Đơn mở cửa hàng    | 加盟申請         | 开店申请     | ใบสมัครเปิดร้าน
  shop-task       | 입점 요청      | Entry request     | Yêu cầu tham gia   | 出店リクエスト   | 入驻请求     | คำขอเข้าร่วม
`);

interface Known {
  title: Text;
  description: Text;
  shop_id: number | null;
  /** How long ago it was written down, and last touched. */
  days: [number, number];
  status: 'reception' | 'processing' | 'completed';
  comment?: string;
  process_user_id?: number;
}

const say = (...cells: [string, string, string, string, string, string]) => text(cells);
const process_user_id = ids.manager;

/** What the operator's people had on their desks already, oldest first. */
export const onTheDesk: Known[] = [
  {
    title: say(
      '메뉴 사진 교체 도와주기',
      'Help with new menu pictures',
      'Hỗ trợ thay ảnh món',
      'メニュー写真の差し替えを手伝う',
      '协助更换菜单图片',
      'ช่วยเปลี่ยนรูปเมนู',
    ),
    description: say(
      '사진이 어둡다는 의견이 있습니다',
      'Customers find them too dark',
      'Khách nói ảnh hơi tối',
      '写真が暗いという声があります',
      '顾客反映图片太暗',
      'ลูกค้าบอกว่ารูปมืดไป',
    ),
    shop_id: 1,
    days: [12, 9],
    status: 'completed',
    comment: 'Took twelve new pictures with Mrs Ba. She has put them on the menu.',
    process_user_id,
  },
  {
    title: say(
      '배달 지역 넓히기 상담',
      'Talk about a wider delivery area',
      'Tư vấn mở rộng vùng giao hàng',
      '配達エリア拡大の相談',
      '商谈扩大配送范围',
      'คุยเรื่องขยายพื้นที่จัดส่ง',
    ),
    description: say(
      '미케 해변까지 배달을 원합니다',
      'They would like to reach My Khe beach',
      'Cửa hàng muốn giao tới biển Mỹ Khê',
      'ミーケービーチまで配達したいそうです',
      '店家希望送到美溪海滩',
      'ร้านอยากส่งถึงหาดหมีเค',
    ),
    shop_id: 1,
    days: [4, 2],
    status: 'processing',
    comment: 'Called Mrs Ba. Waiting for the answer of their agency.',
    process_user_id,
  },
  {
    title: say(
      '연휴 영업시간 확인',
      'Ask for the holiday hours',
      'Hỏi giờ mở cửa dịp lễ',
      '連休の営業時間を確認',
      '确认节假日营业时间',
      'ถามเวลาเปิดร้านช่วงวันหยุด',
    ),
    description: say(
      '연휴에도 주문을 받는지 문의가 많습니다',
      'Many customers ask whether they deliver then',
      'Nhiều khách hỏi dịp lễ có giao không',
      '連休中も注文できるかという問い合わせが多いです',
      '很多顾客询问节假日是否接单',
      'ลูกค้าหลายคนถามว่าช่วงนั้นส่งไหม',
    ),
    shop_id: 4,
    days: [1, 1],
    status: 'reception',
  },
  {
    title: say(
      '새 배달 기사 교육 준비',
      'Prepare the course for new riders',
      'Chuẩn bị buổi hướng dẫn tài xế mới',
      '新しい配達員の研修を準備',
      '准备新骑手培训',
      'เตรียมอบรมไรเดอร์ใหม่',
    ),
    description: say(
      '금요일 오후 두 시',
      'Friday at two',
      'Thứ Sáu lúc hai giờ chiều',
      '金曜日の午後2時',
      '周五下午两点',
      'วันศุกร์บ่ายสองโมง',
    ),
    shop_id: null,
    days: [0.2, 0.2],
    status: 'reception',
  },
];
