/*
 * Handles picture codes, SMS codes and the change of a member's phone number. `GVC` draws a code
 * from the current time and hands that time out; `PIN` gets it back and recalculates the code, so
 * nothing is stored in between. `changeMobile` can then check the SMS code, and it merges another
 * account that already holds the number.
 */
import { type Actions, Refusal, requireMember, Success } from '../city/actions.ts'
import type { Member } from '../city/members.ts'
import { credit } from '../city/money.ts'
import { qrCodeUrl } from '../city/qrCodeUrl.ts'

/**
 * Codes are calculated, not stored. The code in a picture depends on its time, the SMS code is the end of the phone
 * number.
 */
const pictureCode = (time: string) => String(Number(time) % 9973).padStart(4, '0')
const smsCode = (phone: string) => phone.slice(-4)

export function checkSmsCode(phone: string, code: string) {
  // The first test stops a missing number before `slice` would throw a TypeError.
  if (!phone || code !== smsCode(phone)) throw new Refusal('验证码错误：这座城里是手机号的后四位')
}

/** The phone number of the member's WeChat account. */
const wechatNumber = ({ mid }: Member) => `138${String(mid).padStart(8, '0')}`

function draw(code: string) {
  // Digits stand 20 units apart and tilt between -20 and 15 degrees: a 5 gives 35 % 40 - 20 = 15.
  const digits = [...code].map(
    (digit, at) => `<text x="${12 + at * 20}" y="27" rotate="${((Number(digit) * 7) % 40) - 20}">${digit}</text>`,
  )
  return `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 40" font-size="24" font-family="serif" fill="#3d5a80"><rect width="100" height="40" fill="#eef3f7"/><path d="M0 30Q25 0 50 22T100 12" fill="none" stroke="#98b4cc" stroke-width="2"/>${digits.join('')}</svg>`,
  )}`
}

export default {
  platform: {
    GVC({ city }) {
      // A time of 10000 gives 10000 % 9973 = 27, padded to '0027'.
      const time = String(city.now())
      return { image_data: draw(pictureCode(time)), time }
    },

    PIN({ city, fields: { phone, code, time } }) {
      const asked = Number(city.platformInfor.verifycode) === 1 || Number(city.registration.img_switch) === 1
      if (asked && time && code !== pictureCode(time)) throw new Refusal('图形验证码错误')
      if (!/^[01]\d{10}$/.test(phone)) throw new Refusal('手机号格式错误')
      return new Success(`【${city.platformInfor.name}】验证码 ${smsCode(phone)}，请勿告诉他人。`)
    },

    Follow: ({ city, fields }) => ({
      status: city.unfollowed.includes(fields.type) ? '1' : '0',
      gzimage: qrCodeUrl('pages/mainPages/index/index'),
      korea: city.platformInfor.languageStatus,
    }),
  },

  member: {
    phoneDecrypt: (context) => ({ phone: wechatNumber(requireMember(context)) }),

    changeMobile(context) {
      const member = requireMember(context)
      const { city, fields } = context
      const { mobile, code, mergeflag } = fields
      const bySms = code !== undefined && Number(city.platformInfor.smsver) === 0
      if (bySms) checkSmsCode(mobile, code)
      const other = city.members.find((one) => one.mobile === mobile)
      if (other === member) throw new Refusal('手机号已存在,无法重复绑定')
      if (other && mergeflag !== '1')
        throw new Refusal('该手机号已绑定其他账号，是否合并到当前账号？', { mergeflag: 1 })
      if (other) {
        // Without an SMS check, merging needs the number of the member's own WeChat account.
        if (!bySms && mobile !== wechatNumber(member)) throw new Refusal('请用短信验证码确认这个手机号')
        for (const purse of ['balance', 'points', 'vouchers'] as const) {
          // Moves the whole amount: the same `rest` is added to one account and taken from the
          // other, so 30 points mean 30 more here and 0 left there.
          const rest = other[purse]
          credit(member, rest, '账号合并转入', city.now(), purse)
          credit(other, -rest, '账号合并转出', city.now(), purse)
        }
        // Frees the number before the member takes it; otherwise the `find` above could meet two
        // holders of it.
        other.mobile = ''
      }
      member.mobile = mobile
      return { token: member.token }
    },
  },
} satisfies Actions
