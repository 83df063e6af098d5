/*
 * Drives an industry filter whose columns open one after another, up to `levels` of them. `start`
 * stores the action that all requests share, and `load` fills the first column. Each choice drops
 * the columns to its right, reports the ids and then requests the next level, unless the selection
 * ends there.
 */
import { reactive, ref } from 'vue'
import { retryWhileOpen } from '@/app/load'
import { usePage } from '@/app/usePage'
import { type LooseList, toArray, type Value } from '@/app/values'
import { choiceTitle } from '@/parts/choices'
import { allEntry, type FilterEntry } from './panel'

/**
 * The filter for industries. `report` always receives three ids, one per level. Levels without a selection have an
 * empty id.
 */
export function useIndustryFilter(levels: number, report: (ids: Value[]) => void) {
  const page = usePage()
  let action = ''
  // Counts the choices. A response is dropped if another choice was made while it was under way.
  let latestRequest = 0
  const lost = ref(false)

  const panel = reactive({
    label: '',
    columns: [] as { entries: FilterEntry[]; chosen: FilterEntry }[],

    async choose(entry: FilterEntry, column: number) {
      const request = ++latestRequest
      panel.columns.splice(column + 1)
      panel.columns[column].chosen = entry
      const chosen = panel.columns.map((one) => one.chosen).filter((one) => one.id !== allEntry.id)
      panel.label = choiceTitle(chosen.at(-1) ?? allEntry)
      // With industry 5 in the first column and 全部 in the second, this reports [5, '', ''].
      report([0, 1, 2].map((level) => chosen[level]?.id ?? ''))
      if (entry.id === allEntry.id) return false
      if (column + 1 === levels) return true

      const reply = await page.fetchData<LooseList<FilterEntry>>(action, { type: column + 2, pid: entry.id })
      if (!reply || request !== latestRequest) return false
      const below = toArray(reply.data)
      if (below.length) panel.columns.push({ entries: [allEntry, ...below], chosen: allEntry })
      return !below.length
    },

    start(path: string) {
      action = `&${path}`
      return load()
    },
  })

  async function load() {
    const outcome = await page.request<LooseList<FilterEntry>>(action, {}, { readOnly: true, quiet: true })
    lost.value = Boolean(outcome.lost)
    const reply = outcome.done
    if (!reply) return
    panel.columns = [{ entries: [allEntry, ...toArray(reply.data)], chosen: allEntry }]
    // This also reports three empty ids, without a further request.
    void panel.choose(allEntry, 0)
  }
  retryWhileOpen(() => lost.value, load)
  return panel
}
