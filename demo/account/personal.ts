import { type Actions, Refusal, signedIn } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { type Member, newMember, whenGone } from '../city/members.ts'
import { newId, records } from '../city/records.ts'
import { checkSmsCode } from '../platform/phone.ts'

/** The legal name, and where withdrawals go. */
const nothing = { realname: '', bank_name: '', bank_username: '', card_number: '', alipay: '' }
type Personal = typeof nothing & { password?: string; payPassword?: string }

const personal = records(() => new Map<number, Personal>())

/** What a member has entered about themselves, and nobody else sees. */
export function personalOf(city: City, { mid }: Pick<Member, 'mid'>): Personal {
  const data = personal(city).get(mid) ?? { ...nothing }
  personal(city).set(mid, data)
  return data
}
whenGone((city, mid) => void personal(city).delete(mid))

/** Phones whose code was accepted, and until when that counts. */
const proven = records(() => new Map<string, number>())

export default {
  member: {
    register({ city, fields: { phone, password, code } }) {
      if (!/^[01]\d{10}$/.test(phone)) throw new Refusal('手机号格式错误')
      if (!password) throw new Refusal('请输入密码')
      if (city.registration.sms_switch === 0) checkSmsCode(phone, code)
      if (city.members.some((one) => one.mobile === phone)) throw new Refusal('该手机号已注册，请直接登录')
      const member = newMember(newId(city.members.map(({ mid }) => ({ id: mid }))), `phone-${phone}`)
      member.mobile = phone
      city.members.push(member)
      personalOf(city, member).password = password
    },

    checkCode({ city, fields: { phone, code } }) {
      checkSmsCode(phone, code)
      if (!city.members.some((one) => one.mobile === phone)) throw new Refusal('该手机号还没有注册')
      proven(city).set(phone, city.now() + 600_000)
    },

    resetPassword({ city, fields: { phone, password } }) {
      const member = city.members.find((one) => one.mobile === phone)
      if (!member || !((proven(city).get(phone) ?? 0) > city.now())) throw new Refusal('请先验证手机号')
      if (!password) throw new Refusal('请输入密码')
      personalOf(city, member).password = password
    },

    integralpwd(ask) {
      const member = signedIn(ask)
      const { pwd, code } = ask.fields
      if (!member.mobile) throw new Refusal('请先绑定手机号')
      checkSmsCode(member.mobile, code)
      if (!pwd) throw new Refusal('请输入支付密码')
      personalOf(ask.city, member).payPassword = pwd
    },

    setUserInfo(ask) {
      const member = signedIn(ask)
      const data = personalOf(ask.city, member)
      if (ask.fields.type === 'set') {
        for (const key of Object.keys(nothing) as (keyof typeof nothing)[]) data[key] = ask.fields[key] ?? data[key]
        return undefined
      }
      const { nickname, avatar } = member
      const { password, payPassword, ...shown } = data
      return { ...shown, nickname, avatar, bankstatus: 1, alipaystatus: 1 }
    },
  },
} satisfies Actions
