import { reactive } from 'vue'
import { readStorage } from '@/platform/storage'
import type { Words } from './records'
import { appState } from './state'
import { isYes, nonEmptyRecord } from './values'

const usual = { credittext: '积分', moneytext: '余额', halfcardtext: '一卡通' }

/** Words and switches of the interface, as the operator has set them. Reactive, as a first launch gets them late. */
export const words: Words & typeof usual = reactive({ ...usual })

/** Takes over the operator's words from storage. */
export function loadWords() {
  const kept: Words = nonEmptyRecord(readStorage('TextSubstitution')) ?? {}
  for (const name of Object.keys(words)) if (!(name in kept)) delete words[name]
  Object.assign(words, kept)
  for (const [name, word] of Object.entries(usual)) words[name] ||= word
}

/** The text in the language that the operator has chosen. */
export const localText = (chinese: string, korean: string) =>
  isYes(appState.appInfo.languageStatus) ? korean : chinese

/** The address of one of the platform's icons; missing until the server has said where they are. */
export const iconUrl = (file: string) => (appState.imgPrefix ? appState.imgPrefix + file : undefined)

export { imageRoot } from './site'
