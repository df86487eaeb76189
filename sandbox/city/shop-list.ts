import { lines, text } from './words';

/**
 * One shop a line: its owner, category, house and street, six names, the sections of its menu, its level of prices and
 * what is special about it:
 * - premium, reply, partner (else an ordinary listing); highlight; new
 * - shut, preorder, holiday, break, night, always: when it can be ordered from (most are open when the city starts)
 * - courier, chat, pickup, booking: how it sells when its own people don't deliver
 * - fee:15 min:80 free:200 near:3 (km) door bydistance packing:10: delivery, in thousands of đồng
 * - off:10 from:150 (a discount and its limit), gift:200 (a free dish), voucher:20/150, video, quiet (no reviews yet),
 *   busy:1100 (reviews), chips (categories only), grid, tabs (its page shows the goods by them)
 */
export const shopList = lines(`
  owner | 1 | 64 Trần Bạch Đằng | 분짜 꼬바 | Bún Chả Cô Ba | Bún Chả Cô Ba | ブンチャー・コーバー | 三姑烤肉米粉 | บุ๋นจ่าโกบา | bun-cha rolls viet-sides viet-drinks viet-desserts | 1 | premium highlight fee:15 min:80 free:300 voucher:20/150 voucher:50/400 busy:1120 packing:5 video door off:10 from:150
  owner | 9 | 21 An Thượng 5 | 꼬바 커피 | Cô Ba Coffee | Cà Phê Cô Ba | コーバー・コーヒー | 三姑咖啡 | โกบาคอฟฟี่ | coffee tea bakery | 1 | partner fee:12 min:50 busy:86 grid voucher:10/80
  owner | 1 | 118 Hồ Nghinh | 꼬바 반미 | Cô Ba Bánh Mì | Bánh Mì Cô Ba | コーバー・バインミー | 三姑法棍 | บั๋นหมี่โกบา | banh-mi viet-drinks | 1 | new quiet fee:12 min:40
  owner2 | 4 | 33 Châu Thị Vĩnh Tế | 서울식탁 | Seoul Table | Bàn Ăn Seoul | ソウル食卓 | 首尔餐桌 | โต๊ะอาหารโซล | korean-stews korean-rice korean-grill bunsik korean-drinks | 1 | premium fee:20 min:150 free:500 busy:412 video gift:400 packing:10 voucher:30/250
  8 | 1 | 92 Hoàng Diệu | 바흐엉 쌀국수 | Phở Bà Hương | Phở Bà Hương | フォー・バーフーン | 香婆河粉 | เฝอบ่าเฮือง | pho viet-sides viet-drinks | 0.9 | reply fee:15 min:60 busy:230
  9 | 1 | 47 Ngô Thì Sĩ | 옹땀 미꽝 | Mì Quảng Ông Tám | Mì Quảng Ông Tám | ミークアン・オンタム | 八爷广南面 | มี่กว๋างองตาม | mi-quang rolls viet-sides viet-drinks | 1 | partner fee:10 min:50 busy:154 off:15 from:100
  10 | 1 | 305 Trần Phú | 메란 분보후에 | Mệ Lan Huế Noodles | Bún Bò Huế Mệ Lan | フエ麺メーラン | 兰婆顺化粉 | บุ๋นบ่อเว้แหม่ลาน | pho mi-quang viet-drinks viet-desserts | 0.9 | shut fee:15 min:60 busy:64
  11 | 1 | 74 Lê Lợi | 바남 치킨라이스 | Bà Năm Chicken Rice | Cơm Gà Bà Năm | バーナム・チキンライス | 五婆鸡饭 | ข้าวมันไก่บ่านาม | viet-rice rolls viet-sides viet-drinks | 1 | fee:15 min:70 busy:48 break
  12 | 3 | 210 Võ Nguyên Giáp | 파란바다 치킨 | Blue Sea Chicken | Gà Rán Biển Xanh | ブルーシーチキン | 蓝海炸鸡 | ไก่ทอดทะเลสีฟ้า | fried-chicken wings sodas | 1 | premium fee:20 min:120 busy:318 free:400 voucher:30/300 off:10 from:200
  13 | 3 | 140 Nguyễn Văn Thoại | 드래곤 치킨 | Dragon Chicken | Gà Rán Rồng Vàng | ドラゴンチキン | 金龙炸鸡 | ไก่ทอดมังกรทอง | fried-chicken wings burgers sodas | 0.9 | courier min:100 busy:97
  14 | 3 | 55 Phan Châu Trinh | 84번지 윙 | Wings 84 | Cánh Gà 84 | ウィング84 | 84号鸡翅 | ปีกไก่ 84 | wings fried-chicken sodas | 1 | night fee:18 min:90 busy:41
  15 | 3 | 28 Hoàng Kế Viêm | 비치 버거 | Beach Burger Club | Burger Bãi Biển | ビーチバーガー | 海滩汉堡 | บีชเบอร์เกอร์ | burgers wings sodas | 1.1 | partner fee:15 min:100 busy:176 video off:20 from:0
  16 | 4 | 61 Lê Quang Đạo | 할매 김치찌개 | Grandma's Kimchi Stew | Canh Kim Chi Bà Ngoại | おばあちゃんのキムチチゲ | 奶奶泡菜汤 | ซุปกิมจิคุณยาย | korean-stews korean-rice korean-drinks | 0.9 | reply fee:15 min:120 busy:132 packing:10
  17 | 4 | 19 An Thượng 30 | 안트엉 분식 | An Thuong Bunsik | Quán Ăn Vặt Hàn An Thượng | アントゥオン粉食 | 安上韩式小吃 | อันเทืองบุนซิก | bunsik korean-rice korean-drinks | 1 | new fee:12 min:70 busy:12 voucher:15/120
  18 | 4 | 412 Ngô Quyền | 강변숯불 | Riverside Charcoal Grill | Nướng Than Bờ Sông | リバーサイド炭火焼 | 江边炭火烤肉 | ย่างถ่านริมน้ำ | korean-grill korean-stews korean-drinks | 1.2 | preorder fee:25 min:250 busy:73 bydistance
  19 | 5 | 17 An Thượng 26 | 우미 스시 | Umi Sushi | Sushi Umi | 海すし | 海寿司 | อุมิซูชิ | sushi japanese-sides | 1 | premium fee:20 min:200 busy:205 voucher:40/350 door
  20 | 5 | 86 Dương Đình Nghệ | 라멘 카제 | Ramen Kaze | Ramen Kaze | ラーメン風 | 风拉面 | ราเมนคาเซะ | ramen japanese-sides | 1 | fee:15 min:100 busy:119 off:10 from:250
  21 | 5 | 44 Thái Phiên | 나미 벤또 | Nami Bento | Cơm Hộp Nami | なみ弁当 | 波便当 | นามิเบนโตะ | donburi japanese-sides | 0.9 | reply fee:10 min:90 busy:57 packing:5 grid
  22 | 5 | 23 Phan Tứ | 이자카야 호시 | Izakaya Hoshi | Izakaya Hoshi | 居酒屋ほし | 星居酒屋 | อิซากายะโฮชิ | japanese-sides sushi ramen donburi | 1.2 | pickup busy:38 packing:20
  23 | 6 | 188 Võ Văn Kiệt | 포르노 마레 | Forno Mare | Forno Mare | フォルノ・マーレ | 海边炉火披萨 | ฟอร์โน มาเร | pizza pasta pizza-sides | 1.1 | premium fee:20 min:150 busy:264 video voucher:40/300 free:600
  8 | 6 | 9 An Thượng 2 | 안트엉 피자 | An Thuong Pizza | Pizza An Thượng | アントゥオンピザ | 安上披萨 | พิซซ่าอันเทือง | pizza pizza-sides sodas | 0.85 | partner fee:10 min:120 busy:88 off:20 from:300
  9 | 6 | 230 Bạch Đằng | 논나 루치아 | Nonna Lucia | Nonna Lucia | ノンナ・ルチア | 露西亚奶奶 | นอนนา ลูเซีย | pasta pizza pizza-sides | 1.2 | holiday fee:20 min:200 busy:45
  10 | 7 | 512 Võ Nguyên Giáp | 황금파도 해산물 | Golden Wave Seafood | Hải Sản Sóng Vàng | ゴールデンウェーブ海鮮 | 金浪海鲜 | ซีฟู้ดคลื่นทอง | shellfish fish viet-rice viet-sides viet-drinks | 1.1 | premium fee:25 min:250 busy:187 bydistance
  11 | 7 | 240 Hoàng Sa | 만타이 생선가게 | Man Thai Fish House | Cá Tươi Mân Thái | マンタイ鮮魚 | 曼泰鲜鱼馆 | ปลาสดมันไท้ | fish shellfish viet-drinks | 0.9 | chat min:200 busy:52
  12 | 7 | 36 An Thượng 4 | 심야 조개집 | Midnight Shells | Ốc Đêm An Thượng | 深夜の貝屋 | 深夜贝壳馆 | ร้านหอยเที่ยงคืน | shellfish viet-sides viet-drinks | 0.9 | night fee:15 min:100 busy:33
  13 | 7 | 670 Trần Hưng Đạo | 랍스터 부두 | Lobster Pier | Bến Tôm Hùm | ロブスター埠頭 | 龙虾码头 | ท่าเรือล็อบสเตอร์ | shellfish fish sodas | 1.5 | courier min:400 busy:26 off:10 from:800
  14 | 8 | 31 An Thượng 26 | 그린보울 | Green Bowl | Bát Xanh | グリーンボウル | 绿碗 | กรีนโบวล์ | salads bowls juices | 1 | premium fee:15 min:90 busy:221 voucher:20/180 packing:10
  15 | 8 | 128 Lê Văn Hưu | 라싼 샐러드 | Green Leaf Salads | Salad Lá Xanh | グリーンリーフサラダ | 绿叶沙拉 | สลัดใบเขียว | salads juices | 0.9 | reply fee:12 min:80 busy:59
  16 | 8 | 301 Võ Nguyên Giáp | 미케 포케 | My Khe Poke | Poke Mỹ Khê | ミーケー・ポケ | 美溪波奇 | โปเกหมีเค | bowls juices | 1.1 | new fee:15 min:100 quiet off:15 from:0
  17 | 8 | 150 Quang Trung | 아침주스 | Morning Press | Nước Ép Buổi Sáng | モーニングプレス | 晨榨果汁 | น้ำผลไม้ยามเช้า | juices salads bakery | 0.9 | shut fee:10 min:50 busy:35
  18 | 9 | 15 Lê Quang Đạo | 햇살코너 커피 | Sunny Corner Coffee | Góc Nắng Coffee | ひだまりコーヒー | 阳光角咖啡 | กาแฟมุมแดด | coffee tea bakery | 1 | reply fee:10 min:40 busy:143 always
  19 | 9 | 88 Hùng Vương | 구름 밀크티 | Cloud Milk Tea | Trà Sữa Mây | 雲ミルクティー | 云朵奶茶 | ชานมเมฆ | tea coffee | 0.9 | fee:10 min:40 busy:201 off:10 from:100 near:5
  20 | 9 | 42 Nguyễn Công Trứ | 이른아침 빵집 | Early Morning Bakery | Tiệm Bánh Sớm Mai | 早朝ベーカリー | 早安面包房 | เบเกอรี่ยามเช้า | bakery coffee | 1 | partner preorder fee:12 min:60 busy:68
  21 | 9 | 390 Trần Hưng Đạo | 웨이브 로스터스 | Wave Coffee Roasters | Wave Coffee Roasters | ウェーブロースターズ | 海浪咖啡烘焙 | เวฟคอฟฟี่โรสเตอร์ | coffee bakery | 1.2 | pickup busy:77 video packing:10
  22 | 2 | 180 Ngô Quyền | 선라이즈 마트 | Sunrise Mart | Siêu Thị Bình Minh | サンライズマート | 日出超市 | ซันไรส์มาร์ท | mart | 1 | premium always fee:15 min:100 free:500 busy:96 grid
  owner2 | 2 | 52 Châu Thị Vĩnh Tế | 하나마트 | Hana Mart | Siêu Thị Hàn Hana | ハナマート | 韩娜超市 | ฮานะมาร์ท | mart-korean bunsik | 1.1 | partner fee:15 min:120 busy:54 grid tabs voucher:20/250
  8 | 2 | 25 Phan Tứ | 우트마이 과일 | Út Mai Fruit | Trái Cây Út Mai | ウットマイ果物店 | 幺妹水果 | ผลไม้อุ๊ดมาย | mart-fruit juices | 1 | fee:10 min:60 busy:29
  9 | 2 | 265 Núi Thành | 미니마트 24 | Mini Mart 24 | Siêu Thị Mini 24 | ミニマート24 | 迷你超市24 | มินิมาร์ท 24 | mart-small sodas | 1 | always chips courier min:80 busy:17
  10 | 10 | 29 Ngô Thì Sĩ | 연꽃 스파 | Lotus Spa | Sen Spa | ロータススパ | 莲花水疗 | โลตัสสปา | massage beauty | 1 | premium booking busy:166 voucher:50/400
  11 | 10 | 410 Hoàng Sa | 대나무 마사지 | Bamboo Massage House | Massage Tre Việt | 竹マッサージ | 竹林按摩馆 | บ้านนวดไม้ไผ่ | massage | 0.9 | booking busy:84 off:10 from:0
  12 | 10 | 66 Trưng Nữ Vương | 안니엔 네일·헤어 | An Nhien Hair and Nails | Tóc & Móng An Nhiên | アンニエン ヘア＆ネイル | 安然美甲美发 | อันเญียน ผมและเล็บ | beauty | 1 | booking new quiet
  13 | 11 | 155 Lê Duẩn | 한강 꽃집 | Han River Flowers | Hoa Tươi Sông Hàn | ハン川フラワー | 瀚江花店 | ดอกไม้ริมแม่น้ำฮาน | flowers | 1 | fee:20 min:150 busy:31 door
  14 | 1 | 88 Nguyễn Thị Minh Khai | 옛거리 까오러우 | Old Town Cao Lầu | Cao Lầu Phố Cổ | 旧市街カオラウ | 古城高楼面 | เกาเหลาเมืองเก่า | mi-quang banh-mi viet-drinks | 1 | partner fee:15 min:60 busy:142
  15 | 9 | 41 Nguyễn Thái Học | 등불 커피 | Lantern Coffee | Cà Phê Đèn Lồng | ランタンコーヒー | 灯笼咖啡 | กาแฟโคมไฟ | coffee tea viet-desserts | 1 | fee:12 min:50 busy:71 off:10 from:100
  16 | 7 | 230 Cửa Đại | 꾸어다이 해산물 | Cua Dai Seafood | Hải Sản Cửa Đại | クアダイ海鮮 | 古岱海鲜 | ซีฟู้ดเกื๋อด่าย | shellfish fish viet-rice viet-drinks | 1 | premium fee:20 min:200 busy:58
`).map((cells) => {
  const [owner = '', category, address = '', ...rest] = cells;
  const [sections = '', level, traits = ''] = rest.slice(6);
  const [, number, street = ''] = /^(\d+) (.+)$/.exec(address) ?? [];
  return {
    owner,
    category: Number(category),
    number: Number(number),
    street,
    name: text(rest.slice(0, 6)),
    sections: sections.split(' '),
    level: Number(level),
    traits: traits.split(' '),
  };
});

export type ShopPlan = (typeof shopList)[number];
