/*
 * Serves the article pages: filters, lists, the article itself, and its comments and likes.
 * Articles and comments come from their own stores, and the actions shape them for display, with
 * `toHeadline` shared by list and detail. Reading is open to everyone, while liking and commenting
 * need a signed-in member.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { createFilterTabs, numberOptions, toFilterOptionsWithAll } from '../city/filters.ts'
import { getMinPrice, goodsKinds } from '../city/goods.ts'
import { getById, paginate } from '../city/records.ts'
import { type Article, articleCategories, articles, getArticle } from './articles.ts'
import { addComment, comments } from './comments.ts'

/** Returns an article as lists show it. */
function toHeadline(city: City, { id, title, summary, picture, cate, author, reads }: Article) {
  // An article stores only its subcategory, so the parent is found by searching the sublists. For
  // an unknown category both names stay undefined.
  const above = articleCategories.find((one) => one.list.some(({ id }) => id === cate))
  const { nickname, avatar } = city.member(author)
  return {
    id,
    title,
    summary,
    display_img: picture,
    one_name: above?.name,
    two_name: above?.list.find((one) => one.id === cate)?.name,
    author: nickname,
    author_img: avatar,
    browse: reads,
  }
}

export default {
  headline: {
    headlineSelectInfo: () => ({
      top: createFilterTabs(['分类', 'class'], ['排序', 'orders']),
      class: toFilterOptionsWithAll(articleCategories),
      orders: numberOptions('最新 最热', 1),
    }),

    HeadlineList({ city, fields: { one_id, two_id, sort, page } }) {
      // A subcategory takes precedence over its parent. With only `one_id` '4', article category
      // 42 passes because 42 / 10 rounds down to 4. If both are absent or 0, every article passes.
      const inClass = ({ cate }: Article) =>
        Number(two_id) ? cate === Number(two_id) : !Number(one_id) || Math.floor(cate / 10) === Number(one_id)
      const found = articles(city).filter(inClass)
      // `found` is a new array from `filter`, so sorting by reads doesn't disturb the stored
      // order, which serves as "newest" for any other `sort`.
      if (sort === '2') found.sort((one, other) => other.reads - one.reads)
      const { rows, pages } = paginate(found, page, 6)
      const head = [
        { thumb: '/pictures/scenes/lake.png', link: 'pages/mainPages/headline/headlineDetail?headline_id=3' },
      ]
      return { list: rows.map((article) => toHeadline(city, article)), total: pages, head }
    },

    HeadlineInfo({ city, fields }) {
      const article = getArticle(city, fields.id)
      // Counted before the result is built, so the number shown includes this visit.
      article.reads++
      const goods = article.goods ? city.goods(article.goods) : undefined
      return {
        ...toHeadline(city, article),
        content: article.content,
        // Article 3 shows several pictures at the top.
        ...(article.id === 3 && {
          advs: ['lake', 'harbour', 'tea'].map((scene) => ({ img: `/pictures/scenes/${scene}.png`, url: '' })),
        }),
        ...(goods && {
          goods: {
            id: goods.id,
            name: goods.name,
            thumb: goods.picture,
            price: getMinPrice(goods),
            oldprice: goods.oldPrice,
          },
          goods_plugin: goods.kind,
          goods_url: `pages/subPages/goods/index?goods_id=${goods.id}&goodsType=${goodsKinds[goods.kind]}`,
        }),
      }
    },

    getComment({ city, member, fields }) {
      const found = comments(city).filter(({ article }) => String(article) === fields.id)
      const { rows, pages } = paginate(found, fields.page)
      // The default turns an absent reply into an explicit null.
      const list = rows.map(({ id, member: mid, text, reply = null, likedBy }) => {
        const { nickname, avatar } = city.member(mid)
        // Visitors who aren't signed in see the like as not given.
        const fabulousState = member && likedBy.has(member.mid) ? 1 : 0
        return { id, avatar, nickname, text, reply, fabulousNum: likedBy.size, fabulousState }
      })
      return { list, total: pages }
    },

    Fabulous(context) {
      const { mid } = requireMember(context)
      const { likedBy } = getById(comments(context.city), context.fields.id, '留言不存在或已删除')
      // Toggles the like: `delete` returns false if the member hadn't liked the comment, and only
      // then is the like added.
      if (!likedBy.delete(mid)) likedBy.add(mid)
    },

    HeadlineComment(context) {
      const { hid, text } = context.fields
      if (!text?.trim()) throw new Refusal('请输入留言')
      // The article is looked up first, so that a comment can't be stored for an unknown id. The
      // text is kept as typed; trimming serves only the check for emptiness.
      addComment(context.city, getArticle(context.city, hid).id, requireMember(context).mid, text)
    },
  },
} satisfies Actions
