import { goBack, type OpenPage, openPage, openPages, replacePage, topPage } from '@/platform/pageStack'
import { type Modal, showModal } from '@/platform/prompts'
import { splitUrl } from '@/platform/query'
import { hasUnsentText } from '@/platform/typedText'
import { membershipPage, type NavType, navigationTo, openMembership } from './links'
import { type ReplyEnvelope, sendRequest } from './requests'
import { isYes, type Value } from './values'
import { words } from './words'

interface Refusal {
  action: string
  message: string
  envelope: ReplyEnvelope
  // biome-ignore lint/suspicious/noExplicitAny: some refusals carry flags here, most carry nothing
  data: any
  /** Whether the page that sent the request is still on top. */
  onTop: () => boolean
}

const bindingPage = 'pages/subPages2/cleanCustom/bindingPhone'
const dating = 'pages/subPages2/blindDate'
const plans = `${dating}/member/open`

const memberGoods = [
  '该商品会员特供，请先成为会员',
  '当前商品为会员限定，请先成为会员!',
  '此商品会员特供，请先开通会员',
]

/**
 * Key: the message of a refusal. Value: the action that follows it on any page, such as the offer to bind a phone
 * number.
 */
export const refusalHandlers = new Map<string, (action: string) => unknown>()

interface Rule {
  fits: (refusal: Refusal) => unknown
  /** Changes to the default dialog; false: show no dialog. */
  modal?: Partial<Modal> | false
  /** Return the refusal to the caller, after the dialog has closed. */
  toCaller?: true
  /** Runs after the dialog, for example to open another page. */
  lead?: (refusal: Refusal, agreed: boolean) => unknown
}

const told: Partial<Modal> = { title: '友情提示' }
// Platform rule: 确认 (OK) declines the offer and goes back. Only 开通 (subscribe) accepts it.
const offered = { ...told, text: '请开通会员', cancel: '确认', confirm: '开通' }

/** Only the first rule that fits applies. */
const rules: Rule[] = [
  { fits: ({ action }) => action.split('&do=')[1] === 'phoneDecrypt', modal: false, toCaller: true },
  {
    fits: ({ message }) => message === '请先绑定手机号' && isYes(words.flag074) && topPage()?.path !== bindingPage,
    modal: {},
    lead: () => navigationTo({ url: bindingPage }),
  },
  {
    fits: ({ message }) => memberGoods.includes(message),
    modal: { title: '温馨提示', cancel: '取消' },
    lead: (_, agreed) => agreed && openMembership(),
  },
  {
    fits: ({ message }) => message === '发帖数量已到上限，开通会员发布更多信息',
    modal: { ...told, cancel: '取消', confirm: '开通' },
    lead: (_, agreed) => agreed && openMembership(),
  },
  {
    fits: ({ message }) => message === '请先设置配送地址',
    lead: ({ data }) => navigationTo({ url: String(data.url ?? ''), query: { types: 'ptpsdz' } }),
  },
  {
    fits: ({ message, envelope }) =>
      message === '房源详细信息仅会员可查看,请开通会员' ||
      message === '仅会员可以发布需求，请开通会员。' ||
      isYes(envelope.tocard) ||
      isYes(envelope.toopen),
    modal: offered,
    lead: (_, agreed) => {
      const stays = hasUnsentText(topPage()!)
      if (agreed) (stays ? openPage : replacePage)(membershipPage)
      else if (!stays) goBack()
    },
  },
  {
    fits: ({ message, envelope }) => message === '去个人中心' || isYes(envelope.toperson),
    modal: false,
    lead: () => follow('pages/mainPages/userCenter/userCenter'),
  },
  {
    fits: ({ message, action, data }) =>
      message === '功能已关闭，无法进行此操作' || (data.url && /consumption&do=homeInfo|do=getSignInfo/.test(action)),
    lead: ({ data }) => follow(data.url, 'rediRect'),
  },
  // The caller offers to merge the two accounts.
  { fits: ({ envelope }) => envelope.mergeflag, modal: false, toCaller: true },
  { fits: ({ action }) => action.includes('&p=distribution&do=applyCondition'), modal: false, toCaller: true },
  {
    fits: ({ action, data }) =>
      /&p=distribution&do=(?!disApply|cashWithdrawalApply)/.test(action) && (data.url || isYes(data.mustmobile)),
    modal: false,
    toCaller: true,
    lead: ({ data }) => !isYes(data.mustmobile) && follow(data.url),
  },
  {
    fits: ({ action, data }) => action.includes('&p=dating') && isYes(data.is_perfect),
    lead: () => follow(`${dating}/form/userInfo`),
  },
  {
    fits: ({ action, data }) => action.includes('&p=dating') && isYes(data.dating_is_matchmaker),
    lead: () => follow(`${dating}/form/matchmakerApply`),
  },
  {
    fits: ({ action, data }) => action.includes('&p=dating&do=dynamicList') && isYes(data.dating_is_vip),
    lead: () => follow(plans),
  },
  {
    fits: ({ action }) => action.includes('p=dating&do=seeMemberInfo'),
    toCaller: true,
    // Only members without a plan are sent to the plans. The others were refused for another reason.
    async lead({ onTop }) {
      const { done } = await sendRequest<{ is_vip?: Value }>('&p=dating&do=vipList', {}, { quiet: true })
      if (!Number(done?.data.is_vip) && onTop()) follow(plans)
    },
  },
  {
    fits: () => true,
    toCaller: true,
    lead({ action, message, envelope }) {
      refusalHandlers.get(message)?.(action)
      follow(envelope.url)
    },
  },
]

/**
 * Pages that a refusal has opened. If the server also refuses a request of such a page, no other page opens until the
 * user taps on it. Otherwise two pages could open each other forever.
 */
const ledTo = new WeakSet<OpenPage>()

/**
 * Opens the page that a refusal names, unless the user has typed something on the current page. If the refusal names
 * the current page, nothing happens, because the server would only refuse the request again.
 */
function follow(link?: string, navType: NavType = 'reLaunch') {
  const page = topPage()
  const url = String(link ?? '').trim()
  if (!url || splitUrl(url.replace(/^\//, ''))[0] === page?.path) return
  if (page && (hasUnsentText(page) || (ledTo.has(page) && !page.touched))) return
  navigationTo({ url, navType: openPages.some(hasUnsentText) ? 'rediRect' : navType })
  ledTo.add(topPage()!)
}

/**
 * Shows a refusal to the user. If several requests get the same refusal, it appears only once. A rule's `lead` runs
 * only while the page that sent the request is on top. If the caller has to handle the refusal, too, it is returned
 * after the dialog has closed.
 */
export async function showRefusal(action: string, envelope: ReplyEnvelope, onTop: () => boolean) {
  const refusal = { action, message: String(envelope.message ?? ''), envelope, data: envelope.data || {}, onTop }
  const { modal = told, toCaller, lead } = rules.find((rule) => rule.fits(refusal))!
  const page = topPage()
  // `follow` doesn't leave a page with typed text. So tell the user the reason there, even if the rule has no dialog.
  const shown = modal || (lead && onTop() && page && hasUnsentText(page) && told)
  const text = shown && (refusal.message || shown.text)
  // If the user has left the page, `lead` doesn't run, so an offer would do nothing. Show only the message.
  const agreed = text ? await showModal({ ...(onTop() ? shown : told), text }) : false
  if (onTop()) await lead?.(refusal, agreed)
  return toCaller ? envelope : undefined
}
