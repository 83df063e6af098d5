/*
 * Builds the app's bottom menu from the operator's setup, adding picture addresses, a style and
 * colours to the stored entries.
 */
import type { Actions } from '../city/actions.ts'
import type { City } from '../city/city.ts'
import { findOperatorSetup } from '../city/operatorSetup.ts'

/** Styles of menus. 0: icons with labels, 1: pictures only, 2: pictures with labels. */
const styles: Record<string, string> = { 17: '1', 11: '2', 23: '2' }

export function getMenu(city: City, type: string) {
  const navstyle = styles[type] ?? '0'
  // A type without its own menu gets the entries of 'platform', which must exist because the `!`
  // skips the check for it.
  const data = (findOperatorSetup(city, 'menus', type) ?? findOperatorSetup(city, 'menus', 'platform')!).map(
    ([text, linkurl, icon]) => ({
      text,
      linkurl,
      page_path: linkurl,
      iconclass: `icon-${icon}`,
      imgurl: `/pictures/menu/${icon}.png`,
      default_img: `/pictures/menu/${icon}.png`,
      select_img: `/pictures/menu/${icon}-on.png`,
    }),
  )
  const style = {
    bgcolor: '#fff',
    iconcolor: '#5a6068',
    iconcoloron: '#cc3522',
    textcolor: '#5a6068',
    textcoloron: '#cc3522',
  }
  // `id` repeats the requested type even when the entries came from 'platform'.
  return { id: type, data: { params: { navstyle }, style, data } }
}

export default {
  platform: { BottomMenu: ({ city, fields: { type = 'platform' } }) => getMenu(city, type) },
} satisfies Actions
