/*
 * Checks that `confirmText` keeps a name on one line, so that the amount after it stays readable.
 */
import { expect, test } from 'vitest'
import { confirmText } from './prompts'

test.each([
  ['empty lines', '小周，共¥1\n\n\n\n。', '小周，共¥1 。，共¥50'],
  ['characters that reverse the text direction', '小周\u202e', '小周 ，共¥50'],
])('a name with %s cannot hide the amount in a confirmation dialog', (_, name, told) => {
  expect(confirmText('确认发起退款？', name, 50)).toBe(`确认发起退款？\n${told}`)
})
