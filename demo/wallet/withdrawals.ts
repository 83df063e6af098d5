import { personalOf } from '../account/personal.ts'
import { type Actions, Refusal, signedIn } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { type Account, cents, credit } from '../city/money.ts'
import { newId, pageOf, records } from '../city/records.ts'

/** What each withdrawal leaves behind, in per cent. */
export const fee = 0.6
export const afterFee = (money: number, percent = fee) => cents(money * (1 - percent / 100))

/** Money that somebody, or some store, wants to have outside. */
interface Payout {
  id: number
  from: Account
  owner: Member
  /** 1 Alipay, 2 WeChat, 3 a bank card, 4 the owner's balance. */
  way: number
  amount: number
  time: number
  /** 1 under review, 5 paid, -1 rejected. */
  state: number
  /** The account it goes to, as it was given. */
  payee: Record<string, string>
}

/** The newest first. */
export const payouts = records((): Payout[] => [])
export const payoutsOf = (city: City, from: Account) => payouts(city).filter((one) => one.from === from)
const paidOut = (city: City, from: Account) =>
  cents(payoutsOf(city, from).reduce((sum, { amount, state }) => sum + (state === 5 ? amount : 0), 0))

/** The account that was used last, to begin the next form with. */
export const lastPayee = (city: City, from: Account) => payoutsOf(city, from)[0]?.payee ?? {}

/**
 * Takes the money at once; two minutes later a reviewer pays it out, or gives it back when the name isn't the owner's.
 * Commission can go into their balance, too.
 */
export function payOut(
  city: City,
  from: Account,
  owner: Member,
  fields: Record<string, string>,
  isCommission = false,
): Payout {
  const text = isCommission ? '佣金提现' : '余额提现'
  const { cashtype, alipay, realname, bank_name, card_number, bank_username } = fields
  const [amount, way] = [Number(fields.settlementmoney), Number(cashtype)]
  if (!/^\d+(\.\d\d?)?$/.test(fields.settlementmoney) || !amount) throw new Refusal('请输入正确的提现金额')
  if (amount > from.balance) throw new Refusal('可提现金额不足')
  if (![1, 2, 3, isCommission && 4].includes(way)) throw new Refusal('请选择提现方式')
  const payee = { alipay, realname, bank_name, card_number, bank_username }
  const id = newId(payouts(city))
  const payout: Payout = { id, from, owner, way, amount, time: city.now(), state: 1, payee }
  payouts(city).unshift(payout)
  credit(from, -amount, text, city.now(), 'balance', { fee: cents(amount - afterFee(amount)) })
  city.later(2 * minute, () => {
    const name = personalOf(city, owner).realname || owner.nickname
    payout.state = ({ 1: realname, 3: bank_username }[way] ?? name) === name ? 5 : -1
    if (way === 4) credit(owner, afterFee(amount), text, city.now())
    if (payout.state < 0) credit(from, amount, `${text}退回：姓名与账户不符`, city.now())
  })
  return payout
}

export default {
  member: {
    creditCashPage(ask) {
      const member = signedIn(ask)
      return {
        ...personalOf(ask.city, member),
        password: undefined,
        payPassword: undefined,
        ...lastPayee(ask.city, member),
        nowmoney: member.balance.toFixed(2),
        maxsetmoney: '2000',
        lowsetmoney: '1',
        syssalepercent: fee,
        alcredit: paidOut(ask.city, member).toFixed(2),
        wechatstatus: 1,
        alipaystatus: 1,
        bankcardstatus: 1,
      }
    },
    creditCashing(ask) {
      const member = signedIn(ask)
      if (Number(ask.fields.settlementmoney) > 2000) throw new Refusal('单次最多提现 2000 元')
      payOut(ask.city, member, member, ask.fields)
    },
    creditCashRecord(ask) {
      const { rows, pages } = pageOf(payoutsOf(ask.city, signedIn(ask)), ask.fields.page)
      const list = rows.map(({ way, amount, time, state }) => ({
        payment_type: way,
        sapplymoney: amount.toFixed(2),
        applytime: Math.floor(time / 1000),
        status: String(state),
      }))
      return { list, pagetotal: pages }
    },
  },
  pay: {
    calculationCash: ({ fields }) => ({
      realmoney: afterFee(Number(fields.money) || 0, Number(fields.percent)).toFixed(2),
    }),
  },
} satisfies Actions
