import type { City } from '../city/city.ts'
import { getStoreProfile } from '../stores/profiles.ts'
import { getPositionsBelow } from './terms.ts'

const choices = (titles: string) => titles.split(' ').map((title, at) => ({ id: String(at + 1), title }))
/** Options for the company profile of a store that is hiring. */
export const companyOptions = {
  nature: choices('个体工商户 民营公司 国有企业 外资企业'),
  scale: choices('20人以下 20-99人 100-499人 500人以上'),
  industry: getPositionsBelow(),
}
type Term = keyof typeof companyOptions

/** Default industry, by the first digit of the store's category. */
const usual: Record<string, string> = { 1: '1', 2: '2', 3: '5', 4: '4', 5: '3' }

/** Returns the id of the option that the store has chosen, or a default. */
export function getCompanyOption(city: City, id: number, term: Term) {
  const { store, form } = getStoreProfile(city, id)
  const otherwise = { nature: id % 4 ? '1' : '2', scale: id % 5 ? '1' : '2', industry: usual[String(store.cate)[0]] }
  return String(form[`recruit_${term}_id`] || otherwise[term])
}
const titleOf = (city: City, id: number, term: Term) =>
  companyOptions[term].find((one) => one.id === getCompanyOption(city, id, term))?.title ?? ''

export function getCompanyInfo(city: City, id: number) {
  const { logo, name, attested } = city.store(id)
  return {
    logo,
    name,
    is_authentication: attested ? 1 : 0,
    nature: titleOf(city, id, 'nature'),
    scale: titleOf(city, id, 'scale'),
    industry: titleOf(city, id, 'industry'),
  }
}
