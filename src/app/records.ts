/** Records of the server that stay in storage, and under which keys. Any field may be missing. */
declare module '@/platform/storage' {
  interface Records {
    tavrel_user_token: string
    /** Asked for at every launch. */
    platformInfor: PlatformInfo
    TextSubstitution: Words
    CustomerService: CustomerService
    userinfo: MemberInfo
    cityList: Province[]
    imgPrefix: string
    /** The platform's phone number. */
    phone: string
    /** Whether messages open the rich chat (1) or the plain one. */
    getSetInfo: { type?: number | string }
    /** The sizes of pictures of goods and of pictures in lists, scaled to the window. */
    imgstyle: { width: number; height: number }
    listimgstyle: { width: number; height: number }

    /** The current city agent. */
    agencyData: AgencyData
    /** The device's last known position, in GCJ-02; read by `lastPosition`. */
    curLoction: { latitude: number | string; longitude: number | string; accuracy?: number }
    /** The area of the city that the user has agreed to switch to. */
    memberCityAreaid: string
    /** When the user last refused to switch, and when they last chose a city by hand, in ms. */
    locationGetTime: number
    cityTimestamp: number

    /**
     * When requests were sent that may have got through without an answer, in ms, by a digest of request and member.
     */
    unsure: Record<string, number>

    /** The store that the merchant has chosen last; `currentStore` reads it. */
    checkStoreid: string | number

    /** Who has sent the link that the app was opened by. */
    head_id: string
    dating_head_id: string
    /** The share texts of the page that has asked for them last, and of the draw that was shared last. */
    AppShareData: ShareInfo
    drawGameShareData: ShareInfo
    /** The page that needed a sign-in last. */
    currentPage: { route: string; options: Record<string, string> }
    /** What a link or a code has opened the app for, while its user signs in. */
    linkedTo: string
    /** Which classes posts and designed pages were last narrowed to. */
    selid: string | number
    cate_id: string | number

    /** The last order that was begun, and the query of the last takeout order: the address book leads back to them. */
    orderInfos: { type?: string; [field: string]: string | number | boolean | undefined }
    spid: Record<string, string>
    /**
     * When the home page last showed its red packets, in ms, and when an advert was last shown, in seconds, by its id.
     */
    redPacketGetTime: number
    [advert: `timeStamp${string}`]: number
    /** The picture of a live room whose recording plays. */
    coverImg: string

    /** The platform expects these on a phone. They stay, though this app never reads them. */
    pagelinkList: unknown
    shareDataInfo: ShareInfo
    userId: unknown
    tabbarindex: number
    frienshae: ShareInfo & { orid: unknown; urlsd?: string }
    rameck: unknown
    Dparameterid: unknown
    redItem: unknown
  }
}

export interface PlatformInfo {
  name?: string
  logo?: string
  phone?: string
  /** The loading picture. */
  loading?: string
  /** 1: texts that have a Korean form are shown in it. */
  languageStatus?: number | string
  verifycode?: number | string
  smsver?: number | string
  [field: string]: unknown
}

/** Words of the interface that the operator replaces, switches, and the colours of the bar. */
export interface Words {
  sysname?: string
  credittext?: string
  moneytext?: string
  halfcardtext?: string
  /**
   * The operator's words for people who recommend goods, for their commission, and for those whom they have brought.
   */
  fxstext?: string
  yjtext?: string
  xxtext?: string
  myposter?: string
  /** Headings on the goods page: how to use what was bought, and what its prices mean. */
  shiylctext?: string
  jiagsmext?: string
  /** What the operator calls the benefits of the membership card, and the buttons that renew and sell it. */
  privilege?: string
  hljxftext?: string
  hljkttext?: string
  flag074?: number | string
  /** "1": the app is being reviewed by a store. */
  examineing?: string
  textc?: string
  bgc?: string
  [field: string]: unknown
}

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
  imgstyle?: { width: number | string; height: number | string }
  listimgstyle?: { width: number | string; height: number | string }
  [field: string]: unknown
}

export interface MemberInfo {
  mid?: number | string
  nickname?: string
  avatar?: string
  /** The bound phone number, in full. */
  truemobile?: string
  /** 0: the member doesn't hold the membership card. */
  halfcardflag?: number | string
  [field: string]: unknown
}

export interface AgencyData {
  aid?: string
  areaid?: string
  areaname?: string
  lat?: number | string
  lng?: number | string
  name?: string
  phone?: string
  status?: number
}

/** A province with its cities, and their districts. */
export interface Province {
  id: string | number
  name: string
  area?: { id: string | number; name: string; dist?: { id: string | number; name: string }[] }[]
}

export interface ShareInfo {
  title?: string
  desc?: string
  img?: string
  /** The page that a share leads to, with its query. */
  mpurl?: string
  cleanheadid?: number | string
}
