import { watch } from 'vue'
import { usePage } from '@/app/usePage'
import type { Id } from '@/app/values'
import { showToast } from '@/platform/prompts'

/** Whole minutes of a position in seconds; they begin to count after the first. */
const minutesAt = (seconds: number) => (seconds > 60 ? Math.floor(seconds / 60) : 0)

/** Watching a post's video earns points: tells the server how long somebody has watched, who may have moved on by then. */
export function useVideoPoints(post: () => Id) {
  const page = usePage()
  let minute = 0
  // The popup goes on from post to post.
  watch(post, () => {
    minute = 0
  })
  return {
    trackTime({ currentTarget }: Event) {
      minute = minutesAt((currentTarget as HTMLVideoElement).currentTime)
    },
    async claim() {
      const { done, lost } = await page.send<{ credit?: Id }>('&p=pocket&do=getVideoCredit', { id: post(), minute })
      lost?.showMessage()
      const credit = done?.data.credit
      if (Number(credit) > 0) showToast({ text: `恭喜你获得了${credit}积分`, icon: 'success' })
    },
  }
}
