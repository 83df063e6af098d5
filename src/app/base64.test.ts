/*
 * Sends 400,000 characters, Chinese and emoji included, through both functions and back.
 */
import { expect, test } from 'vitest'
import { fromBase64, toBase64 } from './base64'

test('long texts are unchanged after Base64 encoding and decoding', () => {
  const text = '红色/大号 😀,'.repeat(50_000)
  expect(fromBase64(toBase64(text))).toBe(text)
})
