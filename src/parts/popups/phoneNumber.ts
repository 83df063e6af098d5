import { computed, reactive } from 'vue'
import { storeMember } from '@/app/member'
import { storeMergedToken } from '@/app/signIn'
import { appState } from '@/app/state'
import { useAction } from '@/app/useAction'
import { usePage } from '@/app/usePage'
import { useCountdown } from '@/parts/display/countdown'
import type { Fields } from '@/platform/http'
import { showAlert, showConfirm, showToast } from '@/platform/prompts'
import { withWechat } from '@/platform/wechat'
import { bindPhoneBySms, canGetWechatNumber } from './bindPhone'
import type { useCaptcha } from './captcha'

interface SmsOptions {
  sendLabel: string
  /** The label of the button while the user has to wait for the next code. */
  waitLabel: (seconds: number) => string
  /**
   * Seconds until the user can request the next code. The button shows the remaining time only when it is below 60
   * seconds.
   */
  seconds?: number
  /** 1: the code is for a registration. */
  type?: 1 | 2
  picture?: ReturnType<typeof useCaptcha>
}

/** Sends codes by SMS, by default one per minute at most. `label` and `locked` are for the button. */
export function useSmsCode({ sendLabel, waitLabel, seconds = 60, type = 2, picture }: SmsOptions) {
  const { request } = usePage()
  const countdown = useCountdown()
  const sending = useAction(async (phone: string, whenRefused?: () => void) => {
    if (countdown.left) return
    const { typed: code = '', time = '' } = picture ?? {}
    const { done, refused } = await request('&do=PIN', { phone, type, code, time })
    if (refused) whenRefused?.()
    if (done) countdown.start(seconds)
  })
  return reactive({
    send: sending.run,
    locked: computed(() => sending.pending || Boolean(countdown.left)),
    label: computed(() => (countdown.left && countdown.left < 60 ? waitLabel(countdown.left) : sendLabel)),
  })
}

/** Binds a phone number to the member. If another account has this number, the user can merge the two accounts. */
export function usePhoneBinding() {
  const { request, send, fetchData } = usePage()

  const isBound = ({ mobile }: Fields) => appState.member?.truemobile === String(mobile)
  const askMember = () => fetchData('&p=member&do=memberInfo')
  /** Stores the new number. The settings page sends its SMS codes to this number. */
  const remember = ({ mobile }: Fields) =>
    appState.member && storeMember({ ...appState.member, truemobile: String(mobile) })

  async function change(fields: Fields) {
    const action = '&p=member&do=changeMobile'
    // After a lost response, load the member again. The number may already be bound, and a second request would be
    // refused because the number is taken.
    const { done, refused, lost } = await request(action, fields, { onFailure: askMember })
    if (done || (lost && isBound(fields))) {
      remember(fields)
      return { merged: false }
    }
    // `mergeflag` means that another account has the number. For all other refusals, the user has already seen the
    // message.
    if (!refused?.mergeflag) return undefined
    const { message = '', data } = refused
    if (data?.code === 1 || message === '手机号已存在,无法重复绑定') return void showAlert(message)
    if (!(await showConfirm(message))) return undefined
    // `send` also returns after the page has closed. The member's new token must be stored in any case.
    const { done: merged, lost: unsure } = await send<{ token?: string }>(action, { ...fields, mergeflag: 1 })
    if (unsure) await askMember()
    if (!merged && !isBound(fields)) return void unsure?.showMessage()
    storeMergedToken(merged?.data.token)
    remember(fields)
    return { merged: true }
  }

  return {
    /** Binds a number with the code that was sent to it. Returns whether the number was bound. */
    bySms: async (mobile: string, code: string) => Boolean(await change({ mobile, mergeflag: '', code })),

    /**
     * Binds the number of the member's WeChat account. Where WeChat doesn't provide it, this binds a number by SMS.
     * Returns whether a number was bound.
     */
    async byWechat() {
      if (!canGetWechatNumber) return bindPhoneBySms()
      const known = await withWechat((wechat) => wechat.getPhoneNumber()).catch(() => undefined)
      if (!known) return void showAlert('手机号绑定取消')
      const { done, refused } = await request<{ phone: string | number }>('&p=member&do=phoneDecrypt', known)
      if (refused?.message) void showAlert(refused.message)
      if (!done) return undefined
      const mobile = String(done.data.phone)
      const text = `确定绑定手机${mobile.slice(0, 3)}****${mobile.slice(7, 11)}?`
      if (!(await showConfirm(text, '提示'))) return undefined
      const bound = await change({ mobile })
      if (!bound) return undefined
      showToast(bound.merged ? '修改成功' : '绑定成功')
      return true
    },
  }
}
