import type { Locale } from '../../src/app/core/records/common';
import { refuse, routes } from './context';

type Policy = { title: string; points: string[] };

/** Short and readable: this city's policies bind nobody. */
const policies: Record<string, Record<Locale, Policy>> = {
  terms: {
    ko: {
      title: '이용약관',
      points: [
        'Tovelo는 고객과 상점을 이어 드립니다. 음식과 상품은 상점이 판매합니다.',
        '주문은 상점이 확인하면 확정되며, 조리가 시작되기 전까지 취소할 수 있습니다.',
        '계정은 본인만 사용하고 비밀번호를 안전하게 보관해 주세요.',
      ],
    },
    en: {
      title: 'Terms of use',
      points: [
        'Tovelo brings customers and shops together. Food and goods are sold by the shops.',
        'An order counts once the shop confirms it. You can cancel it until the shop starts cooking.',
        'Use your account yourself and keep your password safe.',
      ],
    },
    vi: {
      title: 'Điều khoản sử dụng',
      points: [
        'Tovelo kết nối khách hàng với cửa hàng. Món ăn và hàng hóa do cửa hàng bán.',
        'Đơn hàng có hiệu lực khi cửa hàng xác nhận. Bạn có thể hủy trước khi cửa hàng bắt đầu chế biến.',
        'Hãy tự sử dụng tài khoản của mình và giữ mật khẩu an toàn.',
      ],
    },
    ja: {
      title: '利用規約',
      points: [
        'Toveloはお客様とお店をつなぐサービスです。料理や商品はお店が販売します。',
        '注文はお店の確認後に確定し、調理が始まるまでキャンセルできます。',
        'アカウントはご本人のみが使用し、パスワードは安全に管理してください。',
      ],
    },
    zh: {
      title: '使用条款',
      points: [
        'Tovelo 连接顾客与商家，餐食和商品由商家出售。',
        '商家接单后订单生效，开始制作前可以取消。',
        '账号仅限本人使用，请妥善保管密码。',
      ],
    },
    th: {
      title: 'ข้อกำหนดการใช้งาน',
      points: [
        'Tovelo เชื่อมลูกค้ากับร้านค้า อาหารและสินค้าจำหน่ายโดยร้านค้า',
        'ออเดอร์มีผลเมื่อร้านยืนยัน และยกเลิกได้ก่อนร้านเริ่มปรุง',
        'ใช้บัญชีด้วยตนเองและเก็บรหัสผ่านให้ปลอดภัย',
      ],
    },
  },
  privacy: {
    ko: {
      title: '개인정보 처리방침',
      points: [
        '주문과 배달에 필요한 이름, 전화번호, 주소만 수집합니다.',
        '주문 정보는 해당 상점과 배달직원에게만 전달됩니다.',
        '탈퇴하면 개인정보를 삭제합니다.',
      ],
    },
    en: {
      title: 'Privacy policy',
      points: [
        'We collect only what an order needs: your name, telephone number and address.',
        'Your order is shown to its shop and its deliverer, and to nobody else.',
        'When you delete your account, we delete your data.',
      ],
    },
    vi: {
      title: 'Chính sách bảo mật',
      points: [
        'Chúng tôi chỉ thu thập thông tin cần cho đơn hàng: tên, số điện thoại và địa chỉ.',
        'Đơn hàng chỉ hiển thị cho cửa hàng và người giao hàng.',
        'Khi bạn xóa tài khoản, chúng tôi xóa dữ liệu của bạn.',
      ],
    },
    ja: {
      title: 'プライバシーポリシー',
      points: [
        'ご注文に必要なお名前、電話番号、住所のみをお預かりします。',
        '注文内容は、該当するお店と配達員にのみ表示されます。',
        '退会されると、個人情報を削除します。',
      ],
    },
    zh: {
      title: '隐私政策',
      points: [
        '我们只收集订单所需的姓名、电话和地址。',
        '订单仅对相关商家和配送员可见。',
        '注销账号后，我们会删除您的数据。',
      ],
    },
    th: {
      title: 'นโยบายความเป็นส่วนตัว',
      points: [
        'เราเก็บเฉพาะข้อมูลที่จำเป็นต่อออเดอร์ ได้แก่ ชื่อ เบอร์โทร และที่อยู่',
        'ออเดอร์แสดงต่อร้านและผู้จัดส่งเท่านั้น',
        'เมื่อคุณลบบัญชี เราจะลบข้อมูลของคุณ',
      ],
    },
  },
  location: {
    ko: {
      title: '위치기반 서비스 이용약관',
      points: ['현재 위치는 주변 상점과 배달비를 보여 드리기 위해서만 사용합니다.'],
    },
    en: {
      title: 'Location terms',
      points: ['We use your position only to show shops around you and their delivery fees.'],
    },
    vi: {
      title: 'Điều khoản vị trí',
      points: ['Vị trí của bạn chỉ dùng để hiển thị cửa hàng xung quanh và phí giao hàng.'],
    },
    ja: { title: '位置情報サービス規約', points: ['現在地は、周辺のお店と配達料を表示するためだけに使用します。'] },
    zh: { title: '位置服务条款', points: ['您的位置仅用于显示周边商家和配送费。'] },
    th: { title: 'ข้อกำหนดตำแหน่งที่ตั้ง', points: ['เราใช้ตำแหน่งของคุณเพื่อแสดงร้านใกล้เคียงและค่าจัดส่งเท่านั้น'] },
  },
  biz: {
    ko: { title: '사업자 약관', points: ['상점은 메뉴, 가격, 영업시간을 정확하게 관리합니다.'] },
    en: { title: 'Terms for shops', points: ['Shops keep their menu, prices and hours correct.'] },
    vi: { title: 'Điều khoản cho cửa hàng', points: ['Cửa hàng giữ thực đơn, giá và giờ mở cửa chính xác.'] },
    ja: { title: '店舗規約', points: ['お店はメニュー、価格、営業時間を正確に管理します。'] },
    zh: { title: '商家条款', points: ['商家应确保菜单、价格和营业时间准确。'] },
    th: { title: 'ข้อกำหนดสำหรับร้านค้า', points: ['ร้านค้าดูแลเมนู ราคา และเวลาเปิดปิดให้ถูกต้อง'] },
  },
};

export const policyTexts = routes({
  'GET /policies/:kind': ({ params, locale }) => {
    const { kind = '' } = params;
    if (!Object.hasOwn(policies, kind)) throw refuse(404, 'Not found.');
    const { title, points } = policies[kind][locale];
    return `<h2>${title}</h2><ol>${points.map((point) => `<li>${point}</li>`).join('')}</ol>`;
  },
});
