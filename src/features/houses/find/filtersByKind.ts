import { numberedChoices } from '@/parts/choices'
import { orientations } from '../houseTexts'
import type { FilterGroup, FilterOption, FilterOptionTab } from './filter'

/** Price ranges in 万 (10,000 yuan). In the request they are multiplied by `unit`. */
const prices = (unit: number): FilterOptionTab => ({
  name: 'price',
  title: '价格',
  heading: '价格区间(万)',
  // Platform rule: a typed range is always sent in 万, even if the listed ranges are sent in yuan.
  bounds: ['最低价格(万元)', '最高价格(万元)'],
  options: bands([0, 40, 60, 80, 100, 150, 200], (min, max) => (min ? `${min}-${max}万` : `${max}万以下`), unit),
})
const rents: FilterOptionTab = {
  name: 'price',
  title: '租金',
  heading: '租金',
  bounds: ['最低价格', '最高价格'],
  options: bands([0, 1000, 1500, 2000, 2500, 3000, 5000], (min, max) => (min ? `${min}-${max}元` : `≤${max}元`)),
}
function bands(edges: number[], name: (min: number, max: number) => string, unit = 1): FilterOption[] {
  return edges.slice(1).map((max, at) => ({ name: name(edges[at], max), min: edges[at] * unit, max: max * unit }))
}

const lift: FilterGroup = { name: 'elevator', title: '电梯', options: numberedChoices('有 无') }
const facing: FilterGroup = {
  name: 'orientation',
  title: '朝向',
  options: orientations.map((name, id) => ({ id, name })).slice(1),
}

export const sorts = ['默认排序', '最新发布', '总价从低到高', '总价从高到低', '单价从低到高', '面积从大到小']

interface KindFilters {
  /** The `place` of `CitySearchBar`. */
  place: string
  panels: FilterOptionTab[]
  groups: FilterGroup[]
  /** Fields that every request contains. They are empty unless the user has selected a filter. */
  defaultFields: Record<string, ''>
}

/** 1: project, 2: home for sale, 3: home to let. */
export const filtersByKind: Record<'1' | '2' | '3', KindFilters> = {
  1: {
    place: 'xf',
    panels: [
      prices(10_000),
      {
        name: 'kind',
        title: '房型',
        heading: '房型选择',
        options: ['一室', '二室', '三室', '四室', '四室以上'].map((name, at) => ({ name, id: at + 1 })),
      },
    ],
    groups: [
      {
        name: 'architecture_size',
        title: '建筑面积',
        options: [
          { id: 20, name: '20m²' },
          { id: 50, name: '50-70m²' },
          { id: 70, name: '70-90m²' },
          { id: 90, name: '90-100m²' },
        ],
      },
      lift,
    ],
    defaultFields: { architecture_size: '', orientation: '', house_type: '', decoration_ids: '', elevator: '' },
  },
  2: {
    place: 'esf',
    panels: [prices(1)],
    groups: [facing, lift],
    defaultFields: { architecture_size: '' },
  },
  3: {
    place: 'zf',
    panels: [rents],
    groups: [facing, lift, { name: 'type', title: '租房方式', options: numberedChoices('整租 合租') }],
    defaultFields: { type: '', room: '', rent: '', house_type: '' },
  },
}
