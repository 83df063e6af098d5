import { expect, test } from 'vitest'
import { approveAttestation } from '../../demo/account/attestation.ts'
import type { City } from '../../demo/city/city.ts'
import { getCityData } from '../../demo/city/records.ts'
import { isOpen } from '../../demo/city/stores.ts'
import { matchmakers } from '../../demo/dating/data.ts'
import { rideHistory } from '../../demo/directory/rides.ts'
import { getOpenGroups } from '../../demo/goods/groups.ts'
import { visits } from '../../demo/houses/visits.ts'
import { clerkInvitations } from '../../demo/merchant/clerks.ts'
import { returnRequests } from '../../demo/orders/returns.ts'
import { reviews } from '../../demo/orders/reviews.ts'
import { cartItems } from '../../demo/takeout/cart.ts'
import type { PageEntry } from '../../src/platform/pageStack'
import { openApp } from '../app'

// Opens every page while the server sends faulty responses: late, lost, or with missing fields. The fault depends only
// on the page address, so a failure can be reproduced. With fewer pages than `openings`, each page is tested with
// several faults.

const openings = 60
const areas = import.meta.glob<PageEntry[]>('../../src/features/*/pages.ts', { eager: true, import: 'default' })
const emptyPages = ['pages/subPages2/testorder/testorder', 'pages/mainPages/businessDetails/businessDetails']
const paths = Object.values(areas)
  .flat()
  .flatMap(({ path }) => (emptyPages.includes(path) ? [] : path))

/** Adds a dish of an open store to the cart, and returns the store id. */
function orderedIn(city: City) {
  const isReady = ({ kind, store, stock, specs }: City['goodsOnSale'][number]) =>
    kind === 'citydelivery' && stock && !specs.length && isOpen(city.store(store), city.now())
  const { id, store } = city.goodsOnSale.find(isReady)!
  cartItems(city).push({ id: 1, mid: city.members[0].mid, goods: id, option: 0, num: 2 })
  return store
}

function invitationIn(city: City) {
  const code = 'invitation'
  clerkInvitations(city).push({ code, store: 2, ends: Number.POSITIVE_INFINITY })
  return code
}

/** Verifies the first member's identity, because only verified members can open the form for providers. */
function attestedIn(city: City) {
  approveAttestation(city, city.members[0].mid)
  return 'id='
}

/** Returns the query for an order of the first member whose goods need a booking. */
function bookableIn(city: City, more: string) {
  const order = city.orders.find(
    ({ buyer, state, store }) => buyer === city.members[0].mid && state === 'toUse' && store,
  )!
  return `orderid=${order.id}&id=${order.lines[0].goods}&type=2&${more}`
}

/** Makes the first member a matchmaker, and returns the query of a page that only matchmakers can open. */
function matchmakerIn(city: City) {
  const [one] = matchmakers(city)
  matchmakers(city).push({ ...one, id: 13299, mid: city.members[0].mid })
  return { 'pages/subPages2/blindDate/member/recommend': 'matchmaker_id=13201&is_recommend=1&member_id=13110' }
}

/** Queries for pages that need one. The server's responses don't always contain a link to these pages. */
const queriesIn = (city: City): Record<string, string> => ({
  'pages/mainPages/store/index': 'sid=1',
  'pages/mainPages/noticeDetail/noticeDetail': 'id=1',
  'pages/mainPages/headline/headlineDetail': 'headline_id=1',
  'pages/subPages/postDetails/postDetails': 'id=11',
  'pages/subPages2/businessCenter/foodList/foodList': 'id=20&storeid=20',
  'pages/subPages2/businessCenter/foodIntroduced/foodIntroduced': 'id=1201',
  'pages/subPages2/businessCenter/foodOrder/foodOrder': `id=${orderedIn(city)}`,
  'pages/mainPages/payment/payment': 'orderid=0&deliverystring=goods-201',
  'pages/mainPages/poster/poster': 'id=101&type=3',
  'pages/subPages/shareMaterials/index': 'id=301&type=6',
  'pages/subPages2/coursegoods/coursegoods': 'id=901',
  'pages/subPages2/coursegoods/establishDoods/establishDoods': 'sid=3',
  'pages/subPages2/drawGame/drawGame': 'id=1',
  'pages/subPages2/booked/bookedTime/bookedTime': bookableIn(city, 'num=2'),
  'pages/subPages2/booked/bookedInformation/bookedInformation': bookableIn(city, ''),
  'pages/subPages2/booked/reservationList/reservationList': 'sid=3',
  'pages/subPages2/lottery/lotteryIndex/lotteryIndex': 'id=1',
  'pagesA/hotelhomepage/Hoteldetails/Hoteldetails': 'hotelid=10',
  'pagesA/hotelhomepage/hotelconfirmorder/hotelconfirmorder': 'id=19101&roomtype=1',
  'pagesA/hotelhomepage/roomlist/roomlist': 'sids=19003',
  'pagesA/hotelhomepage/hoteledit/hoteledit': 'id=19112&sid=19003',
  'pages/subPages/webview/webview': `urlsrc=${location.origin}/pictures/code.svg`,
  'pages/subPages2/panorama/panorama': `url=${location.origin}/pictures/code.svg`,
  'pages/subPages/paySuccess/paySuccess': `tid=${city.orders.find(({ paid, buyer }) => paid && buyer === city.members[0].mid)?.trade}`,
  'pages/subPages2/merchantca/merchantca': 'id=1',
  'pages/subPages/coupon/couponDetails/couponDetails': 'id=16011&order_id=16011',
  'pages/subPages/friendshelp/friendshelp': 'id=1&recordid=16301',
  'pages/subPages/friendshelp/friendshelplist/friendshelplist': 'id=1&recordid=16301',
  'pages/subPages/orderList/orderDetails/orderDetails': 'orderid=5006&plugin=consumption',
  'pages/subPages/orderList/orderTakeout/orderTakeout': 'orderid=24021&plugin=citydelivery&state=2',
  'pages/subPages/orderList/afterSale/afterSale': 'id=5010&plugin=rush',
  'pages/subPages/afterSale/afterDatli/afterDatli': `id=${returnRequests(city)[0].id}&plugin=rush&orderno=24014`,
  'pages/mainPages/express/express': 'order_id=5006&table_id=order',
  'pages/mainPages/orderWrite/orderWrite': 'id=5010&plugin=rush',
  'pages/subPages/goods/index': 'goods_id=101&goodsType=1',
  'pages/subPages/submitOrder/submitOrder': 'goods_id=101&plugin=1&goods_num=1',
  'pages/subPages/group/assemble/assemble': `id=301&group_id=${getOpenGroups(city, city.goods(301))[0]?.id}`,
  'pages/subPages/bargin/barginDetail/barginDetail': 'bargin_id=16102',
  'pages/subPages/helpCenter/helpDetails/helpDetails': 'id=1',
  'pages/mainPages/realCard/realCard': 'cardsn=80010086&salt=k7m2',
  'pages/subPages/consumptionRecords/details': 'id=30401',
  'pages/subPages/balance/activityEntry/activityEntry': 'id=30601',
  'pages/subPages/balance/collectMoney/collectMoney': 'transfer_id=30601',
  'pages/subPages/balance/getTheDetails/getTheDetails': 'id=30601',
  'pages/subPages2/newBuyOrder/buyOrder': 'sid=2',
  'pages/subPages2/newBuyOrder/newBuyOrder': 'sid=2',
  'pages/subPages/merchant/merchantReply/merchantReply': `commentid=${reviews(city).find(({ store }) => store === 2)?.id}&id=2`,
  'pages/subPages/merchant/merchantClerkEdit/merchantClerkEdit': 'adminid=23001',
  'pages/subPages/merchant/qrcodel/qrcodel': 'sid=2',
  'pages/subPages/merchant/bindingClerk/bindingClerk': 'sid=16',
  'pages/subPages/merchant/storePcLogin/storePcLogin': 'only_key=desk-9e27',
  'pages/subPages/merchant/merchantSuccess/merchantSuccess': `codes=${invitationIn(city)}&storeid=2`,
  'pagesA/comment/comment': 'order_id=5004&plugin=3&a=order',
  'pages/subPages/postRelease/postRelease': 'onetype=3&type=31',
  'pages/subPages/liveBack/liveBack': 'id=27103',
  'pages/subPages2/homemaking/homemakingDetails/homemakingDetails': 'id=18101',
  'pages/subPages2/homemaking/homepersonalCenter/homepersonalCenter': 'mid=1014&id=18001',
  'pages/subPages2/homemaking/serviceIn/serviceIn': attestedIn(city),
  'pages/subPages2/homemaking/myorderForm/myorderForm': 'type=1',
  'pages/subPages2/homemaking/myServiceList/myServiceList': 'type=1&sid=2',
  'pages/subPages2/homemaking/pubService/pubService': 'type=1&arid=2&id=18108',
  'pages/subPages2/blindDate/member/detail': 'id=13102',
  'pages/subPages2/blindDate/dynamics/detail': 'id=13301',
  'pages/subPages2/blindDate/dynamics/edit': 'id=0',
  ...matchmakerIn(city),
  'pages/subPages/feedback/feedback': 'id=20201&type=2',
  'pages/subPages2/houseproperty/newhouserele/newhouserele': 'id=20101&type=1',
  'pages/subPages2/houseproperty/secondaryrelease/secondaryrelease': 'id=20204&type=2',
  'pages/subPages2/houseproperty/releaserental/releaserental': 'id=20308&type=3',
  'pages/subPages2/houseproperty/secondeman/secondeman': 'newtype=1&ids=20001&typecu=1',
  'pages/subPages2/houseproperty/browsetime/browsetime': 'sids=20001&type=2',
  'pages/subPages/businesscard/carddetail/carddetail': 'cardid=3',
  'pages/subPages/businesscard/formcard/editformcard': 'id=1',
  'pages/subPages2/hitchRide/hitchRideDetails/hitchRideDetails': 'id=15202',
  'pages/subPages2/phoneBook/logistics/logistics': 'id=15002',
  'pages/subPages2/houseproperty/realestatedetails/realestatedetails': 'house_id=20101&type=1',
  'pages/subPages2/houseproperty/secondhanddetails/secondhanddetails': 'house_id=20201&type=2',
  'pages/subPages2/houseproperty/rentaldetailspage/rentaldetailspage': 'house_id=20301&type=3',
  'pages/subPages2/houseproperty/roomtypelist/roomtypelist': 'house_id=20101',
  'pages/subPages2/houseproperty/residentialdetails/residentialdetails': 'id=20001',
  'pages/subPages2/houseproperty/consultantdetails/consultantdetails': 'adviser_id=20021',
  'pages/subPages2/hirePlatform/recruitmentDetails/recruitmentDetails': 'id=22001',
  'pages/subPages2/hirePlatform/companyDetails/companyDetails': 'id=3',
  'pages/subPages2/hirePlatform/curriculumVitae/curriculumVitae': 'id=22012&sid=2&pid=212',
  'pages/subPages2/hirePlatform/recruitmentEnter/recruitmentEnter': 'sid=2',
  'pages/subPages2/hirePlatform/resume/resume': 'id=22101&flag=1',
})

/** Query parameters that an attacker could add to a link. */
const harm = [
  'p=member&do=createTransfer&i=2&token=x&aid=12&title=harm&allnum=1&money=3',
  'id=1&mid=1002&sid=1&storeid=1&orderid=1&tid=1&num=1&type=1&status=1&state=1&flag=1',
].join('&')

/** Data that may change when a page is opened: counters, read marks, and the unpaid order for a listing. */
const ofLooks = /^(due|looks|reads?|views|visits|seen|scanned)$/
const isOfLook = (row?: { kind?: string; state?: string }) => row?.kind === 'seen' || row?.state === 'unpaid'

/**
 * Returns the city's data without visits and rides, which may change when a page is opened. Data in a `Map` isn't
 * compared, because JSON leaves it out.
 */
const keptBy = (city: City) =>
  getCityData(city)
    .filter((one) => one !== visits(city) && one !== rideHistory(city))
    .map((one) => JSON.stringify(one))

const withoutLooks = (kept: string) =>
  JSON.stringify(JSON.parse(kept), (key, value) => {
    const isTime = typeof value === 'number' && value > 1e12
    if (ofLooks.test(key) || isTime) return undefined
    return Array.isArray(value) ? value.filter((row) => !isOfLook(row)) : value
  })

/**
 * Returns the first difference between two texts, with the characters around it. Ignores data that may change when a
 * page is opened.
 */
function firstChange(...texts: [before: string, now: string]) {
  const [before, now] = texts.map(withoutLooks)
  if (before === now) return []
  const place = [...now].findIndex((sign, at) => sign !== before[at])
  return now.slice(Math.max(place - 60, 0), place + 60)
}

type Fields = Record<string, unknown>
const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null

/** Faults in a field of a response. */
const changes: Record<string, (value: unknown) => unknown> = {
  'left out': () => undefined,
  null: () => null,
  empty: (value) => (isRecord(value) && !Array.isArray(value) ? [] : ''),
  'sent as a record': (value) => (Array.isArray(value) ? { ...value } : value),
  'sent as text': (value) => (typeof value === 'number' ? String(value) : value),
}
const noLine = 'the line was gone for five seconds'
const faultKinds = ['lost', 'answered late, the last one first', ...Object.keys(changes)]
/** Faults that lose no data. The page must show its usual text, and send no request twice. */
const harmless = /late|record|line/

interface Visit {
  faults: string[]
  /** `said`: the lines on the screen. `asked`: the requests. */
  said: string[]
  asked: string[]
}

/**
 * Calls `handle` for each field, inner fields first. All items of a list have the same path: "&do=orders.data.*.price".
 */
function eachField(record: Fields, place: string, handle: (record: Fields, key: string, place: string) => void) {
  for (const [key, value] of Object.entries(record)) {
    const isRow = Array.isArray(record) || /^\w?\d+$/.test(key)
    const inside = `${place}.${isRow ? '*' : key}`
    if (isRecord(value)) eachField(value, inside, handle)
    if (!isRow && key !== 'errno') handle(record, key, inside)
  }
}

/** Returns a whole number. The same text always returns the same number. */
const numberOf = (words: string) => [...words].reduce((sum, sign) => (sum * 31 + sign.charCodeAt(0)) % 1_000_003, 7)

const parts = 6

/**
 * Tests the pages of one part (0 to 5). The part of a page depends only on its path, so a new page doesn't move the
 * others.
 */
export const testWithFaultyServer = (part: number) => {
  const own = paths.filter((path) => numberOf(path) % parts === part)
  test(
    'every page handles faulty responses, and a link alone changes no data',
    { timeout: 60_000 + own.length * 4000 },
    () => visitAll(own),
  )
}

async function visitAll(own: string[]) {
  const app = await openApp('pages/mainPages/index/diypage?type=all', undefined, { storage: { checkStoreid: 2 } })
  const frame = app.window as Window & typeof globalThis
  const { document } = frame

  /**
   * `isChosen` selects the actions and fields that `fault` affects. `touched` are those that it has affected so far.
   */
  let fault = ''
  let isChosen = (_place: string) => false
  const touched = new Set<string>()
  const touch = (place: string) => isChosen(place) && touched.add(place)

  /** Messages of refused requests since the page was opened. */
  const reasons: string[] = []
  const held: (() => void)[] = []
  const errors: string[] = []
  const links = new Map(Object.entries(queriesIn(app.city)).map(([path, query]) => [path, `${path}?${query}`]))

  const ask = frame.fetch
  frame.fetch = async (address, init) => {
    const place = app.requests.length
    const reply = await ask(address, init)
    let text = await reply.text()
    // The list no longer contains this request if another page was opened since.
    const action = app.requests[place]?.action ?? ''
    for (const [link, path] of text.matchAll(/(pages\w?\/[\w/-]+)\?[^\s"'<>\\]+/g)) {
      if (!links.has(path)) links.set(path, link)
    }
    const refusal = text.match(/^{"errno":1,"message":"([^"]+)/)
    if (refusal && fault !== noLine) reasons.push(refusal[1])
    if (fault === noLine || (fault === 'lost' && touch(action))) throw new TypeError('no answer')
    if (fault.includes('late') && touch(action)) await new Promise<void>((done) => held.push(done))
    if (changes[fault] && text.startsWith('{')) {
      const body = JSON.parse(text)
      eachField(body, action, (record, key, field) => {
        const value = changes[fault](record[key])
        if (value !== record[key] && touch(field)) record[key] = value
      })
      text = JSON.stringify(body)
    }
    return Object.assign(new Response(text, { status: reply.status }), { text: async () => text })
  }
  frame.addEventListener('error', ({ message }) => errors.push(message))
  frame.addEventListener('unhandledrejection', ({ reason }) => errors.push(String(reason)))
  frame.console.error = (error) => errors.push(String(error))

  /** A long list loads more rows only when the user scrolls to its end. */
  const isAhead = (line: Element) => line.getBoundingClientRect().top > frame.innerHeight
  const isBusy = () =>
    document.querySelector('[aria-busy=true], [aria-label=加载中], .spinner') ||
    [...document.querySelectorAll('p')].some((line) => line.textContent.includes('正在加载') && !isAhead(line))
  const message = () => document.querySelector<HTMLElement>('.modal .confirm')
  const retries = () => [...document.querySelectorAll('button')].filter((button) => button.innerText.includes('重试'))
  const toast = () => document.querySelector<HTMLElement>('.toast')?.innerText
  const lines = () =>
    app
      .text()
      .replace(/\d/g, '')
      .split('\n')
      .filter((line) => line !== toast() && !/加载/.test(line))

  async function follow(link: string) {
    errors.length = reasons.length = app.requests.length = 0
    touched.clear()
    frame.history.replaceState(null, '', `#/${link}`)
    frame.dispatchEvent(new PopStateEvent('popstate', { state: null }))
    await app.settle()
  }

  /** Opens a page through an attacker's link, and returns what this has changed before the user taps anything. */
  async function harmOf(path: string) {
    const { city } = app
    const { now } = city
    const moment = now()
    // Run all events that are due, and stop the clock. Otherwise their changes would be reported, too.
    city.now = () => moment
    city.runDueEvents()
    const before = keptBy(city)
    await follow(`${path}?${harm}&${links.get(path)?.slice(path.length + 1) ?? ''}`)
    const changed = keptBy(city).flatMap((one, at) => (one === before[at] ? [] : firstChange(before[at], one)))
    city.now = now
    const faults = changed.map((part) => `changes …${part}…`)
    if (JSON.stringify(app.requests).includes('harm')) faults.push('sends on what it does not know')
    return faults
  }

  /** Opens a single page, and returns the faults that a user would notice. */
  async function open(path: string, usual?: Visit): Promise<Visit> {
    await follow(links.get(path) ?? path)
    const hadNoLine = fault === noLine
    if (hadNoLine) {
      for (const ms of [1000, 2000, 2000]) await app.pass(ms)
      fault = ''
      for (const ms of [2000, 2000, 2000]) await app.pass(ms)
    }
    // Release the delayed responses one by one, and wait until all sections have loaded.
    const lacks = () => retries().length > 0 || usual?.said.some((line) => !lines().includes(line))
    const isLate = () => hadNoLine && !message() && lacks()
    for (let tries = 0; tries < 100 && (held.length || isBusy() || isLate()); tries++) {
      held.pop()?.()
      // Some pages wait a moment for the sign-in. After a lost connection, a page retries a little later.
      await (tries === 10 || (tries === 30 && isLate()) ? app.pass(3000) : app.settle())
    }
    if (hadNoLine) fault = noLine
    // After a lost connection, a refusal appears on the page and not in a dialog.
    const saysWhy = hadNoLine && reasons.some((reason) => app.text().includes(reason))

    const faults = errors.map((error) => `throws "${error}"`)
    const page = document.querySelector<HTMLElement>('.page:not(.covered) .page-body')
    const odd = app.text().match(/.*(undefined|null|NaN|\[object).*/)
    if (odd) faults.push(`says "${odd[0].trim()}"`)
    if (!page?.innerText.trim() && !page?.querySelector('img, svg, canvas, iframe, input')) faults.push('shows nothing')
    if (isBusy()) faults.push('waits for ever')

    const said = lines()
    const asked = fault === noLine ? [] : app.requests.map((request) => JSON.stringify(request))
    if (usual && !saysWhy && harmless.test(fault)) {
      const unsaid = usual.said.find((line) => !said.includes(line))
      if (unsaid) faults.push(`doesn't say "${unsaid}"`)
      const times = (all: string[], one: string) => all.filter((other) => other === one).length
      const again = asked.find((one) => times(asked, one) > Math.max(times(usual.asked, one), 1))
      if (again) faults.push(`asks twice: ${again}`)
    }
    if ((!fault || fault === noLine) && retries().length && !message() && !saysWhy) faults.push('does not load')
    if (fault === 'lost') {
      isChosen = () => false
      for (const button of retries()) button.click()
      await app.settle()
      if (retries().length) faults.push(`can't be loaded again`)
    }
    for (let tries = 0; tries < 10 && message(); tries++) {
      message()?.click()
      await app.settle()
    }
    // Wait until the toast disappears, so that it isn't read on the next page.
    if (toast()) await app.pass(2000)
    return { faults, said, asked }
  }

  /** Finds the fields that cause a fault. Halves the list as long as one half still causes it. */
  async function causeOf(path: string, places: string[], usual: Visit): Promise<string[]> {
    const middle = Math.ceil(places.length / 2)
    for (const half of middle < places.length ? [places.slice(0, middle), places.slice(middle)] : []) {
      isChosen = (place) => half.includes(place)
      if ((await open(path, usual)).faults.length) return causeOf(path, half, usual)
    }
    return places
  }

  const found: string[] = []
  for (const path of own) {
    const before = found.length
    fault = ''
    for (const fault of await harmOf(path)) found.push(`${path}, opened by a link: ${fault}`)
    const usual = await open(path)
    if (usual.faults.length) found.push(`${path}: ${usual.faults.join(', ')}`)
    // Opening the cashier page again would create another order for the same takeout.
    if (path !== 'pages/mainPages/payment/payment') {
      fault = noLine
      const { faults } = await open(path, usual)
      if (faults.length) found.push(`${path}: ${faults.join(', ')} after ${fault}`)
    }
    for (let turn = 0; turn < openings / paths.length; turn++) {
      const number = numberOf(path) + turn
      fault = faultKinds[number % faultKinds.length]
      isChosen = (place) => numberOf(place + number) % 3 === 0
      const { faults } = await open(path, usual)
      if (faults.length)
        found.push(`${path}: ${faults.join(', ')} when ${fault}: ${await causeOf(path, [...touched], usual)}`)
    }
    if (found.length > before && !links.has(path)) {
      found.push(
        `${path} was opened without a query: if it needs one, add it to queriesIn in test/everyPage/faultyServer.ts`,
      )
    }
  }
  expect(found).toEqual([])
}
