import { ref } from 'vue'
import { currentStore } from '@/app/member'
import { usePage } from '@/app/usePage'

/**
 * The id of the store that the merchant looks after, as it is when the page loads; with `onEveryShow` also when the user
 * comes back to it. Missing until a store was chosen: then a page of the back office asks for nothing.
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
