/*
 * Holds the services that a city starts with, as short rows. Each belongs either to a store
 * through `store` or to a neighbour through `entry`, whose number is an id from
 * `firstProviderEntries.ts`. Rows without a price leave out the unit too, and the ones with a
 * `state` cover services that are off, being checked or refused.
 */
import type { Service } from './services.ts'

/**
 * Since `Partial` makes both owner fields optional, the compiler accepts a row with neither or
 * with both; keeping to exactly one is up to whoever adds a row. `art` comes on top of the fields
 * of `Service` and is required, like the four picked ones.
 */
type ServiceRow = Pick<Service, 'id' | 'title' | 'cates' | 'detail'> & Partial<Service> & { art: string }

/**
 * Shared by the rows that have a film, 18101 and 18114; they take it by the shorthand property, so
 * the name has to stay that of the field.
 */
const videourl = '/pictures/film.webm'

/** Without a `price`, it is by arrangement. */
// biome-ignore format: two or three lines for each service
export const firstServices: ServiceRow[] = [
  { id: 18101, store: 17, title: '深度保洁三小时', cates: [12], price: 199, unit: '次',
    art: 'broom_bucket_sponge', detail: '两个人一起来，厨房和卫生间重点做。不满意，重做一次。', videourl },
  { id: 18102, store: 17, title: '日常保洁', cates: [11, 13], price: 45, unit: '小时',
    art: 'soap_bucket_bubbles', detail: '自带工具，两小时起。' },
  { id: 18103, store: 17, title: '居民搬家', cates: [31], price: 100, unit: '车', pricetype: 1,
    art: 'delivery-truck_package_couch-and-lamp', detail: '没有电梯也搬。预约金抵车费，到了再看东西多少。' },
  { id: 18104, store: 5, title: '水龙头、马桶漏水', cates: [41], price: 60, unit: '次',
    art: 'hammer-and-wrench_bathtub_gear', detail: '周日也来。修不好不收钱。' },
  { id: 18105, store: 5, title: '松了的桌椅和柜门', cates: [42, 43],
    art: 'toolbox_chair_hammer-and-wrench', detail: '先拍张照片发我，能修的就别扔。', adv: [] },
  { id: 18106, store: 12, title: '空调清洗', cates: [21], price: 90, unit: '台',
    art: 'snowflake_bubbles_sponge', detail: '拆下来洗，洗完给您看水有多黑。' },
  { id: 18107, store: 12, title: '洗衣机拆洗', cates: [23], price: 120, unit: '台',
    art: 'bubbles_socks_soap', detail: '滚筒、波轮都行。' },
  { id: 18108, store: 2, title: '上门整理书架', cates: [61], price: 50, unit: '小时',
    art: 'books_notebook_bookmark', detail: '按您找书的习惯来摆，不按颜色。' },
  { id: 18109, store: 2, title: '旧书上门估价', cates: [61],
    art: 'open-book_magnifying-glass-tilted-left_books', detail: '一箱起，当场说价。', state: 'off' },
  { id: 18110, store: 2, title: '给孩子念一小时书', cates: [51], price: 40, unit: '小时',
    art: 'teddy-bear_open-book_candle', detail: '三到八岁，书我们带。', state: 'checking' },
  { id: 18111, store: 2, title: '修补旧书', cates: [61], price: 30, unit: '本',
    art: 'notebook_thread_scissors', detail: '脱线、掉页都能补。',
    state: 'refused', reason: '修补在店里做的，请发布为店铺商品。' },
  { id: 18112, entry: 18001, title: '上门改裤脚', cates: [62], price: 8, unit: '条',
    art: 'thread_t-shirt_scissors', detail: '带着针线来，当场改好。聊天免费。' },
  { id: 18113, entry: 18001, title: '陪老人说说话', cates: [52],
    art: 'teacup-without-handle_cookie_chair', detail: '老港话、普通话都会。时间和价钱见面说。', adv: [] },
  { id: 18114, entry: 18002, title: '小货车搬东西', cates: [32, 31], price: 80, unit: '趟',
    art: 'pickup-truck_package_seedling', detail: '每天进城送菜，回程车是空的。', videourl, adv: [] },
  { id: 18115, entry: 18003, title: '接孩子放学', cates: [51], price: 30, unit: '次',
    art: 'backpack_child_umbrella', detail: '青澜一小、二小，接到家或者接到茶室写作业。' },
  { id: 18116, entry: 18003, title: '早晚遛狗', cates: [53], price: 25, unit: '次',
    art: 'dog-face_paw-prints_bone', detail: '沿湖走四十分钟，大狗小狗都行。' },
]
