import { computed, reactive, shallowRef, watch } from 'vue'
import { usePage } from '@/app/page'
import { type Entry, type Id, nameOf, sameId } from './panel'

type ClassEvent = 'selectClassid' | 'selectClassTwoid' | 'selectandeid' | 'selandeid'

const firstId = (entry: Entry) => entry.cate_one ?? entry.id
const secondId = (entry: Entry) => entry.cate_two ?? entry.id
const all: Entry = { id: '0', name: '全部', title: '全部', list: [] }

/** Classes, and what each falls into. A choice that the page has made itself is marked, too. */
export function useClasses(
  page: { requestType: string; cate_one?: Id; cate_two?: Id },
  report: (event: ClassEvent, entry: Entry) => void,
) {
  const { post } = usePage()
  const classes = shallowRef<Entry[]>([])
  const chosen = reactive<{ first: Id; second: Id }>({ first: '', second: '' })
  const ofPage = () => ({ first: page.cate_one, second: page.cate_two })
  watch(ofPage, (ids) => Object.assign(chosen, ids), { immediate: true })

  const panel = reactive({
    label: '',
    columns: computed(() => {
      const first = classes.value.find((entry) => sameId(firstId(entry), chosen.first || all.id))
      const below = first?.list ?? []
      const second = below.find((entry) => sameId(secondId(entry), chosen.second || all.id))
      return [
        { entries: classes.value, chosen: first },
        { entries: below, chosen: second },
      ]
    }),

    choose(entry: Entry, column: number) {
      report(column ? 'selectClassTwoid' : 'selectClassid', entry)
      panel.label = nameOf(entry)
      if (column) chosen.second = secondId(entry)
      else Object.assign(chosen, { first: firstId(entry), second: entry.list?.length ? chosen.second : '' })
      return column === 1 || !entry.list?.length
    },

    start(entries: Entry[]) {
      classes.value = entries
      for (const first of entries.filter((entry) => sameId(firstId(entry), page.cate_one))) {
        report('selectClassid', first)
        const below = first.list?.filter((entry) => sameId(secondId(entry), page.cate_two))
        for (const second of below ?? []) report('selectClassTwoid', second)
      }
    },

    /**
     * What brings in the classes of another district, which begins with all of them; nothing without an answer.
     * Posts and stores have classes of their own there.
     */
    async classesOf(areaid: Id) {
      if (page.requestType === '1') {
        const fields = { is_two: 1, is_set: 0, is_ios: 0, areaid }
        const reply = await post<{ list?: Entry[] }>('&p=pocket&do=classList', fields)
        return reply && (() => beginAgain('selectandeid', reply.data?.list ?? classes.value))
      }
      if (page.requestType === '2') {
        const reply = await post<Entry[]>('&p=store&do=cateList', { areaid, type: 1 })
        const none = !reply?.data?.length || reply.message === '无信息'
        return reply && (() => none || beginAgain('selandeid', reply.data))
      }
      return () => beginAgain('selectClassid', classes.value)
    },
  })

  function beginAgain(event: ClassEvent, entries: Entry[]) {
    const others = entries.filter((entry) => nameOf(entry) !== all.name)
    classes.value = [all, ...others].map((entry) => ({
      ...entry,
      name: nameOf(entry),
      cate_one: page.requestType === '2' ? entry.id : entry.cate_one,
      list: entry.list?.map((narrower) => ({ ...narrower, cate_two: secondId(narrower) })),
    }))
    report(event, classes.value[0])
    panel.label = '全部'
    Object.assign(chosen, { first: all.id, second: '' })
  }
  return panel
}
