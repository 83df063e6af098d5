/** Records in storage, by key. Any field of a record may be missing. */
declare module '@/platform/storage' {
  interface Records {
    tavrel_user_token: string
    /** The records from here to `listimgstyle` are loaded at launch. */
    platformInfor: PlatformInfo
    TextSubstitution: Words
    CustomerService: CustomerService
    userinfo: MemberInfo
    cityList: Province[]
    imgPrefix: string
    /** The platform's phone number. */
    phone: string
    /** `type` 1: messages open the rich chat, otherwise the plain one. */
    getSetInfo: { type?: number | string }
    /**
     * Picture sizes, scaled to the app's width: `listimgstyle` for the banners of list pages, `imgstyle` for other
     * large pictures.
     */
    imgstyle: { width: number; height: number }
    listimgstyle: { width: number; height: number }

    /** The current city agent. */
    agencyData: AgencyData
    /** The device's last known position, in GCJ-02. Read it with `lastPosition`. */
    curLoction: { latitude: number | string; longitude: number | string; accuracy?: number }
    /** The region id of the city that the user has agreed to switch to. */
    memberCityAreaid: string
    /** When the user last declined to switch the city, in ms. */
    locationGetTime: number
    /** When the user last chose a city, in ms. */
    cityTimestamp: number

    /**
     * Requests without a response, which may have succeeded. Key: a hash of member and request. Value: when it was
     * sent, in ms.
     */
    unsure: Record<string, number>

    /** The store that the merchant chose last. Read it with `currentStore`. */
    checkStoreid: string | number

    /** The inviter: the member who sent the link that opened the app. The dating pages use `dating_head_id`. */
    head_id: string
    dating_head_id: string
    /** The share texts that were loaded last. */
    AppShareData: ShareInfo
    /** The share texts of the last prize draw. */
    drawGameShareData: ShareInfo
    /** The page that last required a sign-in. */
    currentPage: { route: string; options: Record<string, string> }
    /** The page that a link or a QR code has opened, kept while the user signs in. */
    linkedTo: string
    /** The last selected category: `selid` of posts, `cate_id` of pages that operators design. */
    selid: string | number
    cate_id: string | number

    /** The last order that was started. The address book returns to it. */
    orderInfos: { type?: string; [field: string]: string | number | boolean | undefined }
    /** The query parameters of the last takeout checkout. */
    spid: Record<string, string>
    /** When the home page last showed its red packets, in ms. */
    redPacketGetTime: number
    /** When an advert was last shown, in seconds. The key ends with the advert's id. */
    [advert: `timeStamp${string}`]: number
    /** The cover picture of the live recording that is playing. */
    coverImg: string

    /** Platform rule: the app writes or removes the records from here on, but never reads them. */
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
  /** The address of the loading picture. */
  loading?: string
  /** 1: show texts in Korean if they have a translation. */
  languageStatus?: number | string
  /** 1: users enter a picture code before they get an SMS code. */
  verifycode?: number | string
  /** 0: binding a phone number requires an SMS code. */
  smsver?: number | string
  [field: string]: unknown
}

/** Interface words that the operator has chosen, feature switches, and colours. */
export interface Words {
  sysname?: string
  /** The words for points (`credittext`), balance (`moneytext`) and membership card (`halfcardtext`). */
  credittext?: string
  moneytext?: string
  halfcardtext?: string
  /** The words for dealers (`fxstext`), their commission (`yjtext`) and the people they have recruited (`xxtext`). */
  fxstext?: string
  yjtext?: string
  xxtext?: string
  myposter?: string
  /** Headings on the goods page: how to use the goods (`shiylctext`), and what the prices mean (`jiagsmext`). */
  shiylctext?: string
  jiagsmext?: string
  /**
   * Words for the membership card: its benefits (`privilege`), and the buttons that renew it (`hljxftext`) and sell it
   * (`hljkttext`).
   */
  privilege?: string
  hljxftext?: string
  hljkttext?: string
  /**
   * 1: enables several features, such as payment passwords, transfers of points, and the page that asks members without
   * a phone number to bind one.
   */
  flag074?: number | string
  /** "1": an app store is reviewing the app. */
  examineing?: string
  /** The text colour (`textc`) and background (`bgc`) of the page bar. */
  textc?: string
  bgc?: string
  [field: string]: unknown
}

export interface CustomerService {
  /** 1: the customer service button is shown. */
  suspension?: number | string
  /** The side of the screen from which `logoleft` is measured. 1: left, 0: right. */
  logoloca?: number | string
  logoleft?: number | string
  logobottom?: number | string
  logowidth?: number | string
  susicon?: string
  /** 0: the button shows contact details. Otherwise it opens `url`. */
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
  /** The bound phone number, without hidden digits. */
  truemobile?: string
  /** 0: the member has no membership card. */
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
  /** 1: the city has no agent, 2: it has no stores, 3: the user has to choose a city. */
  status?: number
}

/** `area` lists the cities, `dist` the districts of a city. */
export interface Province {
  id: string | number
  name: string
  area?: { id: string | number; name: string; dist?: { id: string | number; name: string }[] }[]
}

export interface ShareInfo {
  title?: string
  desc?: string
  img?: string
  /** The shared page, with its query. */
  mpurl?: string
  /** 1: forget the stored inviter. */
  cleanheadid?: number | string
}
