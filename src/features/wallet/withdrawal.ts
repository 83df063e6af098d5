import { navigationTo } from '@/app/links'
import { isYes } from '@/app/values'
import { words } from '@/app/words'
import type { Fields } from '@/platform/http'

export type Amount = string | number

/** What the server keeps of the accounts that money goes to; the user may change it. */
export interface Payee {
  alipay?: string
  realname?: string
  bank_username?: string
  bank_name?: string
  card_number?: string
}

/** What the server sets for a withdrawal. */
export interface WithdrawalTerms {
  available?: Amount
  /** What one withdrawal may take; missing where there is no limit. */
  maximum?: Amount
  /** What has to be left after the fee. */
  minimum?: Amount
  /** The fee. */
  feePercent?: Amount
  /** A further line about the amount. */
  note?: string
  /** The codes of the ways that are open, the first of which is chosen. */
  openChannels: number[]
  payee: Payee
}

/** A way for money to leave. */
interface Channel {
  /** Under the icon prefix. */
  icon: string
  title: string
  fields?: {
    name: keyof Payee
    label: string
    placeholder: string
    inputmode?: 'numeric'
    autocomplete?: 'cc-number'
  }[]
  /** What has to be there, by the text that says it is missing. */
  required?: (payee: Payee) => Record<string, unknown>
}

/** The amount that takes the place of the typed one, if any, and what the user is told of it. */
export interface AmountCorrection {
  money?: Amount
  text?: string
}

/** What one withdrawal does differently from the others. */
export interface WithdrawalKind {
  /** The action that gives the terms, and what they are in its reply. */
  settings: string
  /** Where its refusals lead, by their messages. */
  leads?: Record<string, () => unknown>
  terms(data: object): WithdrawalTerms
  /** The action that files the application, and how it names what it is given. */
  apply: string
  applicationFields: (money: Amount, code: number, payee: Payee) => Fields
  /** The page that shows whether an application was filed whose answer got lost. */
  seenIn: () => string
  /** By the codes under which the server counts them. */
  channels: () => Record<number, Channel>
  limitsText: (terms: Partial<WithdrawalTerms>) => string
  /** Everything is wanted. */
  fullAmount: (terms: Partial<WithdrawalTerms>) => AmountCorrection
  /** The amount was typed; nothing where it can be had. */
  correctExcess: (money: number, terms: Partial<WithdrawalTerms>) => AmountCorrection | undefined
  /** The amount is looked at before the account. */
  amountFirst?: boolean
  belowMinimumText: (minimum: Amount | undefined, left: Amount) => string
  texts: Record<'placeholder' | 'missing' | 'submit' | 'filed', string>
  /** The new withdrawal has a page of its own, which takes the place of the form. */
  hasRecordPage?: boolean
}

/** While a store reviews the app, brands of other payment services have neutral names. */
export function paymentBrands() {
  const reviewed = Number(words.examineing || 0) !== 0
  return {
    reviewed,
    alipay: reviewed ? '渠道1' : '支付宝',
    bank: reviewed ? '渠道2' : '银行',
    card: reviewed ? '渠道2' : '银行卡',
  }
}

/** Banks number their cards with 13 to 25 digits. */
export const isBankCardNumber = (text?: string | number | null) => /^.{13,25}$/.test(String(text ?? ''))

/** The accounts of a member's balance and of a store's. A store's bank has a place to name even while brands are neutral. */
function accounts(ofStore: boolean): Record<number, Channel> {
  const { reviewed, alipay, bank, card } = paymentBrands()
  // Platform rule: a member's bank number of a wrong length is said to be missing.
  const badNumber = ofStore
    ? `${card}${reviewed ? '' : '号'}格式不正确`
    : reviewed
      ? '渠道2号格式不正确'
      : '银行卡号不能为空'
  return {
    2: { icon: 'merchant/wechatPay.svg', title: '微信零钱' },
    1: {
      icon: 'merchant/payPal.svg',
      title: alipay,
      fields: [
        { name: 'realname', label: '真实姓名', placeholder: '请填写真实姓名' },
        { name: 'alipay', label: alipay, placeholder: `请输入${alipay}账号` },
      ],
      required: (payee) => ({ [`${alipay}账号不能为空`]: payee.alipay, 真实姓名不能为空: payee.realname }),
    },
    3: {
      icon: 'merchant/yhk.png',
      title: `${bank}账户`,
      fields: [
        { name: 'bank_username', label: '真实姓名', placeholder: '请输入姓名' },
        {
          name: 'bank_name',
          label: `开户${bank}`,
          placeholder: reviewed && !ofStore ? '请输入渠道2备注' : '请输入开户行名称/地址',
        },
        {
          name: 'card_number',
          label: reviewed && !ofStore ? card : `${card}号`,
          placeholder: `请输入${card}号`,
          inputmode: 'numeric',
          autocomplete: 'cc-number',
        },
      ],
      required: (payee) => ({
        真实姓名不能为空: payee.bank_username,
        开户行不能为空: payee.bank_name,
        [badNumber]: isBankCardNumber(payee.card_number),
      }),
    },
  }
}

/** Balances of members and stores are drawn on in the same words of the server. */
const balanceDefaults = {
  terms(data: Payee & Record<string, Amount>): WithdrawalTerms {
    const { nowmoney, maxsetmoney, lowsetmoney, syssalepercent, wechatstatus, alipaystatus, bankcardstatus } = data
    const { alipay, realname, bank_username, bank_name, card_number } = data
    return {
      available: nowmoney,
      maximum: Number(maxsetmoney) ? maxsetmoney : undefined,
      minimum: lowsetmoney,
      feePercent: syssalepercent,
      openChannels: [isYes(wechatstatus) && 2, isYes(alipaystatus) && 1, isYes(bankcardstatus) && 3].filter(
        (code) => code !== false,
      ),
      payee: { alipay, realname, bank_username, bank_name, card_number },
    }
  },
  applicationFields: (settlementmoney: Amount, cashtype: number, payee: Payee) => ({
    settlementmoney,
    cashtype,
    // Platform rule: an application tells the accounts of all ways, not only of the chosen one.
    ...payee,
    realname: payee.realname ?? '',
  }),
  texts: { placeholder: '请输入金额', missing: '提现金额不能为空', submit: '提交审核', filed: '提现申请成功' },
}

export const exceeds = (money: Amount | undefined, limit: Amount | undefined) =>
  Number(money) > Number(limit ?? Infinity)

export const balanceWithdrawal: WithdrawalKind = {
  ...balanceDefaults,
  settings: '&p=member&do=creditCashPage',
  leads: { 余额提现已关闭: () => navigationTo({ url: 'pages/subPages/balance/balance', navType: 'rediRect' }) },
  apply: '&p=member&do=creditCashing',
  seenIn: () => `${words.moneytext}记录`,
  channels: () => accounts(false),
  limitsText: ({ minimum, maximum, feePercent }) =>
    `提现金额${minimum || 0}元起${maximum ? `,单次最高可提现金额${maximum}元` : ''},提现手续费${feePercent || 0}%`,
  fullAmount: ({ available = 0, maximum }) =>
    exceeds(available, maximum) ? { money: maximum!, text: `单次最大提现金额为${maximum}` } : { money: available },
  correctExcess(money, terms) {
    const { available = 0, maximum } = terms
    if (exceeds(money, available) || exceeds(money, maximum))
      return { text: `本次最大提现金额为${available}`, ...this.fullAmount(terms) }
  },
  amountFirst: true,
  belowMinimumText: (minimum, left) => `最小实得额不能小于${minimum}元,当前实得金额为${left}元`,
}

export const storeWithdrawal: WithdrawalKind = {
  ...balanceDefaults,
  terms(data: Payee & Record<string, Amount>) {
    const terms = balanceDefaults.terms(data)
    // A bank always takes what a store has earned.
    return {
      ...terms,
      openChannels: terms.openChannels.length ? terms.openChannels : [3],
      note: `预留金额(元)：${data.reservemoney}`,
    }
  },
  settings: '&p=store&do=cashPage',
  apply: '&p=store&do=cashApply',
  seenIn: () => '交易明细',
  channels: () => accounts(true),
  limitsText: ({ minimum, maximum, feePercent }) =>
    `提现金额${minimum || 0}元起,${maximum ? `本次最高提现金额${maximum}元` : ''}提现手续费${feePercent || 0}%`,
  fullAmount({ available, maximum }) {
    if (exceeds(available, maximum)) return { money: maximum!, text: `单次最大提现金额为${maximum}元` }
    const money = Math.max(Number(available) || 0, 0)
    return { money, text: money ? `本次最大提现金额为${money}元` : undefined }
  },
  correctExcess(money, { available = 0, maximum }) {
    if (exceeds(money, maximum)) return { money: maximum!, text: `单次余额提现最大为${maximum}` }
    if (exceeds(money, available)) return { money: available, text: `本次余额提现最大为${available}` }
  },
  belowMinimumText: (minimum, left) => `最低实得金额不能小于${minimum}元,当前实得金额为${left}元`,
}
