import Quill, { Delta, Parchment } from 'quill/core'
import 'quill/dist/quill.core.css'
import { BlockEmbed } from 'quill/blots/block'
import { Range } from 'quill/core/selection'
import { AlignStyle } from 'quill/formats/align'
import { BackgroundStyle } from 'quill/formats/background'
import Blockquote from 'quill/formats/blockquote'
import Bold from 'quill/formats/bold'
import { ColorStyle } from 'quill/formats/color'
import Header from 'quill/formats/header'
import Image from 'quill/formats/image'
import Indent from 'quill/formats/indent'
import Italic from 'quill/formats/italic'
import Link from 'quill/formats/link'
import List from 'quill/formats/list'
import Script from 'quill/formats/script'
import Strike from 'quill/formats/strike'
import Underline from 'quill/formats/underline'
import { cleanDescription, cleanHtml, keepLineBreaks } from '@/parts/display/cleanHtml'
import { webPictureTypes } from '@/platform/media'

class Divider extends BlockEmbed {
  static blotName = 'divider'
  static tagName = 'hr'
}

/** Content that the user can't edit here, such as a table or a video. It is shown and stays unchanged. */
class Kept extends BlockEmbed {
  static blotName = 'kept'
  static tagName = 'figure'

  static create(html: string) {
    const node = document.createElement(Kept.tagName)
    node.contentEditable = 'false'
    node.innerHTML = cleanHtml(html)
    return node
  }
  static value = (node: HTMLElement) => node.innerHTML
  html = () => (this.domNode as HTMLElement).innerHTML
}

/** A picture that keeps its `style`, such as a width that was set in another editor. */
class Picture extends Image {
  static formats(node: Element) {
    const style = node.getAttribute('style')
    return { ...Image.formats(node), ...(style && { style }) }
  }
  format(name: string, value: string) {
    if (name === 'style') (this.domNode as Element).setAttribute(name, value)
    else super.format(name, value)
  }
}

// Links to pages of the app have no protocol. Quill reads them with the protocol of the app itself, so this protocol
// must be allowed.
Link.PROTOCOL_WHITELIST.push(location.protocol.slice(0, -1))

// The toolbar offers only some of these formats. The others preserve text from other editors.
Quill.register({
  'formats/align': AlignStyle,
  'formats/background': BackgroundStyle,
  'formats/blockquote': Blockquote,
  'formats/bold': Bold,
  'formats/color': ColorStyle,
  'formats/divider': Divider,
  'formats/header': Header,
  'formats/image': Picture,
  'formats/indent': Indent,
  'formats/italic': Italic,
  'formats/kept': Kept,
  'formats/link': Link,
  'formats/list': List,
  'formats/script': Script,
  'formats/size': new Parchment.StyleAttributor('size', 'font-size', { scope: Parchment.Scope.INLINE }),
  'formats/strike': Strike,
  'formats/underline': Underline,
})

/** Turns an element into an HTML editor. Pictures that the user pastes or drops are passed to `addPictures`. */
export function createRichTextEditor(
  root: HTMLElement,
  html = '',
  placeholder = '',
  addPictures?: (files: File[]) => void,
) {
  const editor = new Quill(root, {
    placeholder,
    modules: {
      clipboard: {
        matchers: [
          ['table, video, audio', keep],
          ['font[color]', colour],
        ],
      },
      uploader: { mimetypes: webPictureTypes, handler: (_range: unknown, files: File[]) => addPictures?.(files) },
    },
  })
  // The Tab key must move the focus to the toolbar instead of inserting a tab.
  delete editor.keyboard.bindings.Tab
  editor.root.setAttribute('role', 'textbox')
  editor.root.ariaLabel = placeholder
  const content = editor.clipboard.convert({ html: cleanHtml(keepLineBreaks(html)) })
  // If the text ends with a table or a dividing line, add an empty line, so that the user can write below it.
  if (typeof content.ops.at(-1)?.insert === 'object') content.insert('\n')
  editor.setContents(content, 'silent')
  editor.history.clear()
  editor.clipboard.addMatcher('img, table, video, audio', asRead)
  // Until the user sets a cursor, new content is inserted at the end.
  editor.selection.savedRange = new Range(editor.getLength() - 1)
  // When the user taps a picture or a table, browsers don't move the cursor. Move it behind the tapped element.
  root.addEventListener('click', ({ target }) => {
    const embed = (target as Element).closest('img, hr, figure')
    const blot = embed && Quill.find(embed, true)
    if (blot && !(blot instanceof Quill)) editor.setSelection(editor.getIndex(blot) + 1)
  })
  return editor
}

const keep = (node: Node) => new Delta().insert({ kept: (node as HTMLElement).outerHTML })

const colour = (node: Node, { ops }: Delta) =>
  new Delta(ops.map((op) => ({ ...op, attributes: { color: (node as HTMLFontElement).color, ...op.attributes } })))

/** Shows pasted pictures and videos as readers will see them: those from other sites become links. */
function asRead(node: Node, delta: Delta) {
  const html = cleanDescription((node as Element).outerHTML)
  const shown = new DOMParser().parseFromString(html, 'text/html').body.firstElementChild
  if (shown instanceof HTMLAnchorElement) return new Delta().insert(shown.text, { link: shown.href })
  return shown instanceof HTMLImageElement ? delta : new Delta().insert({ kept: html })
}

/** Returns the text as HTML that doesn't need the editor's styles, or an empty string if there is no text. */
export function editorHtml(editor: Quill) {
  if (editor.getLength() === 1 && editor.getText() === '\n') return ''
  return (
    editor
      .getSemanticHTML()
      // Quill returns every space as `&nbsp;`, where lines can't break, and empty lines without any height.
      .replace(/(?:&nbsp;)+/g, (spaces) => `${spaces.slice(6)} `)
      .replace(/<(p|h\d)([^>]*)><\/\1>/g, '<$1$2><br></$1>')
      .replaceAll('\t', '&emsp;&emsp;')
      .replace(/<p><br><\/p>$/, '')
  )
}
