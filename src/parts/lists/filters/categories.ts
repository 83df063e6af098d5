import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { usePage } from '@/app/usePage'
import { isOneOf, type LooseList, type Value } from '@/app/values'
import { choiceTitle } from '@/parts/choices'
import type { FilterKind } from './kinds'
import { allEntry, type FilterEntry, type FilterValues, normalizeEntries } from './panel'

const firstId = (entry: FilterEntry) => entry.cate_one ?? entry.id
const secondId = (entry: FilterEntry) => entry.cate_two ?? entry.id

/** The filter for categories (`cate_one`) and their subcategories (`cate_two`). */
export function useCategoryFilter(kind: FilterKind, title: () => string | undefined, filter: () => FilterValues) {
  const page = usePage()
  const classes = shallowRef<FilterEntry[]>([])
  /** The selected categories. `ServerFilterBar` decides when they take effect. */
  const chosen = reactive<{ cate_one?: Value; cate_two?: Value }>({})
  /** The page's own label for the initial category. The tab shows it until the user selects another category. */
  const called = ref<string>()
  watch(title, (name) => (called.value = name), { immediate: true })

  const first = computed(() => classes.value.find((entry) => isOneOf(firstId(entry), chosen.cate_one || allEntry.id)))
  const second = computed(() =>
    first.value?.list?.find((entry) => isOneOf(secondId(entry), chosen.cate_two || allEntry.id)),
  )

  function mark(cate_one?: Value, cate_two?: Value) {
    if (isOneOf(cate_one ?? '', chosen.cate_one ?? '') && isOneOf(cate_two ?? '', chosen.cate_two ?? '')) return
    Object.assign(chosen, { cate_one, cate_two })
    called.value = ''
  }
  Object.assign(chosen, { cate_one: filter().cate_one, cate_two: filter().cate_two })
  watch([() => filter().cate_one, () => filter().cate_two], (ids) => mark(...ids))

  return reactive({
    chosen,
    label: computed(() => {
      if (called.value || !chosen.cate_one) return called.value ?? ''
      return choiceTitle((chosen.cate_two && second.value) || first.value || {})
    }),
    columns: computed(() => [
      { entries: classes.value, chosen: first.value },
      { entries: first.value?.list ?? [], chosen: second.value },
    ]),

    choose(entry: FilterEntry, column: number) {
      if (column) mark(chosen.cate_one, secondId(entry))
      else mark(firstId(entry), '')
      return column === 1 || !entry.list?.length
    },

    start(entries: LooseList<FilterEntry>) {
      classes.value = normalizeEntries(entries)
    },

    /**
     * Loads the categories of a district, for lists where each district has its own. Returns a function that shows
     * these categories and selects 全部 (all). Returns undefined if the request failed.
     */
    async classesOf(areaid?: Value) {
      const found = kind.classesOf ? await kind.classesOf(page.fetchData, areaid, classes.value) : classes.value
      if (!found) return undefined
      return () => {
        if (!found.length) return
        classes.value = [allEntry, ...found.filter((entry) => choiceTitle(entry) !== allEntry.name)]
        mark(allEntry.id, '')
      }
    },
  })
}
