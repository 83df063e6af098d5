/*
 * Founds the city's stores from a compact table and tells whether a store is open at a given time.
 * Each row holds only what differs between stores; foundStores derives the id, phone number,
 * picture paths and the two trust marks from the row and its place in the list. The class tree
 * gives the names for the numbers in cate. Opening hours stay text in the store and are parsed by
 * isOpen on each call.
 */
import type { Account } from './money.ts'

/**
 * Balance and records aren't declared here but must still be filled in; foundStores starts them at
 * 0 and empty.
 */
export interface Store extends Account {
  /**
   * Goods name their store by this number, so renumbering stores would hand their goods to other
   * shops.
   */
  id: number
  name: string
  /** The member who runs it. */
  owner: number
  /** A class of `storeClasses`; its hundreds are the class above. */
  cate: number
  /** The district's area id. */
  areaid: number
  address: string
  /** GCJ-02. */
  lat: number
  lng: number
  /** "09:00-21:30"; past midnight when it closes earlier than it opens. */
  hours: string
  /**
   * Made up from the store's place in the list, not taken from the row.
   */
  mobile: string
  /**
   * Split from the row's text at spaces.
   */
  tags: string[]
  /** 0 to 5. */
  score: number
  /**
   * Shows the first motif of the row's art alone.
   */
  logo: string
  /**
   * The store itself comes first, then two pictures of its goods.
   */
  pictures: string[]
  /** HTML. */
  about: string
  /** How many people like it. */
  likes: number
  /** The papers have been checked; a deposit is paid. */
  attested: boolean
  /**
   * In the founded stores a deposit implies attested, but not the reverse: store 3 is attested and
   * has no deposit.
   */
  deposit: boolean
  /**
   * Left out, not false, when it doesn't apply; the same goes for takeout. Test for truthiness.
   */
  hotel?: boolean
  takeout?: boolean
  /** What holders of the membership card pay, in tenths: 8.8. */
  cardDiscount?: number
}

/**
 * Two levels: a store's cate is an id from an inner list, so 305 belongs to class 3. A new inner
 * id must keep its parent's hundreds, which leaves room for 99 in each class. The type of cate is
 * a plain number, so the compiler won't notice an id that isn't listed.
 */
export const storeClasses = [
  {
    id: 1,
    name: '美食',
    list: [
      { id: 101, name: '面馆小吃' },
      { id: 102, name: '海鲜排档' },
      { id: 103, name: '火锅' },
      { id: 104, name: '烘焙甜点' },
      { id: 105, name: '茶与咖啡' },
      { id: 106, name: '小酒馆' },
    ],
  },
  {
    id: 2,
    name: '购物',
    list: [
      { id: 201, name: '书店文具' },
      { id: 202, name: '鲜花绿植' },
      { id: 203, name: '水果生鲜' },
    ],
  },
  {
    id: 3,
    name: '生活',
    list: [
      { id: 301, name: '维修' },
      { id: 302, name: '洗衣裁缝' },
      { id: 303, name: '理发' },
      { id: 304, name: '家政搬家' },
      { id: 305, name: '宠物' },
      { id: 306, name: '摄影' },
    ],
  },
  {
    id: 4,
    name: '玩乐',
    list: [
      { id: 401, name: '手作' },
      { id: 402, name: '演出' },
      { id: 403, name: '运动' },
      { id: 404, name: '亲子' },
    ],
  },
  {
    id: 5,
    name: '住宿',
    list: [
      { id: 501, name: '酒店' },
      { id: 502, name: '客栈' },
    ],
  },
]

/**
 * The short form of a store as written in the table. Fields whose names and types match Store are
 * copied unchanged; at, tags, art, plain and about are converted by foundStores.
 */
interface Row {
  name: string
  owner: number
  cate: number
  areaid: number
  address: string
  /**
   * Latitude first. Both are numbers, so a swapped pair would compile and put the store in the
   * wrong place.
   */
  at: [lat: number, lng: number]
  /**
   * Needs the form "HH:MM-HH:MM", as isOpen splits at the hyphen and the colons. "00:00-24:00"
   * means open all day.
   */
  hours: string
  /**
   * One space between tags; two in a row would produce an empty tag.
   */
  tags: string
  score: number
  likes: number
  /** What its sign shows, then what stands in the window. */
  art: string
  /**
   * Plain text here; foundStores wraps it in a paragraph without escaping, so markup characters
   * would act as HTML.
   */
  about: string
  /**
   * Turns off both attested and deposit. Rows without it are attested.
   */
  plain?: true
  hotel?: true
  takeout?: true
  /**
   * 8.8 means 88 per cent, so 100 yuan becomes 88. Without it the store has no such field.
   */
  cardDiscount?: number
}

/**
 * Area ids of the four districts, matched to the names by position, so the order of both lists
 * must agree.
 */
const [hubin, laogang, zhuxi, landong] = [331302, 331303, 331304, 331305]

/** New stores go to the end: the place in the list is the id. */
const rows: Row[] = [
  {
    name: '周伯面馆',
    owner: 1002,
    cate: 101,
    areaid: laogang,
    address: '船钉巷 8 号',
    at: [30.26214, 120.19422],
    hours: '05:30-14:00',
    tags: '三十一年老店 现拉面 早市',
    score: 5,
    likes: 2316,
    art: 'steaming-bowl_dumpling_egg',
    about: '码头还通船的时候，周伯就在巷口煮面了。面每天和两次，汤用筒骨和小黄鱼吊，卖完就收摊。',
    takeout: true,
    cardDiscount: 9,
  },
  {
    name: '半亩书店',
    owner: 1001,
    cate: 201,
    areaid: hubin,
    address: '荷风路 21 号',
    at: [30.27562, 120.15988],
    hours: '10:00-22:00',
    tags: '可以坐一下午 文具 周末读书会',
    score: 5,
    likes: 1874,
    art: 'books_notebook_fountain-pen',
    about: '一间朝南的书店，二楼看得到湖。书按心情摆，不按分类摆；找不到的时候请问猫，或者问林夏。',
    cardDiscount: 8.8,
  },
  {
    name: '小满茶事',
    owner: 1003,
    cate: 105,
    areaid: hubin,
    address: '望湖路 63 号',
    at: [30.27188, 120.15672],
    hours: '09:30-22:00',
    tags: '自家茶山 湖景 可包间',
    score: 5,
    likes: 1532,
    art: 'teapot_teacup-without-handle_mate',
    about: '茶叶来自竹溪自家的十二亩山。春天喝头采，夏天有冷泡，秋冬围炉烤橘子。',
    takeout: true,
    cardDiscount: 8.5,
  },
  {
    name: '阿茉花房',
    owner: 1006,
    cate: 202,
    areaid: hubin,
    address: '荷风路 35 号',
    at: [30.27604, 120.16071],
    hours: '08:30-20:30',
    tags: '当天花市 同城送 包月花',
    score: 5,
    likes: 986,
    art: 'bouquet_tulip_sunflower',
    about: '花每天清早从花市抱回来，当天卖不完的，傍晚放门口，路过的人自己拿一枝。',
  },
  {
    name: '顾师傅修理铺',
    owner: 1005,
    cate: 301,
    areaid: laogang,
    address: '铁锚弄 3 号',
    at: [30.26107, 120.19268],
    hours: '08:00-18:30',
    tags: '修不好不收钱 可上门 配钥匙',
    score: 5,
    likes: 1203,
    art: 'toolbox_wrench_electric-plug',
    about: '风扇、收音机、行李箱的轮子、奶奶的缝纫机。能修的就别扔。',
  },
  {
    name: '渔舟海鲜排档',
    owner: 1007,
    cate: 102,
    areaid: laogang,
    address: '旧码头街 16 号',
    at: [30.26022, 120.19815],
    hours: '16:30-02:00',
    tags: '自己的船 活海鲜 露天座',
    score: 4,
    likes: 3120,
    art: 'crab_lobster_fish',
    about: '傍晚船靠岸，一小时后上桌。菜单写在黑板上，写什么要看当天网里有什么。',
    cardDiscount: 9.2,
  },
  {
    name: '唐果家的烤箱',
    owner: 1008,
    cate: 104,
    areaid: landong,
    address: '星海街 88 号',
    at: [30.30126, 120.20514],
    hours: '07:30-20:00',
    tags: '天然酵母 生日蛋糕 可外送',
    score: 5,
    likes: 1420,
    art: 'croissant_bread_birthday-cake',
    about: '早上七点半第一炉可颂，下午四点第二炉吐司。蛋糕提前一天订，图案可以自己画。',
    takeout: true,
  },
  {
    name: '竹溪三亩田',
    owner: 1009,
    cate: 203,
    areaid: zhuxi,
    address: '茶山路 1 号',
    at: [30.24518, 120.10642],
    hours: '07:00-17:30',
    tags: '农场直送 可采摘 不打药',
    score: 5,
    likes: 742,
    art: 'basket_carrot_leafy-green',
    about: '三亩是谦虚，其实有九亩。周三、周六清晨送菜进城，也欢迎带孩子来挖红薯。',
  },
  {
    name: '灯塔客栈',
    owner: 1010,
    cate: 502,
    areaid: laogang,
    address: '灯塔路 9 号',
    at: [30.25874, 120.20236],
    hours: '00:00-24:00',
    tags: '看得见灯塔 含早餐 可带狗',
    score: 5,
    likes: 1688,
    art: 'house_seat_sailboat',
    about: '七间房，间间朝海。夜里灯塔每十二秒照进来一次，睡不惯的客人可以拉上厚窗帘。',
    hotel: true,
    cardDiscount: 9,
  },
  {
    name: '月牙湾酒店',
    owner: 1010,
    cate: 501,
    areaid: hubin,
    address: '环湖东路 2 号',
    at: [30.27993, 120.16318],
    hours: '00:00-24:00',
    tags: '湖景房 泳池 会议厅',
    score: 4,
    likes: 2051,
    art: 'hotel_luggage_bellhop-bell',
    about: '湖东岸的大酒店，一百二十间客房。三楼以上的阳台能看见整座月牙岛。',
    hotel: true,
    cardDiscount: 8.8,
  },
  {
    name: '青苔咖啡',
    owner: 1008,
    cate: 105,
    areaid: laogang,
    address: '盐仓路 5 号',
    at: [30.26338, 120.19036],
    hours: '09:00-21:00',
    tags: '老盐仓改的 手冲 有猫',
    score: 5,
    likes: 1317,
    art: 'hot-beverage_potted-plant_cookie',
    about: '砖墙上的青苔是一九五六年留下来的。豆子每周二烘，招牌是加了一点海盐的拿铁。',
    takeout: true,
  },
  {
    name: '泡泡洗衣',
    owner: 1012,
    cate: 302,
    areaid: landong,
    address: '学府路 12 号',
    at: [30.30418, 120.21043],
    hours: '07:00-23:00',
    tags: '自助 24 分钟 可取送',
    score: 4,
    likes: 389,
    art: 'bubbles_t-shirt_socks',
    about: '大学门口的自助洗衣房，烘干机旁有长桌和插座，期末的时候比图书馆还满。',
    plain: true,
  },
  {
    name: '青石弄理发',
    owner: 1014,
    cate: 303,
    areaid: hubin,
    address: '青石弄 14 号',
    at: [30.27331, 120.15807],
    hours: '08:00-19:00',
    tags: '老师傅 刮脸 不办卡',
    score: 5,
    likes: 655,
    art: 'barber-pole_scissors_razor',
    about: '两把铸铁椅子，一面水银镜。剪发三十，刮脸十五，从来不推销卡。',
    plain: true,
  },
  {
    name: '毛球宠物',
    owner: 1013,
    cate: 305,
    areaid: landong,
    address: '星海街 102 号',
    at: [30.30187, 120.20622],
    hours: '09:30-20:30',
    tags: '洗护 寄养 领养角',
    score: 5,
    likes: 877,
    art: 'dog-face_cat-face_bone',
    about: '洗澡全程看得见。靠窗那一排是等人领养的，领走的猫狗终身免费剪指甲。',
  },
  {
    name: '泥巴手作',
    owner: 1011,
    cate: 401,
    areaid: laogang,
    address: '盐仓路 7 号',
    at: [30.26351, 120.19071],
    hours: '10:00-20:00',
    tags: '拉坯 亲子 包烧制',
    score: 5,
    likes: 931,
    art: 'amphora_paintbrush_teacup-without-handle',
    about: '六台拉坯机，一口电窑。第一次做的碗多半是歪的，歪的才认得出是自己的。',
  },
  {
    name: '盐仓小剧场',
    owner: 1011,
    cate: 402,
    areaid: laogang,
    address: '盐仓路 1 号',
    at: [30.26302, 120.18988],
    hours: '13:00-22:30',
    tags: '九十九个座位 话剧 独立音乐',
    score: 5,
    likes: 1109,
    art: 'performing-arts_admission-tickets_microphone',
    about: '从前存盐，现在存故事。一共九十九个座位，最后一个永远留给迟到的人。',
  },
  {
    name: '大力家政',
    owner: 1012,
    cate: 304,
    areaid: landong,
    address: '学府路 56 号',
    at: [30.30602, 120.21255],
    hours: '07:00-21:00',
    tags: '保洁 搬家 明码标价',
    score: 4,
    likes: 1246,
    art: 'broom_bucket_sponge',
    about: '三十六位师傅，人人有工牌和保险。上门前报价，做完您点头了再付钱。',
  },
  {
    name: '澜东羽毛球馆',
    owner: 1013,
    cate: 403,
    areaid: landong,
    address: '体育路 10 号',
    at: [30.29871, 120.20963],
    hours: '08:00-22:30',
    tags: '十二片场地 有陪练 免费停车',
    score: 4,
    likes: 814,
    art: 'badminton_running-shoe_sports-medal',
    about: '十二片塑胶场地。周三晚上是老友局，水平从“刚会发球”到“省队退役”，都有人陪。',
  },
  {
    name: '胖鹅火锅',
    owner: 1007,
    cate: 103,
    areaid: hubin,
    address: '青石弄 30 号',
    at: [30.27296, 120.15874],
    hours: '11:00-23:30',
    tags: '鹅汤锅底 鲜切 等位有瓜子',
    score: 4,
    likes: 2678,
    art: 'pot-of-food_mushroom_cut-of-meat',
    about: '锅底是整只老鹅熬六小时的清汤，先喝一碗，再下菜。门口那只石鹅，摸一下不用等位——骗你的。',
    takeout: true,
    cardDiscount: 8.8,
  },
  {
    name: '早市果铺',
    owner: 1009,
    cate: 203,
    areaid: hubin,
    address: '望湖路 18 号',
    at: [30.27096, 120.15431],
    hours: '06:00-21:00',
    tags: '当季 不甜包退 切好带走',
    score: 5,
    likes: 968,
    art: 'strawberry_tangerine_watermelon',
    about: '只卖当季的。买瓜可以敲，也可以让老板替你敲。',
    takeout: true,
  },
  {
    name: '石榴裁缝店',
    owner: 1014,
    cate: 302,
    areaid: laogang,
    address: '船钉巷 22 号',
    at: [30.26236, 120.19467],
    hours: '08:30-18:00',
    tags: '改衣 定做 立等可取',
    score: 5,
    likes: 547,
    art: 'sewing-needle_thread_dress',
    about: '梁婶的脚踏缝纫机比她女儿还大两岁。改裤脚八块，立等可取，院子里的石榴熟了随便摘。',
    plain: true,
  },
  {
    name: '星野照相馆',
    owner: 1004,
    cate: 306,
    areaid: laogang,
    address: '灯塔路 31 号',
    at: [30.25962, 120.20104],
    hours: '10:00-19:00',
    tags: '证件照 胶片 全家福',
    score: 5,
    likes: 792,
    art: 'camera_framed-picture_film-frames',
    about: '证件照拍到你满意为止。每年除夕前一周，给老港的老人免费拍全家福。',
  },
  {
    name: '蓝鲸亲子乐园',
    owner: 1011,
    cate: 404,
    areaid: landong,
    address: '星海街 1 号',
    at: [30.30034, 120.20317],
    hours: '10:00-21:00',
    tags: '海洋球 绘本角 家长有沙发',
    score: 4,
    likes: 1533,
    art: 'spouting-whale_balloon_teddy-bear',
    about: '一条二十米长的木头鲸鱼，孩子从嘴里进去，从尾巴滑出来。家长区的沙发，真的能睡着。',
  },
  {
    name: '橙子单车',
    owner: 1005,
    cate: 403,
    areaid: hubin,
    address: '环湖东路 66 号',
    at: [30.28236, 120.15982],
    hours: '07:00-21:30',
    tags: '环湖骑行 双人车 修车',
    score: 5,
    likes: 1064,
    art: 'bicycle_tangerine_round-pushpin',
    about: '环湖一圈十一公里，慢慢骑一个半小时。车筐里送两个橙子，骑到月牙岛正好渴。',
  },
  {
    name: '夜航船小酒馆',
    owner: 1010,
    cate: 106,
    areaid: laogang,
    address: '旧码头街 40 号',
    at: [30.25981, 120.19902],
    hours: '18:00-02:00',
    tags: '桂花米酒 民谣夜 临水',
    score: 5,
    likes: 1395,
    art: 'sake_guitar_ship',
    about: '一条退休的渡船，泊在码头就不走了。周五有人唱歌，没人唱的时候老板自己唱。',
  },
]

/**
 * Builds new objects and arrays on each call, so balances, records and tags of one city aren't
 * shared with another. The table itself is left unchanged.
 */
export function foundStores(): Store[] {
  // The two uses of at don't clash: the row's at is unpacked into lat and lng, and the second
  // parameter is the place in the list, from 0. Taking art and plain out here keeps them from
  // reaching the store through the spread.
  return rows.map(({ at: [lat, lng], art, tags, plain, ...row }, at) => {
    // Underscores separate motifs and hyphens belong to a name: "books_notebook_fountain-pen"
    // gives "books" for the logo, while the other pictures use the whole text.
    const main = art.split('_')[0]
    // The spread must come first, because about is then replaced by its HTML form. Ids start at 1.
    // Every third store, with id 3, 6, 9 and so on, has no deposit, and neither has a plain one.
    return {
      ...row,
      id: at + 1,
      lat,
      lng,
      mobile: `0580-000-${String(at + 1001)}`,
      tags: tags.split(' '),
      logo: `/pictures/logos/${main}.png`,
      pictures: [`/pictures/stores/${art}.png`, `/pictures/goods/${art}.png`, `/pictures/goods/${art}-2.png`],
      about: `<p>${row.about}</p>`,
      attested: !plain,
      deposit: !plain && at % 3 !== 2,
      balance: 0,
      records: [],
    }
  })
}

/** Is it open at this time? */
export function isOpen({ hours }: Pick<Store, 'hours'>, time: number) {
  // Both ends become minutes after midnight: "16:30-02:00" gives 990 and 120, and "24:00" gives
  // 1440.
  const [opens, closes] = hours.split('-').map((text) => {
    const [hour, minute] = text.split(':').map(Number)
    return hour * 60 + minute
  })
  // Minute of the day in UTC+8, whatever time zone the machine uses. Time is in ms since 1970: 0
  // gives 480, which is 08:00. The remainder drops the whole days.
  const now = Math.floor(time / 60_000 + 8 * 60) % (24 * 60)
  // The opening minute counts as open, the closing minute as closed. With hours past midnight,
  // either side will do: for 990 to 120, 01:00 is 60 and open, 03:00 is 180 and closed. Equal ends
  // take this second branch too and mean always open.
  return closes > opens ? now >= opens && now < closes : now >= opens || now < closes
}
