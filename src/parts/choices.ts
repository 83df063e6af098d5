import { computed, ref } from 'vue'
import { isOneOf, type LooseList, toArray, type Value } from '@/app/values'

/** An option for tabs, chips and pickers. */
export interface Choice<V extends Value = Value> {
  id: V
  title?: string | null
  name?: string | null
  /** URL of a picture, shown by `Chips`. */
  image?: string
  /**
   * `Chips` shows the option in a pale colour. It can still be selected, because other selections may make it
   * available.
   */
  disabled?: boolean
  /** The options of the next level. */
  children?: Choice<V>[]
}

export type Choices<V extends Value = Value> = LooseList<Choice<V>>

/** Creates choices with fixed ids: `numberedChoices('有 无')` returns 有 (yes) with id 1 and 无 (no) with id 2. */
export const numberedChoices = (titles: string, first = 1) =>
  titles.split(' ').map((title, at) => ({ id: at + first, title }))

export const choiceTitle = ({ title, name }: Pick<Choice, 'title' | 'name'>) => name || title || ''

/** Returns the choices for a list of ids, one id for each level of `children`. Stops at the first unknown id. */
export function findChoicePath<V extends Value>(ids: unknown[], column: Choice<V>[] = []): Choice<V>[] {
  const choice = column.find((one) => hasChoiceId(one, ids[0]))
  return choice && ids.length ? [choice, ...findChoicePath(ids.slice(1), choice.children)] : []
}

/**
 * The id of the selected list item. The item stays selected after a reload. If it is gone, the first item is selected.
 */
export function useChoice<C extends Pick<Choice, 'id'>>(list: () => C[]) {
  const chosen = ref<Value>()
  return computed({
    get: () => (list().find(({ id }) => isOneOf(id, chosen.value)) ?? list()[0])?.id as C['id'] | undefined,
    set(id) {
      chosen.value = id
    },
  })
}

/** Returns the selected ids that are still in the list, in list order. */
export const selectedChoices = (choices: Choices | undefined, ids: LooseList<Value>) =>
  toArray(choices).flatMap((choice) => (toArray(ids).some((id) => hasChoiceId(choice, id)) ? choice.id : []))

/**
 * Whether a choice has this id. If `id` is undefined, the choice with an empty id matches: it stands for "no choice".
 */
export const hasChoiceId = (choice: Choice | undefined, id: unknown) => isOneOf(choice?.id, id ?? '')
