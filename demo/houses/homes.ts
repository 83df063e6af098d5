/*
 * Expands compact tables of projects, sales and rentals into full `Listing` objects.
 * `createFirstListings` passes each row through `home`, which adds the address, the contact and a
 * map position to the fields that depend on the listing type. Sales and rentals build most of
 * those fields with `inside`. Entries in `special` are applied last and win over the generated
 * values. Dates are relative to the `now` passed in, and the order of the rows matters because it
 * decides where each home lands on the map.
 */
import { day } from '../city/calendar.ts'
import { createFirstAdvisers } from './advisers.ts'
import { createFirstCommunities, regionFields } from './communities.ts'
import type { Listing } from './data.ts'
import { labelLists } from './labels.ts'

/** Parses "3 2 1 2": the numbers of bedrooms, living rooms, kitchens and bathrooms. */
const rooms = (text: string) => {
  // The parts stay strings, as form fields need them. A fifth part is ignored, so a project's
  // model such as "2 2 1 1 78", which ends with the size, can be parsed here too.
  const [room, office, kitchen, wei] = text.split(' ')
  return { room, office, kitchen, wei }
}
/**
 * Parses "5/18": the floor and the number of floors. A building with more than six floors has a lift, which is also a
 * facility (46).
 */
const floor = (text: string, facilities: string) => {
  // With "9/18" and the facilities "44,45", this gives elevator "1" and "44,45,46". With "5/6"
  // there is no lift, because six floors aren't more than six: elevator is "2" and the facilities
  // stay as they are.
  const [current_floor, total_floor] = text.split('/')
  const lift = Number(total_floor) > 6
  return { current_floor, total_floor, elevator: lift ? '1' : '2', facilities_ids: facilities + (lift ? ',46' : '') }
}

/** `size` is in m², `price` in 万 (10,000 yuan). `by` is the id of an adviser or of a member. */
type Sale = [
  id: number,
  where: number,
  title: string,
  rooms: string,
  size: number,
  price: number,
  floor: string,
  facing: number,
  by: number,
  tags: string,
]
/**
 * An id must be unique across sales, rentals and projects, because `special` is looked up by id
 * alone. Each `where` must be the id of a community. Tags are separated by spaces and must match
 * titles in label list 12 exactly.
 */
const sales: Sale[] = [
  [20201, 20001, '半山花园三房，客厅看得见湖', '3 2 1 2', 128, 398, '9/18', 1, 20021, '湖景 近学校'],
  [20202, 20001, '半山花园两房，适合两口子', '2 1 1 1', 76, 235, '5/18', 2, 20021, '近学校 随时可看'],
  [20203, 20001, '顶楼带露台，能放一张长桌', '4 2 1 3', 168, 560, '18/18', 1, 20021, '湖景 带车位'],
  [20204, 20001, '一楼带小院，种着一棵枇杷', '3 1 1 1', 102, 305, '1/18', 1, 1001, '南北通透'],
  [20205, 20001, '半山花园精装一居', '1 1 1 1', 52, 168, '7/18', 3, 20022, '随时可看'],
  [20206, 20001, '满五唯一，业主已在外地', '3 2 1 1', 115, 342, '12/18', 1, 20021, '满五唯一 可落户'],
  [20207, 20001, '学区三房，走路六分钟到二小', '3 2 1 2', 121, 376, '6/18', 1, 20021, '近学校 满五唯一'],
  [20208, 20001, '朝东两房，早上阳光满屋', '2 2 1 1', 88, 262, '14/18', 3, 1011, '南北通透'],
  [20209, 20001, '半山花园四房，带两个车位', '4 2 1 2', 152, 488, '10/18', 1, 20022, '带车位 湖景'],
  [20210, 20001, '安静的西北角，价格好谈', '2 1 1 1', 79, 228, '3/18', 8, 20022, '随时可看'],
  [20211, 20002, '望湖路老房子，五楼，有天井', '2 1 1 1', 61, 148, '5/6', 1, 1014, '近学校'],
  [20212, 20002, '三十八万的小单间，能落户', '1 0 1 1', 17, 38, '2/6', 5, 20021, '可落户'],
  [20213, 20003, '地铁口三房，带幼儿园', '3 2 1 2', 119, 405, '16/26', 1, 20022, '近学校 南北通透'],
  [20214, 20004, '南枝里小楼，樟树就在窗前', '5 3 1 4', 236, 880, '1/3', 1, 20021, '带车位 湖景'],
  [20215, 20005, '书店楼上的两房', '2 1 1 1', 71, 186, '4/6', 2, 1001, '满五唯一'],
  [20216, 20006, '盐仓改的开间，四米层高', '1 1 1 1', 58, 88, '2/4', 6, 20023, '随时可看'],
  [20217, 20007, '江景三房，听得见轮渡', '3 2 1 2', 117, 216, '11/17', 1, 20023, '南北通透 带车位'],
  [20218, 20008, '带院子的一楼，猫住得惯', '2 1 1 1', 66, 92, '1/6', 1, 1010, '随时可看'],
  [20219, 20009, '茶山脚下，推窗见山', '3 2 1 2', 126, 205, '4/6', 1, 20024, '南北通透'],
  [20220, 20011, '晴川里两房，教职工首选', '2 2 1 1', 86, 189, '20/28', 2, 20022, '近学校 随时可看'],
  [20221, 20012, '银杏道旁四房', '4 2 1 2', 143, 345, '8/22', 1, 20022, '近学校 带车位'],
  [20222, 20013, '一苇苑江景大平层', '4 2 1 3', 188, 420, '24/32', 1, 20022, '带车位'],
  [20223, 20015, '松涛花园海景两房', '2 1 1 1', 82, 96, '8/9', 1, 25001, '随时可看'],
  [20225, 20005, '书店楼上的小单间，朝南', '1 0 1 1', 32, 78, '5/6', 1, 1001, '随时可看'],
  [20226, 20001, '望得见桂花的两房', '2 1 1 1', 78, 240, '4/18', 2, 1001, '近学校'],
  [20227, 20002, '急售，请打13800001001', '2 1 1 1', 60, 145, '3/6', 1, 1001, ''],
  [20228, 20002, '拾光苑带天井的一楼', '2 1 1 1', 64, 152, '1/6', 1, 1001, '南北通透'],
  [20229, 20001, '半山花园边户，刚收的钥匙', '3 2 1 2', 122, 371, '8/18', 1, 20021, '湖景'],
  [20230, 20003, '等业主签字的三房', '3 1 1 1', 99, 318, '10/26', 2, 20021, '近学校'],
  [20224, 20015, '渡口边的三房，带车位', '3 2 1 2', 118, 142, '3/9', 1, 25001, '带车位'],
]

/** `size` is in m², `rent` in yuan per month. 合 (shared): only one room is to let. */
type Rent = [
  id: number,
  where: number,
  title: string,
  rooms: string,
  size: number,
  rent: number,
  floor: string,
  facing: number,
  by: number,
  tags: string,
  shared?: '合',
]
/**
 * Tags come from label list 10, but 押一付一 also sets the payment field. For a shared home, 次卧 in the
 * title makes the room a secondary bedroom; otherwise it counts as the main one.
 */
const rents: Rent[] = [
  [20301, 20011, '晴川里朝南主卧，离大学五分钟', '3 1 1 1', 18, 950, '9/28', 1, 1013, '押一付一 朝南主卧', '合'],
  [20302, 20011, '学府旁一居，拎包入住', '1 1 1 1', 46, 2300, '15/28', 2, 20022, '拎包入住 近地铁'],
  [20303, 20012, '四人合租的小次卧，室友都考研', '4 2 1 2', 12, 780, '6/22', 5, 20022, '押一付一', '合'],
  [20304, 20012, '银杏道两房，可养猫', '2 1 1 1', 78, 3200, '12/22', 1, 1013, '可养猫 独立阳台'],
  [20305, 20001, '湖景三房，整租一年起', '3 2 1 2', 126, 6800, '13/18', 1, 20021, '独立阳台 近地铁'],
  [20306, 20002, '拾光苑阁楼，斜顶带天窗', '1 0 1 1', 28, 1400, '6/6', 1, 1014, '可短租'],
  [20307, 20003, '地铁口合租，主卧带卫生间', '3 1 1 2', 22, 1900, '8/26', 1, 20021, '近地铁 朝南主卧', '合'],
  [20308, 20005, '书店楼上，楼下就是咖啡', '1 1 1 1', 42, 2600, '3/6', 2, 1001, '拎包入住 独立阳台'],
  [20309, 20006, '盐仓小屋，适合做工作室', '1 1 1 1', 55, 1700, '1/4', 6, 20023, '可短租 可养猫'],
  [20310, 20007, '旧码头街两房，看得见灯塔', '2 1 1 1', 74, 2450, '7/17', 1, 20023, '独立阳台'],
  [20311, 20008, '带小院的一楼，押一付三', '2 1 1 1', 64, 1850, '1/6', 1, 1010, '可养猫'],
  [20312, 20010, '茶山边的安静房间', '2 1 1 1', 16, 600, '2/11', 4, 1009, '押一付一', '合'],
  [20313, 20015, '松屿短租，推窗看海', '1 1 1 1', 48, 1200, '6/9', 1, 25001, '可短租'],
]

/** `sizes`: the smallest and the largest flat in m², `price`: yuan per m², `opens`: days until the sale starts. */
type Project = [
  id: number,
  where: number,
  title: string,
  sizes: string,
  price: number,
  building: number,
  opens: number,
  by: number,
  tags: string,
  models: string,
]
/**
 * `models` holds flats separated by "|", each with four room counts and a size in m². An empty
 * string gives an empty list of models. A price of 0 means that no price is known yet, so the
 * project's price fields stay empty.
 */
const projects: Project[] = [
  [
    20101,
    20001,
    '半山云邸',
    '78 216',
    36800,
    1,
    -120,
    20022,
    '湖景 精装交付 带学校',
    '1 1 1 1 52|2 2 1 1 78|2 1 1 1 81|3 2 1 2 118|3 2 1 2 126|4 2 1 3 168|5 3 1 4 216',
  ],
  [20102, 20012, '学府一号', '89 143', 25600, 1, -45, 20022, '带学校 近地铁', '2 2 1 1 89|3 2 1 2 118|4 2 1 2 143'],
  [20103, 20007, '码头壹号公馆', '45 96', 19900, 4, -200, 20023, '现房 小户型', '1 1 1 1 45|2 1 1 1 96'],
  [20104, 20013, '江南望', '99 188', 21800, 1, 75, 20022, '湖景 低密度', '3 2 1 2 99|4 2 1 3 188'],
  [20105, 20003, '云栖中心写字楼', '120 980', 28500, 3, -300, 20021, '近地铁 现房', ''],
  [20106, 20002, '望湖里商街', '28 160', 42000, 2, -30, 20021, '现房', ''],
  [20107, 20009, '茶山小筑', '128 260', 0, 5, 160, 20024, '低密度', '3 2 1 2 128|5 2 1 4 260'],
  [20108, 20011, '晴川里二期', '76 121', 23900, 1, -10, 20022, '带学校 精装交付', '2 1 1 1 76|3 2 1 2 121'],
  [20109, 20004, '南枝雅院', '186 320', 46500, 5, -90, 20021, '低密度 湖景', '4 3 1 3 186|5 3 1 5 320'],
  [20110, 20005, '荷风新筑', '62 108', 29900, 1, 30, 20021, '小户型', '2 1 1 1 62|3 1 1 1 108'],
  [20111, 20008, '长亭外公寓', '32 58', 13800, 4, -400, 20023, '小户型 现房', '1 0 1 1 32|1 1 1 1 58'],
]

/** Exceptions for single listings, by id. */
const special: Record<number, Partial<Omit<Listing, 'form'>> & { form?: Record<string, string> }> = {
  20101: { form: { cover_video: '/pictures/film.webm', panorama: '/pictures/scenes/lake.png?season=spring' } },
  // A project without optional fields.
  20106: {
    form: { matching_images: '', developers: '', investor: '', brand_dealer: '', agent_company: '', mobile: '' },
  },
  20201: { form: { cover_video: '/pictures/film.webm', panorama: '/pictures/scenes/lake.png?season=autumn' } },
  20210: { form: { mobile: '' } },
  20214: { membersOnly: true },
  20216: { form: { mobile: '' } },
  20218: { form: { mobile: '' } },
  20225: { state: 'unpaid' },
  20226: { state: 'off' },
  20227: { state: 'refused' },
  20228: { state: 'checking' },
  20229: { state: 'unpaid' },
  20230: { state: 'off' },
  20310: { rented: true },
}

/**
 * Ids come out in the order of the label list, not of the tags: for list 12, "湖景 近学校" gives
 * "81,83". A tag that isn't in the list is dropped silently, and empty tags give an empty string.
 */
const labelIds = (kind: number, tags: string) =>
  labelLists[kind]
    .filter(({ title }) => tags.split(' ').includes(title))
    .map(({ id }) => id)
    .join()

/** Returns the date in the app's format: midnight in UTC, in seconds. */
const midnight = (time: number) => String(Math.floor(time / day) * (day / 1000))

/**
 * Joins the paths with commas, the format in which the form holds several pictures. Each name
 * needs an image file for that id, for example "court-20101.png".
 */
const views = (id: number, ...names: string[]) => names.map((view) => `/pictures/homes/${view}-${id}.png`).join()

/**
 * The result holds projects first, then sales, then rentals. Call this only after the module has
 * finished loading, because `inside` is a constant that is defined further down.
 */
export function createFirstListings(now: number): Listing[] {
  const communities = createFirstCommunities()
  const advisers = createFirstAdvisers()

  // Counts the homes placed so far in each community. All three tables share it within one call,
  // so adding or moving a row shifts the positions of later homes in the same community. A new
  // call starts from zero and gives the same positions again.
  const homesIn = new Map<number, number>()
  /** Spreads the homes of a community around its center, so that the map can show each of them. */
  function spotIn(where: number, lat: number, lng: number) {
    // The first home of a community gets 0, which is its exact center.
    const at = homesIn.get(where) ?? 0
    homesIn.set(where, at + 1)
    // Three places side by side form a row, and there are six rows, so a community has room for 18
    // homes. A nineteenth would read past the end of the list and get "NaN" as its latitude. Home
    // number 4, for example, is in row 1 and column 1: 0.0006 degrees north and 0.0018 degrees
    // east of the center.
    const north = [0, 1, -1, 2, -2, 3][Math.floor(at / 3)] * 0.0006
    const east = [0, 1, -1][at % 3] * 0.0018
    return { lat: (lat + north).toFixed(6), lng: (lng + east).toFixed(6) }
  }

  /** Creates a listing with the fields that all listing types share. */
  function home(kind: Listing['kind'], id: number, where: number, by: number, form: Record<string, string>): Listing {
    // An unknown `where` makes this line throw, since there is no community to take the fields
    // from.
    const { name, areaid, address, lat, lng } = communities.find((one) => one.id === where)!
    // If `by` isn't the id of an adviser, it is taken as a member's id. The listing then has no
    // store and no advisers, and the member's number is built from 138 and the id padded to eight
    // digits.
    const adviser = advisers.find((one) => one.id === by)
    // The form is split off because `more` is spread over the listing itself. Left in there, a
    // partial form would be mixed up with the full one; instead, `own` is merged into the form at
    // the very end.
    const { form: own, ...more } = special[id] ?? {}
    // `since` lies 1 to 40 days back, depending on the id. For 20201, 141407 % 40 is 7, so the
    // listing is 8 days old. The order of the spreads matters: `more` must follow the defaults,
    // and `form` and `own` must follow the general contact fields to be able to replace them.
    return {
      id,
      kind,
      member: adviser ? 0 : by,
      store: adviser?.store ?? 0,
      state: 'on',
      since: now - ((id * 7) % 40) * day - day,
      advisers: adviser ? [adviser.id] : [],
      membersOnly: false,
      rented: false,
      ...more,
      form: {
        apartment_id: String(where),
        apartment_name: name,
        address,
        ...regionFields({ areaid }),
        ...spotIn(where, lat, lng),
        cover_video: '',
        mobile: adviser ? adviser.phone : `138${String(by).padStart(8, '0')}`,
        name: adviser?.name ?? '房东',
        ...form,
        ...own,
      },
    }
  }

  // Keep the order of the three tables, because `spotIn` hands out positions while they are
  // mapped.
  return [
    ...projects.map(([id, where, title, sizes, price, building, opens, by, tags, models]) => {
      // "78 216" gives the smallest and the largest size. Both remain strings.
      const [architecture_size, architecture_max_size] = sizes.split(' ')
      // A negative `opens` puts the start of the sale in the past, and the models then get status
      // "1" instead of "2".
      const opening = now + opens * day
      // A price of 36800 gives a range from 35000 to 41000. The models are stored as JSON text
      // because form values are strings. Their plans take consecutive ids from the project's own,
      // so the seven models of 20101 use the plans 20101 to 20107.
      return home(1, id, where, by, {
        title,
        architecture_size,
        architecture_max_size,
        average_price: price ? String(price) : '',
        min_price: price ? String(price - 1800) : '',
        max_price: price ? String(price + 4200) : '',
        house_type: String(building),
        decoration_id: '22',
        elevator: '1',
        year: '70',
        use_year: '70',
        start_time: midnight(opening),
        delivery_time: midnight(opening + 500 * day),
        developers: '青澜湖岸开发',
        investor: '青澜城投',
        brand_dealer: '湖岸',
        agent_company: advisers.find((one) => one.id === by)?.store === 20001 ? '湖岸置业' : '拾间房产',
        new_ids: labelIds(13, tags),
        describe: `<p>${title}，离湖不远，离生活很近。</p><p>样板间每天九点到六点开放，周末有车接。</p>`,
        cover_image: views(id, 'tower'),
        matching_images: views(id, 'court', 'garden'),
        sand_table_images: views(id, 'living', 'bedroom'),
        house_model: JSON.stringify(
          models
            .split('|')
            .filter(Boolean)
            .map((model, at) => ({
              ...rooms(model),
              architecture_size: model.split(' ')[4],
              orientation: String(1 + (at % 3)),
              average_price: String(price),
              cover_image: views(id + at, 'plan'),
              status: opens > 0 ? '2' : '1',
            })),
        ),
      })
    }),
    ...sales.map(([id, where, title, layout, size, price, storey, facing, by, tags]) =>
      home(2, id, where, by, {
        ...inside(id, title, layout, size, storey, facing),
        price: String(price),
        old_ids: labelIds(12, tags),
      }),
    ),
    ...rents.map(([id, where, title, layout, size, rent, storey, facing, by, tags, shared]) =>
      home(3, id, where, by, {
        ...inside(id, title, layout, size, storey, facing, Boolean(shared)),
        rent: String(rent),
        type: shared ? '2' : '1',
        room_number: shared ? (title.includes('次卧') ? '次卧' : '主卧') : '',
        deposit: '1',
        pay: tags.includes('押一付一') ? '1' : '3',
        renting_ids: labelIds(10, tags),
      }),
    ),
  ]
}

/**
 * Returns the names of the pictures. The first picture shows the garden or the balcony if the title mentions it. For a
 * shared home, it shows the bedroom.
 */
function viewsInside(title: string, { office }: ReturnType<typeof rooms>, shared = false) {
  // Without a living room, as in "1 0 1 1", the list starts with the bedroom.
  const known = ['living', 'bedroom', 'kitchen', 'balcony'].slice(Number(office) ? 0 : 1)
  // A garden in the title wins over a terrace, and both win over the bedroom of a shared home.
  const first = /小院|院子/.test(title) ? 'garden' : /露台/.test(title) ? 'balcony' : shared ? 'bedroom' : known[0]
  // The set removes the second mention of the first picture but keeps the order: a shared home
  // with a living room gives bedroom, living, kitchen, balcony. A garden comes on top of the usual
  // pictures.
  return [...new Set([first, ...known])]
}

/**
 * Builds the form fields that sales and rentals have in common. The remainder of the id divided by
 * 3 picks the facilities, the decoration and the closing sentence, so they stay the same on every
 * start: 20201 has remainder 2 and gets "44,45", decoration 23 and the third sentence. The cover
 * is the first of the pictures, which keeps both fields in step.
 */
const inside = (
  id: number,
  title: string,
  layout: string,
  size: number,
  storey: string,
  facing: number,
  shared?: boolean,
) => ({
  title,
  ...rooms(layout),
  ...floor(storey, ['40,41,43,44', '40,43,44,45', '44,45'][id % 3]),
  architecture_size: String(size),
  orientation: String(facing),
  house_type: '1',
  decoration_id: String(21 + (id % 3)),
  describe: `<p>${title}。</p><p>${['钥匙在手，打个电话就能看。', '家具可以留下，也可以搬走。', '邻居都好说话，晚上很安静。'][id % 3]}</p>`,
  cover_image: views(id, viewsInside(title, rooms(layout), shared)[0]),
  images: views(id, ...viewsInside(title, rooms(layout), shared)),
})
