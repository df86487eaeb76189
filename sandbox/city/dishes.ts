import type { Text } from './records';
import { ingredient, lines, listed, text } from './words';

export interface Dish {
  name: Text;
  description: Text;
  /** Thousands of đồng, before the shop's own level of prices. */
  price: number;
  icons: string;
  /** Keys of `sandbox/city/options.ts`. */
  options: string[];
  drink: boolean;
}

export interface Section {
  name: Text;
  icon: string;
  dishes: Dish[];
}

// A line with "#" begins a section: its key, six names, its picture.
// A dish: six names, thousands of đồng, its picture, what is in it, its option sets; "19+" marks alcohol.
const table = `
  # bun-cha | 분짜 | Bún chả | Bún chả | ブンチャー | 烤肉米粉 | บุ๋นจ่า | steaming-bowl
  하노이 분짜 | Bún chả Hà Nội | Bún chả Hà Nội | ハノイ風ブンチャー | 河内烤肉米粉 | บุ๋นจ่าฮานอย | 75 | steaming-bowl | grilled-pork rice-noodles herbs | noodle-size noodle-extra
  분짜 스페셜 | Special bún chả | Bún chả đặc biệt | スペシャルブンチャー | 特色烤肉米粉 | บุ๋นจ่าพิเศษ | 95 | steaming-bowl+egg | grilled-pork pork-patties rice-noodles egg | noodle-size noodle-extra spice
  게살 스프링롤 분짜 | Bún chả with crab rolls | Bún chả nem cua bể | 蟹春巻きブンチャー | 蟹肉春卷烤肉米粉 | บุ๋นจ่าเปาะเปี๊ยะปู | 99 | steaming-bowl+crab | grilled-pork crab rice-noodles | noodle-extra
  숯불 돼지고기 추가 | Extra grilled pork | Thêm thịt nướng | 炭火焼き豚肉の追加 | 加一份炭烤猪肉 | เพิ่มหมูย่าง | 45 | cut-of-meat | pork-patties pork-belly |
  숯불고기 비빔쌀국수 | Grilled pork noodle salad | Bún thịt nướng | 焼き豚和え麺 | 烤猪肉凉拌米粉 | ขนมจีนหมูย่าง | 60 | steaming-bowl+peanuts | grilled-pork rice-noodles peanuts | noodle-size spice

  # pho | 쌀국수 | Phở | Phở | フォー | 越南河粉 | เฝอ | steaming-bowl
  소고기 쌀국수 | Beef phở | Phở bò | 牛肉のフォー | 牛肉河粉 | เฝอเนื้อ | 65 | steaming-bowl+cut-of-meat | beef flat-noodles broth | noodle-size noodle-extra
  생소고기 쌀국수 | Rare beef phở | Phở bò tái | 半生牛肉のフォー | 生牛肉河粉 | เฝอเนื้อสด | 69 | steaming-bowl+herb | rare-beef flat-noodles broth | noodle-size noodle-extra
  양지 쌀국수 | Brisket phở | Phở nạm | 牛バラのフォー | 牛腩河粉 | เฝอเนื้อเสือร้องไห้ | 69 | steaming-bowl | beef-brisket flat-noodles spring-onion | noodle-size noodle-extra
  닭고기 쌀국수 | Chicken phở | Phở gà | 鶏肉のフォー | 鸡肉河粉 | เฝอไก่ | 60 | steaming-bowl+poultry-leg | chicken flat-noodles broth | noodle-size noodle-extra
  매운 소고기 쌀국수 | Huế spicy beef noodle soup | Bún bò Huế | フエ風辛口牛肉麺 | 顺化辣牛肉粉 | บุ๋นบ่อเว้ | 70 | steaming-bowl+hot-pepper | beef pork-knuckle lemongrass | noodle-size spice
  채소 쌀국수 | Vegetable phở | Phở chay | 野菜のフォー | 素河粉 | เฝอเจ | 55 | steaming-bowl+leafy-green | tofu mushrooms flat-noodles | noodle-size

  # mi-quang | 미꽝 | Mì Quảng | Mì Quảng | ミークアン | 广南面 | มี่กว๋าง | steaming-bowl
  새우 돼지고기 미꽝 | Mì Quảng with shrimp and pork | Mì Quảng tôm thịt | エビと豚肉のミークアン | 虾猪肉广南面 | มี่กว๋างกุ้งหมู | 45 | steaming-bowl+shrimp | yellow-noodles shrimp pork-belly | noodle-size spice
  닭고기 미꽝 | Chicken Mì Quảng | Mì Quảng gà | 鶏肉のミークアン | 鸡肉广南面 | มี่กว๋างไก่ | 45 | steaming-bowl+poultry-leg | yellow-noodles chicken peanuts | noodle-size spice
  장어 미꽝 | Eel Mì Quảng | Mì Quảng lươn | うなぎのミークアン | 鳗鱼广南面 | มี่กว๋างปลาไหล | 60 | steaming-bowl+fish | yellow-noodles eel herbs | noodle-size spice
  까오러우 | Cao lầu | Cao lầu | カオラウ | 高楼面 | เกาเหลาฮอยอัน | 50 | steaming-bowl+leafy-green | egg-noodles grilled-pork lettuce | noodle-size
  어묵 국수 | Fish cake noodle soup | Bún chả cá | さつま揚げ麺 | 鱼饼米粉 | ขนมจีนลูกชิ้นปลา | 45 | steaming-bowl+fish | fish-cake rice-noodles tomato | noodle-size spice

  # viet-rice | 밥 요리 | Rice dishes | Cơm | ごはん料理 | 米饭 | ข้าว | cooked-rice
  호이안 치킨라이스 | Hội An chicken rice | Cơm gà Hội An | ホイアン風チキンライス | 会安鸡饭 | ข้าวมันไก่ฮอยอัน | 60 | cooked-rice+poultry-leg | rice chicken herbs | rice-extra
  돼지갈비 껌땀 | Broken rice with pork chop | Cơm tấm sườn | 豚カルビのコムタム | 猪排碎米饭 | ข้าวหักหมูย่าง | 65 | cooked-rice+cut-of-meat | broken-rice grilled-pork egg | rice-extra
  소고기 볶음밥 | Beef fried rice | Cơm chiên bò | 牛肉チャーハン | 牛肉炒饭 | ข้าวผัดเนื้อ | 70 | cooked-rice+egg | rice beef egg | spice
  해산물 볶음밥 | Seafood fried rice | Cơm chiên hải sản | 海鮮チャーハン | 海鲜炒饭 | ข้าวผัดทะเล | 80 | cooked-rice+shrimp | rice shrimp squid | spice

  # banh-mi | 반미 | Bánh mì | Bánh mì | バインミー | 越南法棍 | บั๋นหมี่ | baguette-bread
  반미 스페셜 | Special bánh mì | Bánh mì đặc biệt | スペシャルバインミー | 招牌法棍 | บั๋นหมี่พิเศษ | 35 | baguette-bread+leafy-green | baguette ham pate | spice sandwich-extra
  숯불고기 반미 | Grilled pork bánh mì | Bánh mì thịt nướng | 焼き豚バインミー | 烤肉法棍 | บั๋นหมี่หมูย่าง | 35 | baguette-bread+cut-of-meat | baguette grilled-pork herbs | spice sandwich-extra
  계란 반미 | Egg bánh mì | Bánh mì ốp la | 目玉焼きバインミー | 煎蛋法棍 | บั๋นหมี่ไข่ดาว | 28 | baguette-bread+egg | baguette egg cucumber | spice sandwich-extra
  아보카도 반미 | Avocado bánh mì | Bánh mì bơ | アボカドバインミー | 牛油果法棍 | บั๋นหมี่อะโวคาโด | 38 | baguette-bread+avocado | baguette avocado tomato | sandwich-extra

  # rolls | 롤 | Rolls | Món cuốn | 春巻き | 春卷 | ปอเปี๊ยะ | green-salad
  새우 생춘권 4개 | Fresh rolls, 4 pieces | Gỏi cuốn, 4 cuốn | 生春巻き 4本 | 鲜虾春卷4条 | ปอเปี๊ยะสดกุ้ง 4 ชิ้น | 48 | green-salad+shrimp | shrimp mint peanut-sauce |
  짜조 5개 | Crispy spring rolls, 5 pieces | Chả giò, 5 cuốn | 揚げ春巻き 5本 | 炸春卷5条 | ปอเปี๊ยะทอด 5 ชิ้น | 55 | burrito+leafy-green | minced-pork glass-noodles mushrooms |
  넴루이 6개 | Lemongrass pork skewers, 6 pieces | Nem lụi, 6 xiên | レモングラス豚串 6本 | 香茅猪肉串6串 | แหนมลุ้ย 6 ไม้ | 65 | oden | minced-pork lemongrass rice-paper |
  반쎄오 | Bánh xèo, crispy pancake | Bánh xèo | バインセオ | 越南煎饼 | ขนมเบื้องญวน | 60 | taco+shrimp | shrimp pork-belly bean-sprouts | spice

  # viet-sides | 사이드 | Sides | Món thêm | サイド | 小菜 | เครื่องเคียง | bowl-with-spoon
  모닝글로리 볶음 | Morning glory with garlic | Rau muống xào tỏi | 空芯菜のにんにく炒め | 蒜蓉空心菜 | ผัดผักบุ้งกระเทียม | 40 | leafy-green+garlic | morning-glory garlic |
  공깃밥 | Steamed rice | Cơm trắng | ごはん | 白米饭 | ข้าวเปล่า | 10 | cooked-rice | rice |
  계란 프라이 | Fried egg | Trứng ốp la | 目玉焼き | 煎蛋 | ไข่ดาว | 10 | cooking | egg |
  면 사리 | Extra noodles | Thêm bún | 替え玉 | 加面 | เพิ่มเส้น | 12 | steaming-bowl | rice-noodles |

  # viet-drinks | 음료 | Drinks | Đồ uống | ドリンク | 饮料 | เครื่องดื่ม | teapot
  레몬그라스 차 | Lemongrass tea | Trà sả | レモングラスティー | 香茅茶 | ชาตะไคร้ | 25 | teacup-without-handle+herb | lemongrass ginger honey | ice
  사탕수수 주스 | Sugar cane juice | Nước mía | サトウキビジュース | 甘蔗汁 | น้ำอ้อย | 20 | cup-with-straw+tangerine | sugar lime ice | ice
  생코코넛 | Fresh coconut | Dừa tươi | ココナッツ丸ごと | 鲜椰子 | มะพร้าวสด | 35 | coconut | coconut |
  라임 소다 | Lime soda | Soda chanh | ライムソーダ | 青柠苏打 | โซดามะนาว | 30 | tropical-drink+lime | lime ice | ice
  콜라 | Cola | Coca | コーラ | 可乐 | โคล่า | 18 | beverage-box | cold |
  생수 500ml | Water 500 ml | Nước suối 500 ml | ミネラルウォーター 500ml | 矿泉水500ml | น้ำดื่ม 500 มล. | 10 | droplet | cold |
  다낭 맥주 | Da Nang lager | Bia Đà Nẵng | ダナンビール | 岘港啤酒 | เบียร์ดานัง | 25 | beer-mug | malt | 19+

  # viet-desserts | 디저트 | Desserts | Tráng miệng | デザート | 甜品 | ของหวาน | custard
  캐러멜 푸딩 | Caramel flan | Bánh flan | プリン | 焦糖布丁 | คาราเมลฟลาน | 20 | custard | egg milk |
  녹두 째 | Mung bean chè | Chè đậu xanh | 緑豆のチェー | 绿豆甜汤 | เจ่ถั่วเขียว | 25 | shaved-ice | mung-beans coconut ice |
  망고 찰밥 | Mango sticky rice | Xôi xoài | マンゴーもち米 | 芒果糯米饭 | ข้าวเหนียวมะม่วง | 45 | mango+cooked-rice | mango rice coconut |
  코코넛 아이스크림 | Coconut ice cream | Kem dừa | ココナッツアイス | 椰子冰淇淋 | ไอศกรีมมะพร้าว | 35 | ice-cream+coconut | coconut milk peanuts |

  # fried-chicken | 치킨 | Fried chicken | Gà rán | フライドチキン | 炸鸡 | ไก่ทอด | poultry-leg
  후라이드 치킨 한 마리 | Whole fried chicken | Gà rán nguyên con | フライドチキン丸ごと | 整只炸鸡 | ไก่ทอดทั้งตัว | 230 | poultry-leg | fried-chicken pickled-radish | chicken-side
  양념치킨 한 마리 | Whole sweet chilli chicken | Gà sốt cay ngọt nguyên con | ヤンニョムチキン丸ごと | 整只甜辣炸鸡 | ไก่ซอสเกาหลีทั้งตัว | 250 | poultry-leg+hot-pepper | fried-chicken gochujang peanuts | spice chicken-side
  간장마늘 치킨 | Soy garlic chicken | Gà sốt tỏi xì dầu | 醤油にんにくチキン | 酱油蒜香炸鸡 | ไก่ทอดซอสกระเทียม | 250 | poultry-leg+garlic | fried-chicken soy-sauce garlic | chicken-side
  반반치킨 | Half and half chicken | Gà nửa nọ nửa kia | ハーフ＆ハーフチキン | 双拼炸鸡 | ไก่ทอดสองรส | 245 | poultry-leg+fire | fried-chicken gochujang | chicken-sauce chicken-side
  순살 치킨 | Boneless chicken | Gà rán không xương | 骨なしチキン | 无骨炸鸡 | ไก่ทอดไร้กระดูก | 220 | fried-shrimp+poultry-leg | fried-chicken | chicken-sauce chicken-side
  치즈가루 치킨 | Cheese powder chicken | Gà rán phô mai | チーズパウダーチキン | 芝士粉炸鸡 | ไก่ทอดผงชีส | 255 | poultry-leg+cheese-wedge | fried-chicken cheese | chicken-side
  닭강정 | Sweet crispy chicken bites | Gà viên chiên mật ong | タッカンジョン | 韩式糖醋炸鸡块 | ทักกังจอง | 120 | takeout-box+poultry-leg | fried-chicken honey sesame | spice

  # wings | 윙·스낵 | Wings and snacks | Cánh gà và ăn vặt | ウィング・スナック | 鸡翅小食 | ปีกไก่และของทานเล่น | french-fries
  버팔로윙 8조각 | Buffalo wings, 8 pieces | Cánh gà cay, 8 miếng | バッファローウィング 8個 | 水牛城辣翅8块 | ปีกไก่บัฟฟาโล 8 ชิ้น | 110 | poultry-leg+hot-pepper | chicken chilli butter | spice
  허니버터 윙 8조각 | Honey butter wings, 8 pieces | Cánh gà bơ mật ong, 8 miếng | ハニーバターウィング 8個 | 蜂蜜黄油鸡翅8块 | ปีกไก่เนยน้ำผึ้ง 8 ชิ้น | 115 | poultry-leg+honey-pot | chicken honey butter |
  치킨텐더 5조각 | Chicken tenders, 5 pieces | Gà que chiên, 5 miếng | チキンテンダー 5個 | 鸡柳5条 | ไก่ชุบแป้งทอด 5 ชิ้น | 85 | fried-shrimp | chicken-breast | chicken-sauce
  감자튀김 | French fries | Khoai tây chiên | フライドポテト | 薯条 | เฟรนช์ฟรายส์ | 40 | french-fries | potato | fries-dip
  고구마튀김 | Sweet potato fries | Khoai lang chiên | さつまいもフライ | 红薯条 | มันหวานทอด | 45 | french-fries+roasted-sweet-potato | sweet-potato | fries-dip
  치즈볼 5개 | Cheese balls, 5 pieces | Phô mai viên, 5 viên | チーズボール 5個 | 芝士球5个 | ชีสบอล 5 ลูก | 60 | falafel+cheese-wedge | mozzarella rice-cake |
  콘샐러드 | Corn salad | Salad bắp | コーンサラダ | 玉米沙拉 | สลัดข้าวโพด | 30 | ear-of-corn | corn cabbage |
  치킨무 | Pickled radish | Củ cải chua | チキンム | 腌萝卜 | ไชเท้าดอง | 10 | jar | pickled-radish |

  # burgers | 버거 | Burgers | Burger | バーガー | 汉堡 | เบอร์เกอร์ | hamburger
  크리스피 치킨버거 | Crispy chicken burger | Burger gà giòn | クリスピーチキンバーガー | 脆鸡汉堡 | เบอร์เกอร์ไก่กรอบ | 85 | hamburger+poultry-leg | bun fried-chicken lettuce | burger-set burger-extra
  클래식 치즈버거 | Classic cheeseburger | Burger bò phô mai | チーズバーガー | 经典芝士汉堡 | ชีสเบอร์เกอร์ | 99 | hamburger+cheese-wedge | bun beef cheese | burger-set burger-extra
  더블 베이컨버거 | Double bacon burger | Burger bò xông khói đôi | ダブルベーコンバーガー | 双层培根汉堡 | ดับเบิลเบคอนเบอร์เกอร์ | 139 | hamburger+bacon | bun beef bacon | burger-set burger-extra
  새우버거 | Shrimp burger | Burger tôm | エビバーガー | 鲜虾汉堡 | เบอร์เกอร์กุ้ง | 95 | hamburger+shrimp | bun shrimp cabbage | burger-set burger-extra
  핫도그 | Hot dog | Hot dog | ホットドッグ | 热狗 | ฮอตด็อก | 65 | hot-dog | bun ham pickled-radish | burger-set

  # sodas | 음료·맥주 | Soft drinks and beer | Nước ngọt và bia | ソフトドリンク・ビール | 饮料啤酒 | น้ำอัดลมและเบียร์ | clinking-beer-mugs
  콜라 1.5L | Cola 1.5 l | Coca 1,5 lít | コーラ 1.5L | 可乐1.5升 | โคล่า 1.5 ลิตร | 30 | beverage-box+ice | cold |
  사이다 | Lemon soda | Soda chanh lon | サイダー | 柠檬汽水 | น้ำมะนาวอัดลม | 18 | beverage-box+lemon | lemon ice |
  오렌지 주스 | Orange juice | Nước cam | オレンジジュース | 橙汁 | น้ำส้ม | 35 | beverage-box+tangerine | orange |
  생맥주 500ml | Draught beer 500 ml | Bia tươi 500 ml | 生ビール 500ml | 生啤500ml | เบียร์สด 500 มล. | 45 | beer-mug | malt | 19+
  수제맥주 IPA | Craft IPA | Bia thủ công IPA | クラフトIPA | 精酿IPA | คราฟต์เบียร์ IPA | 85 | clinking-beer-mugs | malt | 19+

  # korean-stews | 찌개·탕 | Stews | Canh và lẩu | チゲ・スープ | 汤锅 | ซุปเกาหลี | pot-of-food
  김치찌개 | Kimchi stew | Canh kim chi | キムチチゲ | 泡菜汤 | ซุปกิมจิ | 120 | pot-of-food+hot-pepper | kimchi pork-belly tofu | spice rice-extra
  된장찌개 | Soybean paste stew | Canh tương đậu | テンジャンチゲ | 大酱汤 | ซุปเต้าเจี้ยว | 115 | pot-of-food+mushroom | soybean-paste tofu clams | rice-extra
  순두부찌개 | Soft tofu stew | Canh đậu hũ non | スンドゥブチゲ | 嫩豆腐汤 | ซุปเต้าหู้อ่อน | 125 | pot-of-food+egg | tofu clams egg | spice rice-extra
  부대찌개 2인분 | Army stew for two | Lẩu quân đội cho 2 người | プデチゲ 2人前 | 部队锅双人份 | บูเดจิเก สำหรับ 2 คน | 280 | pot-of-food+hot-dog | ham kimchi egg-noodles | spice rice-extra
  삼계탕 | Ginseng chicken soup | Gà hầm sâm | サムゲタン | 参鸡汤 | ไก่ตุ๋นโสม | 190 | pot-of-food+poultry-leg | chicken rice garlic | rice-extra
  갈비탕 | Beef rib soup | Canh sườn bò | カルビタン | 牛排骨汤 | ซุปซี่โครงเนื้อ | 180 | pot-of-food+cut-of-meat | beef glass-noodles spring-onion | rice-extra

  # korean-rice | 밥·면 | Rice and noodles | Cơm và mì | ごはん・麺 | 饭面 | ข้าวและเส้น | cooked-rice
  돌솥비빔밥 | Stone pot bibimbap | Cơm trộn thố đá | 石焼ビビンバ | 石锅拌饭 | บิบิมบับหม้อหิน | 130 | curry-rice+egg | rice beef vegetables egg | spice
  제육덮밥 | Spicy pork on rice | Cơm thịt heo cay | 豚キムチ丼 | 辣炒猪肉盖饭 | ข้าวหน้าหมูผัดเผ็ด | 120 | curry-rice+hot-pepper | rice pork-belly gochujang | spice
  소불고기 덮밥 | Bulgogi on rice | Cơm bò bulgogi | プルコギ丼 | 烤牛肉盖饭 | ข้าวหน้าบุลโกกิ | 135 | curry-rice+cut-of-meat | rice beef soy-sauce | rice-extra
  물냉면 | Cold buckwheat noodles | Mì lạnh | 水冷麺 | 韩式冷面 | บะหมี่เย็นเกาหลี | 125 | steaming-bowl+ice | buckwheat-noodles cucumber egg | noodle-size
  비빔냉면 | Spicy cold noodles | Mì lạnh trộn cay | ビビン冷麺 | 辣拌冷面 | บะหมี่เย็นคลุกซอสเผ็ด | 125 | steaming-bowl+hot-pepper | buckwheat-noodles gochujang cucumber | noodle-size
  짜장면 | Black bean noodles | Mì tương đen | ジャージャー麺 | 炸酱面 | จาจังมยอน | 110 | spaghetti | egg-noodles minced-pork potato | noodle-size
  짬뽕 | Spicy seafood noodle soup | Mì hải sản cay | チャンポン | 海鲜辣汤面 | จัมปง | 130 | steaming-bowl+shrimp | egg-noodles squid clams | noodle-size spice

  # korean-grill | 구이 | Grill | Món nướng | 焼き肉 | 烤肉 | ปิ้งย่าง | cut-of-meat
  삼겹살 2인분 | Pork belly for two | Ba chỉ nướng cho 2 người | サムギョプサル 2人前 | 烤五花肉双人份 | หมูสามชั้นย่าง สำหรับ 2 คน | 320 | bacon+leafy-green | pork-belly lettuce garlic | grill-extra
  양념갈비 2인분 | Marinated ribs for two | Sườn ướp nướng cho 2 người | 味付けカルビ 2人前 | 腌制烤排骨双人份 | ซี่โครงหมักย่าง สำหรับ 2 คน | 380 | meat-on-bone | beef soy-sauce garlic | grill-extra
  LA갈비 | LA short ribs | Sườn bò LA | LAカルビ | LA牛仔骨 | ซี่โครงเนื้อแอลเอ | 350 | cut-of-meat+garlic | beef soy-sauce sesame | grill-extra
  닭갈비 | Spicy grilled chicken | Gà xào cay Chuncheon | タッカルビ | 铁板鸡 | ทักคาลบี | 240 | shallow-pan-of-food+poultry-leg | chicken rice-cake cabbage | spice grill-extra

  # bunsik | 분식 | Street food | Ăn vặt Hàn Quốc | 粉食 | 韩式小吃 | สตรีทฟู้ดเกาหลี | oden
  떡볶이 | Tteokbokki | Bánh gạo cay | トッポッキ | 辣炒年糕 | ต็อกบกกี | 75 | curry-rice+hot-pepper | rice-cake fish-cake gochujang | spice tteok-extra
  로제 떡볶이 | Rosé tteokbokki | Bánh gạo sốt kem cay | ロゼトッポッキ | 奶油辣炒年糕 | ต็อกบกกีซอสโรเซ่ | 95 | curry-rice+cheese-wedge | rice-cake cream gochujang | spice tteok-extra
  야채김밥 | Vegetable gimbap | Cơm cuộn rau củ | 野菜キンパ | 蔬菜紫菜包饭 | คิมบับผัก | 50 | sushi+carrot | rice seaweed vegetables |
  참치김밥 | Tuna gimbap | Cơm cuộn cá ngừ | ツナキンパ | 金枪鱼紫菜包饭 | คิมบับทูน่า | 60 | sushi+canned-food | rice seaweed tuna |
  어묵탕 | Fish cake soup | Canh chả cá xiên | おでん | 鱼饼汤 | โอเด้งเกาหลี | 65 | oden | fish-cake broth |
  군만두 6개 | Fried dumplings, 6 pieces | Há cảo chiên, 6 cái | 焼き餃子 6個 | 煎饺6个 | เกี๊ยวทอด 6 ชิ้น | 60 | dumpling | minced-pork spring-onion |
  라면 | Ramyeon | Mì gói Hàn Quốc | ラーメン | 韩式拉面 | รามยอน | 55 | steaming-bowl+egg | egg-noodles egg spring-onion | spice tteok-extra

  # korean-drinks | 주류·음료 | Drinks | Đồ uống | ドリンク | 酒水 | เครื่องดื่ม | teapot
  식혜 | Sweet rice punch | Nước gạo ngọt | シッケ | 甜米露 | น้ำข้าวหวาน | 35 | teacup-without-handle | rice malt |
  보리차 | Barley tea | Trà lúa mạch | 麦茶 | 大麦茶 | ชาข้าวบาร์เลย์ | 20 | teapot | malt ice | ice
  소주 | Soju | Rượu soju | ソジュ | 烧酒 | โซจู | 90 | sake | rice | 19+
  막걸리 | Makgeolli | Rượu gạo makgeolli | マッコリ | 米酒 | มักกอลลี | 110 | bowl-with-spoon+rice-ball | rice malt | 19+
  캔맥주 | Canned lager | Bia lon | 缶ビール | 罐装啤酒 | เบียร์กระป๋อง | 30 | beer-mug | malt | 19+

  # sushi | 초밥 | Sushi | Sushi | 寿司 | 寿司 | ซูชิ | sushi
  연어 초밥 6개 | Salmon nigiri, 6 pieces | Sushi cá hồi, 6 miếng | サーモン握り 6貫 | 三文鱼握寿司6贯 | ซูชิแซลมอน 6 คำ | 130 | sushi | salmon sushi-rice | wasabi
  참치 초밥 6개 | Tuna nigiri, 6 pieces | Sushi cá ngừ, 6 miếng | マグロ握り 6貫 | 金枪鱼握寿司6贯 | ซูชิทูน่า 6 คำ | 145 | sushi+fish | tuna sushi-rice | wasabi
  모둠 초밥 12개 | Mixed sushi, 12 pieces | Sushi tổng hợp, 12 miếng | 盛り合わせ寿司 12貫 | 什锦寿司12贯 | ซูชิรวม 12 คำ | 260 | sushi+fried-shrimp | salmon tuna shrimp | wasabi sushi-extra
  캘리포니아 롤 | California roll | Cơm cuộn California | カリフォルニアロール | 加州卷 | แคลิฟอร์เนียโรล | 120 | sushi+avocado | crab avocado cucumber | wasabi
  장어 롤 | Eel roll | Cơm cuộn lươn | うなぎロール | 鳗鱼卷 | โรลปลาไหล | 165 | sushi+cucumber | eel sushi-rice teriyaki | wasabi
  연어 사시미 | Salmon sashimi | Sashimi cá hồi | サーモン刺身 | 三文鱼刺身 | ซาชิมิแซลมอน | 180 | tropical-fish+lemon | salmon lemon | wasabi

  # ramen | 라멘 | Ramen | Ramen | ラーメン | 拉面 | ราเมน | steaming-bowl
  돈코츠 라멘 | Tonkotsu ramen | Ramen tonkotsu | 豚骨ラーメン | 豚骨拉面 | ทงคตสึราเมน | 120 | steaming-bowl+fish-cake-with-swirl | egg-noodles pork-belly broth | noodle-size ramen-extra
  미소 라멘 | Miso ramen | Ramen miso | 味噌ラーメン | 味噌拉面 | มิโซะราเมน | 115 | steaming-bowl+ear-of-corn | egg-noodles miso corn | noodle-size ramen-extra
  쇼유 라멘 | Shoyu ramen | Ramen shoyu | 醤油ラーメン | 酱油拉面 | โชยุราเมน | 110 | steaming-bowl+egg | egg-noodles soy-sauce egg | noodle-size ramen-extra
  매운 탄탄멘 | Spicy tantan ramen | Ramen tantan cay | 担々麺 | 担担面 | ทันทันเมน | 125 | steaming-bowl+hot-pepper | egg-noodles minced-pork sesame | noodle-size spice ramen-extra
  자루소바 | Cold soba | Mì soba lạnh | ざるそば | 荞麦凉面 | ซารุโซบะ | 95 | takeout-box+chopsticks | buckwheat-noodles spring-onion |

  # donburi | 덮밥·벤또 | Rice bowls and bento | Cơm tô và bento | 丼・弁当 | 盖饭便当 | ข้าวหน้าและเบนโตะ | bento-box
  가츠동 | Katsudon | Cơm heo chiên trứng | カツ丼 | 炸猪排盖饭 | คัตสึด้ง | 115 | curry-rice+egg | pork-belly egg rice |
  규동 | Gyudon | Cơm bò Nhật | 牛丼 | 牛肉盖饭 | กิวด้ง | 110 | curry-rice+cut-of-meat | beef rice soy-sauce | rice-extra
  연어 덮밥 | Salmon rice bowl | Cơm cá hồi | サーモン丼 | 三文鱼盖饭 | ข้าวหน้าแซลมอน | 150 | bento-box+fish | salmon rice seaweed | wasabi
  치킨 데리야끼 벤또 | Chicken teriyaki bento | Bento gà teriyaki | 照り焼きチキン弁当 | 照烧鸡便当 | เบนโตะไก่เทริยากิ | 125 | bento-box | chicken teriyaki rice | rice-extra
  새우튀김 벤또 | Tempura bento | Bento tempura | 天ぷら弁当 | 天妇罗便当 | เบนโตะเทมปุระ | 140 | bento-box+fried-shrimp | shrimp vegetables rice | rice-extra
  돈카츠 카레 | Katsu curry | Cà ri heo chiên xù | カツカレー | 炸猪排咖喱 | แกงกะหรี่หมูทอด | 125 | curry-rice | pork-belly potato rice | spice rice-extra

  # japanese-sides | 사이드 | Sides | Món phụ | 一品料理 | 小食 | เครื่องเคียง | dango
  타코야키 8개 | Takoyaki, 8 pieces | Takoyaki, 8 viên | たこ焼き 8個 | 章鱼烧8个 | ทาโกยากิ 8 ลูก | 75 | dango+octopus | squid cabbage |
  교자 6개 | Gyoza, 6 pieces | Há cảo Nhật, 6 cái | 餃子 6個 | 日式煎饺6个 | เกี๊ยวซ่า 6 ชิ้น | 65 | dumpling+garlic | minced-pork cabbage |
  가라아게 | Karaage | Gà chiên karaage | 唐揚げ | 日式炸鸡块 | คาราอาเกะ | 80 | poultry-leg+lemon | fried-chicken lemon |
  에다마메 | Edamame | Đậu nành Nhật | 枝豆 | 毛豆 | ถั่วแระ | 45 | pea-pod | vegetables |
  미소시루 | Miso soup | Canh miso | 味噌汁 | 味噌汤 | ซุปมิโซะ | 30 | bowl-with-spoon | miso tofu seaweed |
  말차 아이스크림 | Matcha ice cream | Kem matcha | 抹茶アイス | 抹茶冰淇淋 | ไอศกรีมมัทฉะ | 45 | soft-ice-cream | matcha milk |
  사케 | Sake | Rượu sake | 日本酒 | 清酒 | สาเก | 150 | sake | rice | 19+

  # pizza | 피자 | Pizza | Pizza | ピザ | 披萨 | พิซซ่า | pizza
  마르게리타 | Margherita | Margherita | マルゲリータ | 玛格丽特披萨 | มาร์เกริตา | 150 | pizza+tomato | tomato-sauce mozzarella basil | pizza-size crust pizza-extra
  페퍼로니 | Pepperoni | Pepperoni | ペパロニ | 意式辣肠披萨 | เปปเปอโรนี | 180 | pizza | pepperoni mozzarella tomato-sauce | pizza-size crust pizza-extra
  콰트로 포르마지 | Four cheese | Pizza bốn loại phô mai | クアトロフォルマッジ | 四种芝士披萨 | พิซซ่าชีส 4 ชนิด | 195 | pizza+cheese-wedge | mozzarella cheese honey | pizza-size crust pizza-extra
  하와이안 | Hawaiian | Pizza Hawaii | ハワイアン | 夏威夷披萨 | ฮาวายเอี้ยน | 175 | pizza+pineapple | ham pineapple mozzarella | pizza-size crust pizza-extra
  해산물 피자 | Seafood pizza | Pizza hải sản | シーフードピザ | 海鲜披萨 | พิซซ่าซีฟู้ด | 210 | pizza+shrimp | shrimp squid mozzarella | pizza-size crust pizza-extra
  버섯 트러플 피자 | Mushroom truffle pizza | Pizza nấm truffle | きのことトリュフのピザ | 松露蘑菇披萨 | พิซซ่าเห็ดทรัฟเฟิล | 220 | pizza+mushroom | mushrooms cream mozzarella | pizza-size crust pizza-extra
  채식 피자 | Garden pizza | Pizza chay | 野菜ピザ | 田园披萨 | พิซซ่าผัก | 165 | pizza+olive | vegetables olives tomato-sauce | pizza-size crust pizza-extra

  # pasta | 파스타 | Pasta | Mì Ý | パスタ | 意面 | พาสต้า | spaghetti
  카르보나라 | Carbonara | Mì Ý carbonara | カルボナーラ | 奶油培根意面 | คาโบนารา | 135 | spaghetti+bacon | spaghetti bacon cream | pasta-extra
  볼로네제 | Bolognese | Mì Ý bò bằm | ボロネーゼ | 肉酱意面 | โบโลเนส | 125 | spaghetti+tomato | spaghetti beef tomato-sauce | pasta-extra
  봉골레 | Clam spaghetti | Mì Ý nghêu | ボンゴレ | 蛤蜊意面 | สปาเกตตีหอยลาย | 145 | spaghetti+oyster | spaghetti clams garlic | spice pasta-extra
  새우 로제 파스타 | Rosé shrimp pasta | Mì Ý tôm sốt kem cà chua | エビのロゼパスタ | 奶油番茄虾意面 | พาสต้ากุ้งซอสโรเซ่ | 150 | spaghetti+shrimp | spaghetti shrimp cream | spice pasta-extra
  라자냐 | Lasagne | Lasagna | ラザニア | 千层面 | ลาซานญ่า | 155 | shallow-pan-of-food+cheese-wedge | beef cheese tomato-sauce |

  # pizza-sides | 사이드 | Sides | Món phụ | サイド | 小食 | เครื่องเคียง | garlic
  마늘빵 | Garlic bread | Bánh mì bơ tỏi | ガーリックブレッド | 蒜香面包 | ขนมปังกระเทียม | 45 | baguette-bread+garlic | baguette garlic butter |
  시저 샐러드 | Caesar salad | Salad Caesar | シーザーサラダ | 凯撒沙拉 | ซีซาร์สลัด | 85 | green-salad+bacon | lettuce bacon cheese | dressing
  카프레제 | Caprese | Salad Caprese | カプレーゼ | 番茄奶酪沙拉 | คาเปรเซ่ | 95 | tomato+cheese-wedge | tomato mozzarella basil |
  티라미수 | Tiramisu | Tiramisu | ティラミス | 提拉米苏 | ทีรามิสุ | 75 | shortcake | espresso cream egg |
  하우스 와인 한 잔 | Glass of house wine | Ly vang nhà | グラスワイン | 一杯餐酒 | ไวน์หนึ่งแก้ว | 95 | wine-glass | grapes | 19+

  # shellfish | 조개·새우 | Shellfish | Tôm và sò ốc | 貝・エビ | 虾贝 | กุ้งและหอย | shrimp
  버터구이 새우 | Butter prawns | Tôm sú sốt bơ tỏi | バターガーリックシュリンプ | 黄油蒜香大虾 | กุ้งผัดเนยกระเทียม | 220 | shrimp+garlic | prawns butter garlic | seafood-weight
  소금구이 새우 | Salt-grilled prawns | Tôm nướng muối ớt | エビの塩焼き | 椒盐烤虾 | กุ้งย่างเกลือ | 210 | shrimp+salt | prawns chilli lime | seafood-weight
  레몬그라스 조개찜 | Clams with lemongrass | Nghêu hấp sả | アサリのレモングラス蒸し | 香茅蒸蛤蜊 | หอยลายนึ่งตะไคร้ | 95 | oyster+lemon | clams lemongrass chilli | spice
  치즈 가리비구이 | Scallops with cheese | Sò điệp nướng phô mai | ホタテのチーズ焼き | 芝士烤扇贝 | หอยเชลล์อบชีส | 160 | spiral-shell+cheese-wedge | scallops cheese butter |
  굴구이 6개 | Grilled oysters, 6 pieces | Hàu nướng mỡ hành, 6 con | 焼き牡蠣 6個 | 烤生蚝6只 | หอยนางรมย่าง 6 ตัว | 130 | oyster | oysters spring-onion peanuts | oyster-style
  칠리 크랩 | Chilli crab | Cua rang me | チリクラブ | 辣椒蟹 | ปูผัดพริก | 420 | crab+hot-pepper | crab tamarind chilli | seafood-weight spice
  랍스터 구이 | Grilled lobster | Tôm hùm nướng | 焼きロブスター | 烤龙虾 | ล็อบสเตอร์ย่าง | 890 | lobster+lemon | lobster butter garlic | seafood-weight

  # fish | 생선·오징어 | Fish and squid | Cá và mực | 魚・イカ | 鱼和鱿鱼 | ปลาและปลาหมึก | fish
  오징어구이 | Grilled squid | Mực nướng sa tế | イカの丸焼き | 烤鱿鱼 | ปลาหมึกย่าง | 170 | squid | squid chilli lime | spice
  오징어튀김 | Fried calamari | Mực chiên giòn | イカフライ | 炸鱿鱼圈 | ปลาหมึกทอด | 150 | squid+lemon | squid lemon |
  농어찜 | Steamed sea bass | Cá chẽm hấp xì dầu | スズキの蒸し物 | 清蒸鲈鱼 | ปลากะพงนึ่งซีอิ๊ว | 290 | fish+ginger-root | fish ginger soy-sauce |
  고등어구이 | Grilled mackerel | Cá thu nướng | サバの塩焼き | 烤鲭鱼 | ปลาซาบะย่าง | 145 | fish+lemon | fish lemon |
  해물탕 | Seafood hotpot | Lẩu hải sản | 海鮮鍋 | 海鲜火锅 | หม้อไฟทะเล | 450 | pot-of-food+crab | shrimp squid clams | spice hotpot-extra
  생선회 무침 | Da Nang raw fish salad | Gỏi cá Nam Ô | ダナン風刺身サラダ | 岘港生鱼沙拉 | ยำปลาดิบดานัง | 120 | tropical-fish+herb | fish peanuts herbs | spice

  # salads | 샐러드 | Salads | Salad | サラダ | 沙拉 | สลัด | green-salad
  닭가슴살 샐러드 | Chicken breast salad | Salad ức gà | 鶏むね肉サラダ | 鸡胸肉沙拉 | สลัดอกไก่ | 95 | green-salad+poultry-leg | chicken-breast lettuce tomato | dressing salad-extra
  연어 아보카도 샐러드 | Salmon avocado salad | Salad cá hồi bơ | サーモンアボカドサラダ | 三文鱼牛油果沙拉 | สลัดแซลมอนอะโวคาโด | 145 | green-salad+avocado | salmon avocado lettuce | dressing salad-extra
  두부 샐러드 | Tofu salad | Salad đậu hũ | 豆腐サラダ | 豆腐沙拉 | สลัดเต้าหู้ | 80 | green-salad+peanuts | tofu lettuce sesame | dressing salad-extra
  새우 망고 샐러드 | Shrimp mango salad | Gỏi xoài tôm | エビとマンゴーのサラダ | 芒果虾沙拉 | สลัดกุ้งมะม่วง | 115 | green-salad+mango | shrimp mango mint | dressing salad-extra
  구운 채소 샐러드 | Roasted vegetable salad | Salad rau củ nướng | グリル野菜サラダ | 烤蔬菜沙拉 | สลัดผักย่าง | 90 | green-salad+carrot | pumpkin carrot spinach | dressing salad-extra

  # bowls | 건강한 한 그릇 | Bowls | Cơm tô lành mạnh | ボウル | 能量碗 | ชามสุขภาพ | bowl-with-spoon
  연어 포케 | Salmon poke | Poke cá hồi | サーモンポケ | 三文鱼波奇饭 | โปเกแซลมอน | 150 | curry-rice+fish | salmon brown-rice cucumber | bowl-base salad-extra
  참치 포케 | Tuna poke | Poke cá ngừ | マグロポケ | 金枪鱼波奇饭 | โปเกทูน่า | 145 | curry-rice+avocado | tuna brown-rice avocado | bowl-base salad-extra
  닭고기 퀴노아 볼 | Chicken quinoa bowl | Gà và diêm mạch | チキンキヌアボウル | 鸡肉藜麦碗 | ชามไก่ควินัว | 130 | bowl-with-spoon+poultry-leg | chicken-breast quinoa spinach | bowl-base salad-extra
  비건 부다볼 | Vegan Buddha bowl | Tô Phật chay | ヴィーガンブッダボウル | 素食能量碗 | บุดด้าโบวล์วีแกน | 120 | bowl-with-spoon+avocado | sweet-potato tofu quinoa | bowl-base
  아보카도 토스트 | Avocado toast | Bánh mì bơ trứng | アボカドトースト | 牛油果吐司 | อะโวคาโดโทสต์ | 95 | bread+avocado | sourdough avocado egg | sandwich-extra
  요거트 그래놀라 볼 | Yoghurt granola bowl | Sữa chua granola | ヨーグルトグラノーラ | 酸奶麦片碗 | โยเกิร์ตกราโนลา | 85 | bowl-with-spoon+blueberries | yoghurt granola banana |

  # juices | 주스·스무디 | Juices and smoothies | Nước ép và sinh tố | ジュース・スムージー | 果汁奶昔 | น้ำผลไม้และสมูทตี้ | tropical-drink
  망고 스무디 | Mango smoothie | Sinh tố xoài | マンゴースムージー | 芒果奶昔 | สมูทตี้มะม่วง | 50 | cup-with-straw+mango | mango yoghurt | sugar ice
  아보카도 스무디 | Avocado smoothie | Sinh tố bơ | アボカドスムージー | 牛油果奶昔 | สมูทตี้อะโวคาโด | 55 | cup-with-straw+avocado | avocado condensed-milk | sugar ice
  그린 디톡스 주스 | Green detox juice | Nước ép xanh | グリーンデトックスジュース | 绿色排毒果汁 | น้ำผักสีเขียว | 60 | tropical-drink+green-apple | spinach apple cucumber | ice
  당근 오렌지 주스 | Carrot orange juice | Nước ép cà rốt cam | 人参オレンジジュース | 胡萝卜橙汁 | น้ำแครอทส้ม | 55 | tropical-drink+carrot | carrot orange ginger | ice
  수박 주스 | Watermelon juice | Nước ép dưa hấu | スイカジュース | 西瓜汁 | น้ำแตงโม | 45 | tropical-drink+watermelon | watermelon lime | ice

  # coffee | 커피 | Coffee | Cà phê | コーヒー | 咖啡 | กาแฟ | hot-beverage
  연유커피 | Vietnamese iced coffee | Cà phê sữa đá | ベトナムコーヒー | 越南冰咖啡 | กาแฟเย็นเวียดนาม | 29 | hot-beverage+ice | robusta condensed-milk | ice sugar
  코코넛 커피 | Coconut coffee | Cà phê cốt dừa | ココナッツコーヒー | 椰子咖啡 | กาแฟมะพร้าว | 45 | hot-beverage+coconut | robusta coconut ice | cup-size
  에그커피 | Egg coffee | Cà phê trứng | エッグコーヒー | 蛋咖啡 | กาแฟไข่ | 45 | hot-beverage+egg | robusta egg condensed-milk |
  소금커피 | Salt coffee | Cà phê muối | 塩コーヒー | 海盐咖啡 | กาแฟเกลือ | 39 | hot-beverage+salt | robusta cream | ice
  아메리카노 | Americano | Americano | アメリカーノ | 美式咖啡 | อเมริกาโน่ | 40 | hot-beverage | espresso | cup-size ice
  카페라떼 | Caffè latte | Cà phê latte | カフェラテ | 拿铁 | ลาเต้ | 50 | hot-beverage+glass-of-milk | espresso milk | cup-size ice
  콜드브루 | Cold brew | Cold brew | コールドブリュー | 冷萃咖啡 | โคลด์บรูว์ | 55 | cup-with-straw+ice | espresso ice | cup-size

  # tea | 차·버블티 | Tea and bubble tea | Trà và trà sữa | お茶・タピオカ | 茶与奶茶 | ชาและชานม | bubble-tea
  흑당 버블티 | Brown sugar bubble tea | Trà sữa trân châu đường đen | 黒糖タピオカミルク | 黑糖珍珠奶茶 | ชานมไข่มุกบราวน์ชูการ์ | 55 | bubble-tea | black-tea milk pearls | cup-size sugar ice cup-extra
  타로 밀크티 | Taro milk tea | Trà sữa khoai môn | タロミルクティー | 芋头奶茶 | ชานมเผือก | 52 | bubble-tea+roasted-sweet-potato | milk black-tea pearls | cup-size sugar ice cup-extra
  복숭아 레몬그라스 차 | Peach lemongrass tea | Trà đào cam sả | 桃とレモングラスのお茶 | 蜜桃香茅茶 | ชาพีชตะไคร้ | 49 | cup-with-straw+peach | peach orange lemongrass | cup-size sugar ice cup-extra
  패션프루트 그린티 | Passion fruit green tea | Trà xanh chanh dây | パッションフルーツ緑茶 | 百香果绿茶 | ชาเขียวเสาวรส | 45 | cup-with-straw+lemon | green-tea passion-fruit | cup-size sugar ice cup-extra
  말차 라떼 | Matcha latte | Matcha latte | 抹茶ラテ | 抹茶拿铁 | มัทฉะลาเต้ | 55 | teacup-without-handle | matcha milk | cup-size sugar ice
  우롱차 | Oolong tea | Trà ô long | 烏龍茶 | 乌龙茶 | ชาอู่หลง | 39 | teapot | green-tea | ice

  # bakery | 베이커리 | Bakery | Bánh ngọt | ベーカリー | 烘焙 | เบเกอรี่ | croissant
  크루아상 | Croissant | Bánh sừng bò | クロワッサン | 可颂 | ครัวซองต์ | 39 | croissant | butter | warm
  햄치즈 크루아상 | Ham and cheese croissant | Sừng bò giăm bông phô mai | ハムチーズクロワッサン | 火腿芝士可颂 | ครัวซองต์แฮมชีส | 59 | croissant+cheese-wedge | ham cheese | warm
  초콜릿 머핀 | Chocolate muffin | Muffin sô cô la | チョコマフィン | 巧克力玛芬 | มัฟฟินช็อกโกแลต | 35 | cupcake+chocolate-bar | chocolate butter | warm
  딸기 생크림 케이크 | Strawberry shortcake | Bánh kem dâu | いちごのショートケーキ | 草莓奶油蛋糕 | เค้กสตรอว์เบอร์รี | 59 | shortcake | strawberry cream |
  바나나 와플 | Banana waffle | Waffle chuối | バナナワッフル | 香蕉华夫饼 | วาฟเฟิลกล้วย | 69 | waffle+banana | banana honey |
  치즈케이크 | Cheesecake | Bánh phô mai | チーズケーキ | 芝士蛋糕 | ชีสเค้ก | 62 | pie | cheese cream |
  도넛 | Glazed doughnut | Bánh donut | ドーナツ | 甜甜圈 | โดนัท | 25 | doughnut | sugar butter |
  팬케이크 | Pancakes | Bánh pancake | パンケーキ | 松饼 | แพนเค้ก | 75 | pancakes+strawberry | butter honey |

  # massage | 마사지 | Massage | Massage | マッサージ | 按摩 | นวด | lotion-bottle
  발 마사지 | Foot massage | Massage chân | 足つぼマッサージ | 足部按摩 | นวดเท้า | 280 | foot | herbal-oil warm-towel | minutes pressure
  전신 아로마 마사지 | Aroma body massage | Massage body tinh dầu | 全身アロママッサージ | 全身精油按摩 | นวดตัวอโรมา | 380 | lotion-bottle+hibiscus | herbal-oil tea-and-fruit | minutes pressure
  핫스톤 마사지 | Hot stone massage | Massage đá nóng | ホットストーンマッサージ | 热石按摩 | นวดหินร้อน | 450 | rock+lotus | hot-stones herbal-oil | minutes pressure
  어깨 목 마사지 | Neck and shoulder massage | Massage cổ vai gáy | 首・肩マッサージ | 肩颈按摩 | นวดคอบ่าไหล่ | 220 | flexed-biceps | herbal-oil warm-towel | pressure
  대나무 마사지 | Bamboo massage | Massage tre | バンブーマッサージ | 竹疗按摩 | นวดไม้ไผ่ | 480 | pine-decoration | herbal-oil tea-and-fruit | minutes pressure
  커플 마사지 | Massage for two | Massage đôi | カップルマッサージ | 双人按摩 | นวดคู่ | 760 | two-hearts+lotion-bottle | herbal-oil tea-and-fruit | minutes pressure

  # beauty | 헤어·네일 | Hair and nails | Tóc và móng | ヘア・ネイル | 美发美甲 | ผมและเล็บ | nail-polish
  샴푸 | Herbal hair wash | Gội đầu dưỡng sinh | ハーブシャンプー | 草本洗头 | สระผมสมุนไพร | 150 | lotion-bottle+bubbles | herbal-oil warm-towel |
  젤 네일 | Gel nails | Sơn gel móng tay | ジェルネイル | 凝胶美甲 | ทำเล็บเจล | 250 | nail-polish | tea-and-fruit |
  패디큐어 | Pedicure | Làm móng chân | ペディキュア | 足部美甲 | เพดิเคียว | 180 | nail-polish+foot | warm-towel |
  얼굴 관리 | Facial | Chăm sóc da mặt | フェイシャル | 面部护理 | ทรีตเมนต์หน้า | 350 | sponge+cucumber | cucumber warm-towel |

  # flowers | 꽃다발 | Bouquets | Bó hoa | 花束 | 花束 | ช่อดอกไม้ | bouquet
  장미 12송이 | Twelve roses | Bó 12 hoa hồng | バラ12本 | 12朵玫瑰 | กุหลาบ 12 ดอก | 350 | rose | cut-flowers gift-card |
  해바라기 꽃다발 | Sunflower bouquet | Bó hoa hướng dương | ひまわりの花束 | 向日葵花束 | ช่อทานตะวัน | 290 | sunflower+ribbon | cut-flowers gift-card |
  튤립 꽃다발 | Tulip bouquet | Bó hoa tulip | チューリップの花束 | 郁金香花束 | ช่อทิวลิป | 420 | tulip+ribbon | cut-flowers gift-card |
  난초 화분 | Potted orchid | Chậu lan hồ điệp | 胡蝶蘭の鉢 | 蝴蝶兰盆栽 | กล้วยไม้กระถาง | 550 | hibiscus+potted-plant | cut-flowers |
  다육이 화분 | Succulent in a pot | Chậu sen đá | 多肉植物 | 多肉盆栽 | ไม้อวบน้ำกระถาง | 85 | potted-plant | gift-card |
  생일 케이크와 꽃 | Birthday cake and flowers | Bánh sinh nhật kèm hoa | ケーキと花のセット | 生日蛋糕配鲜花 | เค้กวันเกิดพร้อมดอกไม้ | 490 | birthday-cake+rose | cream strawberry cut-flowers |
  선물 바구니 | Fruit basket | Giỏ trái cây | フルーツバスケット | 水果礼篮 | กระเช้าผลไม้ | 450 | red-apple+grapes | apple orange gift-card |
  풍선 다발 | Balloons | Chùm bóng bay | 風船 | 气球束 | ลูกโป่ง | 120 | balloon+wrapped-gift | gift-card |
`;

function dish(cells: string[]): Dish {
  const [price = '', icons = '', parts = '', extras = ''] = cells.slice(6);
  const options = extras.split(' ').filter(Boolean);
  return {
    name: text(cells.slice(0, 6)),
    description: listed(parts.split(' ').map(ingredient)),
    price: Number(price),
    icons,
    options: options.filter((key) => key !== '19+'),
    drink: options.includes('19+'),
  };
}

const sections = new Map<string, Section>();
let open: Section | undefined;
for (const cells of lines(table)) {
  const [first = '', ...rest] = cells;
  if (first.startsWith('#')) {
    open = { name: text(rest.slice(0, 6)), icon: rest[6] ?? '', dishes: [] };
    sections.set(first.slice(1).trim(), open);
  } else open?.dishes.push(dish(cells));
}

export function section(key: string): Section {
  const found = sections.get(key);
  if (!found) throw new Error(`No section "${key}"`);
  return found;
}
