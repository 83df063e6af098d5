import { back, relaunch, replacePage, topPage } from '@/platform/pages'
import { confirmed, showError, showModal } from '@/platform/prompts'
import { read } from '@/platform/storage'
import { navigationTo } from './links'
import type { ReplyEnvelope } from './service'
import { isOne } from './values'

interface Refusal {
  action: string
  message: string
  envelope: ReplyEnvelope
  // biome-ignore lint/suspicious/noExplicitAny: some refusals carry flags here, most carry nothing
  data: any
  fail: () => void
}

const membershipPage = 'pages/mainPages/memberCard/getMembership/getMembership'
const bindingPage = 'pages/subPages2/cleanCustom/bindingPhone'
const dating = 'pages/subPages2/blindDate'

const memberGoods = [
  '该商品会员特供，请先成为会员',
  '当前商品为会员限定，请先成为会员!',
  '此商品会员特供，请先开通会员',
]

/** What the user is offered once the message of such a refusal has been closed, on every page. */
export const offers = new Map<string, (action: string) => unknown>()

/** What a refusal leads to; the first rule that fits is the only one. */
const rules: { fits: (refusal: Refusal) => boolean; act: (refusal: Refusal) => unknown }[] = [
  { fits: ({ action }) => action.split('&do=')[1] === 'phoneDecrypt', act: ({ fail }) => fail() },
  {
    fits: ({ message }) =>
      message === '请先绑定手机号' && isOne(read('TextSubstitution')?.flag074) && topPage()?.path !== bindingPage,
    act: async ({ message }) => {
      await showModal({ text: message })
      navigationTo({ url: bindingPage })
    },
  },
  {
    fits: ({ message }) => memberGoods.includes(message),
    act: async ({ message }) => {
      if (await confirmed(message, '温馨提示')) navigationTo({ url: membershipPage })
    },
  },
  {
    fits: ({ message }) => message === '发帖数量已到上限，开通会员发布更多信息',
    act: async ({ message }) => {
      const opens = await showModal({ title: '友情提示', text: message, cancel: '取消', confirm: '开通' })
      if (opens) navigationTo({ url: membershipPage })
    },
  },
  {
    fits: ({ message }) => message === '请先设置配送地址',
    act: async ({ message, data }) => {
      await showError(message)
      const url = String(data.url ?? '')
      navigationTo({ url: `${url}${url.includes('?') ? '&' : '?'}types=ptpsdz` })
    },
  },
  {
    fits: ({ message, envelope }) =>
      message === '房源详细信息仅会员可查看,请开通会员' ||
      message === '仅会员可以发布需求，请开通会员。' ||
      isOne(envelope.tocard) ||
      isOne(envelope.toopen),
    act: async ({ message }) => {
      const opens = await showModal({ title: '友情提示', text: message, cancel: '确认', confirm: '开通' })
      if (opens) replacePage(membershipPage)
      else back()
    },
  },
  {
    fits: ({ message, envelope }) => message === '去个人中心' || isOne(envelope.toperson),
    act: () => navigationTo({ url: 'pages/mainPages/userCenter/userCenter', navType: 'reLaunch' }),
  },
  {
    fits: ({ message }) => message === '功能已关闭，无法进行此操作',
    act: async ({ message, data }) => {
      await showError(message)
      replacePage(String(data.url ?? ''))
    },
  },
  // The caller offers to merge the two accounts.
  { fits: ({ envelope }) => Boolean(envelope.mergeflag), act: ({ fail }) => fail() },
  { fits: ({ action }) => isDistribution(action) && action.includes('&do=applyCondition'), act: () => {} },
  {
    fits: ({ action }) => isDistribution(action) && !action.includes('&do=disApply'),
    act: ({ data }) => {
      if (!isOne(data.mustmobile) && data.url) navigationTo({ url: data.url, navType: 'reLaunch' })
    },
  },
  {
    fits: ({ action, data }) => action.includes('&p=dating') && isOne(data.is_perfect),
    act: ({ message }) => showError(message).then(() => relaunch(`${dating}/form/userInfo`)),
  },
  {
    fits: ({ action, data }) => action.includes('&p=dating') && isOne(data.dating_is_matchmaker),
    act: ({ message }) => showError(message).then(() => relaunch(`${dating}/form/matchmakerApply`)),
  },
  {
    fits: ({ action, data }) =>
      (action.includes('&p=dating&do=dynamicList') && isOne(data.dating_is_vip)) ||
      action.includes('p=dating&do=seeMemberInfo'),
    act: ({ message }) => showError(message).then(() => relaunch(`${dating}/member/open`)),
  },
  {
    fits: () => true,
    async act({ action, message, envelope, fail }) {
      await showError(message)
      fail()
      offers.get(message)?.(action)
      if (envelope.url) relaunch(envelope.url)
    },
  },
]

const isDistribution = (action: string) =>
  action.includes('&p=distribution') && !action.includes('&do=cashWithdrawalApply')

/** Shows a refusal to the user and leads on from it; `fail` is called where the caller has a part in it. */
export function refused(action: string, envelope: ReplyEnvelope, fail: () => void) {
  const refusal = { action, message: envelope.message ?? '', envelope, data: envelope.data || {}, fail }
  rules.find((rule) => rule.fits(refusal))?.act(refusal)
}
