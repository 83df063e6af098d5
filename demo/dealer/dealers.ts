import { type ActionContext, Refusal, requireMember } from '../city/actions.ts'
import { day } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import type { Account } from '../city/money.ts'
import { perCity } from '../city/records.ts'

/** `balance` is the commission that the dealer can withdraw. */
export interface Dealer extends Account {
  mid: number
  wechat: string
  /** Picture of the dealer's WeChat QR code. */
  code: string
}

export const createDealer = (mid: number, wechat = ''): Dealer => ({ mid, wechat, code: '', balance: 0, records: [] })

export const dealers = perCity(() => [
  createDealer(1001, 'linxia-draws'),
  createDealer(1004, 'xingye_photo'),
  createDealer(1006, 'amo-flowers'),
  createDealer(1014, 'liangshen'),
])
export const findDealer = (city: City, mid?: number) => dealers(city).find((one) => one.mid === mid)

/** Member, inviter, and days since the invitation. */
const invited = [
  ...[
    [1001, 1014, 380],
    [1004, 1001, 350],
    [1006, 1001, 290],
    [1011, 1001, 210],
    [1013, 1001, 140],
    [1010, 1001, 60],
    [1005, 1001, 9],
  ],
  ...[
    [1003, 1004, 240],
    [1009, 1004, 80],
    [1008, 1006, 170],
    [1012, 1006, 50],
    [1007, 1014, 300],
    [1002, 1014, 120],
  ],
]
interface Invitation {
  mid: number
  by: number
  time: number
}
export const invitations = perCity((city): Invitation[] =>
  invited.map(([mid, by, ago]) => ({ mid, by, time: city.founded - ago * day })),
)
export const findInviter = (city: City, mid?: number) => invitations(city).find((one) => one.mid === mid)?.by

/** Makes the member a customer of `by`, whose link the member has opened. Only the first link counts. */
export function invite(city: City, { mid }: Member, by: number) {
  if (mid === by || findInviter(city, mid) || !city.members.some((one) => one.mid === by)) return
  invitations(city).push({ mid, by, time: city.now() })
}

/** Newest first. */
export const getCustomers = (city: City, mid: number) =>
  invitations(city)
    .filter(({ by }) => by === mid)
    .sort((one, other) => other.time - one.time)
export const getIndirectCustomers = (city: City, mid: number) =>
  getCustomers(city, mid).flatMap((one) => getCustomers(city, one.mid).filter((further) => further.mid !== mid))

/** Returns the dealer who sends the request. Other members are sent to the application page. */
export function requireDealer(context: ActionContext) {
  const member = requireMember(context)
  const dealer = findDealer(context.city, member.mid)
  if (!dealer) throw new Refusal('请先申请成为推广员', { data: { url: 'pages/subPages/dealer/apply/apply' } })
  return { member, dealer }
}
