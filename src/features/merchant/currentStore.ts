import { ref } from 'vue'
import { currentStore } from '@/app/member'
import { usePage } from '@/app/usePage'

/**
 * Returns the id of the merchant's current store. It is read when the page opens and, with `onEveryShow`, each time the
 * page is shown again.
 * Without a current store the id is undefined, and back-office pages send no requests.
 */
export function useCurrentStore({ onEveryShow }: { onEveryShow?: boolean } = {}) {
  const { onShow } = usePage()
  const storeid = ref(currentStore())
  if (onEveryShow) {
    onShow(() => {
      storeid.value = currentStore()
    })
  }
  return storeid
}
