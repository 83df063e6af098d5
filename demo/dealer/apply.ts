/*
 * Takes a member from applying to being a dealer. The member sees the conditions, may search for
 * an upline, and then applies. An accepted application puts the member's id in the city's
 * `waiting` set, and a task scheduled with a delay of `minute` moves it to the dealer list. A
 * chosen upline takes effect at once, without waiting for that task.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import { hasMembershipCard, type Member } from '../city/members.ts'
import { perCity } from '../city/records.ts'
import { payouts } from '../wallet/withdrawals.ts'
import { createDealer, dealers, findDealer, findInviter, invitations, invite } from './dealers.ts'

/** Members whose applications are under review. */
const waiting = perCity(() => new Set<number>())

const terms = `
<p>加入很简单：绑定手机，持有一卡通，认真推荐自己喜欢的东西。</p>
<ul><li>朋友通过你的分享购买，你得到佣金</li><li>商品用过或收货后结算，随时提现</li><li>不刷单，不夸大，不打扰别人</li></ul>`

const shown = ({ mid, nickname, avatar }: Member) => ({ id: mid, nickname, avatar })

/** Replaces the member's upline with the one chosen in the application. */
function moveTo(city: City, member: Member, by: number) {
  const former = invitations(city).findIndex(({ mid }) => mid === member.mid)
  // Has to come before `invite`, which ignores a member who already has an inviter. Members who
  // name themselves keep the former upline, since `invite` would add nothing in its place.
  if (former >= 0 && by !== member.mid) invitations(city).splice(former, 1)
  invite(city, member, by)
}

export default {
  distribution: {
    applyCondition(context) {
      const { city } = context
      const { mid } = requireMember(context)
      const upline = findInviter(city, mid)
      return {
        is_dis: Number(Boolean(findDealer(city, mid))),
        is_apply: Number(waiting(city).has(mid)),
        bg_color: '#fdeeeb',
        adv: ['/pictures/scenes/lake.png', '/pictures/scenes/harbour.png'],
        appdetail: terms,
        choselead: '1',
        leaduser: upline ? shown(city.member(upline)) : [],
        appdis: '1',
        rollstatus: '1',
        list: payouts(city)
          .filter(({ from }) => dealers(city).some((dealer) => dealer === from))
          .slice(0, 12)
          .map(({ owner, amount }) => ({ nickname: `${owner.nickname[0]}**`, applymoney: amount.toFixed(2) })),
      }
    },

    choselead({ city, member, fields: { keyword } }) {
      const others = dealers(city)
        .map(({ mid }) => city.member(mid))
        .filter((one) => one !== member)
      // An id must match in full, a nickname in part. Without a keyword nobody is returned.
      return others
        .filter(({ mid, nickname }) => keyword && (String(mid) === keyword || nickname.includes(keyword)))
        .map(shown)
    },

    disApply(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const { mid } = member
      if (findDealer(city, mid)) return { state: 1 }
      if (!member.mobile) throw new Refusal('请先绑定手机号再申请', { data: { mustmobile: 1 } })
      if (!hasMembershipCard(member, city.now())) throw new Refusal('持有一卡通才能申请', { data: { state: 4 } })
      // A missing id becomes NaN, which matches no dealer, so the present inviter stays.
      const upline = Number(fields.choseleadid || fields.head_id)
      if (findDealer(city, upline) && upline !== findInviter(city, mid)) moveTo(city, member, upline)
      // A repeated application gets the same answer but no second task, which would add the dealer
      // twice.
      if (!waiting(city).has(mid)) {
        waiting(city).add(mid)
        city.schedule(minute, () => {
          waiting(city).delete(mid)
          dealers(city).push(createDealer(mid))
        })
      }
      return { state: 3 }
    },
  },
} satisfies Actions
