import { type Actions, signedIn } from '../city/actions.ts'
import { day } from '../city/calendar.ts'
import { holdsCard, newMember } from '../city/members.ts'
import { credit } from '../city/money.ts'
import { newId } from '../city/records.ts'
import { orderCounts } from '../orders/list.ts'

export default {
  member: {
    getRegisterSet: ({ city }) => city.registration,

    login({ city, fields }) {
      let member = city.members.find((one) => one.openid === fields.openid)
      if (!member) {
        const mid = newId(city.members.map(({ mid }) => ({ id: mid })))
        member = newMember(mid, fields.openid, fields.nickName, fields.avatarUrl)
        member.card = { ends: city.now() + 30 * day }
        city.members.push(member)
        credit(member, 20, '新邻居见面礼', city.now())
        credit(member, 25, '新邻居见面礼', city.now(), 'vouchers')
      }
      member.token = crypto.randomUUID()
      return { token: member.token }
    },

    /** Pages ask it to find out whether somebody is signed in. */
    userData: (ask) => void signedIn(ask),

    memberInfo(ask) {
      const member = signedIn(ask)
      const { mid, nickname, avatar, mobile, balance, points } = member
      return {
        mid,
        nickname,
        avatar,
        mobile,
        truemobile: mobile,
        credit1: String(points),
        credit2: balance.toFixed(2),
        halfcardflag: holdsCard(member, ask.city.now()) ? 1 : 0,
        ...orderCounts(ask.city, member),
      }
    },
  },
} satisfies Actions
