import { isOneOf, isYes, type Value } from '@/app/values'
import { words } from '@/app/words'
import { exceeds, isBankCardNumber, type Payee, paymentBrands, type WithdrawalKind } from './withdrawal'

/**
 * Server codes of the withdrawal channels, in display order. The keys are the names of the channels in the server's
 * settings.
 */
const channelCodes = { we_chat: 2, alipay: 1, bank_card: 3, balance: 4 }

/** A channel is open if its value is 1. The number 0 opens all channels. */
type Switches = Partial<Record<string, Value>> | 0

interface Settings {
  min_money?: Value
  /** 0: no limit. */
  max_money?: Value
  user_info?: Payee
  [field: string]: unknown
}

/** What differs between dealers and matchmakers. */
interface Commission extends Pick<WithdrawalKind, 'settings' | 'apply'> {
  /** Names of the settings that hold the available amount, the fee in per cent and the open channels. */
  fields: { available: string; percent: string; open: string }
  /** The next four fields are texts with brand names. Neutral texts replace them while an app store reviews the app. */
  card: string
  alipayLabel: string
  noAlipay: string
  noCard: string
  /** Placeholder for the card number while an app store reviews the app. */
  neutralCard: string
  /** The page where the user can check a withdrawal. */
  visibleIn: string
  /** The form asks for the name of the Alipay account's owner. The request contains the name for every channel. */
  named?: boolean
}

/** Commission can also be withdrawn to the member's own balance. */
const commissionWithdrawal = ({ fields, named, ...own }: Commission): WithdrawalKind => ({
  settings: own.settings,
  apply: own.apply,
  terms(data: Settings) {
    const switches = data[fields.open] as Switches | undefined
    const isOpen = (way: string) => isOneOf(switches, 0) || (switches && isYes(switches[way]))
    return {
      available: data[fields.available] as Value | undefined,
      maximum: Number(data.max_money) ? data.max_money : undefined,
      minimum: data.min_money,
      feePercent: Number(data[fields.percent]) || 0,
      openChannels: Object.entries(channelCodes).flatMap(([way, code]) => (isOpen(way) ? code : [])),
      payee: { ...data.user_info },
    }
  },
  applicationFields: (sapplymoney, payment_type, { realname, alipay, bank_username, bank_name, card_number }) => ({
    payment_type,
    sapplymoney,
    ...(named && { realname }),
    ...(payment_type === 1 && { alipay }),
    ...(payment_type === 3 && { bank_username, bank_name, card_number }),
  }),
  channels() {
    const { reviewed, alipay, bank, card } = paymentBrands()
    const account = `请输入${alipay}账号`
    return {
      2: { icon: 'checkout/weixin.png', title: '微信零钱' },
      1: {
        icon: 'checkout/zhifubao.png',
        title: alipay,
        fields: [
          ...(named ? [{ name: 'realname' as const, label: '真实姓名', placeholder: '请填写真实姓名' }] : []),
          { name: 'alipay', label: reviewed ? `${alipay}号` : own.alipayLabel, placeholder: account },
        ],
        required: (payee) => ({
          [reviewed ? account : own.noAlipay]: payee.alipay,
          ...(named && { 请输入真实姓名: payee.realname }),
        }),
      },
      3: {
        icon: 'checkout/card.png',
        title: reviewed ? `${card}账户` : own.card,
        fields: [
          { name: 'bank_username', label: '开户姓名', placeholder: '请输入姓名' },
          { name: 'bank_name', label: `开户${bank}`, placeholder: `请输入开户${bank}` },
          {
            name: 'card_number',
            label: `${card}号`,
            placeholder: reviewed ? own.neutralCard : `请输入${card}号`,
            inputmode: 'numeric',
            autocomplete: 'cc-number',
          },
        ],
        required: (payee) => ({
          请输入开户姓名: payee.bank_username,
          [`请输入正确开户${bank}`]: payee.bank_name,
          [reviewed ? `请输入${card}号` : own.noCard]: isBankCardNumber(payee.card_number),
        }),
      },
      4: { icon: 'checkout/yue.png', title: `账户${words.moneytext}` },
    }
  },
  limitsText: ({ minimum, maximum, feePercent }) =>
    `提现金额${minimum || 0}元起,${maximum ? `单次最高提现金额${maximum}元` : ''}提现手续费${feePercent || 0}%`,
  fullAmount({ available = 0, maximum }) {
    if (!exceeds(available, 0)) return { text: '没有可提现金额' }
    return exceeds(available, maximum)
      ? { money: maximum, text: `单次最大可提现金额为${maximum}` }
      : { money: available }
  },
  // Platform rule: an amount above the balance or the limit is sent as typed.
  correctExcess: () => undefined,
  belowMinimumText: (minimum, left) => `最低实得金额不能小于${minimum}元,当前实得金额${left}元`,
  texts: { placeholder: '请输入提现金额', missing: '请输入提现金额', submit: '提现审核', filed: '申请提现成功' },
  visibleIn: () => own.visibleIn,
  hasRecordPage: true,
})

export const dealerWithdrawal = commissionWithdrawal({
  settings: '&p=distribution&do=getCashWithdrawalSet',
  apply: '&p=distribution&do=cashWithdrawalApply',
  fields: { available: 'drawPrice', percent: 'withdrawcharge', open: 'payment_set' },
  card: '银行卡账户',
  alipayLabel: '支付宝帐号',
  noAlipay: '请输入支付宝账号',
  noCard: '请输入银行卡号',
  neutralCard: '请输入渠道2号',
  visibleIn: '收益明细',
  named: true,
})

export const matchmakerWithdrawal = commissionWithdrawal({
  settings: '&p=dating&do=getMatchmakerWithdrawal',
  apply: '&p=dating&do=matchmakerWithdrawal',
  fields: { available: 'commission', percent: 'service_charge', open: 'type' },
  card: '银行卡',
  alipayLabel: '支付宝账号',
  noAlipay: '请输入支付宝',
  noCard: '请输入正确的银行卡号',
  neutralCard: '请输入开户渠道2号',
  visibleIn: '红娘服务',
})
