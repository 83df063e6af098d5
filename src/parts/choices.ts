import type { itemsOf } from '@/app/values'

/** A list as the server may send it. */
export type Loose<T> = Parameters<typeof itemsOf<T>>[0]

/** Something to choose, as the server sends it; more fields may stand beside these. */
export interface Choice<V extends string | number = string | number> {
  id: V
  title?: string | null
  name?: string | null
  /** The address of a picture, for chips. */
  image?: string
  /** What it leads on to. */
  children?: Choice<V>[]
}

/** What tabs, chips and pickers take. */
export type Choices<V extends string | number = string | number> = Loose<Choice<V>>

export const titleOf = ({ title, name }: Choice) => title ?? name ?? ''

/** The server writes an id as a number or as text. */
export const isChoice = (choice: Choice | undefined, id: unknown) =>
  choice !== undefined && String(choice.id) === String(id ?? '')
