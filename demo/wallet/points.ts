/*
 * Shows members their available points and lets them give points to another member, found by
 * mobile number. A transfer runs all its checks before the two credits, so a refusal leaves both
 * members' points unchanged.
 */
import { getPersonalData } from '../account/personal.ts'
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { credit, roundToCents } from '../city/money.ts'
import { getAvailablePoints } from '../city/orders.ts'

/** Fee for giving points away, in per cent of the points. */
const fee = 3

export default {
  member: {
    integralPage(context) {
      return { mycredit: getAvailablePoints(context.city, requireMember(context)), integralsxf: fee }
    },

    integralApi(context) {
      const { city, fields } = context
      const member = requireMember(context)
      const { payPassword } = getPersonalData(city, member)
      if (!payPassword) throw new Refusal('请先在设置里设置支付密码')
      if (fields.pwd !== payPassword) throw new Refusal('支付密码错误')
      const neighbour = city.members.find(({ mobile }) => mobile === fields.mobile)
      if (!neighbour || neighbour === member) throw new Refusal('没有找到使用这个手机号的用户')
      const amount = Number(fields.credit)
      if (!/^\d+(\.\d\d?)?$/.test(fields.credit) || !amount) throw new Refusal('请输入正确的数量')
      // The sender bears the fee on top of the gift: giving 10 points takes 10.3 from the sender,
      // while the neighbour receives 10. The check below therefore compares the total.
      const total = roundToCents(amount * (1 + fee / 100))
      if (total > getAvailablePoints(city, member)) throw new Refusal('积分不足')
      credit(member, -total, `转赠给${neighbour.nickname}（含手续费）`, city.now(), 'points')
      credit(neighbour, amount, `${member.nickname}转赠`, city.now(), 'points')
    },
  },
} satisfies Actions
