/** The server's yes: the number 1 or the text "1". */
export const isOne = (value: unknown) => value === 1 || value === '1'

/** The items of a list or of a record, either of which may be missing; whole-number keys come first, in rising order. */
export const itemsOf = <T>(data: Record<string, T> | T[] | '' | null | undefined): T[] =>
  typeof data === 'object' ? Object.values(data ?? {}).filter((item) => item !== null) : []
