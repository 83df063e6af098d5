import { reactive } from 'vue'
import { usePage } from '@/app/usePage'

/** A code that only a person can read, asked for before an SMS is sent. */
export function useCaptcha() {
  const { fetchData } = usePage()
  const code = reactive({
    /** The picture, as an address. */
    image: '',
    /** Which picture it is, for the server. */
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
