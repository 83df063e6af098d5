import { reactive } from 'vue'
import { navigationTo, openMembership, webPageUrl } from '@/app/links'
import { usePage } from '@/app/usePage'
import { type Id, isYes } from '@/app/values'
import { openBillPayment } from '@/parts/commonActions'
import type { Fields } from '@/platform/http'
import { showModal } from '@/platform/prompts'

/** A store's discount, or a gift pack, that comes with the membership card. */
export interface Offer {
  id: Id
  /** 1: it is used through the card. */
  is_link?: Id
  /** 1: the store takes the bill in the app. */
  payonline?: Id
  /** 1: it may be used on its own page. */
  use_where?: Id
  url?: string
  sid?: Id
}

/** What the store's people are shown when an offer is used. */
export interface OfferDetails {
  is_link?: Id
  url?: string
  shop_logo?: string
  storename?: string
  limit?: string
  discount?: string
  qrcode?: string
  tipstatus?: Id
  tips?: string
  address?: string
  lat?: string
  lng?: string
  describe?: string
}

const actions = { discount: '&p=halfcard&do=useDiscountCard', pack: '&p=halfcard&do=useGiftPackage' }
export type OfferKind = keyof typeof actions

/** Uses offers of the card; `shown` is what the popup has to show. `card` tells the page that sells cards what the member has. */
export function useOffers(card: () => 'have' | 'nhave' | '') {
  const page = usePage()
  const state = reactive({ shown: undefined as OfferDetails | undefined, ask, use })

  /** Returns the message of a refusal. */
  async function ask(kind: OfferKind, fields: Fields) {
    const { done, refused } = await page.outcome<OfferDetails>(actions[kind], fields)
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
      const message = await ask(kind, { id })
      if (kind !== 'discount' || message !== '请先开通会员通' || !page.onTop) return
      return openMembership(card())
    }
    if (isYes(use_where)) return navigationTo({ url })
    return showModal({ title: '提示', text: '对不起，您不符合使用要求' })
  }
  return state
}
