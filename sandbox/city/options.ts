import type { OptionSet } from './records';
import { lines, text, translated } from './words';

// "#" begins a set: its key, its type, six names. An option: six names, thousands of đồng more, and "off" while it is out.
const table = `
  # noodle-size | single | 양 선택 | Size | Cỡ tô | サイズ | 份量 | ขนาด
  보통 | Regular | Tô thường | 普通 | 标准 | ธรรมดา | 0
  곱빼기 | Large | Tô lớn | 大盛り | 大份 | พิเศษ | 15

  # noodle-extra | multi | 추가 선택 | Extras | Thêm món | トッピング | 加料 | เพิ่มเติม
  고기 추가 | Extra meat | Thêm thịt | 肉増し | 加肉 | เพิ่มเนื้อ | 25
  면 추가 | Extra noodles | Thêm bún | 麺増し | 加粉 | เพิ่มเส้น | 10
  수란 | Poached egg | Trứng chần | 落とし卵 | 水波蛋 | ไข่ลวก | 10
  허브 넉넉히 | More herbs | Thêm rau thơm | 香草多め | 多加香草 | เพิ่มผักสด | 0

  # spice | single | 맵기 | Spiciness | Độ cay | 辛さ | 辣度 | ความเผ็ด
  안 맵게 | Not spicy | Không cay | 辛さなし | 不辣 | ไม่เผ็ด | 0
  보통 | Medium | Cay vừa | 普通 | 中辣 | เผ็ดกลาง | 0
  맵게 | Hot | Cay nhiều | 辛口 | 特辣 | เผ็ดมาก | 0

  # rice-extra | multi | 추가 선택 | Extras | Thêm món | 追加 | 加料 | เพิ่มเติม
  공깃밥 추가 | Extra rice | Thêm cơm | ごはん追加 | 加饭 | เพิ่มข้าว | 10
  계란 프라이 | Fried egg | Trứng ốp la | 目玉焼き | 煎蛋 | ไข่ดาว | 10
  김치 | Kimchi | Kim chi | キムチ | 泡菜 | กิมจิ | 15

  # sandwich-extra | multi | 추가 선택 | Extras | Thêm món | トッピング | 加料 | เพิ่มเติม
  계란 추가 | Add egg | Thêm trứng | 卵追加 | 加蛋 | เพิ่มไข่ | 8
  치즈 추가 | Add cheese | Thêm phô mai | チーズ追加 | 加芝士 | เพิ่มชีส | 10
  고수 빼기 | No coriander | Không ngò rí | パクチー抜き | 不要香菜 | ไม่ใส่ผักชี | 0

  # chicken-sauce | single | 소스 선택 | Sauce | Chọn sốt | ソース | 选择酱料 | เลือกซอส
  양념 | Sweet chilli | Sốt cay ngọt | ヤンニョム | 甜辣酱 | ซอสหวานเผ็ด | 0
  간장마늘 | Soy garlic | Tỏi xì dầu | 醤油にんにく | 蒜香酱油 | ซอสกระเทียม | 0
  허니머스타드 | Honey mustard | Mù tạt mật ong | ハニーマスタード | 蜂蜜芥末 | ฮันนี่มัสตาร์ด | 0
  불닭 | Fire sauce | Sốt siêu cay | 激辛 | 火辣酱 | ซอสไฟ | 5 | off

  # chicken-side | multi | 같이 드세요 | Goes well with | Dùng kèm | ご一緒に | 搭配 | ทานคู่กับ
  치킨무 추가 | More pickled radish | Thêm củ cải chua | チキンム追加 | 加腌萝卜 | เพิ่มไชเท้าดอง | 10
  감자튀김 | French fries | Khoai tây chiên | フライドポテト | 薯条 | เฟรนช์ฟรายส์ | 35
  콜라 1.5L | Cola 1.5 l | Coca 1,5 lít | コーラ 1.5L | 可乐1.5升 | โคล่า 1.5 ลิตร | 30

  # fries-dip | multi | 소스 추가 | Dips | Sốt chấm | ディップ | 蘸酱 | ซอสจิ้ม
  케첩 | Ketchup | Tương cà | ケチャップ | 番茄酱 | ซอสมะเขือเทศ | 0
  마요네즈 | Mayonnaise | Sốt mayonnaise | マヨネーズ | 蛋黄酱 | มายองเนส | 0
  치즈소스 | Cheese sauce | Sốt phô mai | チーズソース | 芝士酱 | ซอสชีส | 12

  # burger-set | single | 단품 또는 세트 | On its own or as a set | Món lẻ hoặc combo | 単品・セット | 单点或套餐 | เดี่ยวหรือเซ็ต
  단품 | On its own | Món lẻ | 単品 | 单点 | เดี่ยว | 0
  세트 (감자튀김·콜라) | Set with fries and cola | Combo khoai tây, coca | セット（ポテト・コーラ） | 套餐（薯条和可乐） | เซ็ตเฟรนช์ฟรายส์และโคล่า | 45

  # burger-extra | multi | 추가 선택 | Extras | Thêm món | トッピング | 加料 | เพิ่มเติม
  패티 추가 | Extra patty | Thêm bánh thịt | パティ追加 | 加肉饼 | เพิ่มแพตตี้ | 45
  치즈 추가 | Add cheese | Thêm phô mai | チーズ追加 | 加芝士 | เพิ่มชีส | 15
  베이컨 추가 | Add bacon | Thêm thịt xông khói | ベーコン追加 | 加培根 | เพิ่มเบคอน | 20

  # grill-extra | multi | 추가 선택 | Extras | Thêm món | 追加 | 加料 | เพิ่มเติม
  쌈채소 | Lettuce wraps | Rau cuốn | サンチュ | 生菜 | ผักห่อ | 20
  공깃밥 | Steamed rice | Cơm trắng | ごはん | 白米饭 | ข้าวสวย | 15
  된장찌개 | Soybean paste stew | Canh tương đậu | テンジャンチゲ | 大酱汤 | ซุปเต้าเจี้ยว | 50

  # tteok-extra | multi | 추가 선택 | Extras | Thêm món | トッピング | 加料 | เพิ่มเติม
  치즈 | Cheese | Phô mai | チーズ | 芝士 | ชีส | 20
  삶은 계란 | Boiled egg | Trứng luộc | ゆで卵 | 水煮蛋 | ไข่ต้ม | 10
  어묵 | Fish cake | Chả cá | おでん | 鱼饼 | ลูกชิ้นปลา | 20

  # wasabi | single | 와사비 | Wasabi | Mù tạt Nhật | わさび | 芥末 | วาซาบิ
  넣어주세요 | With wasabi | Có wasabi | あり | 要芥末 | ใส่วาซาบิ | 0
  따로 주세요 | On the side | Để riêng | 別添え | 分开放 | แยกวาซาบิ | 0
  빼주세요 | Without | Không wasabi | さび抜き | 不要芥末 | ไม่ใส่วาซาบิ | 0

  # sushi-extra | multi | 추가 선택 | Extras | Thêm món | 追加 | 加点 | เพิ่มเติม
  미소시루 | Miso soup | Canh miso | 味噌汁 | 味噌汤 | ซุปมิโซะ | 25
  연어 초밥 2개 | Two salmon nigiri | 2 miếng sushi cá hồi | サーモン握り 2貫 | 三文鱼寿司2贯 | ซูชิแซลมอน 2 คำ | 45
  초생강 | Pickled ginger | Gừng ngâm | ガリ | 寿司姜 | ขิงดอง | 0

  # ramen-extra | multi | 토핑 추가 | Toppings | Thêm topping | トッピング | 加料 | ท็อปปิ้ง
  차슈 | Chashu pork | Thịt xá xíu | チャーシュー | 叉烧 | หมูชาชู | 35
  반숙 계란 | Soft-boiled egg | Trứng lòng đào | 味玉 | 溏心蛋 | ไข่ยางมะตูม | 15
  김 | Seaweed | Rong biển | のり | 海苔 | สาหร่าย | 10
  멘마 | Bamboo shoots | Măng | メンマ | 笋干 | หน่อไม้ | 12 | off

  # pizza-size | single | 사이즈 | Size | Cỡ bánh | サイズ | 尺寸 | ขนาด
  25cm | 25 cm | 25 cm | 25cm | 25厘米 | 25 ซม. | 0
  33cm | 33 cm | 33 cm | 33cm | 33厘米 | 33 ซม. | 70

  # crust | single | 도우 선택 | Crust | Đế bánh | 生地 | 饼底 | แป้ง
  나폴리 | Neapolitan | Đế Napoli | ナポリ | 那不勒斯 | นาโปลี | 0
  씬 | Thin | Đế mỏng | クリスピー | 薄底 | บางกรอบ | 0
  치즈크러스트 | Cheese-filled | Viền phô mai | チーズクラスト | 芝心 | ขอบชีส | 40

  # pizza-extra | multi | 토핑 추가 | Toppings | Thêm topping | トッピング | 加料 | ท็อปปิ้ง
  모짜렐라 추가 | More mozzarella | Thêm mozzarella | モッツァレラ追加 | 多加芝士 | เพิ่มมอซซาเรลลา | 30
  페퍼로니 | Pepperoni | Pepperoni | ペパロニ | 意式辣肠 | เปปเปอโรนี | 35
  버섯 | Mushrooms | Nấm | きのこ | 蘑菇 | เห็ด | 20
  올리브 | Olives | Ô liu | オリーブ | 橄榄 | มะกอก | 20

  # pasta-extra | multi | 추가 선택 | Extras | Thêm món | 追加 | 加料 | เพิ่มเติม
  마늘빵 | Garlic bread | Bánh mì bơ tỏi | ガーリックブレッド | 蒜香面包 | ขนมปังกระเทียม | 30
  파마산 치즈 | Parmesan | Phô mai parmesan | パルメザン | 帕玛森芝士 | พาร์เมซาน | 15

  # seafood-weight | single | 무게 | Weight | Trọng lượng | 重さ | 重量 | น้ำหนัก
  500g | 500 g | 500 g | 500g | 500克 | 500 กรัม | 0
  1kg | 1 kg | 1 kg | 1kg | 1公斤 | 1 กก. | 190

  # oyster-style | single | 조리법 | How to cook | Cách chế biến | 調理法 | 做法 | วิธีปรุง
  파기름 | Spring onion oil | Mỡ hành | ねぎ油 | 葱油 | น้ำมันต้นหอม | 0
  치즈 | Cheese | Phô mai | チーズ | 芝士 | ชีส | 15
  생굴 | Raw | Ăn sống | 生 | 生吃 | สด | 0

  # hotpot-extra | multi | 추가 선택 | Extras | Thêm món | 追加 | 加料 | เพิ่มเติม
  에그누들 | Egg noodles | Mì trứng | 卵麺 | 鸡蛋面 | บะหมี่ | 15
  채소 모둠 | Vegetable plate | Rau nhúng | 野菜盛り合わせ | 蔬菜拼盘 | ผักรวม | 30
  새우 추가 | More prawns | Thêm tôm | エビ追加 | 加虾 | เพิ่มกุ้ง | 90

  # dressing | single | 드레싱 | Dressing | Nước sốt | ドレッシング | 沙拉酱 | น้ำสลัด
  참깨 | Sesame | Mè rang | ごま | 芝麻酱 | งา | 0
  발사믹 | Balsamic | Balsamic | バルサミコ | 意大利黑醋 | บัลซามิก | 0
  라임 칠리 | Lime chilli | Chanh ớt | ライムチリ | 青柠辣椒 | มะนาวพริก | 0

  # salad-extra | multi | 추가 선택 | Extras | Thêm món | トッピング | 加料 | เพิ่มเติม
  아보카도 | Avocado | Bơ | アボカド | 牛油果 | อะโวคาโด | 25
  닭가슴살 | Chicken breast | Ức gà | 鶏むね肉 | 鸡胸肉 | อกไก่ | 35
  삶은 계란 | Boiled egg | Trứng luộc | ゆで卵 | 水煮蛋 | ไข่ต้ม | 10

  # bowl-base | single | 베이스 | Base | Phần nền | ベース | 底料 | เบส
  현미밥 | Brown rice | Cơm gạo lứt | 玄米 | 糙米饭 | ข้าวกล้อง | 0
  퀴노아 | Quinoa | Diêm mạch | キヌア | 藜麦 | ควินัว | 15
  채소만 | Greens only | Chỉ rau | 野菜のみ | 只要蔬菜 | ผักล้วน | 0

  # cup-size | single | 컵 사이즈 | Cup | Cỡ ly | カップ | 杯型 | ขนาดแก้ว
  레귤러 | Regular | Ly vừa | レギュラー | 中杯 | กลาง | 0
  라지 | Large | Ly lớn | ラージ | 大杯 | ใหญ่ | 10

  # sugar | single | 당도 | Sweetness | Độ ngọt | 甘さ | 甜度 | ความหวาน
  100% | 100% | 100% | 100% | 全糖 | 100% | 0
  50% | 50% | 50% | 50% | 半糖 | 50% | 0
  0% | 0% | 0% | 0% | 无糖 | 0% | 0

  # ice | single | 얼음 | Ice | Đá | 氷 | 冰量 | น้ำแข็ง
  보통 | Normal | Đá bình thường | 普通 | 正常冰 | ปกติ | 0
  적게 | Less | Ít đá | 少なめ | 少冰 | น้อย | 0
  없이 | None | Không đá | なし | 去冰 | ไม่ใส่ | 0

  # cup-extra | multi | 토핑 | Toppings | Topping | トッピング | 加料 | ท็อปปิ้ง
  타피오카 펄 | Tapioca pearls | Trân châu | タピオカ | 珍珠 | ไข่มุก | 8
  코코넛 젤리 | Coconut jelly | Thạch dừa | ナタデココ | 椰果 | วุ้นมะพร้าว | 8
  치즈폼 | Cheese foam | Kem cheese | チーズフォーム | 芝士奶盖 | ครีมชีส | 15

  # warm | single | 데우기 | Warm it up? | Làm nóng? | 温めますか | 是否加热 | อุ่นไหม
  데워주세요 | Warm | Làm nóng | 温める | 加热 | อุ่น | 0
  그대로 | As it is | Để nguyên | そのまま | 不加热 | ไม่อุ่น | 0

  # minutes | single | 시간 | Duration | Thời lượng | 時間 | 时长 | ระยะเวลา
  60분 | 60 minutes | 60 phút | 60分 | 60分钟 | 60 นาที | 0
  90분 | 90 minutes | 90 phút | 90分 | 90分钟 | 90 นาที | 130
  120분 | 120 minutes | 120 phút | 120分 | 120分钟 | 120 นาที | 240

  # pressure | single | 압 | Pressure | Lực | 強さ | 力度 | น้ำหนักมือ
  부드럽게 | Gentle | Nhẹ | 弱め | 轻 | เบา | 0
  보통 | Medium | Vừa | 普通 | 中 | กลาง | 0
  강하게 | Firm | Mạnh | 強め | 重 | หนัก | 0
`;

type Plan = { type: OptionSet['type']; name: ReturnType<typeof text>; options: string[][] };

const plans = new Map<string, Plan>();
let open: Plan | undefined;
for (const [first = '', ...rest] of lines(table)) {
  if (first.startsWith('#')) {
    open = { type: rest[0] as OptionSet['type'], name: text(rest.slice(1, 7)), options: [] };
    plans.set(first.slice(1).trim(), open);
  } else open?.options.push([first, ...rest]);
}

/** A new option set for a product, with ids of its own and prices on the shop's level. */
export function optionSet(key: string, level: number, sort: number, nextId: () => number): OptionSet {
  const plan = plans.get(key);
  if (!plan) throw new Error(`No option set "${key}"`);
  return {
    id: nextId(),
    type: plan.type,
    sort,
    ...translated({ name: plan.name }),
    options: plan.options.map((cells, i) => ({
      id: nextId(),
      sort: i + 1,
      price: round(Number(cells[6]) * level),
      discount_price: null,
      disabled: cells[7] === 'off',
      ...translated({ name: text(cells.slice(0, 6)) }),
    })),
  };
}

/** Thousands of đồng as a price: whole thousands. */
export const round = (thousands: number): number => Math.round(thousands) * 1000;
