import type { Loose } from '@/app/values'

/** Something to choose, as the server sends it; more fields may stand beside these. */
export interface Choice<V extends string | number = string | number> {
  id: V
  title?: string | null
  name?: string | null
  /** The address of a picture, for chips. */
  image?: string
  /** Chips draw it pale; it can still be chosen. */
  disabled?: boolean
  /** What it leads on to. */
  children?: Choice<V>[]
}

/** What tabs, chips and pickers take. */
export type Choices<V extends string | number = string | number> = Loose<Choice<V>>

export const titleOf = ({ title, name }: Choice) => title ?? name ?? ''

/** The choices that ids lead to, each below the one before, as far as they are known. */
export function choicesAt<V extends string | number>(ids: unknown[], column: Choice<V>[] = []): Choice<V>[] {
  const choice = column.find((one) => isChoice(one, ids[0]))
  return choice && ids.length ? [choice, ...choicesAt(ids.slice(1), choice.children)] : []
}

/** The server writes an id as a number or as text. */
export const isChoice = (choice: Choice | undefined, id: unknown) =>
  choice !== undefined && String(choice.id) === String(id ?? '')
