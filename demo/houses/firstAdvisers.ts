/*
 * Holds the advisers a new city starts with and expands their short rows into full `Adviser`
 * records. The function builds new objects on each call, so changing an adviser in one city
 * doesn't affect another.
 */
import type { Store } from '../city/stores.ts'

/** A property adviser (置业顾问) who works for an agency. */
export interface Adviser {
  id: number
  /** The agency. */
  store: Store['id']
  name: string
  portrait: string
  areaid: number
  labels: string[]
  phone: string
  qq: string
  wechat: string
  /** HTML. */
  about: string
}

/**
 * Replaces the portrait by the name of its picture and the labels by one string separated by
 * spaces, and lets a row omit the contacts it lacks.
 */
type Row = Omit<Adviser, 'portrait' | 'labels' | 'qq' | 'wechat'> & {
  art: string
  tags: string
  qq?: string
  wechat?: string
}

const rows: Row[] = [
  {
    id: 20021,
    store: 20001,
    name: '宋清湖',
    art: 'woman-office-worker-light',
    areaid: 331302,
    tags: '湖滨老住户 学区熟 周末带看',
    phone: '0571-020-0021',
    qq: '200210001',
    wechat: 'songqinghu',
    about: '<p>在湖边住了二十年，哪栋楼下午有太阳，问我就好。</p>',
  },
  {
    id: 20022,
    store: 20001,
    name: '陆川',
    art: 'man-office-worker-light',
    areaid: 331305,
    tags: '新房 贷款',
    phone: '0571-020-0022',
    wechat: 'luchuan-home',
    about: '<p>先算账，再看房。</p>',
  },
  {
    id: 20023,
    store: 20002,
    name: '叶知秋',
    art: 'woman-technologist-light',
    areaid: 331303,
    tags: '老港租房 可短租',
    phone: '0571-020-0023',
    qq: '200230003',
    about: '<p>只租自己也愿意住的房子。</p>',
  },
  { id: 20024, store: 20002, name: '老秦', art: 'old-man-light', areaid: 331304, tags: '', phone: '', about: '' },
]

/**
 * The empty contacts stand before the row, so a row that has them wins. `filter(Boolean)` is
 * needed because splitting an empty string gives one empty label; adviser 20024 thus gets none.
 */
export const createFirstAdvisers = () =>
  rows.map(
    ({ art, tags, ...row }): Adviser => ({
      qq: '',
      wechat: '',
      ...row,
      portrait: `/pictures/people/${art}.png`,
      labels: tags.split(' ').filter(Boolean),
    }),
  )
