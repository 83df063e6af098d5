import { isOneOf, toArray } from '@/app/values'
import { type Address, addressAfterReload } from '@/parts/commonActions'
import type { RedPacket } from '@/parts/redPackets/redPacket'
import {
  addressOf,
  type CardOffer,
  isSupplierTicket,
  isTopUp,
  type OrderPreview,
  type TopUpField,
  topUpChoices,
  usableRedPackets,
} from './preview'
import type { TicketHolder } from './validation'

export interface CheckoutDraft {
  /** The buyer's choice, if the goods leave one. 1: shipped, 0: used at the store. */
  mode: number
  /** null: the default address has changed since the buyer read it, so the buyer has to choose again. */
  address?: Address | null
  name: string
  mobile: string
  day: string
  ticketHolders: TicketHolder[]
  topUp: TopUpField[]
  remark: string
  /** 1: on, 0: off, empty until the buyer moves the switch. */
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

/** Fills in the values of a new preview, but keeps what the buyer has changed. */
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
    // Several fields may have the same label, so each typed value is used only once.
    const at = typed.findIndex(({ txt }) => txt === field.txt)
    const value = String((at >= 0 && typed.splice(at, 1)[0].value) || field.value || '')
    const isThere = field.type !== 'select' || topUpChoices(field).some(({ id }) => id === value)
    return { ...field, value: isThere ? value : '' }
  })
  // Remove a red packet that can't be used any more.
  draft.packet = usableRedPackets(preview).find(({ id }) => isOneOf(id, draft.packet?.id))
}

/** The quantity comes from the page's address. The limit of 200 keeps a wrong number from freezing the page. */
function ticketHolderCount(preview: Partial<OrderPreview>, num: number) {
  const wanted = String(preview.UUtourist_info ?? '')
  if (!isSupplierTicket(preview) || wanted === '0') return 0
  return wanted === '1' ? 1 : Math.min(num, 200)
}
