/**
 * Settings of a build, from the environment or from `.env.local`. None is needed to try the app in a browser.
 * `.env.example` says what each is.
 */
const env = import.meta.env

export const settings = {
  siteroot: env.VITE_SITEROOT || location.origin,
  /** The operator's page behind the two links at the foot of the sign-in page. */
  operatorPage: env.VITE_OPERATOR_PAGE || `${location.origin}/operator.html`,
  /** Where the receipt inside WeChat Pay leads to. */
  receiptOrderPage: env.VITE_RECEIPT_ORDER_PAGE || `${location.origin}/#/pages/subPages/orderList/orderList`,
  /** What relative addresses in notices start from. */
  contentRoot: env.VITE_CONTENT_ROOT || env.VITE_SITEROOT || location.origin,
}
