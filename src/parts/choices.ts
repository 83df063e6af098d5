import { computed, ref } from 'vue'
import { type Id, isOneOf, type LooseList, toArray } from '@/app/values'

/** Something to choose, as the server sends it; more fields may stand beside these. */
export interface Choice<V extends Id = Id> {
  id: V
  title?: string | null
  name?: string | null
  /** The address of a picture, for chips. */
  image?: string
  /** Chips draw it pale; it can still be chosen. */
  disabled?: boolean
  /** The choices that this one leads on to. */
  children?: Choice<V>[]
}

/** A list of choices, as tabs, chips and pickers take it. */
export type Choices<V extends Id = Id> = LooseList<Choice<V>>

/** Codes that never change, as pickers take them: `numberedChoices('有 无')` has 1 for the first. */
export const numberedChoices = (titles: string, first = 1) =>
  titles.split(' ').map((title, at) => ({ id: at + first, title }))

/** The text of a choice: its name, or else its title. */
export const choiceTitle = ({ title, name }: Pick<Choice, 'title' | 'name'>) => name || title || ''

/** The choices with these ids, each among the `children` of the one before, as far as they are known. */
export function findChoicePath<V extends Id>(ids: unknown[], column: Choice<V>[] = []): Choice<V>[] {
  const choice = column.find((one) => hasChoiceId(one, ids[0]))
  return choice && ids.length ? [choice, ...findChoicePath(ids.slice(1), choice.children)] : []
}

/** One choice from a list that may come anew: what the user has chosen, as long as it is there, else the first. */
export function useChoice<C extends Pick<Choice, 'id'>>(list: () => C[]) {
  const chosen = ref<Id>()
  return computed({
    get: () => (list().find(({ id }) => isOneOf(id, chosen.value)) ?? list()[0])?.id as C['id'] | undefined,
    set(id) {
      chosen.value = id
    },
  })
}

/** The chosen ids that are still on a list, in the order of the list. */
export const selectedChoices = (choices: Choices | undefined, ids: LooseList<Id>) =>
  toArray(choices).flatMap((choice) => (toArray(ids).some((id) => hasChoiceId(choice, id)) ? choice.id : []))

/** Whether a choice has this id. One that stands for no choice has an empty id. */
export const hasChoiceId = (choice: Choice | undefined, id: unknown) => isOneOf(choice?.id, id ?? '')
