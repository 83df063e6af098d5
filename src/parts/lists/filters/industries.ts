import { reactive, ref } from 'vue'
import { retryWhileOpen } from '@/app/load'
import { usePage } from '@/app/usePage'
import { type Id, itemsOf, type Loose } from '@/app/values'
import { titleOf } from '@/parts/choices'
import { all, type Entry } from './panel'

/** Industries, level by level. Reports three ids, empty where nothing narrower was chosen. */
export function useIndustries(levels: number, report: (ids: Id[]) => void) {
  const page = usePage()
  let action = ''
  let question = 0
  const lost = ref(false)

  const panel = reactive({
    label: '',
    columns: [] as { entries: Entry[]; chosen: Entry }[],

    async choose(entry: Entry, column: number) {
      const asked = ++question
      panel.columns.splice(column + 1)
      panel.columns[column].chosen = entry
      const chosen = panel.columns.map((one) => one.chosen).filter((one) => one.id !== all.id)
      panel.label = titleOf(chosen.at(-1) ?? all)
      report([0, 1, 2].map((level) => chosen[level]?.id ?? ''))
      if (entry.id === all.id) return false
      if (column + 1 === levels) return true

      const reply = await page.ask<Loose<Entry>>(action, { type: column + 2, pid: entry.id })
      if (!reply || asked !== question) return false
      const below = itemsOf(reply.data)
      if (below.length) panel.columns.push({ entries: [all, ...below], chosen: all })
      return !below.length
    },

    start(path: string) {
      action = `&${path}`
      return load()
    },
  })

  async function load() {
    const outcome = await page.outcome<Loose<Entry>>(action, {}, { asks: true, quiet: true })
    lost.value = Boolean(outcome.lost)
    const reply = outcome.done
    if (!reply) return
    panel.columns = [{ entries: [all, ...itemsOf(reply.data)], chosen: all }]
    void panel.choose(all, 0)
  }
  retryWhileOpen(() => lost.value, load)
  return panel
}
