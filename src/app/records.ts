/** Records that the server sends at launch. They stay in storage, under the names given here. Any field may be missing. */

/** `platformInfor` */
export interface PlatformInfor {
  name?: string
  logo?: string
  phone?: string
  /** The loading picture. */
  loading?: string
  languageStatus?: number | string
  verifycode?: number | string
  smsver?: number | string
  [field: string]: unknown
}

/** `TextSubstitution`: words of the interface that the operator replaces, switches, and the colours of the bar. */
export interface Words {
  sysname?: string
  credittext?: string
  moneytext?: string
  halfcardtext?: string
  flag074?: number | string
  /** "1": the app is being reviewed by a store. */
  examineing?: string
  textc?: string
  bgc?: string
  [field: string]: unknown
}

interface Box {
  width: number | string
  height: number | string
}

/** `CustomerService` */
export interface CustomerService {
  /** 1: a button floats over the pages. */
  suspension?: number | string
  /** The side from which the button's place is measured: 1 left, 0 right. */
  logoloca?: number | string
  logoleft?: number | string
  logobottom?: number | string
  logowidth?: number | string
  susicon?: string
  /** 0: the button shows how to reach the service, else it opens `url`. */
  type?: number | string
  qrcode?: string
  tel?: string
  url?: string
  imgstyle?: Box
  listimgstyle?: Box
  [field: string]: unknown
}

/** `userinfo` */
export interface MemberInfo {
  mid: number | string
  nickname?: string
  avatar?: string
  [field: string]: unknown
}

/** `agencyData`: the current city agent. */
export interface AgencyData {
  aid: string
  areaid?: string
  areaname?: string
  lat?: number | string
  lng?: number | string
  name?: string
  phone?: string
  status?: number
}

/** `cityList`: provinces, their cities, and the districts of those. */
export interface Province {
  id: string | number
  name: string
  area?: { id: string | number; name: string; dist?: { id: string | number; name: string }[] }[]
}
