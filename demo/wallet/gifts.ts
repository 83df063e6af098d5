/*
 * Lets a member give away part of the balance in equal portions, which others claim through a
 * link. The whole sum leaves the giver's balance when the gift is created, each claim pays out one
 * portion, and what is unclaimed after seven days goes back. Nothing stores how many portions are
 * left: it follows from the list of claims, which the claim check, the lists and the refund all
 * read.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { day, formatDateTime } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { credit, roundToCents } from '../city/money.ts'
import type { PastEvent } from '../city/past.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'
import { getById, newId, paginate, perCity } from '../city/records.ts'

/** Balance that a member gives away. Each recipient claims one portion of `money` yuan. */
interface Gift {
  id: number
  from: number
  title: string
  portions: number
  money: number
  time: number
  claims: { member: number; realname: string; mobile: string; time: number }[]
}

const gifts = perCity(({ founded }): Gift[] => [
  {
    id: 30601,
    from: 1001,
    title: '读书会的茶点',
    portions: 5,
    money: 2,
    time: founded - 2 * day,
    claims: [
      { member: 1003, realname: '陈小满', mobile: '13800001003', time: founded - 1.9 * day },
      { member: 1011, realname: '苏晚晴', mobile: '13800001011', time: founded - 1.5 * day },
    ],
  },
])
const unknown = '转赠活动不存在'
const lasts = 7 * day
const claimPage = 'pages/subPages/balance/collectMoney/collectMoney'
/**
 * With 5 portions and 2 claims, 3 are left. The result stays at 0 or above because getTransfer()
 * checks it before it adds a claim.
 */
const left = ({ portions, claims }: Gift) => portions - claims.length

/** Refunds the portions that nobody has claimed. */
const end = (city: City, gift: Gift) =>
  credit(city.member(gift.from), roundToCents(left(gift) * gift.money), `转赠未领取退回：${gift.title}`, city.now())

/**
 * The gift above began 2 days before the founding and lasts 7, so it ends 5 days after the
 * founding. Counted in days ago, that is 2 - 7 = -5.
 */
export const past: PastEvent[] = [[2 - lasts / day, (city) => end(city, getById(gifts(city), 30601, unknown))]]

export default {
  member: {
    createTransfer(context) {
      const member = requireMember(context)
      const { title, allnum, money } = context.fields
      const [portions, each] = [Number(allnum), Number(money)]
      // A missing or unreadable number becomes NaN, which is no integer, so it is refused here as
      // well.
      if (!title || !Number.isInteger(portions) || portions < 1) throw new Refusal('请填写活动标题和整数的人数')
      if (!/^\d+(\.\d\d?)?$/.test(money) || !each) throw new Refusal('请填写正确的金额')
      // Rounding removes the error of binary fractions: 3 × 0.1 would otherwise be slightly more
      // than 0.3, and a balance of exactly 0.3 would be refused.
      const total = roundToCents(portions * each)
      if (total > member.balance) throw new Refusal('余额不足')
      const { city } = context
      const gift: Gift = {
        id: newId(gifts(city)),
        from: member.mid,
        title,
        portions,
        money: each,
        time: city.now(),
        claims: [],
      }
      credit(member, -total, `转赠：${title}`, city.now())
      gifts(city).unshift(gift)
      // The callback keeps the gift object itself, so it sees the claims made up to the moment it
      // runs and refunds just the rest.
      city.schedule(lasts, () => end(city, gift))
      return { transid: gift.id }
    },

    oldTransferList(context) {
      const mine = gifts(context.city).filter(({ from }) => from === requireMember(context).mid)
      const { rows, pages } = paginate(mine, context.fields.page)
      const list = rows.map((gift) => ({
        id: gift.id,
        title: gift.title,
        allmoney: (gift.money * gift.portions).toFixed(2),
        allnum: gift.portions,
        surplus: left(gift),
        createtime: formatDateTime(gift.time),
        is_over: gift.time + lasts <= context.city.now() ? 1 : 0,
      }))
      return { list, pagetotal: pages }
    },

    transferDetail({ city, fields, serverUrl }) {
      const { id, from, title, money } = getById(gifts(city), fields.id, unknown)
      const { avatar, nickname } = city.member(from)
      // Only the origin of the server's address is kept. The page is chosen by the part after the
      // #, so any path in serverUrl must be dropped.
      const pageurl = `${new URL(serverUrl).origin}/#/${claimPage}?transfer_id=${id}`
      const qrlink = qrCodeUrl(pageurl)
      return { avatar, nickname, title, money: money.toFixed(2), pageurl, qrlink }
    },

    transferpage({ city, fields }) {
      const { from, title, money } = getById(gifts(city), fields.id, unknown)
      const { avatar, nickname } = city.member(from)
      return { avatar, nickname, title, money: money.toFixed(2) }
    },

    getTransfer(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const gift = getById(gifts(city), fields.id, unknown)
      // Claims must stop at the very moment when the refund is due. If one were accepted later,
      // its portion would be paid out twice, to the giver and to the claimant.
      if (gift.time + lasts <= city.now()) throw new Refusal('活动已过期')
      if (gift.claims.some((claim) => claim.member === member.mid)) throw new Refusal('您已经领取过了')
      // Tests for exactly 0, which is enough because claims are added one at a time, each after
      // this check.
      if (!left(gift)) throw new Refusal('来晚了，已经领完')
      gift.claims.push({ member: member.mid, realname: fields.realname, mobile: fields.mobile, time: city.now() })
      credit(member, gift.money, `${city.member(gift.from).nickname}转赠：${gift.title}`, city.now())
    },

    getTransferRecord(context) {
      const gift = getById(gifts(context.city), context.fields.id, unknown)
      // Recipients' names and phone numbers are for the giver alone. Others get the same refusal
      // as for a gift that doesn't exist.
      if (gift.from !== requireMember(context).mid) throw new Refusal(unknown)
      const { rows, pages } = paginate(gift.claims, context.fields.page)
      return {
        transfer: {
          title: gift.title,
          allnum: gift.portions,
          surplus: left(gift),
          allmoney: (gift.money * gift.portions).toFixed(2),
          createtime: formatDateTime(gift.time),
        },
        allpage: pages,
        record: rows.map(({ member, realname, mobile, time }) => {
          // The picture and nickname are the recipient's present ones, while realname and mobile
          // are what was entered with the claim.
          const { avatar, nickname } = context.city.member(member)
          return { avatar, nickname, money: gift.money.toFixed(2), realname, mobile, createtime: formatDateTime(time) }
        }),
      }
    },
  },
} satisfies Actions
