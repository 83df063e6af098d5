import type { StoreRow } from '../../city/stores.ts'

/** Stores in 竹溪区. */
export const zhuxi: StoreRow[] = [
  {
    id: 8,
    name: '竹溪三亩田',
    owner: 1009,
    cate: 203,
    areaid: 331304,
    street: '茶山路',
    number: 1,
    hours: '07:00-17:30',
    tags: '农场直送 可采摘 不打药',
    score: 5,
    likes: 742,
    art: 'basket_carrot_leafy-green',
    about: '三亩是谦虚，其实有九亩。周三、周六清晨送菜进城，也欢迎带孩子来挖红薯。',
  },
]
