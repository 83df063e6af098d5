/*
 * Answers requests for settings and texts that hold for the whole platform, mostly by passing on
 * what the city object or the operator's setup contains. Sharing, posters and uploads are just
 * mounted here; their work is done in the modules they come from. Of the actions written out here,
 * `SetFromId` alone changes data.
 */
import { hotWords } from '../account/search.ts'
import { type Actions, requireMember } from '../city/actions.ts'
import { findOperatorSetup } from '../city/operatorSetup.ts'
import { splitList } from '../city/parseFields.ts'
import { Poster } from './posters.ts'
import { Shareinfo } from './sharing.ts'
import { uploadFiles } from './uploads.ts'

export default {
  platform: {
    // A type without filters gives an empty object instead of undefined.
    SelectInfo: ({ city, fields }) => findOperatorSetup(city, 'filters', fields.type) ?? {},
    GetPlatformInfor: ({ city, fields }) => (fields.type === '2' ? hotWords : city.platformInfor),
    CustomerService: ({ city }) => city.customerService,
    GetimgPrefix: () => ({ imgPrefix: '/pictures/icons/' }),
    TextSubstitution: ({ city }) => city.words,

    /** Pages that links from outside open by a short name. */
    TransformationLink: () => [
      { name: 'home', link: 'pages/mainPages/index/index' },
      { name: 'store', link: 'pages/mainPages/store/index' },
      { name: 'goods', link: 'pages/subPages/goods/index' },
      { name: 'post', link: 'pages/subPages/postDetails/postDetails' },
      { name: 'headline', link: 'pages/mainPages/headline/headlineDetail' },
      { name: 'member', link: 'pages/mainPages/userCenter/userCenter' },
    ],

    Shareinfo,
    Poster,
    uploadFiles,

    // A missing type becomes 'all', as in 'order-all' and 'sale-all'.
    TempId: ({ fields }) => [
      { temp_id: `order-${fields.temp_type || 'all'}`, title: '订单进度提醒' },
      { temp_id: `sale-${fields.temp_type || 'all'}`, title: '活动开始提醒' },
    ],
    // Replaces the member's earlier list, rather than adding to it.
    SetFromId(context) {
      requireMember(context).messages = splitList(context.fields.form_id)
    },

    noticeDetail: ({ city, fields }) => city.notice(fields.id),
  },
} satisfies Actions
