import type { usePage } from '@/app/page'
import { confirmed, showToast } from '@/platform/prompts'
import { read } from '@/platform/storage'

/** What the server keeps of the accounts that money goes to; the user may change it. Others may carry more. */
export interface Payee {
  alipay?: string
  realname?: string
  bank_username?: string
  bank_name?: string
  card_number?: string
}

/** A way for money to leave. */
export interface Channel {
  /** As the server counts them. */
  code: string | number
  icon: string
  title: string
  fields?: { name: keyof Payee; label: string; placeholder: string; inputmode?: 'numeric' }[]
}

/** While a store reviews the app, brands of other payment services have neutral names. */
export function brands() {
  const reviewed = Number(read('TextSubstitution')?.examineing || 0) !== 0
  return {
    reviewed,
    alipay: reviewed ? '渠道1' : '支付宝',
    bank: reviewed ? '渠道2' : '银行',
    card: reviewed ? '渠道2' : '银行卡',
  }
}

/** The accounts of a member's balance and of a store's. */
export function payoutChannels(icon: (file: string) => string | undefined): Record<1 | 2 | 3, Channel> {
  const { reviewed, alipay, bank, card } = brands()
  return {
    2: { code: 2, icon: icon('merchant/wechatPay.svg') ?? '', title: '微信零钱' },
    1: {
      code: 1,
      icon: icon('merchant/payPal.svg') ?? '',
      title: alipay,
      fields: [
        { name: 'realname', label: '真实姓名', placeholder: '请填写真实姓名' },
        { name: 'alipay', label: alipay, placeholder: `请输入${alipay}账号` },
      ],
    },
    3: {
      code: 3,
      icon: icon('merchant/yhk.png') ?? '',
      title: `${bank}账户`,
      fields: [
        { name: 'bank_username', label: '真实姓名', placeholder: '请输入姓名' },
        {
          name: 'bank_name',
          label: `开户${bank}`,
          placeholder: reviewed ? '请输入渠道2备注' : '请输入开户行名称/地址',
        },
        {
          name: 'card_number',
          label: reviewed ? card : '银行卡号',
          placeholder: `请输入${card}号`,
          inputmode: 'numeric',
        },
      ],
    },
  }
}

/** Banks number their cards with 13 to 25 digits. */
export const isCardNumber = (text?: string | number | null) => /^.{13,25}$/.test(String(text ?? ''))

/** Has the server take off its fee, and asks the user whether to go on with what is left. */
export async function payoutAgreed(
  { post }: Pick<ReturnType<typeof usePage>, 'post'>,
  { money, percent, least }: { money: string | number; percent?: string | number; least?: string | number },
  tooLittle: (left: string | number) => string,
) {
  const reply = await post<{ realmoney: string | number }>('&p=pay&do=calculationCash', { money, percent })
  if (!reply) return false
  const { realmoney } = reply.data
  if (Number(realmoney) < Number(least)) {
    showToast(tooLittle(realmoney), 1500)
    return false
  }
  return confirmed(`确认提现${money}元,实得${realmoney}元`)
}
