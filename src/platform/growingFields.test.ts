/*
 * Checks the measured height after typing, narrowing and clearing.
 */
import { expect, onTestFinished, test } from 'vitest'
import { autoGrowFields } from './growingFields'

test('a text field grows with its text, and shrinks when the text is cleared', () => {
  const { value } = Object.getOwnPropertyDescriptors(HTMLTextAreaElement.prototype)
  // `autoGrowFields` replaces `value` on the shared prototype, so the original is put back
  // afterwards.
  onTestFinished(() => void Object.defineProperty(HTMLTextAreaElement.prototype, 'value', value))
  autoGrowFields()
  document.body.innerHTML = '<textarea rows="1" style="line-height: 20px; padding: 0; border: 0"></textarea>'
  const field = document.querySelector('textarea')!
  field.focus()
  document.execCommand('insertText', false, '1\n2\n3')
  expect(field.offsetHeight).toBe(60)
  field.value = '四个汉字'
  // Two characters fit into 2.5em, so four need two lines of 20px, which makes 40.
  field.style.width = '2.5em'
  dispatchEvent(new Event('resize'))
  expect(field.offsetHeight).toBe(40)
  field.value = ''
  expect(field.offsetHeight).toBe(20)
})
