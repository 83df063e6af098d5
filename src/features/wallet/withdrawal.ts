import { navigationTo } from '@/app/links'
import { isYes, type Value } from '@/app/values'
import { isUnderReview, words } from '@/app/words'
import type { Fields } from '@/platform/http'

/** The accounts that can receive the money. The server fills them in, and the user may change them. */
export interface Payee {
  alipay?: string
  realname?: string
  bank_username?: string
  bank_name?: string
  card_number?: string
}

export interface WithdrawalTerms {
  available?: Value
  /** Limit for one withdrawal. */
  maximum?: Value
  /** The least that the user must receive after the fee. */
  minimum?: Value
  feePercent?: Value
  /** An extra line below the amount. */
  note?: string
  /** Codes of the open channels. The first one is preselected. */
  openChannels: number[]
  payee: Payee
}

/** A way to receive the money, such as Alipay or a bank card. */
interface Channel {
  /** Path for `iconUrl`. */
  icon: string
  title: string
  fields?: {
    name: keyof Payee
    label: string
    placeholder: string
    inputmode?: 'numeric'
    autocomplete?: 'cc-number'
  }[]
  /** Required values. Each key is the message that is shown if its value is missing. */
  required?: (payee: Payee) => Record<string, unknown>
}

/** `money` replaces the typed amount. `text` tells the user why. */
export interface AmountCorrection {
  money?: Value
  text?: string
}

/** What differs between withdrawals of balance, store income and commission. */
export interface WithdrawalKind {
  /** Server action that loads the settings. `terms` converts its response. */
  settings: string
  /** Callbacks for refusals of `settings`, by the server's message. */
  onRefusal?: Record<string, () => unknown>
  terms(data: object): WithdrawalTerms
  /** Server action that submits the withdrawal. `applicationFields` returns its fields. */
  apply: string
  applicationFields: (money: Value, code: number, payee: Payee) => Fields
  /** The page where the user can check the withdrawal if the response gets lost. */
  visibleIn: () => string
  /** The channels by the server's code (1: Alipay, 2: WeChat, 3: bank card, 4: own balance). */
  channels: () => Record<number, Channel>
  limitsText: (terms: Partial<WithdrawalTerms>) => string
  /** Called when the user taps 全部提现 (withdraw all). */
  fullAmount: (terms: Partial<WithdrawalTerms>) => AmountCorrection
  /** Returns a correction if the typed amount is too high. */
  correctExcess: (money: number, terms: Partial<WithdrawalTerms>) => AmountCorrection | undefined
  /** The amount is checked before the account. */
  amountFirst?: boolean
  belowMinimumText: (minimum: Value | undefined, left: Value) => string
  texts: Record<'placeholder' | 'missing' | 'submit' | 'filed', string>
  /** After the request, a page with the new withdrawal replaces the form. */
  hasRecordPage?: boolean
}

/** While an app store reviews the app, payment brands have neutral names. */
export function paymentBrands() {
  const reviewed = isUnderReview()
  return {
    reviewed,
    alipay: reviewed ? '渠道1' : '支付宝',
    bank: reviewed ? '渠道2' : '银行',
    card: reviewed ? '渠道2' : '银行卡',
  }
}

/** Checks only the length, not the digits. */
export const isBankCardNumber = (text?: string | number | null) => /^.{13,25}$/.test(String(text ?? ''))

/** Returns the channels for a member's or a store's balance. Some of their texts differ. */
function accounts(ofStore: boolean): Record<number, Channel> {
  const { reviewed, alipay, bank, card } = paymentBrands()
  // Platform rule: if a member's card number has a wrong length, the message says that the number is missing.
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

/** Shared by the balances of members and stores, whose requests have the same fields. */
const balanceDefaults = {
  terms(data: Payee & Record<string, Value>): WithdrawalTerms {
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
  applicationFields: (settlementmoney: Value, cashtype: number, payee: Payee) => ({
    settlementmoney,
    cashtype,
    // Platform rule: the request contains the accounts of all channels, not only of the chosen channel.
    ...payee,
    realname: payee.realname ?? '',
  }),
  texts: { placeholder: '请输入金额', missing: '提现金额不能为空', submit: '提交审核', filed: '提现申请成功' },
}

export const exceeds = (money: Value | undefined, limit: Value | undefined) => Number(money) > Number(limit ?? Infinity)

export const balanceWithdrawal: WithdrawalKind = {
  ...balanceDefaults,
  settings: '&p=member&do=creditCashPage',
  onRefusal: { 余额提现已关闭: () => navigationTo({ url: 'pages/subPages/balance/balance', navType: 'rediRect' }) },
  apply: '&p=member&do=creditCashing',
  visibleIn: () => `${words.moneytext}记录`,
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
  terms(data: Payee & Record<string, Value>) {
    const terms = balanceDefaults.terms(data)
    // Platform rule: if no channel is open, a store can still withdraw to its bank card.
    return {
      ...terms,
      openChannels: terms.openChannels.length ? terms.openChannels : [3],
      note: `预留金额(元)：${data.reservemoney}`,
    }
  },
  settings: '&p=store&do=cashPage',
  apply: '&p=store&do=cashApply',
  visibleIn: () => '交易明细',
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
