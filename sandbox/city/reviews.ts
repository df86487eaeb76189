import type { City } from './city';
import { daysFrom, stamp } from './dates';
import { dice } from './dice';
import { ids } from './people';
import { picture } from './pictures';
import type { Person, Product, ProductVerdict, Review, Shop, Text } from './records';
import { compose, lines, said, sentences, text } from './words';

const bank = (table: string): Text[] => lines(table).map(text);

// A review is put together from what its writer thinks of the food ("@" is a dish) and of the service.
const happy = bank(`
  @ 정말 맛있어요. | @ is excellent. | @ ngon lắm. | @がとてもおいしいです。 | @非常好吃。 | @ อร่อยมาก
  @ 또 시킬 거예요. | I will order @ again. | Lần sau mình sẽ gọi lại @. | @、また頼みます。 | 还会再点@。 | จะสั่ง @ อีกแน่นอน
  @ 양이 넉넉해요. | A generous portion of @. | @ phần nhiều, ăn no. | @の量がたっぷりです。 | @分量很足。 | @ ให้เยอะมาก
  여행 와서 먹은 것 중에 @ 최고였어요. | @ was the best thing we ate on our trip. | @ là món ngon nhất chuyến đi của mình. | 旅行中に食べた中で@が一番でした。 | 这趟旅行吃到最好的就是@。 | @ คือของอร่อยที่สุดในทริปนี้
  @ 그대로 예쁘게 왔어요. | @ arrived just as it should. | @ giao tới còn nguyên vẹn. | @がきれいな状態で届きました。 | @送到时完好无损。 | @ มาถึงในสภาพดีมาก
  아이들이 @ 다 먹었어요. | The kids finished all of the @. | Mấy bé nhà mình ăn hết sạch @. | 子どもたちが@を完食しました。 | 孩子们把@都吃光了。 | เด็กๆ กิน @ หมดเกลี้ยง
`);
const fair = bank(`
  @ 괜찮은데 기대보다는 아쉬워요. | @ is fine, but I expected more. | @ ổn, nhưng mình mong hơn. | @は悪くないですが、期待ほどではありませんでした。 | @还可以，但没有想象中好。 | @ โอเค แต่คาดหวังไว้มากกว่านี้
  @ 평범했어요. | @ was nothing special. | @ bình thường thôi. | @は普通でした。 | @一般般。 | @ ธรรมดา
  @ 양이 조금 적었어요. | The portion of @ was small. | @ hơi ít. | @の量が少なめでした。 | @份量有点少。 | @ ให้น้อยไปหน่อย
`);
const visits = bank(`
  @ 받고 피로가 풀렸어요. | @ took the tiredness away. | Làm @ xong hết mệt luôn. | @で疲れが取れました。 | 做完@疲劳全消。 | ทำ @ แล้วหายเหนื่อย
  @ 솜씨가 좋아요. | Skilled hands for @. | Làm @ rất có tay nghề. | @の腕がいいです。 | @手法很好。 | ช่างทำ @ ฝีมือดี
`);
const general = bank(`
  채팅으로 친절하게 답해 주셨어요. | They answered kindly in the chat. | Quán trả lời tin nhắn dễ thương. | チャットの対応も親切でした。 | 聊天回复很亲切。 | ตอบแชตน่ารักมาก
  가격도 좋아요. | Good price too. | Giá cũng hợp lý. | 値段も手頃です。 | 价格也实惠。 | ราคาก็ดี
`);
const packed = bank(`
  포장이 깔끔해요. | Neatly packed. | Đóng gói gọn gàng. | 包装がきれいです。 | 包装很整洁。 | แพ็กมาเรียบร้อย
  다음에는 다른 것도 시켜 볼게요. | Next time we will try something else. | Lần sau mình thử món khác. | 次は他のものも試します。 | 下次试试别的。 | คราวหน้าจะลองอย่างอื่น
`);
const brought = bank(`
  배달도 빨랐어요. | Delivery was quick too. | Giao hàng cũng nhanh. | 配達も早かったです。 | 配送也很快。 | ส่งไวด้วย
  숙소까지 잘 찾아오셨어요. | The rider found our hotel at once. | Shipper tìm khách sạn rất nhanh. | ホテルまで迷わず来てくれました。 | 骑手很快找到了酒店。 | ไรเดอร์หาที่พักเจอทันที
`);
const replies = bank(`
  감사합니다! 다음에도 맛있게 준비할게요. | Thank you! We look forward to cooking for you again. | Cảm ơn bạn! Hẹn gặp lại nhé. | ありがとうございます！またのご注文をお待ちしています。 | 谢谢！期待您再次光临。 | ขอบคุณค่ะ แล้วพบกันใหม่นะคะ
  소중한 리뷰 감사합니다. 더 신경 쓰겠습니다. | Thank you for telling us. We will take more care. | Cảm ơn góp ý của bạn, quán sẽ chú ý hơn. | 貴重なご意見ありがとうございます。改善いたします。 | 感谢反馈，我们会改进。 | ขอบคุณสำหรับรีวิว เราจะปรับปรุงค่ะ
`);

/** People leave out how many pieces there were. */
const spoken = (name: string): string => name.replace(/,?\s*\d+\s*\D*$/, '') || name;

const about = (sentence: Text, dish: Product): Text =>
  compose((locale) => sentence[locale].replace('@', () => spoken(said(dish, 'name', locale))));

/** What they say of the dish alone. */
function remark(sentence: Text, dish: Product, { locale }: Person): Pick<ProductVerdict, 'comment' | 'translations'> {
  const translations = about(sentence, dish);
  return { comment: translations[locale], translations };
}

function written(
  words: Text,
  user: Person,
): Pick<Review, 'comment' | 'locale' | 'translations' | 'user_id' | 'user_name'> {
  const { id: user_id, name: user_name, locale } = user;
  return { comment: words[locale], locale, translations: words, user_id, user_name };
}

export function addReviews(city: City, shop: Shop, count: number, now: Date): void {
  const dishes = city.products.of(shop.id).filter((dish) => !dish.is_drink);
  const throws = dice(shop.id * 7919);
  const quiet = { selected_options: [], is_owner: false, is_blind: false, is_pending: false, order_id: '' as const };
  const visit = !shop.is_delivery && !shop.can_packing;
  const good = visit ? visits : happy;
  const service = [...general, ...(visit ? [] : packed), ...(shop.is_delivery ? brought : [])];
  const owner = city.people.get(shop.user_id);
  const charm = 5 + throws(12);
  for (let i = count; i > 0; i--) {
    const dish = dishes[throws(Math.min(dishes.length, 12))];
    const user = city.people.get(i === 3 || i === 9 ? ids.customer : 8 + throws(16));
    if (!dish || !user || user.id === shop.user_id) continue;
    const pleased = throws(charm) > 0;
    const rating = pleased ? (throws(5) ? 5 : 4) : 2 + throws(2);
    const sentence = (pleased ? good : fair)[throws(pleased ? good.length : fair.length)];
    const more = service[throws(service.length)];
    if (!sentence || !more) continue;
    const words = pleased && throws(3) ? sentences(about(sentence, dish), more) : about(sentence, dish);
    const at = daysFrom(now, -i * (300 / (count + 20)) - throws(20) / 24);
    const photos = throws(4) ? 0 : 1 + throws(3);
    const review = city.reviews.add({
      ...quiet,
      ...written(words, user),
      shop_id: shop.id,
      parent_id: null,
      rating,
      files: Array.from({ length: photos }, (_, j) => {
        const shown = j ? dishes[throws(dishes.length)] : dish;
        return { id: i * 10 + j, url: shown?.thumb_url ?? picture('', j), name: `${j + 1}.webp`, type: 'image/webp' };
      }),
      // Whoever wasn't pleased says what could be better.
      selected_options: pleased ? [] : [i % 4],
      verdicts: [{ product_id: dish.id, up: pleased, ...(throws(3) ? { comment: '' } : remark(sentence, dish, user)) }],
      is_pin: i === 2 && pleased,
      // Busy shops have one of each kind.
      ...(count > 20 && { is_owner: i === 9, is_blind: i === 14, is_pending: i === 6 }),
      created_at: stamp(at),
    });
    const reply = replies[pleased ? 0 : 1];
    if (!throws(3) && reply && owner) {
      city.reviews.add({
        ...quiet,
        ...written(reply, owner),
        shop_id: shop.id,
        parent_id: review.id,
        rating: 5,
        files: [],
        verdicts: [],
        is_pin: false,
        created_at: stamp(new Date(at.getTime() + 3_600_000 * (1 + throws(9)))),
      });
    }
  }
}
