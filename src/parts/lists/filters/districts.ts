import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { retryWhileOpen } from '@/app/load'
import { appState } from '@/app/state'
import { usePage } from '@/app/usePage'
import { isOneOf, toArray, type Value } from '@/app/values'
import { choiceTitle } from '@/parts/choices'
import type { FilterEntry } from './panel'

const everywhere: FilterEntry = { name: '全部' }

/**
 * The filter for the districts of the agent's city. A selected district takes effect when `classesOf` has loaded its
 * categories.
 */
export function useDistrictFilter(
  offersEverywhere: boolean | undefined,
  classesOf: (areaid?: Value) => Promise<(() => void) | undefined>,
  report: (areaid?: Value, isFirst?: boolean) => void,
) {
  const page = usePage()
  const city = shallowRef<FilterEntry>()
  const inCity = ref(true)
  /**
   * `areaid` is the selected district, `reported` is the district that the page knows. They differ while categories are
   * loading.
   */
  const areaid = ref<Value>()
  let reported: Value | undefined
  let action = ''
  const lost = ref(false)

  const panel = reactive({
    label: '',
    columns: computed(() => {
      if (!city.value) return []
      const areas = inCity.value ? (city.value.list ?? []) : []
      return [
        {
          entries: offersEverywhere ? [everywhere, city.value] : [city.value],
          chosen: inCity.value ? city.value : everywhere,
        },
        { entries: areas, chosen: areas.find((area) => isOneOf(area.id, areaid.value)) },
      ]
    }),

    async choose(entry: FilterEntry, column: number) {
      if (column === 0) {
        inCity.value = entry !== everywhere
        if (inCity.value) return false
        areaid.value = ''
        report('')
      } else {
        if (isOneOf(entry.id, areaid.value)) return false
        areaid.value = entry.id
        const bringIn = await classesOf(entry.id)
        if (areaid.value !== entry.id) return false
        if (!bringIn) {
          areaid.value = reported
          return false
        }
        bringIn()
        report(entry.id)
      }
      reported = areaid.value
      panel.label = choiceTitle(entry)
      return true
    },

    start(path: string) {
      action = `&${path}`
      return load()
    },
  })

  async function load() {
    const { areaid: city_id, areaname = '' } = appState.agent ?? {}
    panel.label ||= areaname
    const outcome = await page.request<FilterEntry>(action, { city_id }, { readOnly: true, quiet: true })
    lost.value = Boolean(outcome.lost)
    const reply = outcome.done
    // Keep a district that the user has selected meanwhile, even if its categories are still loading.
    if (!reply?.data || areaid.value !== undefined) return
    const areas = toArray(reply.data.list)
    city.value = { ...reply.data, list: areas }
    areaid.value = reported = city_id
    const start = areas.find(({ select }) => Number(select) === 1)
    if (start) report(start.id, true)
  }
  retryWhileOpen(() => lost.value, load)
  // At the first launch, the agent may arrive after the districts.
  watch(
    () => appState.agent,
    (_, before) => !before && action && load(),
  )
  return panel
}
