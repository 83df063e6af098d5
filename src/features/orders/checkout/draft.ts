import { itemsOf } from '@/app/values'
import { type Address, addressAfter } from '@/parts/handoffs'
import type { RedPacket } from '../redPacket'
import type { Visitor } from './buyer'
import {
  addressOf,
  type CardOffer,
  isTicket,
  isTopUp,
  type Preview,
  packetsOf,
  type TopUpField,
  topUpChoices,
} from './preview'

/** What the buyer fills in and chooses at the checkout. */
export interface Draft {
  /** Where the goods leave the choice: 1 sent, 0 used at the store. */
  mode: number
  /** null: the one that was there has gone. */
  address?: Address | null
  name: string
  mobile: string
  day: string
  visitors: Visitor[]
  topUp: TopUpField[]
  remark: string
  /** Empty until the switch is moved. */
  withPoints: number | string
  card?: CardOffer['id']
  packet?: RedPacket
}

export const emptyDraft = (): Draft => ({
  mode: 1,
  name: '',
  mobile: '',
  day: '',
  visitors: [],
  topUp: [],
  remark: '',
  withPoints: '',
})

/** A new preview fills in only what the buyer hasn't changed since the one before. */
export function fillIn(draft: Draft, num: number, preview: Partial<Preview>, before: Partial<Preview>) {
  if (draft.name === (before.realname ?? '')) draft.name = preview.realname ?? ''
  if (draft.mobile === String(before.mobile ?? '')) draft.mobile = String(preview.mobile ?? '')
  draft.address = addressAfter(draft.address, addressOf(before), addressOf(preview))
  draft.visitors = Array.from(
    { length: visitorsWanted(preview, num) },
    (_, at) => draft.visitors[at] ?? { name: '', phone: '', idNumber: '' },
  )
  const typed = [...draft.topUp]
  draft.topUp = (isTopUp(preview) ? itemsOf(preview.template) : []).map((field) => {
    // Several fields may have one label: what was typed goes to the first that lacks it.
    const at = typed.findIndex(({ txt }) => txt === field.txt)
    const value = String((at >= 0 && typed.splice(at, 1)[0].value) || field.value || '')
    const isThere = field.type !== 'select' || topUpChoices(field).some(({ id }) => id === value)
    return { ...field, value: isThere ? value : '' }
  })
  // A packet that can't be used any more comes off the order.
  draft.packet = packetsOf(preview).find(({ id }) => id === draft.packet?.id)
}

/** One name, or one for each ticket; nobody buys hundreds. */
function visitorsWanted(preview: Partial<Preview>, num: number) {
  const wanted = String(preview.UUtourist_info ?? '')
  if (!isTicket(preview) || wanted === '0') return 0
  return wanted === '1' ? 1 : Math.min(num, 200)
}
