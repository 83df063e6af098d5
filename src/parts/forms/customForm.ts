import { markRaw } from 'vue'
import { formatTimestamp } from '@/app/clock'
import { regions as country, type Region } from '@/app/regions'
import { isYes, type LooseList, toArray } from '@/app/values'

/** A form that an operator has designed on the server. Any setting may be missing. */
export interface CustomForm {
  list?: LooseList<Field>
}

interface Field {
  /** The kind of the field: one of `kinds`. */
  id: string
  key?: string
  data?: Settings | null
}

interface Settings {
  title?: string
  is_required?: number | string
  tipdetail?: string
  placeholder?: string
  length?: number | string
  height?: number | string
  options?: LooseList<string>
  number?: number | string
  value?: string | number | LooseList<string | number>
  time_stamp?: number | string
  /** The field's moments as texts, by the city's clock. */
  datetime_local?: string
  start_time?: string
  end_time?: string
  start_time_stamp?: number | string
  end_time_stamp?: number | string
  province?: string
  city?: string
  area?: string
}

/** A field on the screen. One of an unknown kind has no answer, only a title and a hint. */
export interface FormField {
  id: string
  set: Settings
  answer?: string | string[]
  /** The answer before the user touched it, as JSON. */
  given?: string
  /** The regions that the user picks from. */
  regions: Region[]
  /** `count` and `key` are sent with the answer. */
  count: number
  key?: string
  /**
   * What identifies the question wherever it stands: its field's key or else its title, numbered if several share it.
   */
  name: string
}

/** The saved answer as a list of texts. A single text is a list of one, an empty one an empty list. */
const saved = ({ value }: Settings) =>
  (typeof value === 'object' ? toArray(value) : [value ?? ''])
    .map(String)
    .filter((text, _, all) => text || all.length > 1)

/** The choices that a field offers, by name. */
const optionsOf = ({ options }: Settings) => toArray(options).map(String)
export const fieldChoices = (set: Settings) => optionsOf(set).map((title) => ({ id: title, title }))

/** The moments that a field for time brought along: one, or a start and an end. */
const broughtTimes = (set: Settings) => [
  { stamp: set.time_stamp, text: set.datetime_local },
  { stamp: set.start_time_stamp, text: set.start_time },
  { stamp: set.end_time_stamp, text: set.end_time },
]
const timeOf = ({ stamp, text }: ReturnType<typeof broughtTimes>[0]) =>
  formatTimestamp(stamp) || text?.replace('T', ' ') || ''

/** What each kind of field answers until the user touches it. */
const kinds: Record<string, (set: Settings, regions: Region[]) => FormField['answer']> = {
  text: (set) => saved(set)[0] ?? '',
  textarea: (set) => saved(set)[0] ?? '',
  select: (set) => saved(set)[0] ?? optionsOf(set)[0] ?? '',
  checkbox: (set) => (optionsOf(set).length ? saved(set) : []),
  time: (set) => saved(set)[0] ?? timeOf(broughtTimes(set)[0]),
  datetime: (set) =>
    broughtTimes(set)
      .slice(1)
      .map((time, at) => saved(set)[at] || timeOf(time)),
  img: (set) => (Number(set.number) >= 1 ? saved(set).slice(0, Number(set.number) > 1 ? undefined : 1) : undefined),
  city(set, regions) {
    const names = saved(set).slice(0, levelsOf(set).count)
    return regionAnswer(names[0] ? names : firstOf(regions))
  },
}

/** The answer of a field for regions: the picked name, or a list of names if there are several columns. */
export const regionAnswer = (names: string[]) => (names.length === 1 ? names[0] : names)

const firstOf = (column: Region[] = []): string[] =>
  column.length ? [column[0].name, ...firstOf(column[0].children)] : []

/**
 * How many of the three levels, province, city and district, a field asks for, and which is the first. None for a
 * province with a district but no city.
 */
function levelsOf({ province, city, area }: Settings) {
  const asked = [province, city, area].map((flag) => String(flag) === 'true')
  const from = asked.indexOf(true)
  const count = asked.filter(Boolean).length
  return asked.lastIndexOf(true) - from < count ? { from, count } : { from: 0, count: 0 }
}

/** The regions that a field lets pick from: one column, or a cascade. */
function regionsOf(set: Settings): Region[] {
  const { from, count } = levelsOf(set)
  if (!count) return []
  const column = Array.from({ length: from }).reduce<Region[]>(
    (above) => above.flatMap((region) => region.children ?? []),
    country.value,
  )
  return cutBelow(column, count - 1)
}

const cutBelow = (column: Region[], levels: number): Region[] =>
  column.map(({ id, name, children = [] }) =>
    levels ? { id, name, children: cutBelow(children, levels - 1) } : { id, name },
  )

/** Ids of the regions that bear these names, one below the other. */
export function regionIdsByName([name, ...rest]: string[], column: Region[] = []): Region['id'][] | undefined {
  if (name === undefined) return []
  for (const region of column.filter((one) => one.name === name)) {
    const below = regionIdsByName(rest, region.children)
    if (below) return [region.id, ...below]
  }
}

/** The questions of a form. With `ownKeys` answers carry the keys of their fields instead of their places. */
export function toFormFields(form?: CustomForm | null, ownKeys = false): FormField[] {
  const sharing: Record<string, number> = {}
  return Object.entries(form?.list || {}).map(([place, field], count) => {
    const { id = '', key, data } = field ?? {}
    const set = data ?? {}
    const regions = regionsOf(set)
    const answer = kinds[id]?.(set, regions)
    const given = JSON.stringify(answer)
    const name = `${id} ${key || set.title}`
    sharing[name] = (sharing[name] ?? 0) + 1
    return {
      ...{ id, set, answer, given, regions: markRaw(regions), count },
      key: ownKeys ? key : place,
      name: `${name} ${sharing[name]}`,
    }
  })
}

/**
 * Keeps the user's answers when a form is loaded again, and also a first choice that they left as it was. If the choice
 * is gone, no other one takes its place.
 */
export const keepAnswers = (questions: FormField[], former: FormField[]) =>
  questions.map((question) => {
    const { id, set, name } = question
    const before = former.find((one) => one.name === name)
    const isFirst = id === 'select' && !saved(set).length
    if (!before || (JSON.stringify(before.answer) === before.given && !isFirst)) return question
    const isThere = (one: string) => [...optionsOf(set), ...saved(set)].includes(one)
    let { answer } = before
    if (id === 'select' && !isThere(String(answer))) answer = ''
    if (id === 'checkbox') answer = [answer ?? []].flat().filter(isThere)
    return { ...question, answer }
  })

/** The answers as the server takes them, or the title of the first empty field that has to be filled in. */
export function collectAnswers(
  questions: FormField[],
): { datas: string; missing?: undefined } | { datas?: undefined; missing: string } {
  const asked = questions.filter((question) => question.answer !== undefined)
  const empty = asked.find(({ set, answer }) => isYes(set.is_required) && !answer?.length)
  if (empty) return { missing: empty.set.title ?? '' }
  return {
    datas: JSON.stringify(
      asked.map(({ id, answer, count, key, set }) => ({ id, data: answer, count, key, title: set.title })),
    ),
  }
}
