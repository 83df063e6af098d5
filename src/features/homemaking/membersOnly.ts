import { computed, reactive } from 'vue'
import { toMembership } from '@/app/links'
import type { Loaded } from '@/app/load'
import { usePage } from '@/app/page'
import { type Id, isOne } from '@/app/values'
import { showModal } from '@/platform/prompts'

/** Where only holders of the membership card may reach somebody, as the page's reply says: others are offered the card. */
export function useMembersOnly(reply: Loaded<{ hidecontact?: Id }>) {
  const page = usePage()
  const closed = computed(() => isOne(reply.data.hidecontact))

  async function offerCard() {
    const offer = { text: '仅限会员才可进行联系', cancel: '取 消', confirm: '立即开通' }
    if ((await showModal(offer)) && page.onTop) toMembership('nhave')
  }
  /** Does what is for members. */
  const pass = (run: () => unknown) => (closed.value ? offerCard() : run())
  return reactive({ closed, pass })
}
