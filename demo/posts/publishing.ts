/*
 * Serves the form for writing a post and stores what comes back from it. The category's rules
 * decide what the form offers: `preparation` sends the settings for a new post, and `editPocket`
 * sends the values of an existing one. `release` checks the fields with `parsePost`, then writes
 * them over the author's post or adds a new one. A new post starts as `unpaid` and goes on to
 * `publishPost` in the same call, unless a fee is due in money.
 */
import { type ActionContext, type Actions, Refusal, requireMember } from '../city/actions.ts'
import { goodsKinds } from '../city/goods.ts'
import { hasMembershipCard } from '../city/members.ts'
import { credit } from '../city/money.ts'
import { splitList } from '../city/parseFields.ts'
import { parsePlace } from '../city/places.ts'
import { getById, newId, paginate } from '../city/records.ts'
import { getLinkPreview } from './listing.ts'
import { packetOffers, pinOffers } from './orders.ts'
import { requireOwnPost } from './postManagement.ts'
import { type Post, postCategories, posts } from './posts.ts'
import { getCategoryRules, publishPost } from './rules.ts'

/**
 * Holds categories and subcategories side by side. Their ids can't clash, because a subcategory's
 * id is ten times that of its category plus its position: 2 is a category, and 21 is its first
 * subcategory.
 */
const allCategories = postCategories.flatMap((one) => [one, ...one.list])
const requireCategory = (id?: string) => getById(allCategories, id, '请选择发布类别').id

/** The custom form of a category, filled in with a post's answers. */
function formFor(cate: number, answers: Post['answers'] = []) {
  // A subcategory gets the form of its category: 31 finds the rules of 3, and its form has the id
  // 27031. A category without a form, such as 1, gets the id 0 and `null` as its list.
  const { form } = getCategoryRules(cate)
  // Answers are matched by title, not by position, so titles must be unique within a form. An
  // answer whose title is no longer in the form isn't filled in.
  const answerTo = (title: string) => answers.find((one) => one.title === title)?.value
  const list = form?.map(({ id, data }) => ({ id, data: { ...data, value: answerTo(data.title) } })) ?? null
  return { diyformid: form ? 27000 + cate : 0, diyform: { list } }
}

/**
 * Checks the fields and changes nothing itself, so `release` can call it before it touches the
 * stored post.
 */
function parsePost({ fields, city }: ActionContext): Partial<Post> {
  const { content = '', datas, linkid, linkplugin } = fields
  if (!content.trim()) throw new Refusal('请填写内容描述')
  const place = fields.locastatus === '1' ? parsePlace(fields) : undefined
  const price = fields.transferstatus === '1' ? Number(fields.transfermoney) : undefined
  // The negated comparison also refuses `NaN`, which `Number` gives for a missing price or for
  // text. `price <= 0` would let `NaN` through.
  if (price !== undefined && !(price > 0)) throw new Refusal('请填写正确的转让费')
  const answers = datas ? (JSON.parse(datas) as { id: string; data: string | string[]; title: string }[]) : []
  // `editPocket` sends "0" as the `linkid` of a post without a link. `Number` makes that 0, so the
  // post gets no link.
  const link = Number(linkid) ? { plugin: Number(linkplugin), id: Number(linkid) } : undefined
  if (link) link.plugin === 6 ? city.store(link.id) : city.goods(link.id)
  // `release` copies this object onto the post, including keys that are `undefined`, so an edit
  // can clear the place, video or link. For `transferstatus` "2", which `editPocket` sends for a
  // sold item, the price keys are left out altogether, and the post keeps the price it was sold
  // at.
  return {
    cate: requireCategory(fields.type),
    content,
    contact: fields.nickname,
    phone: fields.phone ?? '',
    shareTitle: fields.share_title,
    labels: splitList(fields.keyword),
    pictures: splitList(fields.img),
    video: fields.video_link || undefined,
    place: place && { ...place, address: fields.address ?? '' },
    ...(fields.transferstatus !== '2' && { price, oldPrice: fields.transferom }),
    link,
    answers: answers.map(({ id, data, title }) => ({ kind: id, title, value: data })),
  }
}

export default {
  pocket: {
    classList({ city, member }) {
      const isMember = member !== undefined && hasMembershipCard(member, city.now())
      // 1 marks a category that this reader can't use yet. Someone who isn't signed in counts as
      // having no card. Subcategories are marked too, since they share their category's rules.
      const noflag = (cate: number) => (getCategoryRules(cate).membersOnly && !isMember ? 1 : 0)
      const listing = ({ id, name }: { id: number; name: string }) => {
        return { id: String(id), name, title: name, noflag: noflag(id) }
      }
      const list = postCategories.map(({ picture, list, ...one }) => ({
        ...listing(one),
        cate_one: String(one.id),
        img: picture,
        color: '#1f2329',
        isnav: '0',
        list: list.map((narrower) => ({ ...listing(narrower), cate_two: String(narrower.id) })),
      }))
      return { list }
    },

    getDisclaimer: ({ city }) => ({
      disclaimer: '信息由居民自己发布，见面交易请选在人多的地方，先看货再付款。',
      hidesettle: 0,
      korea: city.platformInfor.languageStatus,
    }),

    /** The settings of the form for a category. */
    preparation(context) {
      const { nickname, mobile } = requireMember(context)
      const cate = requireCategory(context.fields.id)
      // Missing prices become 0, which also switches off that way to pay. Category 2 gives "5.00"
      // and "50.00" with both ways on; category 1 gives "2.00" and "0.00" with points off.
      // `labels` is split at spaces, so a label can't contain one.
      const { fee = 0, points = 0, sells, links, labels, tip } = getCategoryRules(cate)
      return {
        set: {
          locastatus: '1',
          hideaudio: 1,
          hideimg: 0,
          hidevideo: 0,
          hidecontacts: '0',
          hidetel: '0',
          hidetitle: '0',
          contenttip: tip,
          transfer: sells ? 1 : 0,
          linkinfo: links ? 1 : 0,
          wxapptip: '0',
          tempId: '',
        },
        label: labels.split(' '),
        price: fee.toFixed(2),
        credit: points.toFixed(2),
        usecredit: points ? 1 : 0,
        usemoney: fee ? 1 : 0,
        ...formFor(cate),
        user: { nickname, mobile },
      }
    },

    editPocket(context) {
      const post = requireOwnPost(context)
      const { link, place, price, oldPrice, sold } = post
      // Ids above 9 belong to subcategories, and dividing by ten finds the category: 23 gives 2.
      // In `transferstatus`, a sale takes precedence over a price, so that saving the form doesn't
      // reset the price of a sold item.
      return {
        onetype: post.cate > 9 ? Math.floor(post.cate / 10) : post.cate,
        type: post.cate,
        content: post.content,
        nickname: post.contact ?? context.city.member(post.member).nickname,
        phone: post.phone,
        share_title: post.shareTitle ?? '',
        keyword: post.labels,
        img_url: post.pictures,
        video_url: post.video ?? '',
        video_link: post.video ?? '',
        locastatus: place ? '1' : '0',
        address: place?.address ?? '',
        location: { lat: place?.lat ?? '', lng: place?.lng ?? '' },
        transferstatus: sold ? '2' : price ? '1' : '0',
        transfermoney: price?.toFixed(2) ?? '',
        transferom: oldPrice ?? '',
        linkid: String(link?.id ?? 0),
        linkplugin: String(link?.plugin ?? ''),
        ...getLinkPreview(context.city, link),
        ...formFor(post.cate, post.answers),
      }
    },

    /** The goods and stores that a post can link to. */
    linkInfo({ city, fields: { name = '', page } }) {
      // The `plugin` number goes back to `parsePost` with the link. Goods use numbers up to 5 here
      // because 6 means a store there.
      const goods = city.goodsOnSale
        .filter(({ kind }) => goodsKinds[kind] <= 5)
        .map(({ id, name, picture, kind }) => ({ id, name, thumb: picture, plugin: goodsKinds[kind] }))
      const stores = city.stores.map(({ id, name, logo }) => ({ id, name, thumb: logo, plugin: 6 }))
      // Filters before paging, so that the number of pages counts the matches alone. Goods come
      // before stores.
      const { rows, pages } = paginate(
        [...goods, ...stores].filter((one) => one.name.includes(name)),
        page,
      )
      return { list: rows, page_number: pages }
    },

    /** Publishes a post, or edits it. An author who has paid the fee doesn't pay again. */
    release(context) {
      const { city, fields } = context
      const author = requireMember(context)
      const before = fields.id ? requireOwnPost(context) : undefined
      const content = parsePost(context)
      const { fee, points, membersOnly, reviewed } = getCategoryRules(content.cate!)
      if (membersOnly && !hasMembershipCard(author, city.now())) throw new Refusal('此分类为会员专区,请先成为会员')
      // The fee is due for a new post and for one that is still `unpaid`. Other edits cost
      // nothing.
      const waits = Boolean(fee) && (!before || before.state === 'unpaid')
      // Points are accepted only where the category has a price in points. In category 1,
      // `paytype` "1" still leads to a payment in money.
      const inPoints = waits && points !== undefined && fields.paytype === '1'
      // This is the last check before anything is stored. With 49 points and a price of 50,
      // neither the posts nor the points change.
      if (inPoints && author.points < points) throw new Refusal('积分不足')

      const blank = { opened: [], remark: '', top: false, looks: 0, shares: 0, sharers: [], likes: [], comments: [] }
      const fresh = { ...blank, id: newId(posts(city)), member: author.mid, state: 'unpaid', time: city.now() }
      const post = before ?? (fresh as unknown as Post)
      // Writes into the stored object itself, so an edited post keeps its id, comments, likes and
      // place in the list.
      Object.assign(post, content)
      if (!before) posts(city).unshift(post)
      if (inPoints) credit(author, -points, '发布信息', city.now(), 'points')
      // Status 1 means that money is still due. The post is already stored, but its state `unpaid`
      // keeps it out of `getVisiblePosts`.
      if (waits && !inPoints) return { status: 1, id: post.id }
      // A shown post skips this if its category has no review, so an edit doesn't renew its time.
      // In a reviewed category such as 4, even a shown post goes back to `waiting`.
      if (post.state !== 'shown' || reviewed) publishPost(city, post)
      return { status: 0, id: post.id }
    },

    extension: () => ({
      set: { is_openTop: 1, is_openRed: 1, fullchnnel: 1 },
      list: pinOffers.map(({ day, price }) => ({ day, price: price.toFixed(2) })),
      red_list: packetOffers.map(({ num, total }) => ({ num, red_price: total.toFixed(2) })),
    }),
  },
} satisfies Actions
