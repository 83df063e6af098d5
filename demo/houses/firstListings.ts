/*
 * Builds the listings a new city starts with from three compact tables: projects, homes for sale
 * and homes to let. For each row, `createFirstListings` works out the fields of its type and
 * passes them to the inner `home`, which looks up the community and the publisher and adds the
 * shared fields. `inside` supplies what homes for sale and to let have in common. Form values end
 * up as strings, as if the app had sent them. Ages and sale dates count from `now`, and pictures
 * and texts follow from the id, so the same start time gives the same listings.
 */
import { day } from '../city/calendar.ts'
import { regionFields } from './communities.ts'
import type { Listing } from './data.ts'
import { createFirstAdvisers } from './firstAdvisers.ts'
import { createFirstCommunities } from './firstCommunities.ts'
import { labelLists } from './labels.ts'

/**
 * What the three tables share. An omitted `state` means "on", and the two flags default to false.
 * `by` is looked up among the advisers first and counts as a member only if none matches, so a
 * member's id must not equal an adviser's. `form` is applied last and can also blank a value, as
 * `mobile: ''` does for home 20210.
 */
interface Row extends Partial<Pick<Listing, 'state' | 'membersOnly' | 'rented'>> {
  id: number
  title: string
  /** Id of a community. */
  community: number
  /** Id of an adviser or of a member. */
  by: number
  /** Titles of labels in labels.ts. */
  tags?: string
  /** Fields of the form that differ from those of similar listings. */
  form?: Record<string, string>
}

/**
 * A row for a home for sale or to let. If a single room is to let, `size` is that room's while
 * `rooms` still describes the whole flat: home 20301 has three bedrooms but a size of 18.
 */
interface Home extends Row {
  /** Numbers of bedrooms, living rooms, kitchens and bathrooms. */
  rooms: string
  /** The floor, and the number of floors. */
  floor: string
  /** In m². */
  size: number
  /** From 1: south, southeast, east, southwest, north, west, northeast, northwest. */
  facing: number
  /** Content of the first picture, if it isn't a room. */
  view?: 'garden' | 'balcony'
  /** The only room that is to let: 主卧 (main bedroom) or 次卧 (second bedroom). */
  shared?: '主卧' | '次卧'
}

/** `price` is in 万 (10,000 yuan). */
// biome-ignore format: two or three lines for each home
const sales: (Home & { price: number })[] = [
  { id: 20201, title: '半山花园三房，客厅看得见湖', community: 20001, by: 20021, tags: '湖景 近学校',
    rooms: '3 2 1 2', size: 128, price: 398, floor: '9/18', facing: 1,
    form: { cover_video: '/pictures/film.webm', panorama: '/pictures/scenes/lake.png?season=autumn' } },
  { id: 20202, title: '半山花园两房，适合两口子', community: 20001, by: 20021, tags: '近学校 随时可看',
    rooms: '2 1 1 1', size: 76, price: 235, floor: '5/18', facing: 2 },
  { id: 20203, title: '顶楼带露台，能放一张长桌', community: 20001, by: 20021, tags: '湖景 带车位',
    rooms: '4 2 1 3', size: 168, price: 560, floor: '18/18', facing: 1, view: 'balcony' },
  { id: 20204, title: '一楼带小院，种着一棵枇杷', community: 20001, by: 1001, tags: '南北通透',
    rooms: '3 1 1 1', size: 102, price: 305, floor: '1/18', facing: 1, view: 'garden' },
  { id: 20205, title: '半山花园精装一居', community: 20001, by: 20022, tags: '随时可看',
    rooms: '1 1 1 1', size: 52, price: 168, floor: '7/18', facing: 3 },
  { id: 20206, title: '满五唯一，业主已在外地', community: 20001, by: 20021, tags: '满五唯一 可落户',
    rooms: '3 2 1 1', size: 115, price: 342, floor: '12/18', facing: 1 },
  { id: 20207, title: '学区三房，走路六分钟到二小', community: 20001, by: 20021, tags: '近学校 满五唯一',
    rooms: '3 2 1 2', size: 121, price: 376, floor: '6/18', facing: 1 },
  { id: 20208, title: '朝东两房，早上阳光满屋', community: 20001, by: 1011, tags: '南北通透',
    rooms: '2 2 1 1', size: 88, price: 262, floor: '14/18', facing: 3 },
  { id: 20209, title: '半山花园四房，带两个车位', community: 20001, by: 20022, tags: '带车位 湖景',
    rooms: '4 2 1 2', size: 152, price: 488, floor: '10/18', facing: 1 },
  { id: 20210, title: '安静的西北角，价格好谈', community: 20001, by: 20022, tags: '随时可看',
    rooms: '2 1 1 1', size: 79, price: 228, floor: '3/18', facing: 8, form: { mobile: '' } },
  { id: 20211, title: '望湖路老房子，五楼，有天井', community: 20002, by: 1014, tags: '近学校',
    rooms: '2 1 1 1', size: 61, price: 148, floor: '5/6', facing: 1 },
  { id: 20212, title: '三十八万的小单间，能落户', community: 20002, by: 20021, tags: '可落户',
    rooms: '1 0 1 1', size: 17, price: 38, floor: '2/6', facing: 5 },
  { id: 20213, title: '地铁口三房，带幼儿园', community: 20003, by: 20022, tags: '近学校 南北通透',
    rooms: '3 2 1 2', size: 119, price: 405, floor: '16/26', facing: 1 },
  { id: 20214, title: '南枝里小楼，樟树就在窗前', community: 20004, by: 20021, tags: '带车位 湖景',
    rooms: '5 3 1 4', size: 236, price: 880, floor: '1/3', facing: 1, membersOnly: true },
  { id: 20215, title: '书店楼上的两房', community: 20005, by: 1001, tags: '满五唯一',
    rooms: '2 1 1 1', size: 71, price: 186, floor: '4/6', facing: 2 },
  { id: 20216, title: '盐仓改的开间，四米层高', community: 20006, by: 20023, tags: '随时可看',
    rooms: '1 1 1 1', size: 58, price: 88, floor: '2/4', facing: 6, form: { mobile: '' } },
  { id: 20217, title: '江景三房，听得见轮渡', community: 20007, by: 20023, tags: '南北通透 带车位',
    rooms: '3 2 1 2', size: 117, price: 216, floor: '11/17', facing: 1 },
  { id: 20218, title: '带院子的一楼，猫住得惯', community: 20008, by: 1010, tags: '随时可看',
    rooms: '2 1 1 1', size: 66, price: 92, floor: '1/6', facing: 1, view: 'garden', form: { mobile: '' } },
  { id: 20219, title: '茶山脚下，推窗见山', community: 20009, by: 20024, tags: '南北通透',
    rooms: '3 2 1 2', size: 126, price: 205, floor: '4/6', facing: 1 },
  { id: 20220, title: '晴川里两房，教职工首选', community: 20011, by: 20022, tags: '近学校 随时可看',
    rooms: '2 2 1 1', size: 86, price: 189, floor: '20/28', facing: 2 },
  { id: 20221, title: '银杏道旁四房', community: 20012, by: 20022, tags: '近学校 带车位',
    rooms: '4 2 1 2', size: 143, price: 345, floor: '8/22', facing: 1 },
  { id: 20222, title: '一苇苑江景大平层', community: 20013, by: 20022, tags: '带车位',
    rooms: '4 2 1 3', size: 188, price: 420, floor: '24/32', facing: 1 },
  { id: 20223, title: '松涛花园海景两房', community: 20015, by: 25001, tags: '随时可看',
    rooms: '2 1 1 1', size: 82, price: 96, floor: '8/9', facing: 1 },
  { id: 20225, title: '书店楼上的小单间，朝南', community: 20005, by: 1001, tags: '随时可看',
    rooms: '1 0 1 1', size: 32, price: 78, floor: '5/6', facing: 1, state: 'unpaid' },
  { id: 20226, title: '望得见桂花的两房', community: 20001, by: 1001, tags: '近学校',
    rooms: '2 1 1 1', size: 78, price: 240, floor: '4/18', facing: 2, state: 'off' },
  { id: 20227, title: '急售，请打13800001001', community: 20002, by: 1001,
    rooms: '2 1 1 1', size: 60, price: 145, floor: '3/6', facing: 1, state: 'refused' },
  { id: 20228, title: '拾光苑带天井的一楼', community: 20002, by: 1001, tags: '南北通透',
    rooms: '2 1 1 1', size: 64, price: 152, floor: '1/6', facing: 1, state: 'checking' },
  { id: 20229, title: '半山花园边户，刚收的钥匙', community: 20001, by: 20021, tags: '湖景',
    rooms: '3 2 1 2', size: 122, price: 371, floor: '8/18', facing: 1, state: 'unpaid' },
  { id: 20230, title: '等业主签字的三房', community: 20003, by: 20021, tags: '近学校',
    rooms: '3 1 1 1', size: 99, price: 318, floor: '10/26', facing: 2, state: 'off' },
  { id: 20224, title: '渡口边的三房，带车位', community: 20015, by: 25001, tags: '带车位',
    rooms: '3 2 1 2', size: 118, price: 142, floor: '3/9', facing: 1 },
]

/** `rent` is in yuan per month. */
// biome-ignore format: two lines for each home
const rents: (Home & { rent: number })[] = [
  { id: 20301, title: '晴川里朝南主卧，离大学五分钟', community: 20011, by: 1013, tags: '押一付一 朝南主卧',
    rooms: '3 1 1 1', size: 18, rent: 950, floor: '9/28', facing: 1, shared: '主卧' },
  { id: 20302, title: '学府旁一居，拎包入住', community: 20011, by: 20022, tags: '拎包入住 近地铁',
    rooms: '1 1 1 1', size: 46, rent: 2300, floor: '15/28', facing: 2 },
  { id: 20303, title: '四人合租的小次卧，室友都考研', community: 20012, by: 20022, tags: '押一付一',
    rooms: '4 2 1 2', size: 12, rent: 780, floor: '6/22', facing: 5, shared: '次卧' },
  { id: 20304, title: '银杏道两房，可养猫', community: 20012, by: 1013, tags: '可养猫 独立阳台',
    rooms: '2 1 1 1', size: 78, rent: 3200, floor: '12/22', facing: 1 },
  { id: 20305, title: '湖景三房，整租一年起', community: 20001, by: 20021, tags: '独立阳台 近地铁',
    rooms: '3 2 1 2', size: 126, rent: 6800, floor: '13/18', facing: 1 },
  { id: 20306, title: '拾光苑阁楼，斜顶带天窗', community: 20002, by: 1014, tags: '可短租',
    rooms: '1 0 1 1', size: 28, rent: 1400, floor: '6/6', facing: 1 },
  { id: 20307, title: '地铁口合租，主卧带卫生间', community: 20003, by: 20021, tags: '近地铁 朝南主卧',
    rooms: '3 1 1 2', size: 22, rent: 1900, floor: '8/26', facing: 1, shared: '主卧' },
  { id: 20308, title: '书店楼上，楼下就是咖啡', community: 20005, by: 1001, tags: '拎包入住 独立阳台',
    rooms: '1 1 1 1', size: 42, rent: 2600, floor: '3/6', facing: 2 },
  { id: 20309, title: '盐仓小屋，适合做工作室', community: 20006, by: 20023, tags: '可短租 可养猫',
    rooms: '1 1 1 1', size: 55, rent: 1700, floor: '1/4', facing: 6 },
  { id: 20310, title: '旧码头街两房，看得见灯塔', community: 20007, by: 20023, tags: '独立阳台',
    rooms: '2 1 1 1', size: 74, rent: 2450, floor: '7/17', facing: 1, rented: true },
  { id: 20311, title: '带小院的一楼，押一付三', community: 20008, by: 1010, tags: '可养猫',
    rooms: '2 1 1 1', size: 64, rent: 1850, floor: '1/6', facing: 1, view: 'garden' },
  { id: 20312, title: '茶山边的安静房间', community: 20010, by: 1009, tags: '押一付一',
    rooms: '2 1 1 1', size: 16, rent: 600, floor: '2/11', facing: 4, shared: '主卧' },
  { id: 20313, title: '松屿短租，推窗看海', community: 20015, by: 25001, tags: '可短租',
    rooms: '1 1 1 1', size: 48, rent: 1200, floor: '6/9', facing: 1 },
]

/**
 * `sizes` holds two numbers separated by a space. `flats` separates the types with "|", and each
 * type has five numbers: "2 2 1 1 78" is two bedrooms, two living rooms, one kitchen, one bathroom
 * and 78 m². A negative `opens` means that the sale has already started.
 */
interface Project extends Row {
  /** The smallest and the largest flat, in m². */
  sizes: string
  /** Yuan per m². 0: not known yet. */
  price: number
  /** Id of a building type in labels.ts. */
  building: number
  /** Days until the sale starts. */
  opens: number
  /** Types of flats: `rooms` and `size` as in `Home`. */
  flats?: string
}

// biome-ignore format: two or three lines for each project
const projects: Project[] = [
  { id: 20101, title: '半山云邸', community: 20001, by: 20022, tags: '湖景 精装交付 带学校',
    sizes: '78 216', price: 36800, building: 1, opens: -120,
    flats: '1 1 1 1 52|2 2 1 1 78|2 1 1 1 81|3 2 1 2 118|3 2 1 2 126|4 2 1 3 168|5 3 1 4 216',
    form: { cover_video: '/pictures/film.webm', panorama: '/pictures/scenes/lake.png?season=spring' } },
  { id: 20102, title: '学府一号', community: 20012, by: 20022, tags: '带学校 近地铁',
    sizes: '89 143', price: 25600, building: 1, opens: -45, flats: '2 2 1 1 89|3 2 1 2 118|4 2 1 2 143' },
  { id: 20103, title: '码头壹号公馆', community: 20007, by: 20023, tags: '现房 小户型',
    sizes: '45 96', price: 19900, building: 4, opens: -200, flats: '1 1 1 1 45|2 1 1 1 96' },
  { id: 20104, title: '江南望', community: 20013, by: 20022, tags: '湖景 低密度',
    sizes: '99 188', price: 21800, building: 1, opens: 75, flats: '3 2 1 2 99|4 2 1 3 188' },
  { id: 20105, title: '云栖中心写字楼', community: 20003, by: 20021, tags: '近地铁 现房',
    sizes: '120 980', price: 28500, building: 3, opens: -300 },
  { id: 20106, title: '望湖里商街', community: 20002, by: 20021, tags: '现房',
    sizes: '28 160', price: 42000, building: 2, opens: -30,
    form: { matching_images: '', developers: '', investor: '', brand_dealer: '', agent_company: '', mobile: '' } },
  { id: 20107, title: '茶山小筑', community: 20009, by: 20024, tags: '低密度',
    sizes: '128 260', price: 0, building: 5, opens: 160, flats: '3 2 1 2 128|5 2 1 4 260' },
  { id: 20108, title: '晴川里二期', community: 20011, by: 20022, tags: '带学校 精装交付',
    sizes: '76 121', price: 23900, building: 1, opens: -10, flats: '2 1 1 1 76|3 2 1 2 121' },
  { id: 20109, title: '南枝雅院', community: 20004, by: 20021, tags: '低密度 湖景',
    sizes: '186 320', price: 46500, building: 5, opens: -90, flats: '4 3 1 3 186|5 3 1 5 320' },
  { id: 20110, title: '荷风新筑', community: 20005, by: 20021, tags: '小户型',
    sizes: '62 108', price: 29900, building: 1, opens: 30, flats: '2 1 1 1 62|3 1 1 1 108' },
  { id: 20111, title: '长亭外公寓', community: 20008, by: 20023, tags: '小户型 现房',
    sizes: '32 58', price: 13800, building: 4, opens: -400, flats: '1 0 1 1 32|1 1 1 1 58' },
]

/**
 * Turns "3 2 1 2" into room 3, office 2, kitchen 1 and wei 2. A fifth number is ignored, which
 * lets the same function read a project's flat types. Kitchens come before bathrooms here, unlike
 * in the `suite` of a hotel room, where `wei` comes first.
 */
const parseRooms = (text: string) => {
  const [room, office, kitchen, wei] = text.split(' ')
  return { room, office, kitchen, wei }
}
/** A building with more than six floors has a lift, which is also a facility (46). */
const parseFloor = (text: string, facilities: string) => {
  const [current_floor, total_floor] = text.split('/')
  // "5/6" has no lift and "6/9" has one: the height of the building counts, not the floor of the
  // home.
  const lift = Number(total_floor) > 6
  // The lift is appended with a comma, so `facilities` must not be empty.
  return { current_floor, total_floor, elevator: lift ? '1' : '2', facilities_ids: facilities + (lift ? ',46' : '') }
}

/**
 * Converts label titles to the comma list of ids that the forms use. The ids follow the order of
 * the label list, not that of the tags. A title must match exactly, and one that isn't in the list
 * of this kind is dropped without an error, so check the spelling when adding a tag. Without tags
 * the result is an empty string.
 */
const labelIds = (kind: number, tags = '') =>
  labelLists[kind]
    .filter(({ title }) => tags.split(' ').includes(title))
    .map(({ id }) => id)
    .join()

/** Returns the date in the app's format: midnight in UTC, in seconds. */
const midnight = (time: number) => String(Math.floor(time / day) * (day / 1000))

/**
 * Joins one picture path per name with commas, the form's format for lists. For id 20201, "living"
 * and "bedroom" give "/pictures/homes/living-20201.png,/pictures/homes/bedroom-20201.png". Each
 * combination of view and id used here therefore refers to a picture of its own name.
 */
const views = (id: number, ...names: string[]) => names.map((view) => `/pictures/homes/${view}-${id}.png`).join()

/**
 * `now` is the time the city was founded. The listings are new objects on each call, which matters
 * because they change later, for example when a deleted account switches its homes off.
 */
export function createFirstListings(now: number): Listing[] {
  const communities = createFirstCommunities()
  const advisers = createFirstAdvisers()

  // Counts the listings already placed in each community, across all three types. It must start
  // empty on each call: otherwise a second city would continue the count and put its homes in
  // different spots.
  const homesIn = new Map<number, number>()
  /** Spreads the homes of a community around its center, so that the map can show each of them. */
  function spotIn(where: number, lat: number, lng: number) {
    const at = homesIn.get(where) ?? 0
    homesIn.set(where, at + 1)
    // Three spots make a row from west to east, and each further three move to another row. The
    // first listing sits on the center. The fifth has `at` 4, so it moves by 1 × 0.0006 north and
    // 1 × 0.0018 east. Six rows make 18 spots, of which community 20001 uses 14. A nineteenth
    // listing would read past the end of the table and get "NaN" as its latitude, so extend the
    // table before adding that many.
    const north = [0, 1, -1, 2, -2, 3][Math.floor(at / 3)] * 0.0006
    const east = [0, 1, -1][at % 3] * 0.0018
    // The form holds coordinates as text, and six decimals cut off the rounding noise of the
    // addition.
    return { lat: (lat + north).toFixed(6), lng: (lng + east).toFixed(6) }
  }

  /** Creates a listing with the fields that all listing types share. */
  function home(kind: Listing['kind'], row: Row, form: Record<string, string>): Listing {
    const { id, title, community, by, state = 'on', membersOnly = false, rented = false } = row
    // A row must name an existing community. With an unknown id, `find` gives undefined and the
    // destructuring throws, so no listings are created.
    const { name, areaid, address, lat, lng } = communities.find((one) => one.id === community)!
    // Decides who publishes. `by: 20021` finds an adviser, so the listing belongs to store 20001,
    // has `member` 0 and shows the adviser's phone. `by: 1001` finds none, so the listing belongs
    // to member 1001 with `store` 0, and the phone is 138 followed by the id padded to eight
    // digits: 13800001001.
    const adviser = advisers.find((one) => one.id === by)
    // `since` spreads the publication over the 1 to 40 days before `now`: for id 20201, 141407 %
    // 40 is 7, which makes 8 days. In `form` the order of the spreads matters: the shared values
    // come first, then those of the listing type, then the row's own exceptions, and the later
    // ones win. `spotIn` runs once per listing because each call uses up a spot.
    return {
      id,
      kind,
      member: adviser ? 0 : by,
      store: adviser?.store ?? 0,
      state,
      since: now - ((id * 7) % 40) * day - day,
      advisers: adviser ? [adviser.id] : [],
      membersOnly,
      rented,
      form: {
        title,
        apartment_id: String(community),
        apartment_name: name,
        address,
        ...regionFields({ areaid }),
        ...spotIn(community, lat, lng),
        cover_video: '',
        mobile: adviser ? adviser.phone : `138${String(by).padStart(8, '0')}`,
        name: adviser?.name ?? '房东',
        ...form,
        ...row.form,
      },
    }
  }

  // Projects are placed first, then sales, then rents, so adding or moving a row shifts the map
  // spots of later rows in the same community. Each type stores its labels under its own field:
  // `new_ids`, `old_ids` or `renting_ids`. For rents, the tag 押一付一 also sets `pay` to "1" instead
  // of "3", and a shared home gets type "2".
  return [
    ...projects.map((project) => {
      const { id, title, by, tags, sizes, price, building, opens, flats = '' } = project
      const [architecture_size, architecture_max_size] = sizes.split(' ')
      // Project 20104 opens 75 days after `now`, while project 20101 opened 120 days before it.
      // The handover is set 500 days after the opening, and `midnight` cuts both down to whole
      // days.
      const opening = now + opens * day
      // The price range is derived from the average: 36800 gives 35000 to 41000. A price of 0
      // leaves all three fields blank instead of showing a negative minimum. Without `flats`,
      // splitting yields one empty string, which the filter removes, so `house_model` becomes "[]"
      // and can still be parsed. Flat types take orientations 1, 2, 3 in turn and get status "2"
      // until the sale starts, judged at `now`.
      return home(1, project, {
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
          flats
            .split('|')
            .filter(Boolean)
            .map((flat, at) => ({
              ...parseRooms(flat),
              architecture_size: flat.split(' ')[4],
              orientation: String(1 + (at % 3)),
              average_price: String(price),
              cover_image: views(id + at, 'plan'),
              status: opens > 0 ? '2' : '1',
            })),
        ),
      })
    }),
    ...sales.map((sale) =>
      home(2, sale, { ...inside(sale), price: String(sale.price), old_ids: labelIds(12, sale.tags) }),
    ),
    ...rents.map((rent) =>
      home(3, rent, {
        ...inside(rent),
        rent: String(rent.rent),
        type: rent.shared ? '2' : '1',
        room_number: rent.shared ?? '',
        deposit: '1',
        pay: rent.tags?.includes('押一付一') ? '1' : '3',
        renting_ids: labelIds(10, rent.tags),
      }),
    ),
  ]
}

/**
 * Fills in the details that the rows leave out. The remainder of the id divided by 3 selects the
 * facilities, the decoration and the closing sentence, so neighbouring ids differ but each home
 * stays the same. Home 20201 has remainder 2: facilities "44,45", plus 46 for the lift in its
 * 18-floor building, and decoration 23.
 */
function inside({ id, title, rooms, floor, size, facing, view, shared }: Home) {
  const counts = parseRooms(rooms)
  // A home without a living room shows no picture of one. `Number` is needed because the count is
  // text, and the string "0" is truthy.
  const usual = ['living', 'bedroom', 'kitchen', 'balcony'].slice(Number(counts.office) ? 0 : 1)
  // An explicit `view` comes first, then the bedroom if a single room is to let, then the first
  // usual picture. A room in a shared flat therefore opens with the bedroom even if the flat has a
  // living room.
  const first = view ?? (shared ? 'bedroom' : usual[0])
  // The `Set` removes the repeated name while keeping the order, so the cover leads the gallery
  // and appears once. For a shared room this gives bedroom, living, kitchen, balcony; for home
  // 20204, with its garden view, garden comes before the four usual ones.
  return {
    ...counts,
    ...parseFloor(floor, ['40,41,43,44', '40,43,44,45', '44,45'][id % 3]),
    architecture_size: String(size),
    orientation: String(facing),
    house_type: '1',
    decoration_id: String(21 + (id % 3)),
    describe: `<p>${title}。</p><p>${['钥匙在手，打个电话就能看。', '家具可以留下，也可以搬走。', '邻居都好说话，晚上很安静。'][id % 3]}</p>`,
    cover_image: views(id, first),
    images: views(id, ...new Set([first, ...usual])),
  }
}
