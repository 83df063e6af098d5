import type { City } from '../city/city.ts'
import type { Post } from './posts.ts'

/** A field of a category's custom form. */
interface Question {
  id: string
  data: { title: string; is_required?: 1; placeholder?: string; options?: string[]; number?: number }
}

interface Rules {
  /** What publishing costs: `fee` in yuan, or `points` in its place. */
  fee?: number
  points?: number
  membersOnly?: true
  /** A reviewer approves a post before it is published. */
  reviewed?: true
  form?: Question[]
  /** Authors can sell an item (`sells`), or link goods to the post (`links`). */
  sells?: true
  links?: true
  labels: string
  tip: string
}

const rules: Record<number, Rules> = {
  1: { fee: 2, sells: true, labels: '几乎全新 八成新 自提 可以送', tip: '说说它的来历，有什么小毛病也写上' },
  2: {
    fee: 5,
    points: 50,
    links: true,
    labels: '近地铁 可短租 可养宠物 拎包入住',
    tip: '几楼、朝哪儿、多少钱、几时能看房',
  },
  3: {
    labels: '包吃 包住 五险 周末双休',
    tip: '做什么、在哪儿、一个月多少钱',
    form: [
      { id: 'text', data: { title: '工作时间', is_required: 1, placeholder: '例如 9:00-18:00' } },
      { id: 'checkbox', data: { title: '福利', options: ['包早餐', '包午餐', '交通补贴', '海景'] } },
      { id: 'img', data: { title: '工作环境', number: 3 } },
    ],
  },
  4: { reviewed: true, labels: '顺路 不抽烟 可带行李', tip: '从哪儿到哪儿、几点走、空几个座位' },
  5: { labels: '重谢 急', tip: '什么样子、在哪儿、什么时候丢的' },
  6: { labels: '今天 周末 有茶点', tip: '要帮什么忙，或者能帮什么忙' },
  7: { labels: '免费 AA 新手友好', tip: '玩什么、几点、在哪儿见' },
  8: { membersOnly: true, labels: '会员福利', tip: '给一卡通会员的好事' },
}

/** A subcategory has the rules of its category. */
export const getCategoryRules = (cate: number) => rules[cate] ?? rules[Math.floor(cate / 10)]

/** Publishes a post that needs no further payment. In some categories it is reviewed first. */
export function publishPost(city: City, post: Post) {
  post.time = city.now()
  post.state = getCategoryRules(post.cate).reviewed ? 'waiting' : 'shown'
  if (post.state === 'shown') return
  city.schedule(10 * 60_000, () => {
    if (post.state === 'waiting') post.state = 'shown'
  })
}
