/*
 * Takes withdrawals from an account, a member's or a store's, and settles them after a delay.
 * requestPayout checks the form, records a Payout and deducts the money, then schedules the
 * decision that marks it paid or rejected and refunds a rejection. The member actions wrap this
 * for the personal balance, and the history, the paid total and the prefilled form are read from
 * the same per-city list.
 */
import { getPersonalData } from '../account/personal.ts'
import { type Actions, Refusal, requireMember } from '../city/actions.ts'
import { minute } from '../city/calendar.ts'
import type { City } from '../city/city.ts'
import type { Member } from '../city/members.ts'
import { type Account, credit, roundToCents } from '../city/money.ts'
import { newId, paginate, perCity } from '../city/records.ts'

/** Fee in per cent. */
export const withdrawalFee = 0.6
/**
 * With the default fee, 100 yuan leaves 99.40.
 */
export const subtractFee = (money: number, percent = withdrawalFee) => roundToCents(money * (1 - percent / 100))

/** A withdrawal by a member or a store. */
interface Payout {
  id: number
  from: Account
  owner: Member
  /** 1: Alipay, 2: WeChat, 3: bank card, 4: the owner's balance. */
  way: number
  amount: number
  time: number
  /** 1: under review, 5: paid, -1: rejected. */
  state: number
  /** The account that receives the money, as typed in the form. */
  payee: Record<string, string>
}

/** Newest first. */
export const payouts = perCity((): Payout[] => [])
/**
 * Accounts are compared by reference, so callers must pass the very object given to requestPayout;
 * a copy would find nothing.
 */
export const getPayouts = (city: City, from: Account) => payouts(city).filter((one) => one.from === from)
/**
 * Adds up amounts before the fee, and leaves out payouts under review or rejected.
 */
const paidOut = (city: City, from: Account) =>
  roundToCents(getPayouts(city, from).reduce((sum, { amount, state }) => sum + (state === 5 ? amount : 0), 0))

/** The account that was used last. It prefills the next form. */
export const getLastPayee = (city: City, from: Account) => getPayouts(city, from)[0]?.payee ?? {}

/**
 * Deducts the money at once. After two minutes the money is paid out, or refunded if the typed name isn't the owner's.
 * Commission can also go to the owner's balance.
 */
export function requestPayout(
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
  // Without commission the last entry is false, which never equals a number, so way 4 is refused.
  if (![1, 2, 3, isCommission && 4].includes(way)) throw new Refusal('请选择提现方式')
  const payee = { alipay, realname, bank_name, card_number, bank_username }
  const id = newId(payouts(city))
  const payout: Payout = { id, from, owner, way, amount, time: city.now(), state: 1, payee }
  payouts(city).unshift(payout)
  // The account loses the full amount; the fee is only noted on the record, 0.60 for 100 yuan.
  // Deducting now keeps the same money from being withdrawn twice during the wait.
  credit(from, -amount, text, city.now(), 'balance', { payout: id, fee: roundToCents(amount - subtractFee(amount)) })
  city.schedule(2 * minute, () => {
    // Read when the task runs, so a name changed during the wait counts.
    const name = getPersonalData(city, owner).realname || owner.nickname
    // Only ways 1 and 3 have a typed name to compare. Ways 2 and 4 fall back to the name itself
    // and so pass.
    payout.state = ({ 1: realname, 3: bank_username }[way] ?? name) === name ? 5 : -1
    // The owner's balance receives the amount less the fee, whereas a refund below returns all of
    // it.
    if (way === 4) credit(owner, subtractFee(amount), text, city.now())
    if (payout.state < 0) credit(from, amount, `${text}退回：姓名与账户不符`, city.now())
  })
  return payout
}

export default {
  member: {
    // The order of the spreads matters: the last payee overrides the personal data, and both
    // passwords are blanked after the data that contains them.
    creditCashPage(context) {
      const member = requireMember(context)
      return {
        ...getPersonalData(context.city, member),
        password: undefined,
        payPassword: undefined,
        ...getLastPayee(context.city, member),
        nowmoney: member.balance.toFixed(2),
        maxsetmoney: '2000',
        lowsetmoney: '1',
        syssalepercent: withdrawalFee,
        alcredit: paidOut(context.city, member).toFixed(2),
        wechatstatus: 1,
        alipaystatus: 1,
        bankcardstatus: 1,
      }
    },
    creditCashing(context) {
      const member = requireMember(context)
      // This limit binds members' own withdrawals only; requestPayout has none. Text that isn't a
      // number passes here and is refused there.
      if (Number(context.fields.settlementmoney) > 2000) throw new Refusal('单次最多提现 2000 元')
      requestPayout(context.city, member, member, context.fields)
    },
    creditCashRecord(context) {
      const { rows, pages } = paginate(getPayouts(context.city, requireMember(context)), context.fields.page)
      // Payout times are in ms, but the page gets whole seconds.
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
      realmoney: subtractFee(Number(fields.money) || 0, Number(fields.percent)).toFixed(2),
    }),
  },
} satisfies Actions
