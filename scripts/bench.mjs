// Measures the speed and the size of the production build, in Chromium with the stand-in city.
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright'
import { build, preview } from 'vite'
import { findBrowser } from './browser.mjs'

/** `npm start` may be serving `dist`, so use another folder. */
const files = { outDir: '.cache/bench' }
await build({ logLevel: 'warn', build: files })
/**
 * Both calls get the same `files`, so the preview serves what was just built. Port 0 lets the
 * system pick a free port, which `address` reads back.
 */
const server = await preview({ build: files, preview: { port: 0, host: '127.0.0.1' } })
const address = `http://127.0.0.1:${server.httpServer.address().port}/`
const browser = await chromium.launch({ executablePath: findBrowser() })
const show = (what, figure) => console.log(`${what.padEnd(56)} ${figure}`)

/**
 * Each call gets a new context, so storage and cache from an earlier measurement can't shorten
 * this one. `slower` is a divisor for the CPU speed: 4 means a quarter. `started` is taken before
 * the navigation, so times counted from it include loading the page.
 */
async function open(path = '', slower = 1) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  const tools = await context.newCDPSession(page)
  await tools.send('Emulation.setCPUThrottlingRate', { rate: slower })
  const started = Date.now()
  await page.goto(address + (path && `#/${path}`))
  return { page, tools, started }
}

{
  const { page, started } = await open()
  await page.getByRole('button', { name: '微信登陆' }).waitFor()
  const ready = Date.now() - started
  // Only the scripts in index.html delay the first page. The app loads all others later.
  const names = (await (await fetch(address)).text()).matchAll(/"\.\/(assets\/[^"]+\.js)"/g)
  const scripts = await Promise.all([...names].map(async ([, name]) => (await fetch(address + name)).arrayBuffer()))
  // Each file is compressed by itself, and 1 kB is 1000 bytes: a sum of 84,200 bytes shows as 84.2
  // kB.
  const bytes = scripts.reduce((sum, script) => sum + gzipSync(script).length, 0)
  show('script before the sign-in page, compressed (at most 85)', `${(bytes / 1000).toFixed(1)} kB`)
  show('sign-in page can be used after', `${ready} ms`)
}

{
  const { page, tools } = await open('pages/mainPages/agreement/agreement?agremType=user')
  const measure = async () => {
    // Without this, garbage that is merely waiting for collection would count as left behind.
    await tools.send('HeapProfiler.collectGarbage')
    const { metrics } = await tools.send('Performance.getMetrics')
    return Object.fromEntries(metrics.map(({ name, value }) => [name, value]))
  }
  await tools.send('Performance.enable')
  // Runs inside the page, so `times` must be passed as an argument: the function can't see
  // variables of this script. Returns the durations in ms, shortest first.
  const openAndClose = (times) =>
    page.evaluate(async (times) => {
      // Checks once per frame, so a measured time is rounded up to the next frame.
      const until = async (done) => {
        const given = performance.now()
        while (!done()) {
          if (performance.now() - given > 30_000) throw new Error(`after 30 s: not ${done}`)
          await new Promise(requestAnimationFrame)
        }
      }
      const pages = () => document.querySelectorAll('.page')
      const took = []
      for (let count = 0; count < times; count++) {
        const link = document.createElement('a')
        link.href = 'pages/mainPages/noticeDetail/noticeDetail?id=1'
        document.querySelector('.rich').append(link)
        const tapped = performance.now()
        link.click()
        // Index 1 is the page above the agreement. It counts as open once its content has a first
        // element.
        await until(() => pages()[1]?.querySelector('.page-content > *'))
        took.push(performance.now() - tapped)
        link.remove()
        history.back()
        // The next round needs a single page again, or `pages()[1]` could still be the old one and
        // the time would be too short.
        await until(() => pages().length === 1)
      }
      return took.sort((a, b) => a - b)
    }, times)
  await page.locator('.rich').waitFor()
  // A warm-up: what the app loads or caches at the first openings is then already part of
  // `before`, and doesn't look like a leak.
  await openAndClose(5)
  const before = await measure()
  const took = await openAndClose(60)
  const after = await measure()
  // The times are sorted, so index 30 of 60 is the median and index 59 the slowest.
  show('a page opens within (at most 100)', `${took[30].toFixed(0)} ms, the slowest of 60 ${took[59].toFixed(0)} ms`)
  for (const [what, name] of [
    ['listeners', 'JSEventListeners'],
    ['nodes', 'Nodes'],
    ['kB', 'JSHeapUsedSize'],
  ]) {
    const left = after[name] - before[name]
    show(`left behind by 60 pages: ${what}`, name === 'JSHeapUsedSize' ? (left / 1000).toFixed(0) : left)
  }
}

{
  const took = []
  for (let round = 0; round < 5; round++) {
    const { page } = await open('', 4)
    await page.getByRole('button', { name: '微信登陆' }).click()
    await page.waitForTimeout(1500)
    // The clock starts after the pause, so the time until the permission prompt appears isn't
    // counted.
    const started = Date.now()
    await page.getByRole('button', { name: '允许' }).click()
    await page.getByText('美食外卖').waitFor()
    took.push(Date.now() - started)
    // An open page would go on using the CPU during the next rounds.
    await page.context().close()
  }
  took.sort((a, b) => a - b)
  show('home after the sign-in, on a phone four times slower (1000)', `${took[2]} ms`)
}

{
  const { page } = await open('pages/mainPages/index/diypage?type=all', 4)
  await page.getByText('虾爆鳝面').first().waitFor()
  const figures = await page.evaluate(async () => {
    const area = document.querySelector('.page-body')
    let moved = 0
    // `buffered` also delivers shifts from before this observer existed, so those during loading
    // count too.
    new PerformanceObserver((list) => {
      for (const shift of list.getEntries()) moved += shift.value
    }).observe({ type: 'layout-shift', buffered: true })
    const frames = []
    let last = performance.now()
    // `scrollTop` can be a fraction, so the end is accepted within 1 pixel; otherwise the loop
    // might not stop. The height is read again in each round, because content may be added during
    // the scrolling.
    while (area.scrollTop + area.clientHeight < area.scrollHeight - 1) {
      area.scrollTop += 60
      const now = await new Promise(requestAnimationFrame)
      frames.push(now - last)
      last = now
    }
    // At 60 frames per second, two frames take 33.3 ms. A gap of 33 ms is thus not late, but one
    // of 50 ms is.
    return { moved, late: frames.filter((frame) => frame > 34).length, frames: frames.length }
  })
  show('scrolling a page of 47 sections there: late frames', `${figures.late} of ${figures.frames}`)
  show('how far things jumped while it came (0 is not at all)', figures.moved.toFixed(3))
}

{
  const waits = []
  for (const count of [400, 10]) {
    const { page, tools } = await open()
    // This must be set before the list page loads. It fetches the real reply and changes only its
    // list.
    await page.route(/&do=infoList/, async (route) => {
      const reply = await (await route.fetch()).json()
      const { list } = reply.data
      // Repeats the rows until there are enough: with 3 rows, row 3 is a copy of row 0. Each copy
      // gets its own id.
      reply.data.list = Array.from({ length: count }, (_, id) => ({ ...list[id % list.length], id }))
      await route.fulfill({ json: reply })
    })
    // The query makes this a different address. With a change after the # alone, the browser would
    // not load the document again.
    await page.goto(`${address}?${count}#/pages/mainPages/pocketIInformant/pocketIInformant`)
    await page.waitForFunction((count) => document.querySelectorAll('.stack > *').length >= count, count)
    // A user who has loaded 400 rows is somewhere in the middle of the list.
    await page.evaluate(() => {
      const area = document.querySelector('.page-body')
      area.scrollTop = area.scrollHeight / 2
    })
    await page.waitForTimeout(5000)
    // Measure CPU time, because other processes don't affect it. A phone needs four times as long.
    await tools.send('Performance.enable', { timeDomain: 'threadTicks' })
    // `TaskDuration` is a running total in seconds, so the cost of a tap is the difference between
    // two readings, here in ms.
    const worked = async () => {
      const { metrics } = await tools.send('Performance.getMetrics')
      return metrics.find(({ name }) => name === 'TaskDuration').value * 1000
    }
    const took = []
    for (let tap = 0; tap < 41; tap++) {
      const before = await worked()
      await page.mouse.click(2, 400)
      await page.evaluate(() => new Promise(requestAnimationFrame))
      took.push((await worked()) - before)
    }
    took.sort((a, b) => a - b)
    // Index 20 of 41 is the median. A median of 3 ms here is shown as 12 ms.
    waits.push(`${(4 * took[20]).toFixed(0)} ms`)
  }
  show('a tap costs there within a list of 400 rows (of 10)', `${waits[0]} (${waits[1]})`)
}

await browser.close()
await server.close()
