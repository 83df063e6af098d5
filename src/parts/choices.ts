import { computed, ref } from 'vue'
import { type Id, itemsOf, type Loose, same } from '@/app/values'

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
export type Choices<V extends Id = Id> = Loose<Choice<V>>

/** Codes that never change, as pickers take them: `numbered('有 无')` has 1 for the first. */
export const numbered = (titles: string, first = 1) => titles.split(' ').map((title, at) => ({ id: at + first, title }))

/** The text of a choice: its name, or else its title. */
export const titleOf = ({ title, name }: Pick<Choice, 'title' | 'name'>) => name || title || ''

/** The choices with these ids, each among the `children` of the one before, as far as they are known. */
export function choicesAt<V extends Id>(ids: unknown[], column: Choice<V>[] = []): Choice<V>[] {
  const choice = column.find((one) => isChoice(one, ids[0]))
  return choice && ids.length ? [choice, ...choicesAt(ids.slice(1), choice.children)] : []
}

/** One choice from a list that may come anew: what the user has chosen, as long as it is there, else the first. */
export function useChoice<C extends Pick<Choice, 'id'>>(list: () => C[]) {
  const chosen = ref<Id>()
  return computed({
    get: () => (list().find(({ id }) => same(id, chosen.value)) ?? list()[0])?.id as C['id'] | undefined,
    set(id) {
      chosen.value = id
    },
  })
}

/** The chosen ids that are still on a list, in the order of the list. */
export const chosenOf = (choices: Choices | undefined, ids: Loose<Id>) =>
  itemsOf(choices).flatMap((choice) => (itemsOf(ids).some((id) => isChoice(choice, id)) ? choice.id : []))

/** Whether a choice has this id. One that stands for no choice has an empty id. */
export const isChoice = (choice: Choice | undefined, id: unknown) => same(choice?.id, id ?? '')
