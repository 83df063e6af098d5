/*
 * Signs members in by `openid` and returns their own data: `login` finds or creates the member and
 * issues the token.
 */
import { type Module, signedIn } from './city.ts'
import { memberPhone } from './phone.ts'

export default {
  ...memberPhone,
  getRegisterSet: ({ city }) => city.registration,

  login({ city, fields }) {
    let member = city.members.find((one) => one.openid === fields.openid)
    if (!member) {
      // The new `mid` follows from the length of the list: with 7 members it is 1008.
      const mid = 1000 + city.members.length + 1
      member = {
        mid,
        openid: fields.openid,
        nickname: fields.nickName || `居民${mid}`,
        avatar: fields.avatarUrl,
        mobile: '',
      }
      city.members.push(member)
    }
    member.token = crypto.randomUUID()
    return { token: member.token }
  },

  memberInfo(ask) {
    const { mid, nickname, avatar, mobile } = signedIn(ask)
    return { mid, nickname, avatar, truemobile: mobile }
  },
} satisfies Module
