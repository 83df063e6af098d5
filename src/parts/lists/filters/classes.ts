/*
 * Keeps two columns of classes with the entry marked in each, and tells the page of choices
 * through `report`. `start` takes in the classes and reports those that the page has already
 * chosen, and `choose` handles a tap. For another district, `classesOf` loads first and returns a
 * function; the lists and marks change when the caller runs it, through `beginAgain`.
 */
import { computed, reactive, shallowRef, watch } from 'vue'
import { usePage } from '@/app/page'
import { itemsOf, type Loose } from '@/app/values'
import { type Entry, type Id, nameOf, sameId } from './panel'

type ClassEvent = 'selectClassid' | 'selectClassTwoid' | 'selectandeid' | 'selandeid'

const firstId = (entry: Entry) => entry.cate_one ?? entry.id
const secondId = (entry: Entry) => entry.cate_two ?? entry.id
const all: Entry = { id: '0', name: '全部', title: '全部', list: [] }

/** Classes, each with a list of what it falls into, however loosely they came. */
const tidy = (entries: Loose<Entry>): Entry[] =>
  itemsOf(entries).map((entry) => ({ ...entry, list: itemsOf(entry.list) }))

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
      // Without a choice, the mark falls on id 0, as an empty text gives way to `all.id`. If no
      // entry has that id, none is marked.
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
      // True means that the choice is complete: an entry of the second column, or one of the first
      // with nothing below it.
      return column === 1 || !entry.list?.length
    },

    start(entries: Loose<Entry>) {
      classes.value = tidy(entries)
      for (const first of classes.value.filter((entry) => sameId(firstId(entry), page.cate_one))) {
        report('selectClassid', first)
        const below = first.list?.filter((entry) => sameId(secondId(entry), page.cate_two))
        for (const second of below ?? []) report('selectClassTwoid', second)
      }
    },

    /** What brings in the classes of another district, which begins with all of them; nothing without an answer. */
    async classesOf(areaid: Id) {
      if (page.requestType === '2') {
        const reply = await post<Loose<Entry>>('&p=store&do=cateList', { areaid, type: 1 })
        const found = tidy(reply?.data)
        const none = !found.length || reply?.message === '无信息'
        // Without a reply this is undefined, so the caller can go back to its old district. An
        // empty answer gives a function that changes nothing, and the district can still take
        // effect.
        return reply && (() => none || beginAgain('selandeid', found))
      }
      const fields = { is_two: 1, is_set: 0, is_ios: 0, areaid }
      const reply = await post<{ list?: Loose<Entry> } | Entry[]>('&p=pocket&do=classList', fields)
      if (!reply) return undefined
      // A district without classes of its own answers with a bare list.
      const { data } = reply
      const bare = Array.isArray(data)
      // For type 1 a bare list keeps the present classes. Other types take the bare list as the
      // classes themselves, so an empty one leaves just 全部.
      if (page.requestType !== '1') return () => beginAgain('selectClassid', tidy(bare ? data : data?.list))
      return () => beginAgain('selectandeid', bare ? classes.value : tidy(data?.list))
    },
  })

  function beginAgain(event: ClassEvent, entries: Entry[]) {
    // Drops an entry that came with the name 全部, or that an earlier run added, so that it stands
    // in the list once.
    const others = entries.filter((entry) => nameOf(entry) !== all.name)
    classes.value = [all, ...others].map((entry) => ({
      ...entry,
      name: nameOf(entry),
      cate_one: page.requestType === '2' ? entry.id : entry.cate_one,
      list: entry.list?.map((narrower) => ({
        ...narrower,
        name: nameOf(narrower),
        cate_two: secondId(narrower),
      })),
    }))
    report(event, classes.value[0])
    panel.label = '全部'
    Object.assign(chosen, { first: all.id, second: '' })
  }
  return panel
}
