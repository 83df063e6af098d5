/*
 * Shows activities to members and lets store staff create and edit them. An activity is stored as
 * goods of the kind `activity`: its ticket types are options of one specification, their prices
 * and places are variants, and the remaining fields sit in `form`. `fillIn` writes this shape, and
 * `ticketTypesOf` reads it back for both the public page and the editing form. Stock holds only
 * the places that are left, so the form adds the taken ones when it loads and subtracts them when
 * it saves.
 */
import { type Actions, Refusal, Success } from '../city/actions.ts'
import { formatDateTime, toTimestamp } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { type Goods, getLastOptionId, listPrice, setSpecs } from '../city/goods.ts'
import { countOrdered, getOrderHolder, isValidOrder } from '../city/orders.ts'
import { parseAmount, parseCount, parseJson, splitList } from '../city/parseFields.ts'
import { getById } from '../city/records.ts'
import { requireDuty } from '../city/staff.ts'
import { refuseDeleted } from '../merchant/goods.ts'
import { createBlankGoods } from '../merchant/goodsForm.ts'
import { getActivityAddress, getActivityTimes } from './meeting.ts'

/**
 * Ids follow from the position, starting at 1. Goods store the id as `cateid`, so add new names at
 * the end.
 */
const classes = ['亲子', '手作', '运动', '音乐', '读书', '郊游'].map((name, at) => ({ id: at + 1, name }))

interface TicketType {
  /** Missing for a new ticket type. */
  id?: number
  name: string
  price: string
  maxnum: string
  minnum: string
}

/** The ticket types are the options of the activity's only specification. */
const ticketTypesOf = (goods: Goods) => {
  const { specs, variants, stock, form } = goods
  return (specs[0]?.options ?? []).map(({ id, title }) => {
    const variant = variants[id]
    // The limits are stored as one text: `20/2` under `group4` means at most 20 and at least 2
    // people for ticket type 4. Without an entry both are empty.
    const [maxnum = '', minnum = ''] = (form[`group${id}`] ?? '').split('/')
    return {
      id,
      name: title,
      price: listPrice(goods, { options: [id] }).toFixed(2),
      left: variant?.stock ?? stock,
      maxnum,
      minnum,
    }
  })
}

const activityOf = (city: City, id: string) =>
  getById(
    city.allGoods.filter(({ kind }) => kind === 'activity'),
    id,
    '活动不存在',
  )
/** Returns how many places are taken: for one ticket type, or for the whole activity. */
const taken = (city: City, goods: Goods, group?: number) => countOrdered(city, goods, () => true, group?.toString())

function fillIn(city: City, goods: Goods, fields: Record<string, string>) {
  const onShelf = fields.status === '1'
  refuseDeleted(goods, onShelf)
  if (!fields.title?.trim()) throw new Refusal('请填写活动标题')
  const moments = Object.fromEntries(
    ['activestarttime', 'activeendtime', 'enrollstarttime', 'enrollendtime'].map((name) => {
      // Splits a text such as `2026-05-01 10:00` into date and time. A missing field becomes an
      // empty date.
      const time = toTimestamp(...((fields[name] ?? '').split(' ') as [string, string?]))
      if (!time) throw new Refusal('请填写活动时间和报名时间')
      return [name, time]
    }),
  )
  if (moments.enrollendtime <= moments.enrollstarttime) throw new Refusal('报名结束时间要晚于开始时间')
  const groups = parseJson<TicketType[]>(fields.optionArray)
  // New ticket types never reuse an old id, so earlier sign-ups keep their ticket type.
  let last = getLastOptionId(goods)
  // The default runs only when `id` is missing: with a last id of 3, two new ticket types get 4
  // and 5. The form sends the total number of places, but stock is what is left, so a maximum of
  // 20 with 5 taken is stored as 15. A maximum below the number taken gives 0.
  const rows = groups.map(({ id = ++last, ...group }) => ({
    ...group,
    id,
    price: parseAmount('报名费', String(group.price)),
    stock: Math.max(0, parseCount('最大人数', String(group.maxnum)) - taken(city, goods, id)),
  }))
  // Used only for an activity without ticket types. An empty or unreadable number counts as 0.
  const most = Math.max(0, (Number(fields.maxpeoplenum) || 0) - taken(city, goods))
  const options = rows.map(({ id, name }) => ({ id, title: name, extra: 0 }))
  setSpecs(goods, rows.length ? [{ title: '场次', options }] : [])
  // With ticket types, the activity shows their lowest price and the sum of their places. Saving
  // without the status `1` takes goods off the shelf only if they were on it, and other shelf
  // states stay. The old `form` is spread first, so new values win and unknown keys survive. Once
  // `activestarttime` is stored, `getActivityTimes` uses it instead of the usual weekday.
  Object.assign(goods, {
    name: fields.title.trim(),
    price: rows.length ? Math.min(...rows.map(({ price }) => price)) : parseAmount('报名价', fields.price || '0'),
    starts: moments.enrollstarttime,
    ends: moments.enrollendtime,
    variants: Object.fromEntries(rows.map(({ id, price, stock }) => [id, { price, stock, perDay: 0 }])),
    stock: rows.length ? rows.reduce((sum, { stock }) => sum + stock, 0) : most,
    picture: fields.thumb ?? '',
    pictures: splitList(fields.advs),
    detail: fields.detail ?? '',
    shelf: onShelf ? 'on' : goods.shelf === 'on' ? 'off' : goods.shelf,
    form: {
      ...goods.form,
      ...Object.fromEntries(rows.map(({ id, maxnum, minnum }) => [`group${id}`, `${maxnum}/${minnum}`])),
      ...Object.fromEntries(
        ['cateid', 'addresstype', 'address', 'lat', 'lng', 'diyformid', 'enrolldetail', 'thumbs', 'minpeoplenum'].map(
          (name) => [name, fields[name] ?? ''],
        ),
      ),
      activestarttime: String(moments.activestarttime),
      activeendtime: String(moments.activeendtime),
    },
  })
  // New goods are added last, so a form that was refused above doesn't add an activity here.
  if (!city.allGoods.includes(goods)) city.allGoods.push(goods)
}

export default {
  activity: {
    activityDetail({ city, fields }) {
      const goods = activityOf(city, fields.id)
      const store = city.store(goods.store)
      const now = city.now()
      const groups = ticketTypesOf(goods)
      // Only the first line of an order is compared, so a sign-up has to have the activity there.
      const orders = city.orders.filter(
        (order) => order.paid && isValidOrder(order) && order.lines[0].goods === goods.id,
      )
      const people = orders.map((order) => city.member(getOrderHolder(order))).reverse()
      // `sold` can be higher than the number of orders. Other members stand for the missing participants.
      const first = (goods.id % 7) + 1
      // The id decides where the borrowed members begin: 906 % 7 + 1 = 4. With 10 sold and 4
      // orders, members 4 to 9 of the list fill the gap.
      const others = city.members.slice(first, first + Math.min(6, goods.sold - orders.length))
      // The `status` is 1 before the sign-up starts and 2 while it is open. It is 3 once the
      // sign-up has ended, or if the activity is off the shelf.
      return {
        title: goods.name,
        price: goods.price.toFixed(2),
        optionstatus: groups.length ? 1 : 0,
        salenum: goods.sold,
        pv: goods.likes,
        advs: goods.pictures,
        thumbs: splitList(goods.form.thumbs),
        thumb: goods.picture,
        ...Object.fromEntries(
          Object.entries(getActivityTimes(goods)).map(([name, time]) => [name, formatDateTime(time)]),
        ),
        status: goods.starts > now ? '1' : goods.ends > now && goods.shelf === 'on' ? '2' : '3',
        enrolldetail: goods.form.enrolldetail ?? '<p>报名后请准时到场，来不了请提前一天退款，把名额让给别人。</p>',
        detail: goods.detail,
        specarray: groups.map(({ id, name, price, left }) => ({
          id,
          name,
          price,
          discount_price: goods.memberOff.toFixed(2),
          surplus: left,
        })),
        surplus: goods.stock,
        discount_price: goods.memberOff.toFixed(2),
        vipstatus: goods.membersOnly ? '2' : goods.memberOff ? '1' : '0',
        levelname: city.words.halfcardtext,
        hidestoreinfo: '0',
        sid: store.id,
        storeinfo: {
          storename: store.name,
          storehours: store.hours,
          mobile: store.mobile,
          address: store.address,
          location: { lat: store.lat, lng: store.lng },
        },
        ...getActivityAddress(goods),
        memberlist: [...new Set([...people, ...others])].map(({ avatar }) => avatar),
        bgmusic: goods.id === 906 ? '/music/lake.wav' : '',
      }
    },

    createActivityPage(context) {
      const { city, fields } = context
      const lists = { catelist: classes, diyform: [] }
      // A new activity needs only the choices for the blank form, and no duty is checked for them.
      if (!fields.id) return lists
      const goods = activityOf(city, fields.id)
      requireDuty(context, goods.store, 'manage')
      // The form wants seconds, while the city counts in milliseconds.
      const seconds = Object.entries(getActivityTimes(goods)).map(([name, time]) => [name, Math.floor(time / 1000)])
      // Undoes the subtraction in `fillIn`: 15 places left and 5 taken show as 20, so saving an
      // unchanged form keeps the stock.
      return {
        ...lists,
        activity: {
          title: goods.name,
          cateid: goods.form.cateid || 1,
          ...Object.fromEntries(seconds),
          ...getActivityAddress(goods),
          price: goods.price.toFixed(2),
          maxpeoplenum: goods.stock + taken(city, goods),
          minpeoplenum: goods.form.minpeoplenum || 0,
          diyformid: '',
          thumb: goods.picture,
          logo: goods.picture,
          advs: goods.pictures,
          thumbs: splitList(goods.form.thumbs),
          status: goods.shelf === 'on' ? 1 : 0,
          detail: goods.detail,
          enrolldetail: goods.form.enrolldetail ?? '',
          specarray: ticketTypesOf(goods).map(({ id, name, price, left, maxnum, minnum }) => ({
            id,
            name,
            price,
            maxnum: maxnum || String(left + taken(city, goods, id)),
            minnum: minnum || '1',
          })),
        },
      }
    },

    createActivityApi(context) {
      const { city, fields } = context
      const known = fields.id ? activityOf(city, fields.id) : undefined
      // For an existing activity its own store decides, whatever `sid` was sent, so duty at
      // another store doesn't allow changing it. `sid` counts only for a new one.
      const { store } = requireDuty(context, known?.store ?? fields.sid, 'manage')
      fillIn(city, known ?? createBlankGoods(city, store.id, 'activity'), fields)
      return new Success(known ? '修改成功' : '活动创建成功')
    },
  },
} satisfies Actions
