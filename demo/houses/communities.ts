/** A residential community (小区). */
export interface Community {
  id: number
  name: string
  areaid: number
  address: string
  lat: number
  lng: number
  /** Year of construction. 0: unknown. */
  built: number
  /** An id of `buildingTypes`. */
  construction: number
  /** Yuan per m². */
  price: number
  labels: string[]
  phone: string
  pictures: string[]
  video: string
  panorama: string
  /** HTML. */
  about: string
  /** Other details, by the app's field names. */
  facts: Record<string, string>
}

/** Returns the region in the fields that the app's forms send. */
export const regionFields = ({ areaid }: Pick<Community, 'areaid'>) => ({
  current_province: '330000',
  current_city: `${String(areaid).slice(0, 4)}00`,
  current_area: String(areaid),
})

type Row = Pick<Community, 'id' | 'name' | 'areaid' | 'address' | 'lat' | 'lng' | 'built' | 'price'> &
  Partial<Community> & { says: string; tags: string }

const rows: Row[] = [
  {
    id: 20001,
    name: '半山花园',
    areaid: 331302,
    address: '望湖路22号',
    lat: 30.276938,
    lng: 120.153495,
    built: 2008,
    price: 31200,
    tags: '湖景 近学校 人车分流',
    says: '从三楼往上就看得见湖。桂花开的时候，整个院子不用香水。',
    phone: '0571-020-0001',
    video: '/pictures/film.webm',
    panorama: '/pictures/scenes/lake.png?season=spring',
    facts: {
      characteristic: '临湖，步行八分钟到湖滨步行街',
      record_name: '青房备2008-117号',
      area_size: '48000',
      architecture_size: '126000',
      volume_rate: '2.1',
      green_rate: '38',
      property: '湖岸物业',
      property_fee: '2.8',
      car: '620',
    },
  },
  {
    id: 20002,
    name: '拾光苑',
    areaid: 331302,
    address: '望湖路2号',
    lat: 30.27684,
    lng: 120.155576,
    built: 1998,
    price: 24800,
    tags: '老小区 楼下菜场',
    says: '六层的老房子，没有电梯，有晒得到太阳的天井和认识所有人的门卫。',
    phone: '0571-020-0002',
    facts: { property_fee: '0.8', green_rate: '22' },
  },
  {
    id: 20003,
    name: '云栖花园',
    areaid: 331302,
    address: '中环大道14号',
    lat: 30.273247,
    lng: 120.156298,
    built: 2015,
    price: 33600,
    tags: '近地铁 带幼儿园',
    says: '出门就是中环大道，回家却听不见车声。',
    phone: '0571-020-0003',
    facts: { volume_rate: '2.6', green_rate: '35', property_fee: '3.2', car: '880' },
  },
  {
    id: 20004,
    name: '南枝里',
    areaid: 331302,
    address: '白鹭路50号',
    lat: 30.288086,
    lng: 120.153502,
    built: 2019,
    price: 35900,
    tags: '低密度 带会所',
    says: '十一栋小楼围着一棵老樟树。',
    phone: '0571-020-0004',
    facts: { volume_rate: '1.4', green_rate: '42', property_fee: '4.5' },
  },
  {
    id: 20005,
    name: '松间花园',
    areaid: 331302,
    address: '荷风路48号',
    lat: 30.269588,
    lng: 120.158979,
    built: 2004,
    price: 27300,
    tags: '近书店 有操场',
    says: '楼下是半亩书店，对面是操场，晚饭后全楼都在那里。',
    phone: '0571-020-0005',
    facts: { green_rate: '30', property_fee: '1.6' },
  },
  {
    id: 20006,
    name: '知味里',
    areaid: 331303,
    address: '盐仓路557号',
    lat: 30.2558,
    lng: 120.206624,
    built: 1992,
    price: 15800,
    tags: '近海鲜市场 老街坊',
    says: '盐仓改的房子，墙厚，冬暖夏凉。',
    phone: '0571-020-0006',
    facts: { property_fee: '0.6' },
  },
  {
    id: 20007,
    name: '小满花园',
    areaid: 331303,
    address: '旧码头街565号',
    lat: 30.252611,
    lng: 120.205649,
    built: 2011,
    price: 18900,
    tags: '江景 近灯塔',
    says: '早上听得见轮渡拉笛，一天就从那一声开始。',
    phone: '0571-020-0007',
    facts: { volume_rate: '2.3', green_rate: '31', property_fee: '1.9' },
  },
  {
    id: 20008,
    name: '长亭里',
    areaid: 331303,
    address: '云和路572号',
    lat: 30.24232,
    lng: 120.200949,
    built: 2001,
    price: 14600,
    tags: '安静 一层带院',
    says: '一层带小院，适合有猫的人。',
    phone: '',
    facts: { property_fee: '0.9' },
  },
  {
    id: 20009,
    name: '青禾苑',
    areaid: 331304,
    address: '茶山路539号',
    lat: 30.266191,
    lng: 120.096498,
    built: 2017,
    price: 16700,
    tags: '茶山 空气好',
    says: '推开窗是茶山，周末可以帮方竹家采茶。',
    phone: '0571-020-0009',
    facts: { volume_rate: '1.1', green_rate: '51', property_fee: '2.1' },
  },
  {
    id: 20010,
    name: '安和里',
    areaid: 331304,
    address: '茶山路533号',
    lat: 30.265739,
    lng: 120.09696,
    built: 2013,
    price: 15200,
    tags: '带菜地 电梯房',
    says: '每户分到半分菜地，种什么邻居都知道。',
    phone: '0571-020-0010',
    facts: { green_rate: '47' },
  },
  {
    id: 20011,
    name: '晴川里',
    areaid: 331305,
    address: '体育路326号',
    lat: 30.31929,
    lng: 120.202692,
    built: 2020,
    price: 22400,
    tags: '近大学 近体育中心',
    says: '青澜大学骑车五分钟，球馆走路三分钟。',
    phone: '0571-020-0011',
    facts: { volume_rate: '2.8', green_rate: '33', property_fee: '2.4', car: '1100' },
  },
  {
    id: 20012,
    name: '星河花园',
    areaid: 331305,
    address: '学府路320号',
    lat: 30.311304,
    lng: 120.199374,
    built: 2016,
    price: 23800,
    tags: '学府旁 带泳池',
    says: '阳台对着大学的银杏道。',
    phone: '0571-020-0012',
    facts: { volume_rate: '2.5', green_rate: '36', property_fee: '2.6' },
  },
  {
    id: 20013,
    name: '一苇苑',
    areaid: 331307,
    address: '江南大道100号',
    lat: 30.237083,
    lng: 120.148564,
    built: 2022,
    price: 20500,
    tags: '江景 新小区',
    says: '过江第一站，站在阳台上看得见对岸的灯。',
    phone: '0571-020-0013',
    facts: { green_rate: '40', property_fee: '2.9' },
  },
  {
    id: 20015,
    name: '松涛花园',
    areaid: 331402,
    address: '松涛路30号',
    lat: 29.8368,
    lng: 121.3361,
    built: 2014,
    price: 11800,
    tags: '近渡口 海风',
    says: '松屿最高的楼，一共九层，晴天看得见青澜的灯塔。',
    phone: '0571-020-0015',
    facts: { green_rate: '39', property_fee: '1.2' },
  },
  // A community without details and without homes.
  {
    id: 20014,
    name: '小满苑',
    areaid: 331306,
    address: '学府路219号',
    lat: 30.312257,
    lng: 120.189244,
    built: 0,
    price: 12900,
    tags: '',
    says: '',
    phone: '',
    pictures: [],
    facts: {},
  },
]

export const createFirstCommunities = () =>
  rows.map(
    ({ tags, says, ...row }): Community => ({
      construction: 1 + (row.id % 4 === 0 ? 3 : 0),
      phone: '',
      pictures: ['court', 'tower', 'garden'].map((view) => `/pictures/homes/${view}-${row.id}.png`),
      video: '',
      panorama: '',
      ...row,
      labels: tags.split(' ').filter(Boolean),
      about: says && `<p>${says}</p>`,
      facts: { ...row.facts },
    }),
  )
