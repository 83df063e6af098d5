/**
 * The settings of a build, from environment variables or `.env.local`. In a browser, the app runs without any of them.
 * `.env.example` explains them.
 */
const env = import.meta.env
const siteroot = env.VITE_SITEROOT || location.origin

export const settings = {
  siteroot,
  /** The operator's page. Two links at the bottom of the sign-in page open it. */
  operatorPage: env.VITE_OPERATOR_PAGE || `${location.origin}/operator.html`,
  /** The page that opens from a receipt in WeChat Pay. */
  receiptOrderPage: env.VITE_RECEIPT_ORDER_PAGE || `${location.origin}/#/pages/subPages/orderList/orderList`,
  /** The platform's own web site about companies. */
  companySite: env.VITE_COMPANY_SITE || `${location.origin}/operator.html`,
  /** The web application that shows orders of company services. */
  serviceOrders: env.VITE_SERVICE_ORDERS || `${location.origin}/service-orders.html`,
  /** The address that opens from a shared card. The page is added after a "#". */
  sharedPage: env.VITE_SHARED_PAGE || location.origin,
  /** A customer service address that begins with this text replaces the current page. */
  serviceChat: env.VITE_SERVICE_CHAT || 'https://work.weixin.qq.com',
  /** The id of the operator's mini program for live rooms. */
  liveProgram: env.VITE_LIVE_PROGRAM || 'live',
  /** The base of relative addresses in texts, such as those of pictures. */
  contentRoot: env.VITE_CONTENT_ROOT || siteroot,
  /** The address of the map tiles, with {z}, {x} and {y}. They use GCJ-02, the coordinates of Chinese maps. */
  mapTiles: env.VITE_MAP_TILES || `${siteroot}/map/tiles/{z}/{x}/{y}.svg`,
  /** The name of the tiles' owner, if the map has to show it. */
  mapCredit: env.VITE_MAP_CREDIT,
  /** The web service that finds places. `/geocoder/v1/` and `/place/v1/suggestion` are added to this address. */
  mapService: env.VITE_MAP_SERVICE || `${siteroot}/map`,
  mapKey: env.VITE_MAP_KEY,
}
