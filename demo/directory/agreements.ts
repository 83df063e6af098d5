/**
 * Numbers each clause by its position, so reordering clauses renumbers them; the texts go into the
 * HTML unchanged.
 */
const terms = (...clauses: string[]) => clauses.map((text, at) => `<p>${at + 1}. ${text}</p>`).join('')

export const cardTerms = terms(
  '名片上的姓名、职位和联系方式须为本人真实信息。',
  '哪些联系方式公开，由您在隐私设置里决定，随时可以修改。',
  '请勿用名片发布广告或冒用他人身份，违规名片会被驳回。',
)
export const listingTerms = terms(
  '电话本收录在青澜市提供服务的商户和个人，信息须真实、可以联系到。',
  '入驻后由平台审核，通过后展示到套餐期满，期满前可以续费。',
  '不得在接受委托前收取订金、押金。收到属实的举报后，信息会被下架。',
)
