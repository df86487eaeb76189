import type { Locale, TranslationRow } from '../../src/app/core/records/common';
import type { Text, Translated } from './records';

export const locales: Locale[] = ['ko', 'en', 'vi', 'ja', 'zh', 'th'];

/** Lines of a small text table, cut at "|". */
export function lines(table: string): string[][] {
  return table
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
    .map((line) => line.split('|').map((cell) => cell.trim()));
}

/** Six cells, in the order of `locales`. */
export function text(cells: string[]): Text {
  if (cells.length !== 6 || cells.some((cell) => !cell)) throw new Error(`Six texts expected: ${cells.join(' | ')}`);
  return Object.fromEntries(locales.map((locale, i) => [locale, cells[i]])) as Text;
}

/** A vocabulary: a key, then its six texts. */
function vocabulary(table: string): (key: string) => Text {
  const words = new Map(lines(table).map(([key = '', ...cells]) => [key, text(cells)]));
  return (key) => {
    const word = words.get(key);
    if (!word) throw new Error(`No word for "${key}"`);
    return word;
  };
}

export const compose = (make: (locale: Locale) => string): Text =>
  Object.fromEntries(locales.map((locale) => [locale, make(locale)])) as Text;

/** As a word stands inside a sentence. */
export const lowerFirst = (word: string): string => word.replace(/^\p{Lu}(?=\p{Ll})/u, (first) => first.toLowerCase());

export const blank = compose(() => '');

/** Words in a row, as each language writes a list. */
export const listed = (words: Text[]): Text =>
  compose((locale) =>
    words
      .map((word, i) => (i ? lowerFirst(word[locale]) : word[locale]))
      .join(locale === 'ja' || locale === 'zh' ? '、' : ', '),
  );

export const sentences = (...parts: Text[]): Text =>
  compose((locale) => parts.map((part) => part[locale]).join(locale === 'ja' || locale === 'zh' ? '' : ' '));

export const joined = (parts: (Text | string)[], between = ' '): Text =>
  compose((locale) => parts.map((part) => (typeof part === 'string' ? part : part[locale])).join(between));

/** Turns texts into a record's own (Korean) fields and its rows of translations. */
export function translated<K extends string>(
  texts: Record<K, Text>,
): Record<K, string> & { translations: TranslationRow[] } {
  const columns = Object.keys(texts) as K[];
  const own = Object.fromEntries(columns.map((column) => [column, texts[column].ko])) as Record<K, string>;
  const translations = columns.map((column) => {
    const { ko: _, ...others } = texts[column];
    return { column, ...others };
  });
  return { ...own, translations };
}

/** A field of a catalogue record in somebody's language, or in Korean where that wasn't translated. */
export function said<T extends Translated>(record: T, column: keyof T & string, locale: Locale): string {
  const own = String(record[column] ?? '');
  if (locale === 'ko') return own;
  return record.translations.find((row) => row.column === column)?.[locale] || own;
}

/** What dishes are made of; their descriptions are lists of these. */
export const ingredient = vocabulary(`
  grilled-pork | 숯불 돼지고기 | Grilled pork | Thịt heo nướng | 炭火焼き豚肉 | 炭烤猪肉 | หมูย่างเตาถ่าน
  pork-patties | 돼지고기 완자 | Pork patties | Chả viên | 豚つくね | 猪肉饼 | หมูบดย่าง
  pork-belly | 삼겹살 | Pork belly | Ba chỉ heo | 豚バラ | 五花肉 | หมูสามชั้น
  minced-pork | 다진 돼지고기 | Minced pork | Thịt heo băm | 豚ひき肉 | 猪肉末 | หมูสับ
  pork-knuckle | 돼지 족 | Pork knuckle | Giò heo | 豚足 | 猪蹄 | ขาหมู
  beef | 소고기 | Beef | Thịt bò | 牛肉 | 牛肉 | เนื้อวัว
  beef-brisket | 소 양지 | Beef brisket | Nạm bò | 牛バラ肉 | 牛腩 | เนื้อเสือร้องไห้
  rare-beef | 생소고기 | Rare beef | Bò tái | 半生の牛肉 | 生牛肉片 | เนื้อสด
  chicken | 닭고기 | Chicken | Thịt gà | 鶏肉 | 鸡肉 | เนื้อไก่
  fried-chicken | 바삭한 닭튀김 | Crispy chicken | Gà chiên giòn | カリカリの鶏 | 脆皮炸鸡 | ไก่ทอดกรอบ
  chicken-breast | 닭가슴살 | Chicken breast | Ức gà | 鶏むね肉 | 鸡胸肉 | อกไก่
  ham | 햄 | Ham | Giăm bông | ハム | 火腿 | แฮม
  bacon | 베이컨 | Bacon | Thịt xông khói | ベーコン | 培根 | เบคอน
  pepperoni | 페퍼로니 | Pepperoni | Pepperoni | ペパロニ | 意式辣肠 | เปปเปอโรนี
  pate | 파테 | Pâté | Pa tê | パテ | 肝酱 | ปาเต
  shrimp | 새우 | Shrimp | Tôm | エビ | 鲜虾 | กุ้ง
  prawns | 왕새우 | King prawns | Tôm sú | 大エビ | 大虾 | กุ้งลายเสือ
  squid | 오징어 | Squid | Mực | イカ | 鱿鱼 | ปลาหมึก
  crab | 게 | Crab | Cua | カニ | 螃蟹 | ปู
  clams | 조개 | Clams | Nghêu | アサリ | 蛤蜊 | หอยลาย
  scallops | 가리비 | Scallops | Sò điệp | ホタテ | 扇贝 | หอยเชลล์
  oysters | 굴 | Oysters | Hàu | 牡蠣 | 生蚝 | หอยนางรม
  lobster | 랍스터 | Lobster | Tôm hùm | ロブスター | 龙虾 | ล็อบสเตอร์
  fish | 생선 | Fish | Cá | 白身魚 | 鲜鱼 | ปลา
  fish-cake | 어묵 | Fish cake | Chả cá | さつま揚げ | 鱼饼 | ลูกชิ้นปลาทอด
  salmon | 연어 | Salmon | Cá hồi | サーモン | 三文鱼 | แซลมอน
  tuna | 참치 | Tuna | Cá ngừ | ツナ | 金枪鱼 | ทูน่า
  eel | 장어 | Eel | Lươn | うなぎ | 鳗鱼 | ปลาไหล
  seaweed | 김 | Seaweed | Rong biển | 海苔 | 紫菜 | สาหร่าย
  rice-noodles | 쌀국수 면 | Rice noodles | Bún tươi | 米麺 | 米粉 | เส้นขนมจีน
  flat-noodles | 넓은 쌀면 | Flat rice noodles | Bánh phở | 平たい米麺 | 河粉 | เส้นเฝอ
  yellow-noodles | 강황 쌀면 | Turmeric noodles | Sợi mì Quảng | ターメリック麺 | 姜黄米粉 | เส้นมี่กว๋าง
  egg-noodles | 에그누들 | Egg noodles | Mì trứng | 卵麺 | 鸡蛋面 | บะหมี่ไข่
  glass-noodles | 당면 | Glass noodles | Miến | 春雨 | 粉丝 | วุ้นเส้น
  buckwheat-noodles | 메밀면 | Buckwheat noodles | Mì kiều mạch | そば | 荞麦面 | เส้นโซบะ
  spaghetti | 스파게티면 | Spaghetti | Mì Ý | スパゲッティ | 意大利面 | เส้นสปาเกตตี
  rice | 밥 | Rice | Cơm | ごはん | 米饭 | ข้าวสวย
  broken-rice | 부순 쌀밥 | Broken rice | Cơm tấm | 砕き米ごはん | 碎米饭 | ข้าวหัก
  sushi-rice | 초밥 | Sushi rice | Cơm giấm | 酢飯 | 寿司饭 | ข้าวซูชิ
  brown-rice | 현미밥 | Brown rice | Gạo lứt | 玄米 | 糙米饭 | ข้าวกล้อง
  rice-paper | 라이스페이퍼 | Rice paper | Bánh tráng | ライスペーパー | 米纸 | แผ่นแป้งข้าว
  rice-cake | 쌀떡 | Rice cakes | Bánh gạo | トック | 年糕 | ต็อก
  baguette | 바게트 | Baguette | Bánh mì | バゲット | 法棍 | ขนมปังบาแกตต์
  bun | 햄버거 빵 | Soft bun | Bánh burger | バンズ | 汉堡面包 | ขนมปังเบอร์เกอร์
  sourdough | 사워도우 | Sourdough | Bánh mì men chua | サワードウ | 酸面包 | ขนมปังซาวร์โดว์
  herbs | 생허브 | Fresh herbs | Rau thơm | 香草 | 新鲜香草 | ผักสมุนไพร
  mint | 민트 | Mint | Bạc hà | ミント | 薄荷 | สะระแหน่
  lemongrass | 레몬그라스 | Lemongrass | Sả | レモングラス | 香茅 | ตะไคร้
  ginger | 생강 | Ginger | Gừng | 生姜 | 生姜 | ขิง
  garlic | 마늘 | Garlic | Tỏi | にんにく | 大蒜 | กระเทียม
  chilli | 고추 | Chilli | Ớt | 唐辛子 | 辣椒 | พริก
  spring-onion | 파 | Spring onion | Hành lá | ねぎ | 葱花 | ต้นหอม
  bean-sprouts | 숙주 | Bean sprouts | Giá đỗ | もやし | 豆芽 | ถั่วงอก
  lettuce | 상추 | Lettuce | Xà lách | レタス | 生菜 | ผักกาดหอม
  cabbage | 양배추 | Cabbage | Bắp cải | キャベツ | 卷心菜 | กะหล่ำปลี
  kimchi | 김치 | Kimchi | Kim chi | キムチ | 泡菜 | กิมจิ
  pickled-radish | 무절임 | Pickled radish | Củ cải chua | 大根の漬物 | 腌萝卜 | ไชเท้าดอง
  cucumber | 오이 | Cucumber | Dưa leo | きゅうり | 黄瓜 | แตงกวา
  tomato | 토마토 | Tomato | Cà chua | トマト | 番茄 | มะเขือเทศ
  basil | 바질 | Basil | Húng tây | バジル | 罗勒 | โหระพา
  mushrooms | 버섯 | Mushrooms | Nấm | きのこ | 蘑菇 | เห็ด
  avocado | 아보카도 | Avocado | Bơ | アボカド | 牛油果 | อะโวคาโด
  quinoa | 퀴노아 | Quinoa | Diêm mạch | キヌア | 藜麦 | ควินัว
  sweet-potato | 고구마 | Sweet potato | Khoai lang | さつまいも | 红薯 | มันหวาน
  potato | 감자 | Potato | Khoai tây | じゃがいも | 土豆 | มันฝรั่ง
  pumpkin | 단호박 | Pumpkin | Bí đỏ | かぼちゃ | 南瓜 | ฟักทอง
  corn | 옥수수 | Corn | Bắp | とうもろこし | 玉米 | ข้าวโพด
  olives | 올리브 | Olives | Ô liu | オリーブ | 橄榄 | มะกอก
  morning-glory | 모닝글로리 | Morning glory | Rau muống | 空芯菜 | 空心菜 | ผักบุ้ง
  vegetables | 채소 | Vegetables | Rau củ | 野菜 | 蔬菜 | ผัก
  egg | 계란 | Egg | Trứng | 卵 | 鸡蛋 | ไข่
  tofu | 두부 | Tofu | Đậu hũ | 豆腐 | 豆腐 | เต้าหู้
  mozzarella | 모짜렐라 | Mozzarella | Phô mai mozzarella | モッツァレラ | 马苏里拉奶酪 | มอซซาเรลลา
  cheese | 치즈 | Cheese | Phô mai | チーズ | 奶酪 | ชีส
  cream | 크림 | Cream | Kem sữa | クリーム | 奶油 | ครีม
  butter | 버터 | Butter | Bơ lạt | バター | 黄油 | เนย
  milk | 우유 | Milk | Sữa tươi | ミルク | 牛奶 | นมสด
  condensed-milk | 연유 | Condensed milk | Sữa đặc | 練乳 | 炼乳 | นมข้น
  yoghurt | 요거트 | Yoghurt | Sữa chua | ヨーグルト | 酸奶 | โยเกิร์ต
  peanuts | 땅콩 | Peanuts | Đậu phộng | ピーナッツ | 花生 | ถั่วลิสง
  peanut-sauce | 땅콩 소스 | Peanut sauce | Sốt đậu phộng | ピーナッツソース | 花生酱 | ซอสถั่ว
  fish-sauce | 느억맘 소스 | Fish sauce | Nước mắm | ヌクマム | 鱼露 | น้ำปลา
  soy-sauce | 간장 소스 | Soy sauce | Xì dầu | 醤油だれ | 酱油汁 | ซอสถั่วเหลือง
  gochujang | 고추장 | Gochujang | Tương ớt Hàn Quốc | コチュジャン | 韩式辣酱 | โคชูจัง
  soybean-paste | 된장 | Soybean paste | Tương đậu Hàn Quốc | テンジャン | 大酱 | เต้าเจี้ยวเกาหลี
  miso | 미소 된장 | Miso | Tương miso | 味噌 | 味噌 | มิโซะ
  teriyaki | 데리야끼 소스 | Teriyaki sauce | Sốt teriyaki | 照り焼きソース | 照烧汁 | ซอสเทริยากิ
  tomato-sauce | 토마토 소스 | Tomato sauce | Sốt cà chua | トマトソース | 番茄酱汁 | ซอสมะเขือเทศ
  tamarind | 타마린드 소스 | Tamarind sauce | Sốt me | タマリンドソース | 罗望子酱 | ซอสมะขาม
  lime | 라임 | Lime | Chanh | ライム | 青柠 | มะนาว
  lemon | 레몬 | Lemon | Chanh vàng | レモン | 柠檬 | เลมอน
  honey | 꿀 | Honey | Mật ong | はちみつ | 蜂蜜 | น้ำผึ้ง
  sesame | 참깨 | Sesame | Mè rang | ごま | 芝麻 | งา
  broth | 진한 육수 | Slow-cooked broth | Nước dùng hầm | じっくり煮込んだスープ | 慢熬高汤 | น้ำซุปเคี่ยว
  espresso | 에스프레소 | Espresso | Espresso | エスプレッソ | 浓缩咖啡 | เอสเปรสโซ
  robusta | 로부스타 원두 | Robusta beans | Cà phê robusta | ロブスタ豆 | 罗布斯塔咖啡豆 | กาแฟโรบัสตา
  black-tea | 홍차 | Black tea | Hồng trà | 紅茶 | 红茶 | ชาดำ
  green-tea | 녹차 | Green tea | Trà xanh | 緑茶 | 绿茶 | ชาเขียว
  matcha | 말차 | Matcha | Matcha | 抹茶 | 抹茶 | มัทฉะ
  pearls | 타피오카 펄 | Tapioca pearls | Trân châu | タピオカ | 珍珠 | ไข่มุก
  ice | 얼음 | Ice | Đá | 氷 | 冰块 | น้ำแข็ง
  mango | 망고 | Mango | Xoài | マンゴー | 芒果 | มะม่วง
  pineapple | 파인애플 | Pineapple | Dứa | パイナップル | 菠萝 | สับปะรด
  coconut | 코코넛 | Coconut | Dừa | ココナッツ | 椰子 | มะพร้าว
  banana | 바나나 | Banana | Chuối | バナナ | 香蕉 | กล้วย
  strawberry | 딸기 | Strawberry | Dâu tây | いちご | 草莓 | สตรอว์เบอร์รี
  watermelon | 수박 | Watermelon | Dưa hấu | スイカ | 西瓜 | แตงโม
  passion-fruit | 패션프루트 | Passion fruit | Chanh dây | パッションフルーツ | 百香果 | เสาวรส
  peach | 복숭아 | Peach | Đào | 桃 | 桃子 | พีช
  orange | 오렌지 | Orange | Cam | オレンジ | 橙子 | ส้ม
  apple | 사과 | Apple | Táo | りんご | 苹果 | แอปเปิล
  carrot | 당근 | Carrot | Cà rốt | にんじん | 胡萝卜 | แครอท
  spinach | 시금치 | Spinach | Cải bó xôi | ほうれん草 | 菠菜 | ผักโขม
  granola | 그래놀라 | Granola | Granola | グラノーラ | 格兰诺拉麦片 | กราโนลา
  chocolate | 초콜릿 | Chocolate | Sô cô la | チョコレート | 巧克力 | ช็อกโกแลต
  vanilla | 바닐라 | Vanilla | Vani | バニラ | 香草 | วานิลลา
  sugar | 사탕수수 | Sugar cane | Mía | サトウキビ | 甘蔗 | อ้อย
  mung-beans | 녹두 | Mung beans | Đậu xanh | 緑豆 | 绿豆 | ถั่วเขียว
  malt | 보리맥아 | Malt | Mạch nha | 麦芽 | 麦芽 | มอลต์
  herbal-oil | 허브 오일 | Herbal oil | Tinh dầu thảo mộc | ハーブオイル | 草本精油 | น้ำมันสมุนไพร
  cold | 시원하게 | Served cold | Dùng lạnh | 冷やしてお届け | 冰镇送达 | เสิร์ฟเย็น
  grapes | 포도 | Grapes | Nho | ぶどう | 葡萄 | องุ่น
  cut-flowers | 당일 생화 | Flowers cut today | Hoa tươi trong ngày | 当日の生花 | 当日鲜花 | ดอกไม้สดวันนี้
  gift-card | 메시지 카드 | Message card | Thiệp chúc mừng | メッセージカード | 祝福卡 | การ์ดข้อความ
  hot-stones | 따뜻한 돌 | Hot stones | Đá nóng | ホットストーン | 热石 | หินร้อน
  tea-and-fruit | 차와 과일 | Tea and fruit | Trà và trái cây | お茶と果物 | 茶和水果 | ชาและผลไม้
  warm-towel | 따뜻한 수건 | Warm towel | Khăn ấm | 温かいタオル | 热毛巾 | ผ้าอุ่น
`);

/** Without Vietnamese marks, as people type names and as other languages write them. */
export const plain = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/đ/g, 'd')
    .replace(/Đ/g, 'D')
    .normalize('NFC');

/** A text as searches compare it: without Vietnamese marks, in small letters. */
export const easy = (text: string): string => plain(text).toLowerCase().trim();

/** Stands in for a machine translation: the text itself, marked with the language. */
export const byMachine = (source: string, to: Locale) => `[${to}] ${source}`;
