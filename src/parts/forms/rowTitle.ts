import type { InjectionKey } from 'vue'

/** The id of a row's title. Screen readers read this title together with the selected value. */
export const rowTitleKey: InjectionKey<string> = Symbol('title')
