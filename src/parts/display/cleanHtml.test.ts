/*
 * Feeds small pieces of HTML to the cleaning functions and compares the resulting markup, mostly
 * as exact strings. Such a comparison also notices attributes that the hooks add, such as
 * `loading`. The three cleaners differ in what they accept, so similar input has different
 * results: a foreign picture stays, becomes a link or becomes a short text.
 */
import { expect, test } from 'vitest'
import { isPlatformHost } from '@/app/site'
import { cleanDescription, cleanHtml, cleanMessage, sandboxFrame, unescapeHtml } from './cleanHtml'

/**
 * The expected addresses begin with this origin, so the tests need a `settings.contentRoot` at the
 * root of the page's own origin.
 */
const site = location.origin

test.each([
  ['a script', '<p>一<script>a()</script></p><svg><script>a()</script></svg>', '<p>一</p><svg></svg>'],
  ['an event handler', '<p onclick="a()">一</p>', '<p>一</p>'],
  ['a form', '<form action="https://evil.example">密码<input><button>登录</button></form>', '密码登录'],
  [
    'links with an unsupported scheme',
    '<a href="java\nscript:a()">一</a><a href="weixin://a">二</a>',
    '<a>一</a><a>二</a>',
  ],
  ['a link with an unsupported scheme after a slash', '<a href="/appid:wx1,appurl:a">一</a>', '<a>一</a>'],
  ['a video with autoplay', '<video autoplay></video>', '<video></video>'],
  ['a label that refers to an element of the app', '<label for="v-1">一</label>', '<label>一</label>'],
  ['an id that the app uses', '<p id="app">一</p>', '<p id="user-content-app">一</p>'],
  ['a link in an image map', '<map><area href="https://evil.example"></map>', '<map></map>'],
  ['a link in a formula', '<math href="https://evil.example"><mi>x</mi></math>', ''],
  ['a picture with an invalid address', '<img src="https://"><p>一</p>', '<img><p>一</p>'],
  ['a picture with a relative address', '<img src="images/a.png">', `<img src="${site}/images/a.png" loading="lazy">`],
  ['allowed links', '<a href="tel:123">一</a><a href="/pages/a/b?x=http://c">二</a><a href="//a.example:80/">三</a>'],
])('cleanHtml returns safe HTML for %s', (_, html, expected = html) => {
  expect(cleanHtml(html)).toBe(expected)
})

test("iframes are kept only in trusted texts, sandboxed, and never with the app's own pages", () => {
  const frame = (src: string) => `<iframe src="${src}"></iframe>`
  // Without the second argument, `iframe` isn't an allowed tag, so DOMPurify drops the frame
  // before `sandboxFrame` could see it.
  expect(cleanHtml(frame('https://film.example/1'))).toBe('')
  expect(cleanHtml(frame('https://film.example/1'), true)).toContain('sandbox="allow-scripts')
  // The first address resolves to the app's own origin, and the second frame has no address that
  // starts with "http", so both are removed even with frames allowed.
  expect(cleanHtml(frame('/operator.html') + frame('javascript:a()'), true)).toBe('')
})

test('on an iPhone, an iframe is replaced by a link that shows its host', () => {
  const text = document.createElement('p')
  text.innerHTML = '<iframe src="https://film.example/1"></iframe>'
  // The platform is passed in because the default depends on the device. The frame needs a parent,
  // since the link takes its place there.
  sandboxFrame(text.firstElementChild!, 'ios')
  expect(text.innerHTML).toBe('<a href="https://film.example/1">打开 film.example</a>')
})

test('a chat message keeps its text and platform pictures, but loads nothing from other hosts', () => {
  // The address with the backslash looks like a path, but URL parsing treats the backslash as a
  // slash, so it leads to another host.
  const sent = `<div style="background: url(https://spy.example/1)">好<br>的<img src="/i/emoji/100.gif">
    <img src="https://spy.example/2"><img src="/\\spy.example/3"><video src="https://spy.example/4" autoplay></video>
    <svg><image href="https://spy.example/5"/></svg><a href="https://spy.example">看</a></div>`
  // DOMPurify drops the link but keeps its text. `loading` isn't an allowed attribute, yet it
  // appears, because the hook sets it after the attributes have been checked.
  expect(cleanMessage(sent).replace(/\n\s*/g, '')).toBe(
    `<div>好<br>的<img src="${site}/i/emoji/100.gif" loading="lazy">[图片][图片]看</div>`,
  )
})

test('descriptions by members and merchants load nothing from other hosts', () => {
  const link = (path: string) => `<a href="https://spy.example/${path}">打开 spy.example</a>`
  const own = `<img src="${site}/a.png" loading="lazy">`
  // A foreign `source` replaces the whole video around it, so that row leaves nothing but a link.
  // A foreign `poster` only loses its attribute.
  for (const [html, expected] of [
    ['<label for="v-1">一</label>', '<label>一</label>'],
    ['<img src="/a.png"><img src="https://spy.example/1" srcset="https://spy.example/2">', own + link('1')],
    ['<video poster="//spy.example/1"><source src="https://spy.example/2"></video>', link('2')],
    ['<video src="/a.mp4" poster="//spy.example/1"></video>', `<video src="${site}/a.mp4" loading="lazy"></video>`],
    ['<picture><source srcset="//spy.example/1"><img src="/a.png"></picture>', `<picture><source>${own}</picture>`],
    ['<table background="//spy.example/1"></table><svg><image href="//spy.example/2"/></svg>', '<table></table>'],
    [
      '<p style="color: rgb(1, 2, 3); background-image: url(//spy.example/1)">一</p>',
      '<p style="color: rgb(1, 2, 3);">一</p>',
    ],
    [
      '<p style="--a: u\\72l(//spy.example/1); background: var(--b, url(//spy.example/2))">一</p>',
      '<p style="">一</p>',
    ],
  ])
    expect(cleanDescription(html)).toBe(expected)
})

test("on a phone, the app's own address does not count as a platform host", () => {
  // The host is the app's own and the foreign address is only in the query, so a comparison of
  // hosts alone would accept this picture.
  const picture = `${site}/_capacitor_http_interceptor_?u=https://spy.example/1`
  expect([isPlatformHost(picture, false), isPlatformHost(picture, true)]).toEqual([true, false])
})

test('escaped HTML is unescaped only once, and then cleaned like other HTML', () => {
  // "&amp;lt;" must become "&lt;" and not "<", so that the reader sees the brackets around VIP as
  // text. A second pass would turn them into a tag.
  const escaped = '&lt;p title=&quot;a&quot;&gt;朝南&amp;nbsp;A&B 送&amp;lt;VIP&amp;gt;卡&lt;/p&gt;'
  const html = '<p title="a">朝南\u3000A&B 送&lt;VIP&gt;卡</p>'
  // The second text already contains "<", so it must come back as it is.
  expect([escaped, html].map(unescapeHtml)).toEqual([html, html])
  expect(cleanHtml(unescapeHtml('&lt;img src=x onerror=&#39;a()&#39;&gt;一'))).not.toContain('onerror')
})
