import { hasValue, isYes, type Value } from '@/app/values'

/** The index is the server's code. */
export const orientations = ['未知', '朝南', '东南', '朝东', '西南', '朝北', '朝西', '东北', '西北']
export const orientationText = (code?: Value | null) => orientations[Number(code ?? 0)] ?? '西北'

/** Property types of projects, by the server's code. */
export const propertyTypes: Record<string, string | undefined> = { 1: '住宅', 2: '商铺', 3: '写字楼', 4: '公寓' }

export const liftText = (elevator?: Value | null) => (isYes(elevator) ? '有' : '无')
export const leaseText = (type?: Value | null) => (isYes(type) ? '整租' : '合租')

/** Returns the value between a label and a unit, or an empty text if the value is missing. */
export const withUnit = (value: Value | null | undefined, unit = '', what = '') =>
  hasValue(value) ? `${what}${value}${unit}` : ''

/** Returns a text such as "押1付3": one month's rent as a deposit, and payment every three months. */
export const paymentTermsText = ({ deposit, pay }: { deposit?: Value | null; pay?: Value | null }) =>
  withUnit(deposit, '', '押') + withUnit(pay, '', '付')

export const roomUnits = { room: '室', office: '厅', wei: '卫', kitchen: '厨' }
export type Rooms = { [part in keyof typeof roomUnits]?: Value | null }

/** Returns a text such as "3室2厅". Missing numbers are left out. */
export const roomsText = (home: Rooms, ...parts: (keyof Rooms)[]) =>
  parts.map((part) => withUnit(home[part], roomUnits[part])).join('')
