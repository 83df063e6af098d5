import { signInWithToken } from '@/app/signIn'
import { usePage } from '@/app/usePage'
import { readStorage } from '@/platform/storage'
import { withWechat } from '@/platform/wechat'

/** The returned function signs in. It returns the result of `signInWithToken`, or undefined after a refusal. */
export function useWechatSignIn() {
  const { post } = usePage()
  return async () => {
    try {
      const { result, profile } = await withWechat(async (wechat) => {
        const result = await wechat.signIn()
        return { result, profile: await wechat.getProfile(result) }
      })
      const fields = {
        head_id: readStorage('head_id') ?? '',
        nickName: profile.nickName ?? '',
        avatarUrl: profile.avatarUrl,
        source1: '4',
        ...result,
        ...profile,
      }
      const reply = await post<{ token?: string }>('&p=member&do=login', fields, { visibleIn: undefined })
      return reply && signInWithToken(reply.data.token)
    } catch {
      // The user or WeChat has refused: the page stays as it is.
      return undefined
    }
  }
}
