import { markRaw } from 'vue'
import { formatTimestamp } from '@/app/clock'
import { regions as country, type Region } from '@/app/regions'
import { isYes, type LooseList, toArray } from '@/app/values'

/** A form that an operator has designed on the server. Any setting may be missing. */
export interface CustomForm {
  list?: LooseList<Field>
}

interface Field {
  /** The kind of field, a key of `kinds`. */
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
  /** `datetime_local`, `start_time` and `end_time` are texts in the city's time zone. */
  datetime_local?: string
  start_time?: string
  end_time?: string
  start_time_stamp?: number | string
  end_time_stamp?: number | string
  province?: string
  city?: string
  area?: string
}

/** A field as the page shows it. A field of an unknown kind has only a title and a hint, but no answer. */
export interface FormField {
  id: string
  set: Settings
  answer?: string | string[]
  /** The initial answer as JSON. It shows whether the user has changed the answer. */
  given?: string
  regions: Region[]
  /** The position of the field in the form. It is sent with the answer, like `key`. */
  count: number
  key?: string
  /**
   * Identifies the question, even if its position in the form changes. Built from the field's key or title, with a
   * number for fields that share the same key or title.
   */
  name: string
}

/** Returns the saved answer as an array of strings. It is empty if there is no answer. */
const saved = ({ value }: Settings) =>
  (typeof value === 'object' ? toArray(value) : [value ?? ''])
    .map(String)
    .filter((text, _, all) => text || all.length > 1)

const optionsOf = ({ options }: Settings) => toArray(options).map(String)
export const fieldChoices = (set: Settings) => optionsOf(set).map((title) => ({ id: title, title }))

/** Returns the default times of a field: a single time, a start and an end. */
const defaultTimes = (set: Settings) => [
  { stamp: set.time_stamp, text: set.datetime_local },
  { stamp: set.start_time_stamp, text: set.start_time },
  { stamp: set.end_time_stamp, text: set.end_time },
]
const timeOf = ({ stamp, text }: ReturnType<typeof defaultTimes>[0]) =>
  formatTimestamp(stamp) || text?.replace('T', ' ') || ''

/** The initial answer for each kind of field. */
const kinds: Record<string, (set: Settings, regions: Region[]) => FormField['answer']> = {
  text: (set) => saved(set)[0] ?? '',
  textarea: (set) => saved(set)[0] ?? '',
  select: (set) => saved(set)[0] ?? optionsOf(set)[0] ?? '',
  checkbox: (set) => (optionsOf(set).length ? saved(set) : []),
  time: (set) => saved(set)[0] ?? timeOf(defaultTimes(set)[0]),
  datetime: (set) =>
    defaultTimes(set)
      .slice(1)
      .map((time, at) => saved(set)[at] || timeOf(time)),
  img: (set) => (Number(set.number) >= 1 ? saved(set).slice(0, Number(set.number) > 1 ? undefined : 1) : undefined),
  city(set, regions) {
    const names = saved(set).slice(0, levelsOf(set).count)
    return regionAnswer(names[0] ? names : firstOf(regions))
  },
}

/** The server expects a single region as a string, and several levels as an array. */
export const regionAnswer = (names: string[]) => (names.length === 1 ? names[0] : names)

const firstOf = (column: Region[] = []): string[] =>
  column.length ? [column[0].name, ...firstOf(column[0].children)] : []

/**
 * Returns how many of the three levels (province, city, district) a field asks for, and the index of the first level.
 * `count` is 0 if a field asks for province and district, but not for the city.
 */
function levelsOf({ province, city, area }: Settings) {
  const asked = [province, city, area].map((flag) => String(flag) === 'true')
  const from = asked.indexOf(true)
  const count = asked.filter(Boolean).length
  return asked.lastIndexOf(true) - from < count ? { from, count } : { from: 0, count: 0 }
}

/** Returns the regions that a field offers. If it asks for several levels, the regions have `children`. */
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

/** Finds the ids for region names. Each name must be a child of the region before it. */
export function regionIdsByName([name, ...rest]: string[], column: Region[] = []): Region['id'][] | undefined {
  if (name === undefined) return []
  for (const region of column.filter((one) => one.name === name)) {
    const below = regionIdsByName(rest, region.children)
    if (below) return [region.id, ...below]
  }
}

/**
 * Converts a form from the server into fields. With `ownKeys`, answers are sent with the keys of their fields,
 * otherwise with their positions.
 */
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
 * Keeps the user's answers when a form is loaded again, including a preselected first option. If the selected option no
 * longer exists, the answer becomes empty, because the user has to choose again.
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

/** Returns the answers as JSON for the server, or the title of the first empty required field. */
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
