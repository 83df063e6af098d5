import { reactive } from 'vue'
import { readStorage } from '@/platform/storage'
import type { Words } from './records'
import { appState } from './state'
import { isYes, nonEmptyRecord } from './values'

const usual = { credittext: '积分', moneytext: '余额', halfcardtext: '一卡通' }

/**
 * Interface words and switches that the operator has set. They are reactive, because at the first launch they arrive
 * after the first page has opened.
 */
export const words: Words & typeof usual = reactive({ ...usual })

export function loadWords() {
  const kept: Words = nonEmptyRecord(readStorage('TextSubstitution')) ?? {}
  for (const name of Object.keys(words)) if (!(name in kept)) delete words[name]
  Object.assign(words, kept)
  for (const [name, word] of Object.entries(usual)) words[name] ||= word
}

/** While an app store reviews the app, payment brands and accounts have neutral names. */
export const isUnderReview = () => Number(words.examineing || 0) !== 0

/** Returns the text in the language that the operator has chosen. */
export const localText = (chinese: string, korean: string) =>
  isYes(appState.appInfo.languageStatus) ? korean : chinese

/** Returns the address of a platform icon, or undefined until the server has sent `imgPrefix`. */
export const iconUrl = (file: string) => (appState.imgPrefix ? appState.imgPrefix + file : undefined)

export { imageRoot } from './site'
