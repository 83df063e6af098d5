/** The server's yes: the number 1 or the text "1". */
export const isOne = (value: unknown) => value === 1 || value === '1'

/** The items of a list or of a record, which may be missing or empty text; whole-number keys come first, in rising order. */
export const itemsOf = <T>(data: Record<string, T> | T[] | '' | null | undefined): T[] => Object.values(data || {})
