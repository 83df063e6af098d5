/*
 * Keeps each member's legal name, withdrawal accounts and passwords, and handles registration and
 * password changes. A reset takes two requests: `checkCode` records the phone number as proven for
 * ten minutes, and `resetPassword` requires that record. Personal data is stored by mid and
 * removed with the account.
 */
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { createMember, type Member, onAccountDeleted } from '../city/members.ts'
import { newId, perCity } from '../city/records.ts'
import { checkSmsCode } from '../platform/phone.ts'

/** Legal name, and the accounts that receive withdrawals. */
const nothing = { realname: '', bank_name: '', bank_username: '', card_number: '', alipay: '' }
type Personal = typeof nothing & { password?: string; payPassword?: string }

const personal = perCity(() => new Map<number, Personal>())

/**
 * The first call stores an empty record, so callers can write straight into the result.
 */
export function getPersonalData(city: City, { mid }: Pick<Member, 'mid'>): Personal {
  const data = personal(city).get(mid) ?? { ...nothing }
  personal(city).set(mid, data)
  return data
}
onAccountDeleted((city, mid) => void personal(city).delete(mid))

/** Phone numbers with a correct SMS code, and the time until which their password can be reset. */
const proven = perCity(() => new Map<string, number>())

export default {
  member: {
    register({ city, fields: { phone, password, code } }) {
      if (!/^[01]\d{10}$/.test(phone)) throw new Refusal('手机号格式错误')
      if (!password) throw new Refusal('请输入密码')
      // The SMS code is checked only while `sms_switch` is 0.
      if (city.registration.sms_switch === 0) checkSmsCode(phone, code)
      if (city.members.some((one) => one.mobile === phone)) throw new Refusal('该手机号已注册，请直接登录')
      // The `phone-` text takes the place of a WeChat id.
      const member = createMember(newId(city.members.map(({ mid }) => ({ id: mid }))), `phone-${phone}`)
      member.mobile = phone
      city.members.push(member)
      getPersonalData(city, member).password = password
    },

    checkCode({ city, fields: { phone, code } }) {
      checkSmsCode(phone, code)
      if (!city.members.some((one) => one.mobile === phone)) throw new Refusal('该手机号还没有注册')
      proven(city).set(phone, city.now() + 600_000)
    },

    resetPassword({ city, fields: { phone, password } }) {
      const member = city.members.find((one) => one.mobile === phone)
      // A number without a proof counts as 0, so the comparison with the current time fails.
      if (!member || !((proven(city).get(phone) ?? 0) > city.now())) throw new Refusal('请先验证手机号')
      if (!password) throw new Refusal('请输入密码')
      getPersonalData(city, member).password = password
    },

    integralpwd(context) {
      const member = requireMember(context)
      const { pwd, code } = context.fields
      if (!member.mobile) throw new Refusal('请先绑定手机号')
      // The code must belong to the member's stored number, not to one sent with the request.
      checkSmsCode(member.mobile, code)
      if (!pwd) throw new Refusal('请输入支付密码')
      getPersonalData(context.city, member).payPassword = pwd
    },

    setUserInfo(context) {
      const member = requireMember(context)
      const data = getPersonalData(context.city, member)
      if (context.fields.type === 'set') {
        // Looping over `nothing` keeps both passwords out of reach of this request. A missing
        // field keeps its old value, while an empty one clears it.
        for (const key of Object.keys(nothing) as (keyof typeof nothing)[]) data[key] = context.fields[key] ?? data[key]
        return undefined
      }
      const { nickname, avatar } = member
      // Takes the passwords out, so that the answer doesn't contain them.
      const { password, payPassword, ...shown } = data
      return { ...shown, nickname, avatar, bankstatus: 1, alipaystatus: 1 }
    },
  },
} satisfies Actions
