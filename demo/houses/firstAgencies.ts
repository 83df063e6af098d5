/*
 * Lists two agencies and the members who own them, as compact rows for the city's first data.
 */
import type { MemberRow } from '../city/members.ts'
import type { StoreRow } from '../city/stores.ts'

/**
 * Each `mid` must match the `owner` of a store below.
 */
export const agencyOwners: MemberRow[] = [
  {
    mid: 20001,
    name: '宋望',
    portrait: 'man-office-worker-medium-light',
    areaid: 331302,
    place: '荷风路 60 号',
    about: '湖岸置业。钥匙挂了一面墙，每一把都记得是谁家的。',
  },
  {
    mid: 20002,
    name: '叶满',
    portrait: 'woman-office-worker-medium-light',
    areaid: 331303,
    place: '旧码头街 18 号',
    about: '拾间房产。老港的房子，先喝杯茶再看。',
  },
]

/**
 * The advisers refer to these store ids, and the first listings get their agency through those
 * advisers. Changing an id here means changing it there too.
 */
export const firstAgencies: StoreRow[] = [
  {
    id: 20001,
    name: '湖岸置业',
    owner: 20001,
    cate: 307,
    areaid: 331302,
    street: '荷风路',
    number: 60,
    hours: '09:00-19:00',
    tags: '湖滨学区 周末带看',
    score: 4,
    likes: 212,
    art: 'house-with-garden_key_potted-plant',
    about: '湖边的房子，卖了十五年。',
  },
  {
    id: 20002,
    name: '拾间房产',
    owner: 20002,
    cate: 307,
    areaid: 331303,
    street: '旧码头街',
    number: 18,
    hours: '09:30-18:30',
    tags: '老港租房 可短租',
    score: 5,
    likes: 167,
    art: 'old-key_houses_teapot',
    about: '只租自己也愿意住的房子。',
  },
]
