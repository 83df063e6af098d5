import { onUnmounted, ref } from 'vue'
import { usePage } from '@/app/page'
import { log } from '@/platform/log'

/** Music behind a page. It pauses while the page is covered and ends with it. `resumes`: it plays again at the next show. */
export function useMusic({ resumes }: { resumes: boolean }) {
  const page = usePage()
  const player = new Audio()
  player.loop = true
  const playing = ref(false)
  player.onplay = () => {
    playing.value = true
  }
  player.onpause = () => {
    playing.value = false
  }

  const play = () => player.play().catch((error: Error) => log('music does not play:', error.name))

  page.onShow(() => {
    if (resumes && player.src) void play()
  })
  page.onHide(() => player.pause())
  onUnmounted(() => player.pause())

  return {
    playing,
    start(address: string) {
      if (player.src === new URL(address, location.href).href) return
      player.src = address
      void play()
    },
    toggle: () => (player.paused ? void play() : player.pause()),
  }
}
