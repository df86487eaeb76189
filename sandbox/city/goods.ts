import type { Dish, Section } from './dishes';
import type { Text } from './records';
import { compose, ingredient, joined, lines, lowerFirst, text } from './words';

// What a mart sells is composed: "%" takes each word of the aisle, and every article comes in each size.

const icons: Record<string, string> = Object.fromEntries(
  lines(`
  mango | mango
  pineapple | pineapple
  coconut | coconut
  banana | banana
  strawberry | strawberry
  watermelon | watermelon
  passion-fruit | kiwi-fruit
  peach | peach
  orange | tangerine
  apple | red-apple
  grapes | grapes
  lemon | lemon
  lime | lime
  avocado | avocado
  tomato | tomato
  cucumber | cucumber
  carrot | carrot
  potato | potato
  sweet-potato | roasted-sweet-potato
  corn | ear-of-corn
  pumpkin | jack-o-lantern
  mushrooms | mushroom
  spinach | leafy-green
  cabbage | leafy-green
  lettuce | leafy-green
  morning-glory | herb
  garlic | garlic
  ginger | ginger-root
  chilli | hot-pepper
  spring-onion | herb
  lemongrass | herb
  mint | herb
  beef | cut-of-meat
  chicken | poultry-leg
  pork-belly | bacon
  minced-pork | meat-on-bone
  shrimp | shrimp
  squid | squid
  crab | crab
  clams | oyster
  scallops | spiral-shell
  salmon | fish
  tuna | fish
  fish-cake | fish-cake-with-swirl
  ham | bacon
  kimchi | hot-pepper
  cheese | cheese-wedge
  butter | butter
  egg | egg
  honey | honey-pot
  seaweed | leafy-green
  peanuts | peanuts
  sesame | chestnut
  chocolate | chocolate-bar
  vanilla | white-flower
  matcha | teacup-without-handle
  green-tea | teacup-without-handle
  tofu | white-large-square
  `).map(([word = '', icon = '']) => [word, icon]),
);

const sizes: Record<string, Text> = Object.fromEntries(
  lines(`
  330 | 330ml | 330 ml | 330 ml | 330ml | 330毫升 | 330 มล.
  1l | 1L | 1 l | 1 lít | 1L | 1升 | 1 ลิตร
  100g | 100g | 100 g | 100 g | 100g | 100克 | 100 กรัม
  300g | 300g | 300 g | 300 g | 300g | 300克 | 300 กรัม
  500g | 500g | 500 g | 500 g | 500g | 500克 | 500 กรัม
  2kg | 2kg | 2 kg | 2 kg | 2kg | 2公斤 | 2 กก.
  1kg | 1kg | 1 kg | 1 kg | 1kg | 1公斤 | 1 กก.
  one | 1개 | 1 piece | 1 cái | 1個 | 1件 | 1 ชิ้น
  five | 5개 묶음 | Pack of 5 | Lốc 5 | 5個パック | 5件装 | แพ็ก 5
  six | 6개 묶음 | Pack of 6 | Lốc 6 | 6個パック | 6件装 | แพ็ก 6
  `).map(([key = '', ...cells]) => [key, text(cells)]),
);

// "#" begins an aisle: key, six names, picture. Then six patterns, thousands of đồng, the words, and sizes with their
// share of the price.
const table = `
  # fruit | 과일 | Fruit | Trái cây | 果物 | 水果 | ผลไม้ | red-apple
  % | % | % | % | % | % | 45 | | mango pineapple banana strawberry watermelon passion-fruit peach orange apple grapes lemon lime avocado coconut | 500g:1 1kg:1.9 2kg:3.6
  손질 % | % cut to eat | % cắt sẵn | カット% | 鲜切% | %ปอกพร้อมทาน | 38 | bowl-with-spoon | mango pineapple watermelon peach orange apple coconut | 300g:1 500g:1.6

  # vegetables | 채소 | Vegetables | Rau củ | 野菜 | 蔬菜 | ผัก | carrot
  % | % | % | % | % | % | 22 | | tomato cucumber carrot potato sweet-potato corn pumpkin mushrooms spinach cabbage lettuce morning-glory garlic ginger chilli spring-onion | 300g:1 500g:1.6 1kg:3
  유기농 % | Organic % | % hữu cơ | 有機% | 有机% | %ออร์แกนิก | 35 | seedling | tomato cucumber carrot potato sweet-potato corn mushrooms spinach cabbage lettuce ginger lemongrass mint | 300g:1 500g:1.6

  # meat | 정육·수산 | Meat and fish | Thịt cá | 肉・魚 | 肉类海鲜 | เนื้อและปลา | cut-of-meat
  신선한 % | Fresh % | % tươi | 生鮮% | 鲜切% | %สด | 85 | | beef chicken pork-belly minced-pork shrimp squid crab clams salmon | 300g:1 500g:1.6 1kg:3

  # frozen | 냉동식품 | Frozen food | Đồ đông lạnh | 冷凍食品 | 冷冻食品 | อาหารแช่แข็ง | ice
  냉동 % | Frozen % | % đông lạnh | 冷凍% | 冷冻% | %แช่แข็ง | 60 | ice | shrimp squid scallops fish-cake potato corn mango strawberry minced-pork | 300g:1 500g:1.5 1kg:2.8 2kg:5.2

  # juice | 주스 | Juice | Nước ép | ジュース | 果汁 | น้ำผลไม้ | beverage-box
  % 주스 | % juice | Nước ép % | %ジュース | %果汁 | น้ำ% | 15 | beverage-box | mango pineapple coconut strawberry watermelon passion-fruit peach orange apple grapes lemon carrot tomato | 330:1 1l:2.6 six:5.5

  % 탄산수 | Sparkling % | Soda % | %ソーダ | %苏打水 | โซดา% | 14 | cup-with-straw | lemon lime peach grapes strawberry passion-fruit orange mint | 330:1 1l:2.5 six:5.5

  # bread | 빵 | Bread and cakes | Bánh mì và bánh ngọt | パン・ケーキ | 面包蛋糕 | ขนมปังและเค้ก | bread
  % 식빵 | % bread | Bánh mì vị % | %パン | %面包 | ขนมปัง% | 28 | bread | butter garlic cheese chocolate corn pumpkin sweet-potato banana coconut matcha | one:1 five:4.6
  % 케이크 | % cake | Bánh kem % | %ケーキ | %蛋糕 | เค้ก% | 45 | shortcake | strawberry mango chocolate cheese coconut matcha vanilla lemon | one:1 1kg:6

  # dairy | 유제품 | Dairy | Sữa và phô mai | 乳製品 | 乳制品 | ผลิตภัณฑ์นม | glass-of-milk
  % 우유 | % milk | Sữa vị % | %ミルク | %牛奶 | นมรส% | 14 | glass-of-milk | banana strawberry chocolate vanilla matcha honey mango | 330:1 1l:2.5 six:5.5
  % 요거트 | % yoghurt | Sữa chua % | %ヨーグルト | %酸奶 | โยเกิร์ต% | 12 | bowl-with-spoon | strawberry mango peach coconut honey banana | 100g:1 500g:4 six:5.4

  # noodles | 라면 | Instant noodles | Mì gói | 即席麺 | 方便面 | บะหมี่กึ่งสำเร็จรูป | steaming-bowl
  % 라면 | % instant noodles | Mì gói vị % | %ラーメン | %味方便面 | บะหมี่รส% | 9 | steaming-bowl | beef chicken shrimp kimchi mushrooms egg crab garlic cheese chilli | one:1 five:4.8
  % 컵라면 | % cup noodles | Mì ly vị % | %カップ麺 | %味杯面 | บะหมี่ถ้วยรส% | 14 | takeout-box | beef chicken shrimp kimchi squid cheese chilli | one:1 six:5.6

  # snacks | 과자 | Snacks | Bánh kẹo | お菓子 | 零食 | ขนมขบเคี้ยว | pretzel
  %맛 칩 | % crisps | Snack vị % | %味チップス | %味薯片 | มันฝรั่งทอดรส% | 18 | popcorn | seaweed cheese corn shrimp garlic chilli honey butter squid tomato | 100g:1 300g:2.6 five:4.6
  % 쿠키 | % cookies | Bánh quy % | %クッキー | %曲奇 | คุกกี้% | 25 | cookie | chocolate butter coconut peanuts matcha vanilla lemon strawberry | 100g:1 300g:2.7 500g:4.2
  말린 % | Dried % | % sấy | ドライ% | %干 | %อบแห้ง | 35 | jar | mango pineapple coconut banana strawberry peach apple squid | 100g:1 300g:2.7 500g:4.2
  % 사탕 | % sweets | Kẹo % | %キャンディー | %糖果 | ลูกอม% | 15 | candy | mint lemon ginger strawberry coconut grapes honey | 100g:1 300g:2.5 500g:4

  # icecream | 아이스크림 | Ice cream | Kem | アイスクリーム | 冰淇淋 | ไอศกรีม | ice-cream
  % 아이스크림 | % ice cream | Kem % | %アイス | %冰淇淋 | ไอศกรีม% | 16 | ice-cream | vanilla chocolate strawberry mango coconut matcha banana avocado peanuts lemon | one:1 500g:4.5 six:5.5

  # pantry | 양념·통조림 | Pantry | Gia vị và đồ hộp | 調味料・缶詰 | 调料罐头 | เครื่องปรุงและอาหารกระป๋อง | canned-food
  % 통조림 | Canned % | % đóng hộp | %の缶詰 | %罐头 | %กระป๋อง | 32 | canned-food | tuna corn pineapple peach ham mushrooms tomato salmon | 300g:1 500g:1.5 five:4.7
  % 소스 | % sauce | Sốt % | %ソース | %酱 | ซอส% | 28 | jar | chilli garlic peanuts sesame tomato ginger honey | 300g:1 500g:1.5
  % 잼 | % jam | Mứt % | %ジャム | %果酱 | แยม% | 45 | jar | strawberry peach mango grapes orange pineapple apple | 300g:1 500g:1.5

  # tea | 차 | Tea | Trà | お茶 | 茶叶 | ชา | teapot
  % 차 | % tea | Trà % | %茶 | %茶包 | ชา% | 38 | teapot | ginger lemongrass mint lemon peach apple passion-fruit strawberry orange | 100g:1 300g:2.7 500g:4.2

  # home | 생활용품 | Home | Đồ gia dụng | 日用品 | 日用品 | ของใช้ในบ้าน | basket
  휴지 | Toilet paper | Giấy vệ sinh | トイレットペーパー | 卫生纸 | กระดาษชำระ | 9 | roll-of-paper | | one:1 six:5.4
  비누 | Soap | Xà phòng | 石けん | 香皂 | สบู่ | 15 | soap | | one:1 five:4.6
  칫솔 | Toothbrush | Bàn chải đánh răng | 歯ブラシ | 牙刷 | แปรงสีฟัน | 20 | toothbrush | | one:1 five:4.5
  샴푸 | Shampoo | Dầu gội | シャンプー | 洗发水 | แชมพู | 65 | lotion-bottle+bubbles | | 330:1 1l:2.4
  선크림 | Sun cream | Kem chống nắng | 日焼け止め | 防晒霜 | ครีมกันแดด | 150 | lotion-bottle+sun | | 100g:1 300g:2.5
  수세미 | Sponge | Miếng rửa chén | スポンジ | 海绵 | ฟองน้ำ | 8 | sponge | | one:1 five:4.5
  건전지 | Battery | Pin | 乾電池 | 电池 | ถ่านไฟฉาย | 12 | battery | | one:1 six:5.2
  양초 | Candle | Nến | ろうそく | 蜡烛 | เทียน | 10 | candle | | one:1 six:5.2
  전구 | Light bulb | Bóng đèn | 電球 | 灯泡 | หลอดไฟ | 35 | light-bulb | | one:1 five:4.6
  우산 | Umbrella | Ô | 傘 | 雨伞 | ร่ม | 90 | umbrella | | one:1
  반창고 | Plasters | Băng cá nhân | ばんそうこう | 创可贴 | พลาสเตอร์ยา | 15 | adhesive-bandage | | one:1 five:4.6
  슬리퍼 | Flip-flops | Dép lê | ビーチサンダル | 人字拖 | รองเท้าแตะ | 60 | thong-sandal | | one:1
  세탁 세제 | Laundry liquid | Nước giặt | 液体洗剤 | 洗衣液 | น้ำยาซักผ้า | 55 | lotion-bottle+t-shirt | | 1l:1 2kg:1.9
  쓰레기봉투 | Bin bags | Túi rác | ごみ袋 | 垃圾袋 | ถุงขยะ | 25 | wastebasket | | one:1 five:4.5 six:5.3
`;

const fill = (pattern: Text, word: Text): Text =>
  compose((locale) => {
    const first = pattern[locale].startsWith('%');
    return pattern[locale].replace('%', () => (first ? word[locale] : lowerFirst(word[locale])));
  });

const aisles = new Map<string, Section>();
let open: Section | undefined;
for (const cells of lines(table)) {
  const [first = '', ...rest] = cells;
  if (first.startsWith('#')) {
    open = { name: text(rest.slice(0, 6)), icon: rest[6] ?? '', dishes: [] };
    aisles.set(first.slice(1).trim(), open);
    continue;
  }
  const [price = '', container = '', words = '', packs = ''] = cells.slice(6);
  const pattern = text(cells.slice(0, 6));
  for (const word of words ? words.split(' ') : ['']) {
    for (const pack of packs.split(' ')) {
      const [key = '', share = '1'] = pack.split(':');
      const size = sizes[key];
      if (!size || !open) throw new Error(`No size "${key}"`);
      const article = word ? fill(pattern, ingredient(word)) : pattern;
      open.dishes.push({
        name: joined([article, size]),
        description: size,
        price: Number(price) * Number(share),
        icons: [container, icons[word]].filter(Boolean).join('+'),
        options: [],
        drink: false,
      } satisfies Dish);
    }
  }
}

const pick = (count: number, ...keys: string[]): Section[] =>
  keys.flatMap((key) => {
    const aisle = aisles.get(key);
    return aisle ? [{ ...aisle, dishes: aisle.dishes.slice(0, count) }] : [];
  });

/** The aisles of each kind of mart. */
export const marts: Record<string, Section[]> = {
  mart: [...aisles.values()],
  'mart-korean': pick(16, 'noodles', 'snacks', 'pantry', 'frozen', 'juice'),
  'mart-fruit': pick(30, 'fruit'),
  'mart-small': pick(10, 'noodles', 'snacks', 'icecream', 'home'),
};
