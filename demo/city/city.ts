import { type Article, foundArticles } from '../info/articles.ts'
import { rememberPast } from '../orders/past.ts'
import { type Form, foundForms } from '../platform/formRecords.ts'
import { privacyTerms, userTerms } from '../platform/terms.ts'
import { foundPosts, type Post } from '../posts/posts.ts'
import type { Ask } from './actions.ts'
import { Refusal } from './actions.ts'
import { type Agent, foundAgents } from './agents.ts'
import { dayText, festivalNear } from './calendar.ts'
import { foundGoods, type Goods } from './goods.ts'
import { foundPeople, type Member } from './members.ts'
import type { Order } from './orders.ts'
import { foundStores, type Store } from './stores.ts'

export interface Notice {
  id: string
  title: string
  /** HTML. */
  content: string
  createtime: string
}

/**
 * The stand-in city. It keeps one truth: a member, a store, a goods item, an order exists once, whichever module asks.
 *
 *   city.stores, city.stock, city.members …   lists to search
 *   city.store(3), city.goods('101') …        one of them by its id; the user is told when there is none
 *   place(), pay() in world/orders.ts         every order goes through them, and every change of money and stock
 *
 * The records lie in world/ and speak plainly: prices in yuan, times in ms. The modules beside this file (member.ts,
 * platform.ts …) answer the app's requests: they look at the records and give them the names that the app reads.
 */
export class City {
  /** Fixed answers for single actions, to bring about what the city itself never says. */
  replies = new Map<string, (ask: Ask) => Response | Promise<Response>>()
  now = () => Date.now()

  members: Member[] = foundPeople(this.now())
  stores: Store[] = foundStores()
  /** All goods of all stores. */
  stock: Goods[] = foundGoods(this.now())
  orders: Order[] = []
  articles: Article[] = foundArticles(this.now())
  posts: Post[] = foundPosts(this.now())
  notices: Notice[] = foundNotices(this.now())
  agents: Agent[] = foundAgents()
  forms: Form[] = foundForms(this.now())

  /** Goods whose sale somebody wants to be reminded of. */
  reminders = new Set<number>()
  /** The pictures that the operators lay over the home page, if any. */
  advert?: object
  /** Files that users have sent, by their address. */
  uploads = new Map<string, File>()

  /** Gate types for which members still have to follow the official account. */
  unfollowed = ['0']

  platformInfor = {
    name: '青澜生活',
    logo: '/pictures/icons/logo.png',
    phone: '0571-8866-1000',
    loading: '',
    /** 1: Korean alternates. */
    languageStatus: 0,
    /** 1: a picture code before each code to a phone. */
    verifycode: 0,
    /** 0: binding a phone asks for the code sent to it. */
    smsver: 0,
    newpayonline: 1,
    privatestatus: '0',
    tousercenter: 0,
    citycardflag: 1,
    houseinfo: 0,
    cancellation: '1',
    transfer1510: 0,
    videoimg: '/pictures/scenes/harbour.png',
    cancomment: '0',
    newpocket: 0,
    agent_iamge: '',
  }

  words = {
    sysname: '青澜生活',
    credittext: '积分',
    moneytext: '余额',
    yjtext: '佣金',
    fxstext: '推广员',
    xxtext: '团队',
    myposter: '我的海报',
    halfcardtext: '一卡通',
    maidantext: '到店买单',
    shangchengtext: '外卖',
    jiagsmext: '价格说明',
    shiylctext: '使用流程',
    flag074: 1,
    examineing: '0',
    textc: '#1f2329',
    bgc: '#f7f7f7',
  }

  customerService = {
    suspension: '1',
    logoloca: '0',
    logoleft: '12',
    logobottom: '80',
    logowidth: '50',
    susicon: '/pictures/icons/merchant/spLt.png',
    type: '0',
    qrcode: '/pictures/code.svg?text=pages%2FsubPages%2Fcustomer%2Fcustomer',
    tel: '0571-8866-1000',
    url: '',
    payclose: '0',
    imgstyle: { width: 750, height: 360 },
    listimgstyle: { width: 750, height: 420 },
  }

  registration = {
    sms_switch: 1,
    img_switch: 0,
    describe: userTerms,
    privacy: privacyTerms,
  }

  constructor() {
    rememberPast(this)
  }

  member = (mid: Id) => one(this.members, 'mid', mid, '没有找到这位居民')
  store = (id: Id) => one(this.stores, 'id', id, '没有找到这家店')
  goods = (id: Id) => one(this.stock, 'id', id, '商品不存在或已下架')
  order = (id: Id) => one(this.orders, 'id', id, '没有找到这个订单')
  article = (id: Id) => one(this.articles, 'id', id, '文章不存在或已删除')
  post = (id: Id) => one(this.posts, 'id', id, '信息不存在或已删除')
  form = (id: Id) => one(this.forms, 'id', id, '表单不存在或已删除')
  notice = (id: Id) => one(this.notices, 'id', id, '公告不存在或已删除')
}

/** Requests bring ids as text. */
type Id = number | string | undefined

function one<T, K extends keyof T>(records: T[], key: K, id: Id, missing: string): T {
  const record = records.find((one) => String(one[key]) === String(id))
  if (!record) throw new Refusal(missing)
  return record
}

export const foundCity = () => new City()

/** Something for each way to pay, until the shelves have pages of their own. */
const cashier = 'pages/mainPages/payment/payment'
const firstOrders = [
  [101, '虾爆鳝面加卤蛋：余额够付'],
  [102, '望湖双人下午茶：余额不够，其余用微信付'],
  [401, '会员每月一杯手冲：兑换券抵扣，其余用云闪付'],
]

function foundNotices(now: number): Notice[] {
  const festival = festivalNear(now)
  const [first, ...others] = [
    festival
      ? {
          title: `${festival.name}假期服务时间调整`,
          content: `<p>${festival.name}（${dayText(festival.date)}）前后三天，人工客服九点至十八点在线，外卖和同城配送照常。</p>`,
        }
      : {
          title: '人工客服延长到晚上十点',
          content: '<p>应大家的要求，人工客服每天八点至二十二点在线。深夜请先留言，早上第一个回您。</p>',
        },
    {
      title: '环湖路周日步行，请提前安排出行',
      content: '<p>每周日六点至二十点，环湖路只对行人和自行车开放。月牙湾酒店的客人请从学府路进出。</p>',
    },
    {
      title: '新邻居，先来一碗面：试试怎么付款',
      content: `<p>送您 20 元余额、25 元兑换券和一个月的一卡通。</p><ul>${firstOrders
        .map(([goods, text]) => `<li><a href="${cashier}?orderid=0&amp;deliverystring=goods-${goods}">${text}</a></li>`)
        .join('')}</ul><p>先选微信支付再取消，回来换一种方式，就会得到新的交易号。</p>`,
    },
    {
      title: '谨防冒充客服的电话',
      content: '<p>我们不会打电话让您转账，也不会索要验证码。接到这样的电话，请挂断，再打 0571-8866-1000 核实。</p>',
    },
  ]
  return [first, ...others].map((notice, at) => ({
    ...notice,
    id: String(at + 1),
    createtime: dayText(now - (at * 6 + 1) * 86_400_000),
  }))
}
