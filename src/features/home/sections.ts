import { type Component, shallowReactive } from 'vue'
import { log } from '@/platform/log'
import { length, type Section } from './designedPage'

type Style = Section['style']

interface SectionKind {
  /**
   * What draws it, given the `section`: a part in `sections/`, or in the folder of the area that it shows. Where the user
   * is says `lastPosition()`. Without one the section is an empty block.
   */
  draw?: () => Promise<{ default: Component }>
  /** The look of the block around it. */
  block?: (style: Style) => Record<string, string | undefined>
}

const bottom = ({ marginBottom }: Style) => ({ marginBottom: length(marginBottom) })
const coloured = (style: Style) => ({ ...bottom(style), background: style.bgColor })
const inset = (style: Style) => ({ ...coloured(style), padding: length(style.margin) })
const band = (style: Style) => ({ ...bottom(style), background: style.background, minHeight: '44px' })
/** Deliveries, companies and goods for points count their distances in px. */
const insetByPx = (style: Style, padding: unknown) => ({
  marginBottom: `${Number(style.marginBottom) || 0}px`,
  padding: `${Number(padding) || 0}px`,
  background: style.bgColor,
})
const padded = (style: Style) => insetByPx(style, style.padding)
const delivery: SectionKind = { draw: () => import('./sections/DeliveryGoods.vue'), block: padded }
const forPoints = goodsCards((style) => insetByPx(style, style.margin))
const rows = (block?: SectionKind['block']): SectionKind => ({
  draw: () => import('./sections/SectionRows.vue'),
  block,
})
const storeCards: SectionKind = { draw: () => import('./sections/StoreCards.vue') }
const tabbed: SectionKind = { draw: () => import('./TabbedLists.vue') }
const figures: SectionKind = { draw: () => import('./sections/FigureTiles.vue') }
const feed: SectionKind = { draw: () => import('./sections/PostsFeed.vue') }
const companies: SectionKind = { draw: () => import('./sections/Companies.vue'), block: padded }

/** Every kind of section by its id. */
export const sectionKinds: Record<string, SectionKind> = {
  // notices, titles, search, headlines, community
  notice: { draw: () => import('./sections/NoticeBar.vue') },
  notice2: { draw: () => import('./sections/NoticeBar.vue') },
  notice3: { draw: () => import('./sections/NoticeBar.vue') },
  notice1: {},
  title: { draw: () => import('./sections/TitleBar.vue') },
  title2: { draw: () => import('./sections/TitleBar.vue') },
  // Platform rule: both search for companies, wherever the operator wants them to lead.
  search: { draw: () => import('./sections/CompanySearch.vue') },
  search2: { draw: () => import('./sections/CompanySearch.vue') },
  search3: { block: band },
  search23: { block: band },
  search33: { draw: () => import('./sections/SearchWave.vue') },
  headline: { draw: () => import('./sections/HeadlineRows.vue') },
  headline2: { draw: () => import('../info/HeadlineCarousel.vue'), block: coloured },
  community: { draw: () => import('./sections/CommunityBar.vue') },

  // pictures and media
  magic_cube: { draw: () => import('./sections/PictureCube.vue') },
  picturew: { draw: () => import('./sections/PictureWindow.vue') },
  picturew2: { draw: () => import('./sections/PictureWindow.vue') },
  picturew3: { draw: () => import('./sections/PictureWindow.vue') },
  picturew4: { draw: () => import('./sections/PictureWindow.vue') },
  picturew5: { draw: () => import('./sections/PictureWindow.vue') },
  picturew6: { draw: () => import('./sections/PictureWindow.vue') },
  pictures: { draw: () => import('./sections/PictureGroup.vue') },
  picture: { draw: () => import('./sections/StackedPictures.vue') },
  banner: { draw: () => import('./sections/BannerCarousel.vue') },
  banner2: {
    draw: () => import('./sections/CaptionCarousel.vue'),
    block: (style) => ({ ...coloured(style), marginBottom: length(style.marginBottom, 1) }),
  },
  richtext: { draw: () => import('./sections/RichSection.vue') },
  vido: { draw: () => import('./sections/VideoSection.vue') },
  line: { draw: () => import('./sections/DividerLine.vue') },
  blank: { block: ({ background, height }) => ({ background, height: length(height) }) },

  menu: { draw: () => import('./sections/IconMenu.vue') },
  menu2: { draw: () => import('./sections/IconMenu.vue') },

  // goods
  rush_goods: goodsCards(inset),
  rush_goods2: goodsCards(inset),
  rush_goods3: goodsCards(inset),
  rush_goods4: goodsCards(inset),
  groupon_goods: goodsCards(inset),
  groupon_goods2: goodsCards(inset),
  groupon_goods3: goodsCards(inset),
  groupon_goods4: goodsCards(inset),
  coupon_goods: goodsCards(inset),
  coupon_goods2: goodsCards(bottom),
  coupon_goods3: goodsCards(bottom),
  coupon_goods4: goodsCards(bottom),
  bargain_goods: goodsCards(inset),
  bargain_goods2: goodsCards(inset),
  bargain_goods3: goodsCards(inset),
  bargain_goods4: goodsCards(inset),
  fightgroup_goods: goodsCards(inset),
  fightgroup_goods2: goodsCards(inset),
  fightgroup_goods3: goodsCards(inset),
  fightgroup_goods4: goodsCards(inset),
  public_goods: goodsCards(inset),
  public_goods2: {
    draw: () => import('./sections/GoodsCarousel.vue'),
    block: (style) => ({ ...bottom(style), background: '#f6f6f6' }),
  },
  citydelivery_goods: delivery,
  citydelivery_goods2: delivery,
  citydelivery_goods3: delivery,
  citydelivery_goods4: delivery,
  integral_goods: forPoints,
  integral_goods2: forPoints,
  integral_goods3: forPoints,
  integral_goods4: forPoints,
  activity_goods: rows(inset),
  packages: rows(coloured),
  discount_card: rows((style) => ({ ...bottom(style), background: style.background })),

  // stores, lists, other areas
  // Platform rule: the space below these stores is 20 times as large as below all else.
  shop: rows((style) => ({ marginBottom: length(style.marginBottom, 40) })),
  shop2: { draw: () => import('./sections/StoreLines.vue') },
  shop3: storeCards,
  shop4: storeCards,
  shop5: storeCards,
  shop6: storeCards,
  shop_join: { draw: () => import('../takeout/SettledStores.vue') },
  options: tabbed,
  options2: tabbed,
  options3: tabbed,
  area_select: { draw: () => import('./sections/AreaHeader.vue') },
  jump_wxapp: {},
  suprapalmar_statistics: figures,
  suprapalmar_statistics2: figures,
  Suprapalmar_posts: feed,
  Suprapalmar_posts2: feed,
  Suprapalmar_posts3: feed,
  house_keep: { draw: () => import('./sections/HomeServices.vue') },
  house_keep2: { draw: () => import('./sections/HomeServiceCards.vue') },
  shop222222222: { draw: () => import('./sections/HomeServiceTabs.vue') },
  dating_statistics: figures,
  dating_user: rows((style) => ({
    marginBottom: length(style.marginBottom, 1),
    padding: length(style.padding, 1),
    background: style.bgColor,
  })),
  recruit_statistics: figures,
  recruit_enterprise: companies,
  recruit_enterprise2: companies,
  recruit_recruit: rows((style) => ({
    ...insetByPx(style, style.padding),
    marginBottom: `${(Number(style.marginBottom) || 0) + 30}px`,
  })),
  recruit_resume: { draw: () => import('./sections/Resumes.vue') },
  user_info: { draw: () => import('./sections/MemberCard.vue') },
  // full-screen adverts, which phones don't offer to an app
  flow2: {},
  flow3: {},
}

function goodsCards(block: SectionKind['block']): SectionKind {
  return { draw: () => import('./sections/GoodsCards.vue'), block }
}

const components = shallowReactive<Record<string, Component>>({})

/** Loads what draws the sections, so that each is there at its full height when it is shown. */
export async function prepare(sections: Pick<Section, 'id'>[]) {
  await Promise.all(
    sections.map(async ({ id }) => {
      const draw = sectionKinds[id]?.draw
      if (!draw || components[id]) return
      const loaded = await draw().catch(() => log('section did not load:', id))
      if (loaded) components[id] = loaded.default
    }),
  )
}

// What nearly every page draws comes with the table, while the server is still asked for the page.
void prepare(['banner', 'menu', 'notice', 'title2', 'rush_goods'].map((id) => ({ id })))

export const componentOf = (id: string) => components[id]
