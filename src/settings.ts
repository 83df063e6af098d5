/**
 * Settings of a build, from the environment or from `.env.local`. None is needed to try the app in a browser.
 * `.env.example` says what each is.
 */
const env = import.meta.env
const siteroot = env.VITE_SITEROOT || location.origin

export const settings = {
  siteroot,
  /** The operator's page behind the two links at the foot of the sign-in page. */
  operatorPage: env.VITE_OPERATOR_PAGE || `${location.origin}/operator.html`,
  /** Where the receipt inside WeChat Pay leads to. */
  receiptOrderPage: env.VITE_RECEIPT_ORDER_PAGE || `${location.origin}/#/pages/subPages/orderList/orderList`,
  /** The platform's own web site about companies. */
  companySite: env.VITE_COMPANY_SITE || `${location.origin}/operator.html`,
  /** The web application that shows orders of company services. */
  serviceOrders: env.VITE_SERVICE_ORDERS || `${location.origin}/service-orders.html`,
  /** Where the cards lead that users send to others; the page is added behind a "#". */
  sharedPage: env.VITE_SHARED_PAGE || location.origin,
  /** Customer-service addresses that begin so take the place of the page they are opened from. */
  serviceChat: env.VITE_SERVICE_CHAT || 'https://work.weixin.qq.com',
  /** The operator's mini program that shows live rooms. */
  liveProgram: env.VITE_LIVE_PROGRAM || 'live',
  /** What relative addresses in texts start from: where their pictures stand. */
  contentRoot: env.VITE_CONTENT_ROOT || siteroot,
  /** Map tiles in GCJ-02, the coordinates of Chinese maps: an address with {z}, {x} and {y}. */
  mapTiles: env.VITE_MAP_TILES || `${siteroot}/map/tiles/{z}/{x}/{y}.svg`,
  /** Whom the tiles' owner wants named on the map. */
  mapCredit: env.VITE_MAP_CREDIT,
  /** The web service that knows places: what `/geocoder/v1/` and `/place/v1/suggestion` are appended to. */
  mapService: env.VITE_MAP_SERVICE || `${siteroot}/map`,
  mapKey: env.VITE_MAP_KEY,
}
