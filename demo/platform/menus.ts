import type { Actions } from '../city/actions.ts'

/** The bottom menus by the kind of page they stand on: label, page and icon of each item. */
const menus: Record<string, [text: string, link: string, icon: string][]> = {
  platform: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['好店', 'pages/mainPages/store/list', 'store'],
    ['头条', 'pages/mainPages/headline/index', 'news'],
    ['订单', 'pages/subPages/orderList/orderList', 'order'],
    ['我的', 'pages/mainPages/userCenter/userCenter', 'mine'],
  ],
  7: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['全部砍价', 'pages/subPages/bargin/barginlist/barginlist', 'class'],
    ['我的订单', 'pages/subPages/orderList/orderList', 'order'],
  ],
  9: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['同城信息', 'pages/mainPages/pocketIInformant/pocketIInformant', 'find'],
    ['发布', 'pages/mainPages/sendInformation/sendInformation', 'add'],
    ['我的帖子', 'pages/subPages/myPost/myPost', 'mine'],
  ],
  91: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['同城信息', 'pages/mainPages/pocketIInformant/pocketIInformant', 'find'],
    ['发布', 'pages/subPages2/sendInform/sendInform', 'add'],
    ['我的帖子', 'pages/subPages/myPost/myPost', 'mine'],
  ],
  10: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['积分商城', 'pages/subPages/integral/integralShop/integralShop', 'points'],
    ['签到', 'pages/subPages/signdesk/index/index', 'sign'],
    ['积分记录', 'pages/subPages/IntegralRecord/IntegralRecord', 'order'],
  ],
  11: [
    ['签到', 'pages/subPages/signdesk/index/index', 'sign'],
    ['排行', 'pages/subPages/signdesk/rank/rank', 'rank'],
    ['记录', 'pages/subPages/signdesk/record/record', 'order'],
    ['积分商城', 'pages/subPages/integral/integralShop/integralShop', 'points'],
  ],
  12: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['头条', 'pages/mainPages/headline/index', 'news'],
    ['我的', 'pages/mainPages/userCenter/userCenter', 'mine'],
  ],
  13: [
    ['名片广场', 'pages/mainPages/index/diypage?type=13', 'people'],
    ['名片夹', 'pages/subPages/businesscard/mycard/mycard', 'collect'],
    ['我的名片', 'pages/subPages/businesscard/carddetail/carddetail', 'card'],
  ],
  15: [
    ['职位', 'pages/subPages2/hirePlatform/recruitmentList/recruitmentList', 'job'],
    ['企业', 'pages/subPages2/hirePlatform/companiesList/companiesList', 'house'],
    ['简历', 'pages/subPages2/hirePlatform/addResume/addResume', 'resume'],
    ['我的招聘', 'pages/subPages2/hirePlatform/recruitmentEnter/recruitmentEnter', 'mine'],
  ],
  16: [
    ['首页', 'pages/mainPages/index/diypage?type=16', 'home'],
    ['推荐', 'pages/subPages2/blindDate/recommend', 'collect'],
    ['动态', 'pages/subPages2/blindDate/dynamics/index', 'find'],
    ['会员', 'pages/subPages2/blindDate/member/all', 'people'],
    ['我的', 'pages/subPages2/blindDate/personal', 'mine'],
  ],
  17: [
    ['首页', 'pages/mainPages/index/index', 'home'],
    ['一卡通', 'pages/mainPages/memberCard/memberCard', 'card'],
    ['我的', 'pages/mainPages/userCenter/userCenter', 'mine'],
  ],
  18: [
    ['家政', 'pages/mainPages/index/diypage?type=18', 'home'],
    ['服务商', 'pages/subPages2/homemaking/homemakingMerchant/homemakingMerchant', 'people'],
    ['发布需求', 'pages/subPages2/homemaking/postDemand/postDemand', 'add'],
    ['需求', 'pages/subPages2/homemaking/customerDemand/customerDemand', 'order'],
    ['我的', 'pages/subPages2/homemaking/homeUser/homeUser', 'mine'],
  ],
  19: [
    ['电话本', 'pages/subPages2/phoneBook/phoneBook', 'phone'],
    ['分类', 'pages/subPages2/phoneBook/phoneClass/phoneClass', 'class'],
    ['入驻', 'pages/subPages2/phoneBook/enterForm/enterForm', 'add'],
    ['收藏', 'pages/subPages2/phoneBook/yellowGoods/yellowGoods', 'collect'],
    ['我的', 'pages/subPages2/phoneBook/myGoods/myGoods', 'mine'],
  ],
  20: [
    ['房产首页', 'pages/subPages2/houseproperty/houseproperty', 'house'],
    ['小区', 'pages/subPages2/houseproperty/residentiallist/residentiallist', 'class'],
    ['资讯', 'pages/subPages2/houseproperty/realestateinformation/realestateinformation', 'news'],
    ['我的', 'pages/subPages2/houseproperty/personalcenter/personalcenter', 'mine'],
  ],
  21: [
    ['房产首页', 'pages/subPages2/houseproperty/houseproperty', 'house'],
    ['新房', 'pages/subPages2/houseproperty/anewhouse/anewhouse', 'home'],
    ['二手房', 'pages/subPages2/houseproperty/secondhandhouse/secondhandhouse', 'class'],
    ['租房', 'pages/subPages2/houseproperty/rentahouse/rentahouse', 'order'],
  ],
  23: [
    ['酒店首页', 'pagesA/hotelhomepage/hotelhomepage', 'home'],
    ['找酒店', 'pagesA/hotelhomepage/hotellist/hotellist', 'hotel'],
    ['我的订单', 'pages/subPages/orderList/orderList', 'order'],
  ],
}

/** Most menus are icons with a label ("0"); these are pictures alone ("1") or pictures with a label ("2"). */
const styles: Record<string, string> = { 17: '1', 11: '2', 23: '2' }

export default {
  platform: {
    BottomMenu({ fields: { type = 'platform' } }) {
      const navstyle = styles[type] ?? '0'
      const data = (menus[type] ?? menus.platform).map(([text, linkurl, icon]) => ({
        text,
        linkurl,
        page_path: linkurl,
        iconclass: `icon-${icon}`,
        imgurl: `/pictures/menu/${icon}.png`,
        default_img: `/pictures/menu/${icon}.png`,
        select_img: `/pictures/menu/${icon}-on.png`,
      }))
      const style = {
        bgcolor: '#fff',
        iconcolor: '#5a6068',
        iconcoloron: '#dc4632',
        textcolor: '#5a6068',
        textcoloron: '#dc4632',
      }
      return { id: type, data: { params: { navstyle }, style, data } }
    },
  },
} satisfies Actions
