import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { getById, type Id, perCity } from '../city/records.ts'

export interface Article {
  id: number
  title: string
  summary: string
  picture: string
  /** Id of a category in `articleCategories`. */
  cate: number
  author: number
  /** HTML. */
  content: string
  /** Id of the goods that the article is about. */
  goods?: number
  reads: number
  time: number
}

export const articleCategories = [
  {
    id: 1,
    name: '城事',
    list: [
      { id: 11, name: '出行' },
      { id: 12, name: '公告' },
    ],
  },
  {
    id: 2,
    name: '吃喝',
    list: [
      { id: 21, name: '老店' },
      { id: 22, name: '时令' },
    ],
  },
  {
    id: 3,
    name: '人物',
    list: [
      { id: 31, name: '手艺' },
      { id: 32, name: '邻居' },
    ],
  },
  {
    id: 4,
    name: '去处',
    list: [
      { id: 41, name: '湖边' },
      { id: 42, name: '老港' },
      { id: 43, name: '竹溪' },
    ],
  },
  {
    id: 5,
    name: '安家',
    list: [
      { id: 51, name: '楼盘' },
      { id: 52, name: '租房' },
    ],
  },
]

interface Row {
  id: number
  title: string
  summary: string
  scene: string
  cate: number
  author: number
  /** One paragraph per line. */
  text: string
  goods?: number
  reads: number
}

/** Newest first, about two days apart. */
const rows: Row[] = [
  {
    id: 1,
    title: '环湖路周日不让汽车走了',
    summary: '早上六点到晚上八点，十一公里全部留给步行、跑步和自行车。',
    scene: 'lake',
    cate: 11,
    author: 1004,
    reads: 18420,
    text: `从这个周日起，环湖路每周有一天没有汽车。东岸的停车场照常开放，下车以后，请把速度也放下来。
路口会有穿橙色背心的志愿者。如果您要送老人去医院，告诉他们，杆子马上抬起来。
第一次试行那天，有人在路中间铺了一张野餐布。我们觉得可以。`,
  },
  {
    id: 2,
    title: '周伯的面，为什么只卖到下午两点',
    summary: '三十一年，两口锅，一把竹筷子。他说手比脑子记得牢。',
    scene: 'street',
    cate: 21,
    author: 1001,
    goods: 101,
    reads: 15236,
    text: `凌晨三点半，船钉巷只有一盏灯亮着。周伯先烧水，再和面，第三件事是打开收音机。
“卖到两点，是因为我老伴两点下班。”他把面抛进锅里，“从前她在码头过秤，我就在这儿等。现在她退休了，我还是两点收摊，改不掉了。”
面汤的方子他从来不藏：筒骨、小黄鱼、一点点猪油。“你们学不去的，”他指指墙上的钟，“你们起不来。”`,
  },
  {
    id: 3,
    title: '七条看日落的长椅，我们都坐过了',
    summary: '第五条最好，但是它旁边有一只很凶的鹅。',
    scene: 'lake',
    cate: 41,
    author: 1004,
    goods: 105,
    reads: 12874,
    text: `从环湖东路一号开始往南数。第一条能看见桥，第二条能看见岛，第三条被树挡住了，但是凉快。
第五条正对着太阳落下去的地方。鹅住在左边的芦苇里，七点以后回家，请错开它的时间。
第七条最小，只坐得下两个人。这样也好。`,
  },
  {
    id: 4,
    title: '老盐仓里的三家小店',
    summary: '一杯咖啡、一只碗、一出戏，正好一个下午。',
    scene: 'harbour',
    cate: 42,
    author: 1001,
    goods: 203,
    reads: 9531,
    text: `盐仓路只有一百二十米长。从前每天有四十条船的盐在这里过夜，现在墙里还是渗得出咸味。
先去七号拉一只碗，手上的泥不用洗太干净；再去五号喝一杯加海盐的拿铁；天黑以后，一号的九十九个座位会慢慢坐满。
回去的时候走旧码头街，风从海上来，戏里的台词会再响一遍。`,
  },
  {
    id: 5,
    title: '这个月，菜场里该买什么',
    summary: '问了七个摊主，他们都说：看谁排队。',
    scene: 'market',
    cate: 22,
    author: 1009,
    goods: 302,
    reads: 8760,
    text: `方竹每个月写一次。原则只有一条：便宜的、多的、带泥的，就是当季的。
叶子菜挑有虫眼的，瓜果挑长得丑的，鱼挑瞪着你的。
买多了不要紧，隔壁总有人少买了葱。`,
  },
  {
    id: 6,
    title: '十八路公交改道，多停一站“茶山路口”',
    summary: '去竹溪不用再走那两公里上坡了。',
    scene: 'tea',
    cate: 11,
    author: 1011,
    reads: 7315,
    text: `新站牌就在三亩田农场的门口。首班早上六点十分，末班晚上九点四十，中间二十分钟一班。
司机老郑说，车上可以带菜，可以带鸡，鸡要买票。他是开玩笑的，鸡不用。`,
  },
  {
    id: 7,
    title: '顾青修好了一台一九六二年的收音机',
    summary: '修了四十天，收费二十块。里面还存着一张糖纸。',
    scene: 'street',
    cate: 31,
    author: 1001,
    reads: 11208,
    text: `收音机是梁婶送来的，说是嫁妆。电容全坏了，喇叭纸盆像一片枯叶。
顾青找遍了三个城市的旧货摊，最后在自己抽屉里找到一只能用的电子管。
响起来的那一刻，正好在播天气预报。梁婶说：“声音没变，就是说的天气不一样了。”`,
  },
  {
    id: 8,
    title: '灯塔为什么每十二秒亮一次',
    summary: '每座灯塔都有自己的节奏，水手闭着眼也知道到家了。',
    scene: 'harbour',
    cate: 42,
    author: 1010,
    goods: 202,
    reads: 6902,
    text: `往北四十海里的那座，是六秒；往南的那座，是十五秒。十二秒，就是青澜。
江远的爷爷守过这座塔。他说最难熬的不是台风，是没有风的夜里，听得见自己的表。
现在灯是自动的。但是每年最后一天，江远还是会上去，把玻璃擦一遍。`,
  },
  {
    id: 9,
    title: '茶山上的第一个周末',
    summary: '采了四个小时，炒出来一小包，够喝三天。',
    scene: 'tea',
    cate: 43,
    author: 1003,
    goods: 904,
    reads: 5874,
    text: `一芽一叶，指甲不能掐，要提。提错了也没人说你，只是晚上那杯茶会告诉你。
炒茶的铁锅两百度，小满的爸爸徒手翻。他让我们试了三秒，我们笑了三分钟。
下山的时候每个人都抱着自己那一小包，像抱着一只会睡着的动物。`,
  },
  {
    id: 10,
    title: '谁把伞挂在了公交站',
    summary: '红的归红的，蓝的归蓝的，用完请挂回任何一个站。',
    scene: 'street',
    cate: 32,
    author: 1014,
    reads: 10467,
    text: `没有人承认。我们只查到，每把伞的伞骨都被人修过，伞面上的补丁是脚踏缝纫机踩的。
挂出去六十把，三个月后数了数，六十四把。
有人还了伞，又多挂了自己的。`,
  },
  {
    id: 11,
    title: '盐仓小剧场的第一百个座位',
    summary: '一共只有九十九个。第一百个，在后台。',
    scene: 'market',
    cate: 31,
    author: 1011,
    goods: 108,
    reads: 4619,
    text: `那是一把旧藤椅，给当天过生日的人坐。他会看见演员怎么换衣服，怎么深呼吸，怎么在黑暗里碰一下拳头。
要坐这个座位，只要在售票口说一声“今天是我生日”。没有人查证件。`,
  },
  {
    id: 12,
    title: '羽毛球馆的周三晚上',
    summary: '有人来减肥，有人来吵架，最后都去吃了夜宵。',
    scene: 'market',
    cate: 32,
    author: 1013,
    goods: 905,
    reads: 3987,
    text: `我们按水平分场：一号场叫“会发球”，六号场叫“别让他发球”。
夏知写了个小程序排对阵，三个月里出过一次错，把一对刚离婚的夫妻排成了搭档。
他们赢了那天的比赛。`,
  },
  {
    id: 13,
    title: '阿茉教你：五块钱的花也能开一个星期',
    summary: '斜着剪，每天换水，别放在水果旁边。',
    scene: 'lake',
    cate: 31,
    author: 1006,
    goods: 304,
    reads: 8145,
    text: `剪根要斜，四十五度，在水里剪。叶子泡在水里会烂，下面的都摘掉。
苹果和香蕉会催着花老，请让它们住在不同的房间。
第六天它低头了，把花头剪下来，漂在碗里，还能看两天。`,
  },
  {
    id: 14,
    title: '市民卡、公交卡、图书证，现在是一张',
    summary: '旧卡不用换，去任何一个社区窗口刷一下就行。',
    scene: 'street',
    cate: 12,
    author: 1013,
    reads: 13390,
    text: `窗口周一到周六都开，中午不关门。老人可以让家里人代办，带两个人的证件。
借书多了两本，公交多了一次换乘优惠。
办事的姑娘说，排队最长的一天，是有人传“今天送西瓜”。没有送西瓜，但是第二天真的有人送来了。`,
  },
  {
    id: 15,
    title: '渡船最后一次鸣笛以后',
    summary: '它没有开走，只是换了一种热闹。',
    scene: 'harbour',
    cate: 42,
    author: 1007,
    goods: 906,
    reads: 7028,
    text: `通桥那天，“夜航船”号把汽笛拉了整整一分钟。船长下船，把钥匙交给江远，说：别让它闲着。
现在船舱里有四十个座位、一个吧台、一个总也修不好的音箱。
涨潮的时候，杯子里的酒会轻轻晃。老客人说，这才是它原来的味道。`,
  },
  {
    id: 16,
    title: '学府一号月底交房，先看这四个地方',
    summary: '窗框、地漏、水表，还有傍晚五点的电梯。',
    scene: 'street',
    cate: 51,
    author: 20001,
    reads: 6204,
    text: `交房那天人多，验房单可以带回家慢慢写，十五天内都算数。
往每个地漏倒一杯水，关上窗听一分钟，再去把水表的数字拍下来。
最后等到傍晚五点坐一次电梯。以后每天都是那个时候回家。`,
  },
  {
    id: 17,
    title: '码头壹号公馆开了样板间，江景在北面',
    summary: '三室和四室各一套，周末看房要先约。',
    scene: 'harbour',
    cate: 51,
    author: 20002,
    reads: 5377,
    text: `样板间在一号楼十二层，电梯出来左手边。三室朝南，江在厨房那一面，所以洗碗的人看得最久。
周六周日每半小时一批，每批六个人。带孩子来的，售楼处有一箱积木。`,
  },
  {
    id: 18,
    title: '第一次租房，签字以前问这五句',
    summary: '押金什么时候退，热水器几岁了，楼上住的是谁。',
    scene: 'lake',
    cate: 52,
    author: 20001,
    reads: 9120,
    text: `押金什么时候退，写进合同，不要只说“放心”。水电煤的底数当场抄，两个人都签字。
热水器几岁了，坏了谁修。楼上住的是谁，几点睡。
最后一句问自己：下雨天从地铁站走回来，愿意吗？`,
  },
]

/** Newest first. */
export const articles = perCity(({ founded }) =>
  rows.map(
    ({ text, scene, ...row }, at): Article => ({
      ...row,
      picture: `/pictures/scenes/${scene}.png`,
      content: text
        .split('\n')
        .map(
          (line, number) => `<p>${line}</p>${number ? '' : `<p><img src="/pictures/scenes/${scene}.png" alt=""></p>`}`,
        )
        .join(''),
      time: founded - (at * 2.3 + 0.2) * day,
    }),
  ),
)

export const getArticle = (city: City, id: Id) => getById(articles(city), id, '文章不存在或已删除')
