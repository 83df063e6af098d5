/*
 * Answers the help pages from a list of questions that is built once, when the module loads.
 * `problemList` filters it and returns the ids and titles of one page; `detail` takes such an id
 * and returns the answer. Ids follow the position in the list, so a row inserted in the middle
 * shifts the ids after it.
 */
import type { Actions } from '../city/actions.ts'
import { getById, paginate } from '../city/records.ts'

const classes = [
  { id: 1, name: '买东西', img: '/pictures/icons/merchant/paymentNo.png' },
  { id: 2, name: '退款售后', img: '/pictures/icons/merchant/refunNo.png' },
  { id: 3, name: '一卡通', img: '/pictures/icons/merchant/member.png' },
  { id: 4, name: '开店', img: '/pictures/icons/merchant/qyrk.png' },
]

const texts: [category: number, question: string, answer: string, recommended?: true][] = [
  [1, '付了款，订单在哪里看？', '在“我的”里点“我的订单”。待付款的订单保留两天。', true],
  [1, '券码怎么用？', '到店后打开订单，把券码给店员看，或者让店员扫一扫。每个码只能用一次。', true],
  [1, '可以改收货地址吗？', '付款之前可以在结算页更换。付款后请马上联系商家。'],
  [1, '红包为什么用不了？', '红包有使用门槛和有效期，有的只能在一家店使用。结算页会列出现在能用的。'],
  [2, '怎么申请退款？', '打开订单，点“申请售后”，选择原因并上传照片。商家会在两天内答复。', true],
  [2, '退款多久到账？', '余额支付的立即退回，微信支付的一到三个工作日退回。'],
  [2, '商家拒绝退款怎么办？', '可以补充照片再申请一次，也可以联系平台客服。'],
  [3, '一卡通有什么用？', '在有标志的店里买单享受折扣，买会员商品更便宜，还有每周一次的特权。', true],
  [3, '一卡通到期了怎么办？', '在一卡通页面续费。没用完的天数会加在后面。'],
  [4, '怎么把我的店开到这里？', '在“商铺入驻”填写资料，选择套餐。审核通过后，街坊就能搜到你的店。', true],
]
const districts = ['湖滨', '老港', '竹溪', '蓝洞']
/**
 * `at` starts at 0, so this gives 1 to 12. Four districts make 48 questions, and with the ten in
 * `texts` the ids run from 1 to 58.
 */
const months = Array.from({ length: 12 }, (_, at) => at + 1)
/** Gives one category several pages of questions. */
const long = districts.flatMap((district) =>
  months.map((month): (typeof texts)[number] => [
    4,
    `${district}${month}月的市集怎么报名摆摊？`,
    `${district}的市集在${month}月的第一个周六。请提前一周带上营业执照，到街道服务中心登记摊位。`,
  ]),
)

const questions = [...texts, ...long].map(([type, title, answer, recommended], at) => ({
  id: at + 1,
  type,
  title,
  answer,
  recommended,
}))

export default {
  helper: {
    helpInfo: () => ({
      adv: [
        { img: '/pictures/scenes/lake.png', url: 'pages/subPages/customer/customer' },
        { img: '/pictures/scenes/street.png', url: 'pages/mainPages/Settled/Settled' },
      ],
      class: classes,
    }),
    problemList({ fields: { is_recommend, type_id, search = '', page, page_index } }) {
      // A `type_id` that is missing, 0 or not a number turns that filter off. An empty search
      // matches every title; answers aren't searched.
      const found = questions.filter(
        ({ type, title, recommended }) =>
          (is_recommend !== '1' || recommended) &&
          (!Number(type_id) || type === Number(type_id)) &&
          title.includes(search),
      )
      const { rows, pages } = paginate(found, page, Number(page_index) || 10)
      // `total` is the number of pages, not of questions.
      return { list: rows.map(({ id, title }) => ({ id, title })), total: pages }
    },
    detail({ fields }) {
      const { title, answer } = getById(questions, fields.id, '没有找到这个问题')
      return { title, content: `<p>${answer}</p>` }
    },
  },
} satisfies Actions
