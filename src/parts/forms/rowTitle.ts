import type { InjectionKey } from 'vue'

/** The id of a row's title, which says for screen readers what is chosen there. */
export const rowTitleKey: InjectionKey<string> = Symbol('title')
