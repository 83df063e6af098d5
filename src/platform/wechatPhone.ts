/*
 * Performs the `Wechat` calls on a phone through the native plugin, and asks WeChat's web API for
 * tokens and profiles. Calls that open WeChat first await the shared `ready`, then race its answer
 * against the user's return, so they don't hang if no answer comes. The result of `signIn` is
 * passed on to `getProfile`, which needs its token.
 */
import { CapacitorHttp } from '@capacitor/core'
import { CapacitorWechat } from '@capgo/capacitor-wechat'
import { rejectOnReturn } from './device'
import { createThumbnail } from './media'
import type { Wechat, WechatSignIn } from './wechat'

const appId = import.meta.env.VITE_WECHAT_APP_ID ?? ''
const secret = import.meta.env.VITE_WECHAT_APP_SECRET
/**
 * Starts once, when this module is first imported. If it rejects, the calls that await it keep
 * rejecting until the app restarts.
 */
const ready = CapacitorWechat.initialize({ appId, universalLink: import.meta.env.VITE_WECHAT_UNIVERSAL_LINK })

/** Rejects if the user returns from WeChat without a response, for example by switching apps. */
const answered = <A>(asked: Promise<A>) => Promise.race([asked, rejectOnReturn()])

async function askWechat<T>(path: string, params: Record<string, string>): Promise<T> {
  const timeouts = { connectTimeout: 15_000, readTimeout: 15_000 }
  const { data } = await CapacitorHttp.get({ url: `https://api.weixin.qq.com/sns/${path}`, params, ...timeouts })
  // `CapacitorHttp` parses the body only if its content type is JSON, otherwise it arrives as
  // text.
  const reply = typeof data === 'string' ? JSON.parse(data) : data
  if (reply.errcode) throw new Error(`WeChat refused ${path}: ${reply.errcode}`)
  return reply
}

/** WeChat refuses cards with longer texts. A character has up to four bytes. */
const cut = (text = '', bytes: number) => [...text].slice(0, bytes / 4).join('')

export const phoneWechat: Wechat = {
  async signIn() {
    await ready
    const { code } = await answered(CapacitorWechat.auth({ scope: 'snsapi_userinfo' }))
    // Without the secret in the build, the server has to exchange the code for a token.
    if (!secret) return { access_token: '', openid: '', code }
    const grant = { appid: appId, secret, code, grant_type: 'authorization_code' }
    return askWechat<WechatSignIn>('oauth2/access_token', grant)
  },
  async getProfile({ access_token, openid }) {
    // `signIn` leaves the token empty when the server has to exchange the code, so there is
    // nothing to ask with.
    if (!access_token) return {}
    const profile = await askWechat<Record<string, unknown>>('userinfo', { access_token, openid, lang: 'zh_CN' })
    return { ...profile, nickName: String(profile.nickname ?? ''), avatarUrl: String(profile.headimgurl ?? '') }
  },
  async openMiniProgram(username, path) {
    await ready
    await answered(CapacitorWechat.openMiniProgram({ username, path }))
  },
  subscribe: () => Promise.reject(new Error('WeChat offers apps no subscription messages')),
  async share({ to, title, desc, img, link }) {
    await ready
    // The thumbnail is finished before the race starts. If it fails, the card goes out without a
    // picture. The title keeps 512 / 4 = 128 characters, the description 256.
    await answered(
      CapacitorWechat.share({
        scene: to === 'chat' ? 0 : 1,
        type: 'link',
        title: cut(title, 512),
        description: cut(desc, 1024),
        thumbUrl: img ? await createThumbnail(img).catch(() => undefined) : undefined,
        link,
      }),
    )
  },
  getAddress: () => Promise.reject(new Error('WeChat gives apps no addresses')),
  getPhoneNumber: () => Promise.reject(new Error('WeChat gives apps no phone numbers')),
  async pay({ timeStamp, nonceStr, paySign, package: order, prepayid, partnerid }) {
    await ready
    // Without `prepayid`, a `package` of `prepay_id=ab12` gives `ab12`.
    await answered(
      CapacitorWechat.sendPaymentRequest({
        partnerId: String(partnerid ?? import.meta.env.VITE_WECHAT_PARTNER_ID ?? ''),
        prepayId: String(prepayid ?? order.replace('prepay_id=', '')),
        nonceStr,
        timeStamp: String(timeStamp),
        package: order,
        sign: paySign,
      }),
    )
  },
}
