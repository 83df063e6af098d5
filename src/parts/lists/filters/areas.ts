import { computed, reactive, ref, shallowRef } from 'vue'
import { usePage } from '@/app/page'
import type { AgencyData } from '@/app/records'
import { itemsOf } from '@/app/values'
import { type Entry, type Id, nameOf, sameId } from './panel'

interface AreaReports {
  (event: 'selectAllarea'): void
  (event: 'selectAreaid', area: Entry, atStart?: true): void
}

const everywhere: Entry = { name: '全部' }

/** The districts of the agent's city. One counts as soon as `classesOf` has given what brings in its classes. */
export function useAreas(
  agent: AgencyData,
  offersEverywhere: boolean,
  classesOf: (areaid: Id) => Promise<(() => void) | undefined>,
  report: AreaReports,
) {
  const { post } = usePage()
  const city = shallowRef<Entry>()
  const inCity = ref(true)
  /** The district that is marked, and the one that the page knows of: they differ while classes are on their way. */
  const areaid = ref<Id>()
  let reported: Id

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
        { entries: areas, chosen: areas.find((area) => sameId(area.id, areaid.value)) },
      ]
    }),

    async choose(entry: Entry, column: number) {
      if (column === 0) {
        inCity.value = entry !== everywhere
        if (inCity.value) return false
        areaid.value = ''
        report('selectAllarea')
      } else {
        if (sameId(entry.id, areaid.value)) return false
        areaid.value = entry.id
        const bringIn = await classesOf(entry.id)
        if (areaid.value !== entry.id) return false
        if (!bringIn) {
          areaid.value = reported
          return false
        }
        // Both at once, so that a list that follows them is asked for once.
        bringIn()
        report('selectAreaid', entry)
      }
      reported = areaid.value
      panel.label = nameOf(entry)
      return true
    },

    async start(path: string) {
      panel.label = agent.areaname ?? ''
      const reply = await post<Entry>(`&${path}`, { city_id: agent.areaid })
      if (!reply?.data) return
      const areas = itemsOf(reply.data.list)
      city.value = { ...reply.data, list: areas }
      areaid.value = reported = agent.areaid
      for (const area of areas) if (Number(area.select) === 1) report('selectAreaid', area, true)
    },
  })
  return panel
}
