/*
 * Lists the pages of this feature for the app's page stack: each entry ties a path to a title and
 * to a function that imports the component, so a page's code loads only when that function is
 * called. `satisfies` checks each entry against `PageEntry` without widening the type of the
 * exported list.
 */
import type { PageEntry } from '@/platform/pageStack'

export default [
  {
    path: 'pages/mainPages/pocketIInformant/pocketIInformant',
    title: '掌上信息',
    enablePullDownRefresh: true,
    component: () => import('./PostsHome.vue'),
  },
  {
    path: 'pages/mainPages/sendInformation/sendInformation',
    title: '信息发布',
    component: () => import('./publish/PostCategoryPicker.vue'),
  },
  {
    path: 'pages/subPages/livePlayer/livePlayer',
    title: '',
    navigationStyle: 'custom',
    component: () => import('./live/LiveRoomRedirect.vue'),
  },
  {
    path: 'pages/subPages/postRelease/postRelease',
    title: '发布帖子',
    component: () => import('./publish/PostForm.vue'),
  },
  { path: 'pages/subPages/liveBack/liveBack', title: '直播回看', component: () => import('./live/Replay.vue') },
  {
    path: 'pages/subPages/homepage/homepage/homepage',
    title: '个人主页',
    component: () => import('./MemberProfile.vue'),
  },
  { path: 'pages/subPages/myPost/myPost', title: '我的帖子', component: () => import('./own/MyPosts.vue') },
  {
    path: 'pages/subPages/postDetails/postDetails',
    title: '帖子详情',
    // `openPost` and the share actions write this path out by themselves, with the post's `id` in
    // the query, so a new path here has to go there too.
    component: () => import('./detail/PostPage.vue'),
  },
  { path: 'pages/subPages/live/index', title: '直播列表', component: () => import('./live/LiveRoomGrid.vue') },
  {
    path: 'pages/subPages/live/newLive',
    title: '直播列表',
    enablePullDownRefresh: true,
    component: () => import('./live/LiveRoomList.vue'),
  },
  {
    path: 'pages/subPages2/sendInform/sendInform',
    title: '',
    // The same picker as under `sendInformation`, so a change to it shows at both paths.
    component: () => import('./publish/PostCategoryPicker.vue'),
  },
  {
    path: 'pagesA/econdaryClassification/econdaryClassification',
    title: '帖子二级列表',
    component: () => import('./PostCategoryPage.vue'),
  },
  {
    path: 'pagesA/hotelhomepage/handheldsharing/handheldsharing',
    title: '邀请',
    component: () => import('./InviterRanking.vue'),
  },
  {
    path: 'pagesA/successRelease/successRelease',
    title: '发布成功',
    component: () => import('./publish/PublishSuccess.vue'),
  },
] satisfies PageEntry[]
