import { toArray } from '@/app/values'
import { type Address, addressAfterReload } from '@/parts/commonActions'
import type { RedPacket } from '../redPacket'
import {
  addressOf,
  type CardOffer,
  isTicket,
  isTopUp,
  type OrderPreview,
  type TopUpField,
  topUpChoices,
  usableRedPackets,
} from './preview'
import type { TicketHolder } from './validation'

/** What the buyer fills in and chooses at the checkout. */
export interface CheckoutDraft {
  /** Where the goods leave the choice: 1 sent, 0 used at the store. */
  mode: number
  /** null: the one that was there has gone. */
  address?: Address | null
  name: string
  mobile: string
  day: string
  ticketHolders: TicketHolder[]
  topUp: TopUpField[]
  remark: string
  /** Empty until the switch is moved. */
  withPoints: number | string
  card?: CardOffer['id']
  packet?: RedPacket
}

export const emptyDraft = (): CheckoutDraft => ({
  mode: 1,
  name: '',
  mobile: '',
  day: '',
  ticketHolders: [],
  topUp: [],
  remark: '',
  withPoints: '',
})

/** A new preview fills in only what the buyer hasn't changed since the one before. */
export function updateDraft(
  draft: CheckoutDraft,
  num: number,
  preview: Partial<OrderPreview>,
  before: Partial<OrderPreview>,
) {
  if (draft.name === (before.realname ?? '')) draft.name = preview.realname ?? ''
  if (draft.mobile === String(before.mobile ?? '')) draft.mobile = String(preview.mobile ?? '')
  draft.address = addressAfterReload(draft.address, addressOf(before), addressOf(preview))
  draft.ticketHolders = Array.from(
    { length: ticketHolderCount(preview, num) },
    (_, at) => draft.ticketHolders[at] ?? { name: '', phone: '', idNumber: '' },
  )
  const typed = [...draft.topUp]
  draft.topUp = (isTopUp(preview) ? toArray(preview.template) : []).map((field) => {
    // Several fields may have one label: what was typed goes to the first that lacks it.
    const at = typed.findIndex(({ txt }) => txt === field.txt)
    const value = String((at >= 0 && typed.splice(at, 1)[0].value) || field.value || '')
    const isThere = field.type !== 'select' || topUpChoices(field).some(({ id }) => id === value)
    return { ...field, value: isThere ? value : '' }
  })
  // A packet that can't be used any more comes off the order.
  draft.packet = usableRedPackets(preview).find(({ id }) => id === draft.packet?.id)
}

/** One name, or one for each ticket; nobody buys hundreds. */
function ticketHolderCount(preview: Partial<OrderPreview>, num: number) {
  const wanted = String(preview.UUtourist_info ?? '')
  if (!isTicket(preview) || wanted === '0') return 0
  return wanted === '1' ? 1 : Math.min(num, 200)
}
