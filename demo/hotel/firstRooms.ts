/*
 * Lists the rooms that a new city starts with, which `rooms.ts` completes with defaults. The
 * position of a row decides its id, counting from 19101, so the fifth row becomes room 19105. The
 * past stays and a test refer to rooms by these ids, so new rows belong at the end, and removing
 * or moving one shifts the ids after it.
 */
import type { Room } from './rooms.ts'

/**
 * The picked fields have no default in `rooms.ts`, so each row must give them. The others are
 * optional and replace the default when present: a row without `beds` gets 1, and an empty
 * `services` list really means no services.
 */
type RoomRow = Pick<Room, 'store' | 'kind' | 'name' | 'price' | 'count' | 'size'> & Partial<Room>

// biome-ignore format: one or two lines for each room
export const firstRooms: RoomRow[] = [
  { store: 10, kind: 1, name: '湖景大床房', price: 468, count: 12, size: 32,
    breakfast: true, balcony: true, deposit: 200, remind: '阳台栏杆较低，请看好孩子。' },
  { store: 10, kind: 1, name: '园景双床房', price: 368, count: 20, size: 30, beds: 2, breakfast: true, deposit: 200 },
  { store: 10, kind: 2, name: '月牙套房', price: 1288, count: 2, size: 86,
    suite: [2, 1, 1, 1], breakfast: true, balcony: true, deposit: 500 },
  { store: 10, kind: 3, name: '湖边小憩', price: 88, count: 4, size: 26 },
  { store: 9, kind: 1, name: '看灯塔的房间', price: 328, count: 4, size: 24,
    breakfast: true, balcony: true, deposit: 100, services: [1, 5] },
  { store: 9, kind: 1, name: '阁楼', price: 258, count: 1, size: 16,
    breakfast: true, deposit: 100, about: '斜顶，一张大床，躺着能看见船。' },
  { store: 9, kind: 2, name: '一家人的套间', price: 568, count: 1, size: 58,
    suite: [2, 1, 1, 0], breakfast: true, deposit: 100 },
  { store: 19001, kind: 1, name: '六人间床位', price: 58, count: 24, size: 4, services: [2], fittings: [11, 12] },
  { store: 19001, kind: 1, name: '双人小间', price: 138, count: 3, size: 12, beds: 2 },
  { store: 19002, kind: 2, name: '山腰套房', price: 1680, count: 12, size: 92,
    suite: [1, 1, 1, 0], breakfast: true, balcony: true, deposit: 500 },
  { store: 19002, kind: 2, name: '顶楼露台套房', price: 2680, count: 1, size: 140,
    suite: [2, 2, 2, 1], breakfast: true, balcony: true, deposit: 1000 },
  { store: 19003, kind: 1, name: '采茶房', price: 388, count: 2, size: 28,
    breakfast: true, balcony: true, services: [4, 5] },
  { store: 19003, kind: 2, name: '老屋整院', price: 980, count: 1, size: 160,
    suite: [3, 1, 2, 1], breakfast: true, balcony: true },
  { store: 19004, kind: 1, name: '标准间', price: 188, count: 40, size: 22, beds: 2 },
  { store: 19004, kind: 3, name: '自习钟点房', price: 30, count: 8, size: 18, fittings: [11, 16] },
  { store: 19005, kind: 1, name: '夜车房', price: 168, count: 16, size: 18 },
  { store: 19005, kind: 3, name: '等车钟点房', price: 35, count: 10, size: 18, fittings: [11, 12] },
  { store: 19006, kind: 1, name: '整间', price: 188.8, count: 1, size: 30,
    picture: '', pictures: [], services: [], fittings: [] },
]
