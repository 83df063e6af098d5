import { reactive } from 'vue'
import { navigationTo, openMembership, webPageUrl } from '@/app/links'
import { usePage } from '@/app/usePage'
import { isYes, type Value } from '@/app/values'
import { openBillPayment } from '@/parts/commonActions'
import type { Fields } from '@/platform/http'
import { showModal } from '@/platform/prompts'

/** A store's discount, or a gift pack, that comes with the membership card. */
export interface Offer {
  id: Value
  /** 1: the member pays a bill or shows a QR code to use the offer. */
  is_link?: Value
  /** 1: the member pays the bill in the app. */
  payonline?: Value
  /** 1: the member can use the offer on the page at `url`. */
  use_where?: Value
  url?: string
  sid?: Value
}

/** Content of the popup that the member shows at the store. */
export interface OfferDetails {
  is_link?: Value
  url?: string
  shop_logo?: string
  storename?: string
  limit?: string
  discount?: string
  qrcode?: string
  tipstatus?: Value
  tips?: string
  address?: string
  lat?: string
  lng?: string
  describe?: string
}

const actions = { discount: '&p=halfcard&do=useDiscountCard', pack: '&p=halfcard&do=useGiftPackage' }
export type OfferKind = keyof typeof actions

/**
 * Lets members use the offers of the membership card. `shown` holds the content of the popup. `card` returns 'have' or
 * 'nhave' (no card), as the purchase page expects it.
 */
export function useOffers(card: () => 'have' | 'nhave' | '') {
  const page = usePage()
  const state = reactive({ shown: undefined as OfferDetails | undefined, loadDetails, use })

  /** Loads an offer's details. Returns the server's message if the server refuses. */
  async function loadDetails(kind: OfferKind, fields: Fields) {
    const { done, refused } = await page.request<OfferDetails>(actions[kind], fields)
    if (isYes(done?.data.is_link)) state.shown = done?.data
    else if (String(done?.data.is_link) === '0' && page.onTop) {
      navigationTo({ url: webPageUrl(done?.data.url) })
    }
    return refused?.message
  }

  async function use(kind: OfferKind, { id, is_link, payonline, use_where, url, sid }: Offer) {
    if (isYes(is_link) && isYes(payonline)) {
      return openBillPayment(kind === 'discount' ? { type: '', sid, mid: '' } : { type: '', pack_id: id, mid: '' })
    }
    if (isYes(is_link)) {
      const message = await loadDetails(kind, { id })
      if (kind !== 'discount' || message !== '请先开通会员通' || !page.onTop) return
      return openMembership(card())
    }
    if (isYes(use_where)) return navigationTo({ url })
    return showModal({ title: '提示', text: '对不起，您不符合使用要求' })
  }
  return state
}
