import { usePage } from '@/app/page'
import { showToast } from '@/platform/prompts'
import type { Id } from './post'

/** Whole minutes of a position in seconds; they begin to count after the first. */
export const minutesAt = (seconds: number) => (seconds > 60 ? Math.floor(seconds / 60) : 0)

/** Watching a post's video earns points: tells the server how long somebody has watched. */
export function useVideoCredit(post: () => Id) {
  const page = usePage()
  let minute = 0
  return {
    watched({ currentTarget }: Event) {
      minute = minutesAt((currentTarget as HTMLVideoElement).currentTime)
    },
    async claim() {
      const reply = await page.post<{ credit?: Id }>('&p=pocket&do=getVideoCredit', { id: post(), minute })
      const credit = reply?.data?.credit
      if (Number(credit) > 0) showToast({ text: `恭喜你获得了${credit}积分`, icon: 'success' })
    },
  }
}
