import type { City } from './city';
import { daysFrom, endOfDay, stamp } from './dates';
import { ids } from './people';
import { banner, picture } from './pictures';
import type { Notice, Text } from './records';
import { issued, shownVoucher } from './vouchers';
import { compose, lines, text, translated } from './words';

const bank = (table: string): Text[] => lines(table).map(text);

const paragraphs = (...parts: (Text | undefined)[]): Text =>
  compose((locale) => parts.map((part) => (part ? `<p>${part[locale]}</p>` : '')).join(''));

/** For customers: a title, then what it says. The last one is what the home tab shows. */
const notices = bank(`
  개인정보 처리방침이 바뀌었어요 | Our privacy policy has changed | Chính sách bảo mật đã thay đổi | プライバシーポリシーを変更しました | 隐私政策已更新 | นโยบายความเป็นส่วนตัวมีการเปลี่ยนแปลง
  배달원에게 위치를 보여 주는 방법을 더 쉽게 설명했습니다. | We explain more plainly when a deliverer can see your location. | Chúng tôi giải thích rõ hơn khi nào người giao hàng thấy vị trí của bạn. | 配達員に位置情報が表示される場面をわかりやすく説明しました。 | 我们更清楚地说明了骑手何时能看到您的位置。 | เราอธิบายให้ชัดขึ้นว่าไรเดอร์เห็นตำแหน่งของคุณเมื่อใด
  호이안에서도 주문할 수 있어요 | Now also in Hội An | Đã có mặt tại Hội An | ホイアンでもご利用いただけます | 会安也可以下单了 | สั่งที่ฮอยอันได้แล้ว
  구시가지와 꾸어다이 해변까지 배달합니다. | We deliver in the old town and up to Cua Dai beach. | Giao hàng trong phố cổ và đến tận biển Cửa Đại. | 旧市街からクアダイビーチまで配達します。 | 配送范围包括古城和古岱海滩。 | เราส่งในเมืองเก่าจนถึงหาดเกื๋อด่าย
  비 오는 날 배달 안내 | Delivery on rainy days | Giao hàng ngày mưa | 雨の日の配達について | 雨天配送说明 | การจัดส่งในวันฝนตก
  안전을 위해 평소보다 10분쯤 더 걸릴 수 있어요. | To keep everyone safe it may take ten minutes longer. | Để an toàn, đơn có thể chậm hơn 10 phút. | 安全のため、通常より10分ほど長くかかる場合があります。 | 为了安全，可能比平时慢十分钟。 | เพื่อความปลอดภัย อาจใช้เวลานานขึ้น 10 นาที
`);

const ownerNotices = bank(`
  비 오는 날에는 준비 시간을 늘려 주세요 | On rainy days, allow more time | Ngày mưa, hãy tăng thời gian chuẩn bị | 雨の日は準備時間を長めに | 雨天请延长备餐时间 | วันฝนตก โปรดเพิ่มเวลาเตรียม
  주문을 받을 때 10분을 더하면 손님이 늦는다고 느끼지 않아요. | Add ten minutes when you accept an order, and nobody feels it comes late. | Cộng thêm 10 phút khi nhận đơn để khách không thấy trễ. | 注文を受けるときに10分足しておくと、お客様をお待たせしません。 | 接单时多加十分钟，顾客就不会觉得送晚了。 | เพิ่มอีก 10 นาทีตอนรับออเดอร์ ลูกค้าจะไม่รู้สึกว่ามาช้า
  메뉴 사진을 무료로 찍어 드려요 | Free photos of your dishes | Chụp ảnh món miễn phí | メニュー写真を無料で撮影します | 免费拍摄菜品照片 | ถ่ายรูปเมนูให้ฟรี
  이번 달에 신청하면 사진사가 가게로 찾아가요. 고객센터로 말씀해 주세요. | Ask our support this month, and a photographer visits your shop. | Đăng ký trong tháng này qua trung tâm hỗ trợ, thợ ảnh sẽ đến tận quán. | 今月中にサポートへお申し込みいただくと、カメラマンがお店に伺います。 | 本月联系客服申请，摄影师将上门拍摄。 | แจ้งฝ่ายบริการลูกค้าภายในเดือนนี้ ช่างภาพจะไปถึงร้าน
  정산일이 매주 화요일로 바뀌어요 | Payouts move to Tuesdays | Ngày đối soát chuyển sang thứ ba | 精算日が毎週火曜日に変わります | 结算日改为每周二 | รอบจ่ายเงินย้ายเป็นวันอังคาร
  다음 달부터 한 주의 매출을 화요일에 보내 드립니다. | From next month you receive each week's sales on Tuesday. | Từ tháng sau, doanh thu tuần được chuyển vào thứ ba. | 来月から、1週間分の売上を火曜日にお振り込みします。 | 从下个月起，每周营业额于周二转账。 | ตั้งแต่เดือนหน้า ยอดขายรายสัปดาห์จะโอนทุกวันอังคาร
`);

/** What many people ask: a question, then its answer. */
const questions = bank(`
  주문을 취소하고 싶어요 | How do I cancel an order? | Làm sao để hủy đơn? | 注文をキャンセルしたい | 如何取消订单？ | ยกเลิกออเดอร์อย่างไร
  가게가 주문을 받기 전에는 주문톡에서 바로 취소할 수 있어요. 그 뒤에는 채팅으로 가게에 말씀해 주세요. | Until the shop accepts it you can cancel in the order's chat. After that, ask the shop there. | Trước khi quán nhận đơn, bạn có thể hủy ngay trong phần chat của đơn. Sau đó, hãy nhắn cho quán. | お店が受け付けるまでは、注文のチャットからすぐにキャンセルできます。その後はチャットでお店にご相談ください。 | 店铺接单前，可在订单聊天中直接取消。接单后请在聊天中联系店铺。 | ก่อนร้านรับออเดอร์ ยกเลิกได้ทันทีในแชทของออเดอร์ หลังจากนั้นให้ทักร้านในแชท
  배달비는 어떻게 정해지나요? | What does delivery cost? | Phí giao hàng được tính thế nào? | 配達料はどう決まりますか？ | 配送费如何计算？ | ค่าส่งคิดอย่างไร
  가게마다 기본 배달비가 있고, 멀어질수록 조금씩 올라가요. 주문하기 전에 금액을 볼 수 있어요. | Each shop has a base fee that grows with the distance. You see it before you order. | Mỗi quán có phí cơ bản và tăng dần theo khoảng cách. Bạn thấy số tiền trước khi đặt. | お店ごとの基本料金に、距離に応じた金額が加わります。注文前に確認できます。 | 每家店有基础配送费，距离越远费用越高。下单前即可看到金额。 | แต่ละร้านมีค่าส่งเริ่มต้นและเพิ่มตามระยะทาง ดูยอดได้ก่อนสั่ง
  포인트는 언제 들어오나요? | When do I get my points? | Khi nào tôi nhận được điểm? | ポイントはいつもらえますか？ | 积分何时到账？ | ได้แต้มเมื่อไร
  주문을 받은 뒤 리뷰를 쓰면 바로 들어와요. | As soon as you review an order that has arrived. | Ngay khi bạn đánh giá đơn đã nhận. | 届いた注文のレビューを書くとすぐに入ります。 | 收到订单并发表评价后立即到账。 | ทันทีที่รีวิวออเดอร์ที่ได้รับแล้ว
`);

/** Title, text below, label of the button. */
const events = bank(`
  바닷가 점심, 무료배달 | Beach-day lunch, free delivery | Ăn trưa bên biển, miễn phí giao hàng | ビーチランチ配達無料 | 海边午餐免配送费 | มื้อเที่ยงริมหาด ส่งฟรี
  안트엉과 미케 해변에서 이번 주 일요일까지 30만 동 이상 주문하면 배달비가 없어요. | Order for 300,000₫ or more around An Thuong and My Khe beach until Sunday and pay no delivery fee. | Đặt từ 300.000₫ quanh An Thượng và biển Mỹ Khê đến hết chủ nhật, miễn phí giao hàng. | 日曜日まで、アントゥオンとミーケービーチ周辺で30万ドン以上ご注文いただくと配達無料です。 | 周日前在安上和美溪海滩一带满30万越南盾免配送费。 | สั่งครบ 300,000₫ แถวอันเทืองและหาดหมีเคถึงวันอาทิตย์นี้ ส่งฟรี
  가게 보러 가기 | See the shop | Xem quán | お店を見る | 查看店铺 | ดูร้าน
  첫 주문 5만 동 쿠폰 | 50,000₫ off your first order | Giảm 50.000₫ cho đơn đầu tiên | 初回注文5万ドン引き | 首单立减5万越南盾 | ลด 50,000₫ ออเดอร์แรก
  아래 버튼을 누르면 쿠폰함에 바로 들어가요. 20만 동 이상 주문할 때 쓸 수 있어요. | Tap the button and the voucher is yours, for orders from 200,000₫. | Chạm nút bên dưới để nhận voucher, dùng cho đơn từ 200.000₫. | 下のボタンを押すとクーポンがすぐに届きます。20万ドン以上のご注文で使えます。 | 点击下方按钮即可领取，满20万越南盾可用。 | แตะปุ่มด้านล่างเพื่อรับคูปอง ใช้ได้เมื่อสั่งครบ 200,000₫
  쿠폰 받기 | Get the voucher | Nhận voucher | クーポンを受け取る | 领取优惠券 | รับคูปอง
`);

// A banner's headline stands on two lines, cut at "/".
const banners = bank(`
  바닷가 점심,/배달비 무료 | Beach-day lunch,/free delivery | Ăn trưa bên biển,/miễn phí giao hàng | ビーチランチ、/配達無料 | 海边午餐，/免配送费 | มื้อเที่ยงริมหาด/ส่งฟรี
  안트엉 · 일요일까지 | An Thuong · until Sunday | An Thượng · đến chủ nhật | アントゥオン · 日曜日まで | 安上 · 截至周日 | อันเทือง · ถึงวันอาทิตย์
  갓 구운 피자,/문 앞까지 | Pizza from the oven/to your door | Pizza nóng hổi/đến tận cửa | 焼きたてピザを/玄関まで | 现烤披萨，/送到家门 | พิซซ่าจากเตา/ถึงหน้าบ้าน
  포르노 마레 · 4만 동 쿠폰 | Forno Mare · 40,000₫ voucher | Forno Mare · voucher 40.000₫ | フォルノ・マーレ · 4万ドンクーポン | 海边炉火披萨 · 4万盾优惠券 | ฟอร์โน มาเร · คูปอง 40,000₫
  첫 주문이면/5만 동 할인 | 50,000₫ off/your first order | Đơn đầu tiên/giảm 50.000₫ | 初回注文で/5万ドン引き | 首单立减/5万越南盾 | ออเดอร์แรก/ลด 50,000₫
  쿠폰함에서 확인하세요 | Waiting in your vouchers | Có sẵn trong ví voucher | クーポン一覧をご確認ください | 请到优惠券查看 | รออยู่ในคูปองของคุณ
  바다를 보며/커피 한 잔 | A coffee/with a sea view | Cà phê/nhìn ra biển | 海を見ながら/コーヒーを | 看着大海/喝杯咖啡 | จิบกาแฟ/ชมทะเล
  꼬바 커피 · 안트엉 5 | Cô Ba Coffee · An Thuong 5 | Cà Phê Cô Ba · An Thượng 5 | コーバー・コーヒー · アントゥオン5 | 三姑咖啡 · 安上5街 | โกบาคอฟฟี่ · อันเทือง 5
`);

const pairs = (texts: Text[], size: number): Text[][] =>
  Array.from({ length: texts.length / size }, (_, i) => texts.slice(i * size, (i + 1) * size));

export function addNews(city: City, now: Date): void {
  const post = (category: Notice['category']) => (parts: Text[], i: number) => {
    const [title, body] = parts;
    if (title)
      city.notices.add({
        category,
        title,
        description: paragraphs(body),
        created_at: stamp(daysFrom(now, i * 9 - 30)),
      });
  };
  pairs(notices, 2).forEach(post('user'));
  pairs(ownerNotices, 2).forEach(post('owner'));
  pairs(questions, 2).forEach(post('help'));

  const first = city.vouchers.add({
    ...translated({
      name: text([
        '첫 주문 쿠폰',
        'First order voucher',
        'Voucher đơn đầu tiên',
        '初回注文クーポン',
        '首单优惠券',
        'คูปองออเดอร์แรก',
      ]),
    }),
    shop_id: null,
    code: 'TOVELO50',
    price: 50_000,
    currency: 'VND',
    limit_price: 200_000,
    ...shownVoucher(now),
    type: 'event',
    use_end_at: endOfDay(daysFrom(now, 60)),
  });
  for (const user_id of [ids.customer, ids.customer2]) {
    city.issuedVouchers.add({ ...issued(first, now), user_id });
  }

  const pictures = ['bento-box', 'wrapped-gift'];
  pairs(events, 3).forEach(([title, body, label], i) => {
    if (!title || !label) return;
    const id = i + 1;
    const url = picture(pictures[i] ?? '', i, 'wide');
    const button = compose(
      (locale) => `<button type="button" onclick="PromotionPage.onAction(${id})">${label[locale]}</button>`,
    );
    city.promotions.add({
      title,
      description: compose((locale) => paragraphs(body)[locale] + button[locale]),
      thumb_url: url,
      files: [{ id, url, name: 'event.webp', type: 'image/webp' }],
      voucher_id: i ? first.id : null,
      buttons: [
        {
          id,
          type: i ? 'action' : 'app-link',
          navigate_path: i ? '' : '/shops/1',
          toast_confirm: i ? '쿠폰을 받았어요' : '',
          alert_type: '',
          alert_title: '',
          alert_desc: '',
          prompt_placeholder: '',
        },
      ],
      created_at: stamp(daysFrom(now, i - 6)),
    });
  });

  const links = [
    { type: 'shop', shop_id: 1, type_url: '', icons: 'bento-box', days: 5 },
    {
      type: 'shop',
      shop_id: city.shops.all().find((shop) => shop.shop_category_id === 6)?.id,
      type_url: '',
      icons: 'pizza',
      days: 9,
    },
    { type: 'direct', shop_id: null, type_url: '/promotions/2', icons: 'wrapped-gift', days: null },
    // Its time has run out; the shop may pay for more.
    { type: 'shop', shop_id: 2, type_url: '', icons: 'hot-beverage', days: -2 },
  ] as const;
  pairs(banners, 2).forEach(([title, below], i) => {
    const link = links[i];
    if (!title || !below || !link) return;
    city.banners.add({
      position: 'home',
      below,
      display_end_at: link.days ? stamp(daysFrom(now, link.days)) : null,
      name: compose((locale) => title[locale].replace('/', locale === 'ja' || locale === 'zh' ? '' : ' ')),
      picture: (locale) => banner(link.icons, i, title[locale].replace('/', '\n'), below[locale]),
      type: link.type,
      type_url: link.type_url,
      shop_id: link.shop_id ?? null,
      product_id: null,
    });
  });
}
