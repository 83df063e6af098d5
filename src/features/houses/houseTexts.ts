import { hasValue, type Id, isYes } from '@/app/values'

// How a home's codes and numbers are told.

/** Where it faces, by its code. */
export const orientations = ['未知', '朝南', '东南', '朝东', '西南', '朝北', '朝西', '东北', '西北']
export const orientationText = (code?: Id | null) => orientations[Number(code ?? 0)] ?? '西北'

/** A project's kind of property, by its code. */
export const propertyTypes: Record<string, string | undefined> = { 1: '住宅', 2: '商铺', 3: '写字楼', 4: '公寓' }

export const liftText = (elevator?: Id | null) => (isYes(elevator) ? '有' : '无')
export const leaseText = (type?: Id | null) => (isYes(type) ? '整租' : '合租')

/** A number between what it is and its unit; nothing where the number is missing. */
export const withUnit = (value: Id | null | undefined, unit = '', what = '') =>
  hasValue(value) ? `${what}${value}${unit}` : ''

/** Months of deposit, and months that are paid at a time. */
export const paymentTermsText = ({ deposit, pay }: { deposit?: Id | null; pay?: Id | null }) =>
  withUnit(deposit, '', '押') + withUnit(pay, '', '付')

export const roomUnits = { room: '室', office: '厅', wei: '卫', kitchen: '厨' }
export type Rooms = { [part in keyof typeof roomUnits]?: Id | null }

/** "3室2厅", as far as it is known. */
export const roomsText = (home: Rooms, ...parts: (keyof Rooms)[]) =>
  parts.map((part) => withUnit(home[part], roomUnits[part])).join('')
