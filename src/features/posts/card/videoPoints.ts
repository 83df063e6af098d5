import { watch } from 'vue'
import { usePage } from '@/app/usePage'
import type { Value } from '@/app/values'
import { showToast } from '@/platform/prompts'

/** Platform rule: 60 seconds still count as 0 minutes, 61 as 1. */
const minutesAt = (seconds: number) => (seconds > 60 ? Math.floor(seconds / 60) : 0)

/** Claims the points that a member earns by watching a post's video, even if the member has left the page. */
export function useVideoPoints(post: () => Value) {
  const page = usePage()
  let minute = 0
  // The same component may show another post's video next.
  watch(post, () => {
    minute = 0
  })
  return {
    trackTime({ currentTarget }: Event) {
      minute = minutesAt((currentTarget as HTMLVideoElement).currentTime)
    },
    async claim() {
      const { done, lost } = await page.send<{ credit?: Value }>('&p=pocket&do=getVideoCredit', { id: post(), minute })
      lost?.showMessage()
      const credit = done?.data.credit
      if (Number(credit) > 0) showToast({ text: `恭喜你获得了${credit}积分`, icon: 'success' })
    },
  }
}
