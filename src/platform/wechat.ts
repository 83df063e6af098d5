import { isNativeApp, NoAppResponse, stayInForeground } from './device'
import { postForm } from './http'
import { confirmText, showModal } from './prompts'
import { readStorage, writeStorage } from './storage'

/**
 * In a build without WeChat's secret, both texts are empty. Then `code` is set, and the server exchanges it for a
 * token.
 */
export interface WechatSignIn {
  access_token: string
  openid: string
  [field: string]: unknown
}
declare module './storage' {
  interface Records {
    /** The user's id in a browser, where WeChat can't provide one. */
    wechatOpenid: string
  }
}
interface WechatProfile {
  nickName?: string
  avatarUrl?: string
  [field: string]: unknown
}

/** The functions of WeChat that the app uses. Each one rejects if the user declines or WeChat fails. */
export interface Wechat {
  signIn(): Promise<WechatSignIn>
  getProfile(signIn: WechatSignIn): Promise<WechatProfile>
  openMiniProgram(appId: string, path: string): Promise<void>
  /** Asks the user to accept subscription messages. Returns the ids of the accepted templates. */
  subscribe(templateIds: string[]): Promise<string[]>
  share(card: WechatCard): Promise<void>
  /** Returns the phone number that WeChat has stored, in encrypted form. The server needs `code` to decrypt it. */
  getPhoneNumber(): Promise<{ data: string; iv: string; code: string }>
  /** Lets the user choose one of the addresses stored in WeChat. */
  getAddress(): Promise<WechatAddress>
  pay(order: WechatOrder): Promise<void>
}

type WechatAddress = Record<
  'userName' | 'telNumber' | 'provinceName' | 'cityName' | 'countyName' | 'detailInfo',
  string
>

interface WechatCard {
  to: 'chat' | 'moments'
  title?: string
  desc?: string
  img?: string
  link: string
}

/** The server's response to a payment request, signed for WeChat with MD5. */
export interface WechatOrder {
  timeStamp: string | number
  nonceStr: string
  package: string
  paySign: string
  /**
   * Real servers may leave out `prepayid` and `partnerid`. Then `package` contains the order's id, and the build
   * settings name the merchant.
   */
  prepayid?: string
  partnerid?: string
  /**
   * Only the stand-in city sends this field: the texts of the payment dialog, and the address that marks the order as
   * paid.
   */
  stand_in?: { subject: string; amount: string; notify: string }
}

/** In a browser, the user answers in place of WeChat. */
async function askUser(text: string, confirm = '允许', cancel = '拒绝') {
  if (!(await showModal({ title: '浏览器中的微信替身', text, confirm, cancel }))) throw new Error('cancelled')
}

const browserWechat: Wechat = {
  async signIn() {
    await askUser('Quelmio 申请使用你的微信头像和昵称登录')
    // The next sign-in in this browser returns the same id, so it belongs to the same member.
    const openid = readStorage('wechatOpenid') ?? `browser-${crypto.getRandomValues(new Uint32Array(4)).join('')}`
    writeStorage('wechatOpenid', openid)
    return { access_token: `of-${openid}`, openid }
  },
  getProfile: async () => ({ nickName: '微信用户', avatarUrl: '' }),
  openMiniProgram: (appId, path) => askUser(`即将打开小程序 ${appId} 的页面 ${path}`),
  async subscribe(templateIds) {
    await askUser(`Quelmio 申请向你发送 ${templateIds.length} 种服务通知`)
    return templateIds
  },
  share: ({ to, title = '网页' }) =>
    to === 'chat'
      ? askUser(`把“${title}”发送给朋友`, '发送', '取消')
      : askUser(`把“${title}”分享到朋友圈`, '发表', '取消'),
  async getPhoneNumber() {
    await askUser('Quelmio 申请使用你的手机号')
    return { data: 'browser', iv: 'browser', code: 'browser' }
  },
  async getAddress() {
    await askUser('使用收货地址：李小明 13800138000 北京市朝阳区建国路 88 号', '使用', '取消')
    return {
      userName: '李小明',
      telNumber: '13800138000',
      provinceName: '北京市',
      cityName: '北京市',
      countyName: '朝阳区',
      detailInfo: '建国路 88 号',
    }
  },
  async pay({ stand_in }) {
    await askUser(confirmText('微信支付', stand_in?.subject ?? '向商家付款', stand_in?.amount), '支付', '取消')
    if (!stand_in) return
    const reply = await postForm(stand_in.notify, {}).catch(() => undefined)
    const { errno } = (reply?.data ?? {}) as { errno?: number }
    if (errno === undefined) throw new NoAppResponse('nobody knows whether it was paid')
    if (errno) throw new Error('refused')
  },
}

/** Also true if the user has returned from WeChat without an answer, which isn't a failure. */
export const isCancelled = (error: unknown) => error instanceof NoAppResponse || /cancelled/i.test(String(error))

/** Calls WeChat on a phone, or its stand-in in a browser. Opening WeChat doesn't count as leaving the app. */
export const withWechat = <T>(run: (wechat: Wechat) => Promise<T>) =>
  stayInForeground(async () => run(isNativeApp ? (await import('./wechatPhone')).phoneWechat : browserWechat))
