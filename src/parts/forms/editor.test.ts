/*
 * Compares the HTML that goes into the editor with the HTML that `editorHtml` returns. Content
 * that is loaded and left alone must come back the same or in a normalized form. After that,
 * inserting text, pressing Tab and pasting are each tried on a new editor.
 */
import { expect, test } from 'vitest'
import { createRichTextEditor, editorHtml } from './editor'

/**
 * This picture is on the page's own origin, so the paste test expects it to stay a picture.
 */
const address = `${location.origin}/a.png`

// A row without a third value must come back unchanged, because `expected` then defaults to
// `html`.
test.each([
  ['an empty paragraph', '<p><br></p>', ''],
  ['plain text', '新鲜草莓', '<p>新鲜草莓</p>'],
  ['empty lines and spaces', '<p>第一行</p><p><br></p><p>a b&nbsp; c</p>'],
  [
    'a heading, text styles and a line',
    '<h2 style="text-align: center;">标题<em>斜</em></h2><p><strong>粗</strong><u>线</u></p><hr><p>后</p>',
  ],
  [
    'font sizes and colours',
    '<p><span style="font-size: 18px;">大</span><span style="color: rgb(255, 0, 0);">红</span></p>',
  ],
  ['an indented line', '<p style="text-indent: 2em">首行</p>', '<p>&emsp;&emsp;首行</p>'],
  ['lists', '<ul><li>一</li><li>二<ul><li>三</li></ul></li></ul>'],
  ['pictures', `<p><img src="${address}" alt="图片" width="300"><img src="${address}" style="width: 50%;"></p>`],
  [
    'colours in font elements',
    '<p><font color="#ff0000">红<span style="color: rgb(0, 0, 255);">蓝</span></font></p>',
    '<p><span style="color: rgb(255, 0, 0);">红</span><span style="color: rgb(0, 0, 255);">蓝</span></p>',
  ],
  ['tables', '<p>前</p><table><tbody><tr><td colspan="2">规格</td></tr></tbody></table><p>后</p>'],
  [
    'scripts',
    '<table onclick="a()"><tbody><tr><td>1<a href="javascript:a()">2</a></td></tr></tbody></table><script>a()</script>',
    '<table><tbody><tr><td>1<a>2</a></td></tr></tbody></table>',
  ],
])('the editor returns the expected HTML for unedited content: %s', (_, html, expected = html) => {
  expect(editorHtml(createRichTextEditor(document.createElement('div'), html))).toBe(expected)
})

test('text can be added below a table at the end of the content', () => {
  const table = '<table><tbody><tr><td>规格</td></tr></tbody></table>'
  const editor = createRichTextEditor(document.createElement('div'), table)
  // The editor has added an empty line below the table, but `editorHtml` drops an empty last
  // paragraph, so loading and saving doesn't make the content longer.
  expect(editorHtml(editor)).toBe(table)
  // Quill's content ends with a newline, so the length minus 1 is the position inside the added
  // line.
  editor.insertText(editor.getLength() - 1, '后')
  expect(editorHtml(editor)).toBe(`${table}<p>后</p>`)
})

test('the Tab key moves the focus out of the editor', () => {
  const { root } = createRichTextEditor(document.body.appendChild(document.createElement('div')), '<p>新鲜草莓</p>')
  root.focus()
  // `dispatchEvent` returns false if a handler prevents the default action, which works only for a
  // cancelable event. True means that the browser may still move the focus.
  const tab = new KeyboardEvent('keydown', { key: 'Tab', cancelable: true })
  expect([root.dispatchEvent(tab), root.innerText]).toEqual([true, '新鲜草莓'])
})

test('pasted pictures and videos from other hosts become links in the editor', () => {
  const root = document.body.appendChild(document.createElement('div'))
  // The old picture stays a picture although its host is foreign: the matcher that makes links is
  // added only after the first content has been converted.
  const editor = createRichTextEditor(root, `<p>前<img src="https://old.example/a.png"></p>`)
  const own = `<img src="${address}">`
  const clipboardData = new DataTransfer()
  clipboardData.setData(
    'text/html',
    `${own}<img src="https://b.example/a.png"><video src="https://b.example/b.mp4"></video>`,
  )
  // This event doesn't bubble, so it must go directly to the editable element that Quill creates
  // inside `root`. No cursor was set, so the content lands at the end.
  root.firstElementChild!.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }))
  const link = (file: string) =>
    `<a href="https://b.example/${file}" rel="noopener noreferrer" target="_blank">打开 b.example</a>`
  expect(editorHtml(editor)).toBe(
    `<p>前<img src="https://old.example/a.png">${own}${link('a.png')}${link('b.mp4')}</p>`,
  )
})
