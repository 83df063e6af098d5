/*
 * Holds the entries of members who offer home services without a store, in short rows. Their ids
 * are written out because services in `firstServices.ts` point to 18001, 18002 and 18003 through
 * `entry`, so those must not change alone.
 */
import type { ProviderEntry } from './providerEntries.ts'

/**
 * `state` is given just for the rows that are unpaid, being checked or refused, and `reason` goes
 * with the refused one.
 */
interface ProviderRow extends Pick<ProviderEntry, 'id' | 'mid' | 'gender' | 'region' | 'cates'> {
  street: string
  number: number
  art: string
  state?: ProviderEntry['state']
  reason?: string
}

// biome-ignore format: two lines for each provider
export const firstProviderEntries: ProviderRow[] = [
  { id: 18001, mid: 1014, gender: '2', street: '船钉巷', number: 22, region: [331302, 331303], cates: [62, 61, 52],
    art: 'sewing-needle_thread_scissors' },
  { id: 18002, mid: 1009, gender: '1', street: '茶山路', number: 1, region: [331302, 331304, 331305], cates: [32, 31],
    art: 'pickup-truck_package_seedling' },
  { id: 18003, mid: 1003, gender: '2', street: '望湖路', number: 63, region: [331302], cates: [51, 53],
    art: 'backpack_child_dog-face' },
  { id: 18004, mid: 1007, gender: '1', street: '旧码头街', number: 16, region: [331303], cates: [63],
    art: 'fish_fork-and-knife-with-plate_bucket', state: 'unpaid' },
  { id: 18005, mid: 1002, gender: '1', street: '船钉巷', number: 8, region: [331303], cates: [52],
    art: 'steaming-bowl_spoon_salt', state: 'checking' },
  { id: 18006, mid: 1004, gender: '1', street: '灯塔路', number: 31, region: [331303], cates: [13],
    art: 'camera_film-frames_bucket', state: 'refused', reason: '头像看不清脸，请换一张正面照片。' },
]
