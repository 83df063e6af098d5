import { reactive } from 'vue'
import { usePage } from '@/app/usePage'

/** A picture with a code that the user must type before an SMS is sent. */
export function useCaptcha() {
  const { fetchData } = usePage()
  const code = reactive({
    /** The URL of the picture. */
    image: '',
    /** The server's id of the picture. */
    time: '' as string | number,
    typed: '',
    async renew() {
      const reply = await fetchData<{ image_data: string; time: string | number }>('&do=GVC')
      if (!reply) return
      code.image = reply.data.image_data
      code.time = reply.data.time
    },
  })
  return code
}
