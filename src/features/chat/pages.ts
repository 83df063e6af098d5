/*
 * Lists the routes for chat: private messages, a plain chat and a rich chat, with components
 * imported on demand; only the last sets `enablePullDownRefresh`.
 */
import type { PageEntry } from '@/platform/pageStack'

export default [
  {
    path: 'pages/subPages/homepage/private/private',
    title: '我的私信',
    component: () => import('./Conversations.vue'),
  },
  { path: 'pages/subPages/homepage/chat/chat', title: '聊天记录', component: () => import('./PlainChat.vue') },
  {
    path: 'pagesA/instantMessenger/instantMessenger',
    title: '在线聊天',
    enablePullDownRefresh: true,
    component: () => import('./RichChat.vue'),
  },
] satisfies PageEntry[]
