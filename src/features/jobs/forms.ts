import { computed } from 'vue'
import type { FetchData, Loaded } from '@/app/load'
import { findRegionPath, regions } from '@/app/regions'
import { appState } from '@/app/state'
import { hasValue, type LooseList, toArray, type Value } from '@/app/values'
import type { Choice } from '@/parts/choices'

/** Loads options that the operators manage. 1: education, 2: welfare, 3: experience. */
export async function loadLabels(fetchData: FetchData, type: 1 | 2 | 3) {
  const reply = await fetchData<LooseList<Choice>>(`&p=recruit&do=getLabel&type=${type}`)
  return reply && toArray(reply.data)
}

/**
 * Copies the server's record into a form. `codes` are the fields that contain the code or id of an option. These start
 * at 1: for 0, the form keeps its own value. Fields that the form doesn't know are also copied and sent back, except
 * `readOnlyFields`.
 */
export function fillForm(form: object, saved: object, codes: string, readOnlyFields: string) {
  for (const [name, value] of Object.entries(saved)) {
    const isKept = codes.split(' ').includes(name) ? Number(value) : hasValue(value) || !Object.hasOwn(form, name)
    if (isKept && !readOnlyFields.split(' ').includes(name)) Object.assign(form, { [name]: value })
  }
}

/** The default is the agent's area if that is a district. */
export const useFormRegion = (form: Loaded<{ region?: Value[] }>) =>
  computed({
    get(): Value[] {
      const path = findRegionPath(appState.agent?.areaid, regions.value)
      return form.data.region ?? (path.length === 3 ? path.map(({ id }) => id) : [])
    },
    set(ids) {
      form.data.region = ids
    },
  })
