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

/** What tabs, chips and pickers take: a list of the server, which may be missing or come as a record. */
export type Choices<V extends string | number = string | number> = Choice<V>[] | Record<string, Choice<V>> | '' | null

export const titleOf = ({ title, name }: Choice) => title ?? name ?? ''

/** The server writes an id as a number or as text. */
export const isChoice = (choice: Choice | undefined, id: unknown) =>
  choice !== undefined && String(choice.id) === String(id ?? '')
