/*
 * Lists the fixed links ahead of the city's own notices and returns one page of the combined list.
 */
import type { Actions } from '../city/actions.ts'
import { paginate } from '../city/records.ts'

/** Pages that can only be reached through these announcements. */
const links: [title: string, link: string][] = [
  ['写一条动态，让客人知道店里有什么新鲜事', 'pages/subPages/merchant/sendDynamic/sendDynamic'],
  ['您在各家店核销过什么，都记在这里', 'pages/subPages/writeRecord/index'],
  ['盐仓小剧场招周末店员，填写姓名和电话即可报名', 'pages/subPages/merchant/bindingClerk/bindingClerk?sid=16'],
]

export default {
  store: {
    agentNoticeList({ city, fields }) {
      // Ids follow the position in `links`, so the three get 23201 to 23203 and reordering them
      // changes their ids. City notices keep their own ids and have an empty link.
      const all = [
        ...links.map(([title, link], at) => ({ id: 23201 + at, title, link })),
        ...city.notices.map(({ id, title }) => ({ id, title, link: '' })),
      ]
      const { rows, pages } = paginate(all, fields.page)
      return { list: rows, pagetotal: pages }
    },
  },
} satisfies Actions
