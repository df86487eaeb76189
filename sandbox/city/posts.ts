import type { City } from './city';
import { daysFrom, stamp } from './dates';
import { ids } from './people';
import { compose, lines, text } from './words';

/** A title, a line below it and a text; the second and third belong to the first. */
const articles = lines(`
  다낭의 국수 하루 | A day of noodles in Da Nang | Một ngày ăn bún ở Đà Nẵng | ダナンの麺めぐり | 岘港面食一日 | หนึ่งวันกับเส้นในดานัง
  아침부터 밤까지, 세 그릇 | Three bowls from morning to night | Ba tô từ sáng đến tối | 朝から夜まで三杯 | 从早到晚，三碗面 | สามชามจากเช้าถึงค่ำ
  숯불 냄새가 골목 끝까지 나는 집에서 시작해요. 고기는 바로 굽고, 채소는 한 바구니 가득 나와요. | It begins where the whole lane smells of charcoal. The pork comes straight off the grill, with a basket full of herbs. | Bắt đầu ở nơi cả con hẻm thơm mùi than. Thịt nướng nóng hổi, kèm một rổ rau đầy. | 炭火の香りが路地の先まで届くお店から始めます。お肉は焼きたて、野菜はかごいっぱいです。 | 从整条巷子都飘着炭火香的店开始。现烤的肉，配上满满一篮香草。 | เริ่มที่ร้านซึ่งกลิ่นถ่านหอมไปทั้งซอย หมูย่างร้อน ๆ กับผักเต็มตะกร้า
  점심에는 맑은 국물 | A clear broth for lunch | Trưa với nước dùng trong | お昼は澄んだスープ | 午餐来碗清汤 | มื้อเที่ยงกับน้ำซุปใส
  열 시간 끓인 사골 | Bones that simmered for ten hours | Xương hầm mười tiếng | 10時間煮込んだだし | 熬足十小时的骨汤 | กระดูกเคี่ยวสิบชั่วโมง
  라임을 조금 짜고, 고추는 마지막에 넣으세요. | Squeeze in some lime, and add the chilli last. | Vắt chút chanh, cho ớt sau cùng. | ライムを少し絞り、唐辛子は最後に。 | 挤一点青柠，最后再放辣椒。 | บีบมะนาวนิดหน่อย แล้วใส่พริกทีหลัง
  저녁은 강황빛 미꽝 | Turmeric noodles at dusk | Tối với mì Quảng vàng nghệ | 夕方はターメリック色のミークアン | 傍晚来碗姜黄色广南面 | เย็นกับหมี่กว๋างสีขมิ้น
  국물은 자작하게 | Only a little broth | Chỉ xâm xấp nước | スープは少なめ | 汤汁只需少许 | น้ำซุปแค่ขลุกขลิก
  쌀과자를 부숴 넣으면 끝까지 바삭해요. | Break the rice cracker into it: it stays crisp to the last bite. | Bẻ bánh tráng vào, giòn đến miếng cuối. | ライスクラッカーを割り入れると、最後までサクサクです。 | 把米饼掰碎放进去，脆到最后一口。 | หักข้าวเกรียบใส่ กรอบจนคำสุดท้าย
`).map(text);

export function addPosts(city: City, now: Date): void {
  const noodles = city.shops.all().filter(({ shop_category_id }) => shop_category_id === 1);
  const shops = [noodles[0], noodles[2], noodles[3]];
  let first: number | null = null;
  for (let i = 0; i < articles.length; i += 3) {
    const [name, subname, body] = articles.slice(i, i + 3);
    if (!name || !subname || !body) continue;
    const { id } = city.posts.add({
      parent_id: first,
      name,
      subname,
      description: compose((locale) => `<p>${body[locale]}</p>`),
      shop_id: shops[i / 3]?.id ?? null,
      created_user_id: first ? null : ids.manager,
      created_at: stamp(daysFrom(now, -12)),
    });
    first ??= id;
  }
}
