/*
 * Fills the city's table of advertising products from a text table in six languages. Each product
 * takes two lines there: its facts and names, then its description. The loop reads them in pairs,
 * turns the numbers into numbers and wraps each description in a paragraph.
 */
import type { City } from './city';
import { picture } from './pictures';
import type { AppProduct, Text } from './records';
import { compose, lines, text, translated } from './words';

/** Category, weeks, price in thousands of đồng and picture; then its six names, and what it does. */
const products = lines(`
  premium | 4 | 400 | crown+sparkles | 프리미엄 업소 | Premium listing | Quán Premium | プレミアム掲載 | 优选店铺 | ร้านพรีเมียม
  목록의 <b>맨 위</b>, 프리미엄 영역에 가게가 나와요. | Your shop stands <b>at the top</b> of every list, among the premium ones. | Quán của bạn nằm <b>đầu danh sách</b>, trong nhóm Premium. | 一覧の<b>一番上</b>、プレミアム枠にお店が載ります。 | 您的店铺显示在列表<b>最上方</b>的优选区。 | ร้านของคุณอยู่<b>บนสุด</b>ของทุกรายการ ในกลุ่มพรีเมียม
  highlight | 1 | 100 | sparkles | 하이라이트 | Highlight in lists | Làm nổi bật trong danh sách | 一覧でハイライト | 列表高亮展示 | ไฮไลต์ในรายการ
  목록에서 가게의 <b>배경색</b>이 달라져 눈에 잘 띄어요. | Your shop gets a <b>colour of its own</b> in the lists. | Quán của bạn có <b>màu nền riêng</b> trong danh sách. | 一覧でお店の<b>背景色</b>が変わり、目に留まります。 | 您的店铺在列表中以<b>特别底色</b>显示。 | ร้านของคุณมี<b>สีพื้นเฉพาะ</b>ในรายการ
  home | 1 | 300 | megaphone+house | 홈 상단 배너 | Banner on the home page | Banner đầu trang chủ | ホーム上部バナー | 首页顶部横幅 | แบนเนอร์บนหน้าแรก
  앱을 여는 <b>모든 고객</b>이 가장 먼저 보는 자리예요. | The first thing that <b>every customer</b> sees in the app. | Vị trí đầu tiên mà <b>mọi khách hàng</b> nhìn thấy khi mở ứng dụng. | アプリを開いた<b>すべてのお客様</b>が最初に見る場所です。 | <b>每位顾客</b>打开应用最先看到的位置。 | ตำแหน่งแรกที่<b>ลูกค้าทุกคน</b>เห็นเมื่อเปิดแอป
  home-middle | 1 | 200 | megaphone | 홈 중간 배너 | Banner further down the home page | Banner giữa trang chủ | ホーム中部バナー | 首页中部横幅 | แบนเนอร์กลางหน้าแรก
  홈 화면을 둘러보는 고객에게 보여요. | For customers who look around on the home page. | Dành cho khách đang xem trang chủ. | ホームを見て回るお客様に表示されます。 | 展示给正在浏览首页的顾客。 | สำหรับลูกค้าที่กำลังเลื่อนดูหน้าแรก
  order-top | 1 | 150 | megaphone+receipt | 주문 화면 배너 | Banner over the orders | Banner trên trang đơn hàng | 注文画面バナー | 订单页横幅 | แบนเนอร์เหนือออเดอร์
  주문을 기다리는 고객이 보는 자리예요. | Seen by customers who wait for an order. | Khách đang chờ đơn sẽ nhìn thấy. | 注文を待つお客様の目に入ります。 | 等待订单的顾客会看到。 | ลูกค้าที่กำลังรอออเดอร์จะเห็น
`);

/**
 * The words keep their own markup, such as the bold tags, so they go into the paragraph unescaped.
 */
const paragraph = (words: Text): Text => compose((locale) => `<p>${words[locale]}</p>`);

/** What shops can buy to be seen more. */
export function addAdvertising(city: City): void {
  // The step of two relies on complete pairs: a line left out or added would shift every product
  // after it, with descriptions read as facts.
  for (let i = 0; i < products.length; i += 2) {
    // What follows the first four cells is the name in six languages, in the same order as the
    // description's cells.
    const [category, period, price, icons = '', ...name] = products[i] ?? [];
    // For the premium listing, 400 becomes a price of 400000 VND, and i = 0 gives picture number
    // 1. The home banner, at i = 4, gets number 3.
    city.appProducts.add({
      ...translated({ name: text(name), description: paragraph(text(products[i + 1] ?? [])) }),
      category: category as AppProduct['category'],
      period: Number(period),
      price: Number(price) * 1000,
      currency: 'VND',
      thumb_url: picture(icons, i / 2 + 1, 'wide'),
    });
  }
}
