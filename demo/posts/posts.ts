import { hour } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { byId, type Id, records } from '../city/records.ts'

/** A classified post: what people tell, offer and look for. */
export interface Post {
  id: number
  member: number
  /** A class of `postClasses`. */
  cate: number
  content: string
  pictures: string[]
  labels: string[]
  phone: string
  /** Set when something is for sale. */
  price?: number
  top: boolean
  looks: number
  shares: number
  /** Members who like it. */
  likes: number[]
  comments: { id: number; member: number; text: string; time: number }[]
  time: number
}

export const postClasses = [
  { id: 1, name: '闲置', art: 'package', list: ['家电', '家具', '数码', '书籍'] },
  { id: 2, name: '租房', art: 'key', list: ['整租', '合租', '求租'] },
  { id: 3, name: '招聘', art: 'briefcase', list: ['全职', '兼职'] },
  { id: 4, name: '拼车', art: 'automobile', list: [] },
  { id: 5, name: '寻找', art: 'magnifying-glass-tilted-left', list: ['失物', '宠物'] },
  { id: 6, name: '搭把手', art: 'handshake', list: [] },
  { id: 7, name: '一起玩', art: 'kite', list: [] },
].map(({ list, art, ...row }) => ({
  ...row,
  picture: `/pictures/logos/${art}.png`,
  list: list.map((name, at) => ({ id: row.id * 10 + at + 1, name })),
}))

interface Row {
  id: number
  member: number
  cate: number
  content: string
  art?: string
  labels?: string
  price?: number
  top?: true
  looks: number
  likes?: number[]
  comments?: [member: number, text: string][]
}

/** Each nine hours older than the one before. */
const rows: Row[] = [
  {
    id: 1,
    member: 1013,
    cate: 52,
    art: 'cat-face_house',
    labels: '已绝育 很怕生',
    looks: 2184,
    top: true,
    likes: [1001, 1004, 1006, 1012],
    content:
      '找猫。三花，叫“分号”，昨晚从星海街 102 号二楼跑出去的，右耳缺一个小角。它不咬人，会先凶你一下。看到请打电话，别追，拿罐头等它。',
    comments: [
      [1012, '我们师傅在学府路看到过一只三花，今晚再去看看。'],
      [1014, '裁缝店后院今天多了只猫，蹲在石榴树上，你来认认。'],
      [1013, '是它！！！谢谢梁婶！我马上到！'],
    ],
  },
  {
    id: 2,
    member: 1005,
    cate: 11,
    art: 'radio_wrench',
    labels: '修好了 包三个月',
    price: 80,
    looks: 436,
    likes: [1001],
    content: '别人不要的收音机，修好了，声音比新的厚。八十块，送两节电池。自提，可以先听一下午再决定。',
  },
  {
    id: 3,
    member: 1010,
    cate: 32,
    art: 'broom_bed',
    labels: '包吃 有海风',
    looks: 913,
    content: '灯塔客栈找一位周末帮手，整理房间、做早餐，一天两百二。会做葱油饼的优先，狗会自己跟你熟。',
    comments: [[1008, '葱油饼我会，但是我周末也要烤面包，遗憾。']],
  },
  {
    id: 4,
    member: 1004,
    cate: 7,
    art: 'camera_night-with-stars',
    labels: '周五晚上 免费',
    looks: 658,
    likes: [1001, 1011, 1013],
    content: '周五晚上去灯塔拍星轨，多带了一个三脚架。没有相机也行，手机我教你。风大，穿厚一点。',
  },
  {
    id: 5,
    member: 1011,
    cate: 14,
    art: 'books_backpack',
    labels: '一到六年级',
    price: 30,
    looks: 527,
    likes: [1014],
    content: '家里的小学课外书四十本，一起三十块。书里有孩子画的小人，不影响看，可能更好看。',
    comments: [[1009, '我要，给农场的小书架。周六进城送菜的时候来拿。']],
  },
  {
    id: 6,
    member: 1012,
    cate: 31,
    art: 'delivery-truck_package',
    labels: '五险 有工牌',
    looks: 1240,
    content: '大力家政招搬家师傅两名，月薪七千起。力气可以练，脾气要好：客人的旧沙发，也要当宝贝搬。',
  },
  {
    id: 7,
    member: 1001,
    cate: 6,
    art: 'umbrella_sewing-needle',
    labels: '公共雨伞',
    looks: 1688,
    likes: [1003, 1006, 1010, 1011, 1014],
    content: '公交站的公共雨伞坏了十一把，伞骨我会换，缺一位会补伞面的。周日下午书店二楼，茶和点心管够。',
    comments: [
      [1014, '我来。'],
      [1005, '伞骨我那儿有一箱。'],
    ],
  },
  {
    id: 8,
    member: 1009,
    cate: 4,
    art: 'pickup-truck_carrot',
    labels: '周三 周六',
    looks: 349,
    content: '每周三、周六早上五点半，竹溪茶山路口进城，副驾空着。不收钱，帮我下两箱菜就行。',
  },
  {
    id: 9,
    member: 1003,
    cate: 21,
    art: 'house-with-garden_key',
    labels: '朝南 可短租',
    price: 2600,
    looks: 1975,
    content: '望湖路一室一厅，茶室楼上，三楼，月租两千六。早上有鸟叫，晚上有茶香，周末楼下会有点热闹。',
  },
  {
    id: 10,
    member: 1008,
    cate: 12,
    art: 'cupcake_chair',
    labels: '拆单卖',
    price: 150,
    looks: 604,
    content: '烘焙店换桌椅，四套木头的，一百五一套。桌角有点圆，是被孩子们磨的。',
  },
  {
    id: 11,
    member: 1006,
    cate: 6,
    art: 'sunflower_bucket',
    labels: '傍晚六点',
    looks: 1122,
    likes: [1001, 1011],
    content: '今天进多了向日葵，傍晚六点以后放门口，路过的人自己拿，一人一枝。给住院的人拿，可以拿三枝。',
  },
  {
    id: 12,
    member: 1014,
    cate: 51,
    art: 'key_ribbon',
    labels: '船钉巷',
    looks: 273,
    content: '捡到一串钥匙，系着红绳，绳结打得很好。挂在裁缝店门口的钉子上了，自己来取，说得出有几把就行。',
  },
  {
    id: 13,
    member: 1002,
    cate: 7,
    art: 'fishing-pole_fish',
    labels: '收摊以后',
    looks: 815,
    likes: [1007],
    content: '下午三点去三号码头钓鱼，缺一个说话的人。鱼钓到了归你，牛吹了归我。',
    comments: [[1007, '周伯，你上次那条“这么大”的，我帮你称过，六两。']],
  },
  {
    id: 14,
    member: 1007,
    cate: 13,
    art: 'mobile-phone_fish',
    labels: '防水 有鱼味',
    price: 300,
    looks: 390,
    content: '换了新手机，旧的三百。掉进海里两次，都活过来了。屏幕右下角有一道，像条小鱼。',
  },
  {
    id: 15,
    member: 1013,
    cate: 22,
    art: 'cat-face_couch-and-lamp',
    labels: '限爱猫的人',
    price: 1100,
    looks: 1433,
    content: '星海街合租，次卧，月租一千一，网很快。室友是我和两只猫，其中一只叫“分号”，已经找回来了。',
  },
]

/** The newest first. */
export const posts = records(({ founded }) =>
  rows.map(({ art, labels, comments = [], likes = [], top = false, ...row }, at): Post => {
    const time = founded - (at * 9 + 0.6) * hour
    return {
      ...row,
      top,
      pictures: art ? [`/pictures/goods/${art}.png`, `/pictures/goods/${art}-2.png`] : [],
      labels: labels?.split(' ') ?? [],
      phone: `1380000${row.member}`,
      shares: Math.round(row.looks / 40),
      likes,
      comments: comments.map(([member, text], number) => ({
        id: row.id * 100 + number + 1,
        member,
        text,
        time: time + (number + 1) * 600_000,
      })),
      time,
    }
  }),
)

export const postOf = (city: City, id: Id) => byId(posts(city), id, '信息不存在或已删除')
