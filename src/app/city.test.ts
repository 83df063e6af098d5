/*
 * Checks how replies about city agents change the stored agent, the app state and the open pages.
 * Requests reach a fake `fetch`, which adds them to `asked` and leaves them pending until the test
 * calls `answer`. A test can therefore let replies arrive in any order, or do something while one
 * is pending. Storage, prompts, pages and the current agent are reset before each test, so a test
 * starts on the home page with agent 1.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openInitialPages } from '@/platform/history'
import { openPage, openPages, relaunch } from '@/platform/pageStack'
import { answerModal, prompts } from '@/platform/prompts'
import { readStorage, writeStorage } from '@/platform/storage'
import { createEmptyPages } from '../../test/emptyPages'
import { selectAgent as find, offerCitySwitch, positionOnceAgentKnown } from './city'
import { postAction } from './requests'
import { appState } from './state'

const home = 'pages/mainPages/index/index'
const notOpen = 'pages/mainPages/notOpen/notOpen'
const cityPage = 'pages/subPages/city/city'
const here = { lat: '30.2', lng: '120.1' }
const before = { aid: '1', areaname: '青澜市' }

openInitialPages(createEmptyPages(home, notOpen, cityPage), home)

const selectAgent = (...place: [place?: Parameters<typeof find>[1], cityname?: string, areaid?: string]) =>
  find(postAction, ...place)

/** Pending requests. `answer` sends the response. */
let asked: { action: string; answer: (data: object) => void }[]

beforeEach(() => {
  localStorage.clear()
  prompts.modals.length = 0
  asked = []
  relaunch(home)
  writeStorage('agencyData', before)
  Object.assign(appState, { agent: before, aid: before.aid })
  // The device's position differs from `here` and from the agent's, so a result shows which of
  // them was used.
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((found) =>
    found({ coords: { latitude: 29.8, longitude: 121.3 } } as GeolocationPosition),
  )
  // Reads the variable `asked` at each request, so a test may replace the list to count from zero
  // again.
  vi.stubGlobal('fetch', (url: string) => {
    const action = url.split('&do=')[1]
    return new Promise((done) => {
      asked.push({ action, answer: (data) => done(Response.json({ errno: 0, data })) })
    })
  })
})

const agent = { aid: '7', areaname: '云渡市', lat: '29.1', lng: '119.4', name: '云&渡', phone: '1' }
const place = { areaname: agent.areaname, lat: agent.lat, lng: agent.lng }

// `outcome` lists only what differs from the defaults in the test: nothing found, the old agent
// stored, and only the home page open. The text '1' counts as an open city, while the number 1
// opens a page. Status 3 changes the aid in use, but not the stored agent.
test.each<[status: unknown, options: { at?: typeof here; pages?: number }, outcome: object]>([
  [0, { at: here }, { found: true, aid: '7', stored: { ...agent, status: 0 } }],
  ['1', { at: here }, { found: true, aid: '7', stored: { ...agent, status: '1' } }],
  [1, { at: here }, { aid: '7', stored: { ...agent, status: 1 }, pages: [home, `${notOpen}?city_agent_status=1`] }],
  [2, { pages: 2 }, { aid: '', stored: { ...place, aid: '' }, pages: [`${notOpen}?city_agent_status=2`] }],
  [3, { at: here }, { aid: '7', pages: [home, cityPage] }],
])(
  'a city with status %o sets the expected agent and page (request options: %o)',
  async (status, { at, pages }, outcome) => {
    // With a second page open, the new page replaces them all instead of opening above the home
    // page.
    if (pages) openPage(home)
    const done = selectAgent(at)
    asked[0].answer({ ...agent, status })
    // The name 云&渡 must appear encoded in the address, with %26 for its &. Otherwise the
    // replacement finds nothing and the comparison fails.
    expect({
      found: Boolean(await done),
      aid: appState.aid,
      stored: readStorage('agencyData'),
      pages: openPages.map((page) => page.url.replace('&city_agent_name=%E4%BA%91%26%E6%B8%A1&joinPhone=1', '')),
    }).toEqual({ found: false, stored: before, pages: [home], ...outcome })
  },
)

// The second reply finds the page already on top, so the home page and one other are open.
test('two parallel agent requests open the same page only once', async () => {
  const both = [selectAgent(here), selectAgent(here)]
  for (const { answer } of asked) answer({ ...agent, status: 1 })
  await Promise.all(both)
  expect(openPages).toHaveLength(2)
})

// `test.each` spreads an array into arguments, so `[[]]` passes an empty list as the data.
test.each(['', [[]], { status: 0, aid: '' }])('the agent response %j keeps the current agent', async (data) => {
  const done = selectAgent(here)
  asked[0].answer(data as object)
  expect([await done, appState.aid, readStorage('agencyData'), openPages.length]).toEqual([before, '1', before, 1])
})

// The later request is answered first. The earlier reply is then ignored as a whole, so its status
// 1 opens no page either.
test('a stale agent response does not replace the newly selected city', async () => {
  const launch = selectAgent(here)
  const choice = selectAgent('', '', '331400')
  asked[1].answer({ ...agent, aid: '2' })
  await choice
  asked[0].answer({ ...agent, aid: '3', status: 1 })
  await launch
  expect([appState.agent?.aid, readStorage('agencyData'), openPages.length]).toEqual(['2', { ...agent, aid: '2' }, 1])
})

test("the offer to switch to the device's city pauses after the user declines it", async () => {
  const offer = { status: '1', memberCityName: '松屿市', memberCityAid: '2', memberCityAreaid: '331400' }
  // Runs the offer once and returns the text of its prompt, or undefined if none appears. With
  // `leaves`, the user opens another page while the request is pending.
  async function show(leaves = false) {
    asked = []
    // The offer may end without a request, such as during a pause, so this waits for whichever
    // comes first.
    await Promise.race([offerCitySwitch(), vi.waitFor(() => expect(asked).toHaveLength(1), 30_000)])
    if (leaves) openPage(cityPage)
    asked[0]?.answer(offer)
    if (leaves) return offerCitySwitch()
    // One request must lead to one prompt, and no request to none.
    await expect.poll(() => prompts.modals).toHaveLength(asked.length)
    return prompts.modals[0]?.text
  }
  // If the user leaves the home page, the offer waits until they return.
  await show(true)
  expect(prompts.modals).toEqual([])
  relaunch(home)
  expect(await show()).toBe('定位到您在松屿市,是否切换到该地区?')
  answerModal(false)
  await expect.poll(() => readStorage('locationGetTime')).toBeTypeOf('number')

  // The pause repeats every hour: 61 minutes count as 1, which is under 2, so nothing is offered.
  // The case with an offer comes last, because its prompt stays open for the answer below.
  for (const [minutes, offered] of [
    [0.5, false],
    [61, false],
    [3, true],
  ] as const) {
    writeStorage('locationGetTime', Date.now() - minutes * 60_000)
    expect(Boolean(await show()), `${minutes} minutes later`).toBe(offered)
  }
  answerModal(false)
  // The stored time was 3 minutes old, so a value from the last minute shows that declining wrote
  // it again.
  await expect.poll(() => readStorage('locationGetTime')).toBeGreaterThan(Date.now() - 60_000)
  writeStorage('locationGetTime', Date.now() - 3 * 60_000)
  // The pause is over by now, so only the city chosen today can prevent the offer. One day
  // earlier, below, it no longer does.
  writeStorage('cityTimestamp', Date.now())
  expect(await show()).toBeUndefined()
  writeStorage('cityTimestamp', Date.now() - 86_400_000)
  expect(await show()).toBeTruthy()
  // Accepting opens the home page anew. Its path stays the same, so only the id shows the change.
  const { id } = openPages[0]
  answerModal(true)
  await expect.poll(() => openPages[0].id).not.toBe(id)
  expect([appState.agent?.aid, readStorage('memberCityAreaid'), openPages.length]).toEqual(['2', '331400', 1])
  expect(readStorage('agencyData')).toMatchObject({ aid: '2', areaid: '331400' })
})

// The columns are the agent, the stored position, the number of requests and the expected
// position. A known agent needs no request, and the position stays empty because none is stored.
// `closeTo` with 1 digit accepts a difference below 0.05.
test.each([
  ['the agent is known', before, undefined, 0, ['', '']],
  ['only the position is known', undefined, { latitude: 30.2, longitude: 120.1 }, 1, [30.2, 120.1]],
  ['neither is known', undefined, undefined, 1, [expect.closeTo(29.8, 1), expect.closeTo(121.3, 1)]],
])(
  'a page opened by a link gets the correct position when %s',
  async (_, agencyData, curLoction, questions, [lat, lng]) => {
    appState.agent = agencyData
    if (curLoction) writeStorage('curLoction', curLoction)
    const position = positionOnceAgentKnown(postAction)
    if (questions) {
      await expect.poll(() => asked).toHaveLength(1)
      asked[0].answer(agent)
    }
    expect(await position).toEqual({ lat, lng })
    expect(asked).toHaveLength(questions)
  },
)
