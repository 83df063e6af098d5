import { type Component, shallowReactive } from 'vue'
import { length, type Section } from './designedPage'

type Style = Section['style']

interface SectionKind {
  /** What draws it, given the `section`. Without one, or until it is built, the section is an empty block in its place. */
  draw?: () => Promise<{ default: Component }>
  /** The look of the block around it. */
  block?: (style: Style) => Record<string, string | undefined>
}

/** Every kind of section by its id. */
export const sectionKinds: Record<string, SectionKind> = {
  // notices, titles, search, headlines, community
  notice: { draw: () => import('./sections/NoticeBar.vue') },
  notice2: { draw: () => import('./sections/NoticeBar.vue') },
  notice3: { draw: () => import('./sections/NoticeBar.vue') },
  notice1: {},
  title: { draw: () => import('./sections/TitleBar.vue') },
  title2: { draw: () => import('./sections/TitleBar.vue') },
  search: { draw: () => import('./sections/CompanySearch.vue') },
  search2: { draw: () => import('./sections/CompanySearch.vue') },
  search3: {
    block: ({ background, marginBottom }) => ({ background, minHeight: '44px', marginBottom: length(marginBottom) }),
  },
  search23: {
    block: ({ background, marginBottom }) => ({ background, minHeight: '44px', marginBottom: length(marginBottom) }),
  },
  search33: { draw: () => import('./sections/SearchWave.vue') },
  headline: { draw: () => import('./sections/HeadlineRows.vue') },
  headline2: {},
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
  banner2: {},
  richtext: { draw: () => import('./sections/RichSection.vue') },
  vido: { draw: () => import('./sections/VideoSection.vue') },
  line: { draw: () => import('./sections/DividerLine.vue') },
  blank: { block: ({ background, height }) => ({ background, height: length(height) }) },

  menu: { draw: () => import('./sections/IconMenu.vue') },
  menu2: { draw: () => import('./sections/IconMenu.vue') },

  // goods
  rush_goods: goodsCards(),
  rush_goods2: goodsCards(),
  rush_goods3: goodsCards(),
  rush_goods4: {},
  groupon_goods: goodsCards(),
  groupon_goods2: goodsCards(),
  groupon_goods3: goodsCards(),
  groupon_goods4: {},
  coupon_goods: goodsCards(),
  coupon_goods2: goodsCards(({ marginBottom }) => ({ marginBottom: length(marginBottom) })),
  coupon_goods3: goodsCards(({ marginBottom }) => ({ marginBottom: length(marginBottom) })),
  coupon_goods4: goodsCards(({ marginBottom }) => ({ marginBottom: length(marginBottom) })),
  bargain_goods: goodsCards(),
  bargain_goods2: goodsCards(),
  bargain_goods3: goodsCards(),
  bargain_goods4: {},
  fightgroup_goods: goodsCards(),
  fightgroup_goods2: goodsCards(),
  fightgroup_goods3: {},
  fightgroup_goods4: goodsCards(),
  public_goods: {},
  public_goods2: {},
  citydelivery_goods: {},
  citydelivery_goods2: {},
  citydelivery_goods3: {},
  citydelivery_goods4: {},
  integral_goods: {},
  integral_goods2: {},
  integral_goods3: {},
  integral_goods4: {},
  activity_goods: {},
  packages: {},
  discount_card: {},

  // stores, lists, other areas
  shop: {},
  shop2: {},
  shop3: {},
  shop4: {},
  shop5: {},
  shop6: {},
  shop_join: {},
  options: {},
  options2: {},
  options3: {},
  area_select: {},
  jump_wxapp: {},
  suprapalmar_statistics: {},
  suprapalmar_statistics2: {},
  Suprapalmar_posts: {},
  Suprapalmar_posts2: {},
  Suprapalmar_posts3: {},
  house_keep: {},
  house_keep2: {},
  shop222222222: {},
  dating_statistics: {},
  dating_user: {},
  recruit_statistics: {},
  recruit_enterprise: {},
  recruit_enterprise2: {},
  recruit_recruit: {},
  recruit_resume: {},
  user_info: {},
  // adverts of the platform that the app was built for first; phones offer none
  flow2: {},
  flow3: {},
}

function goodsCards(block: SectionKind['block'] = goodsBlock): SectionKind {
  return { draw: () => import('./sections/GoodsCards.vue'), block }
}

function goodsBlock({ marginBottom, margin, bgColor }: Style) {
  return { marginBottom: length(marginBottom), padding: length(margin), background: bgColor }
}

const components = shallowReactive<Record<string, Component>>({})

/** Loads what draws the sections, so that each is there at its full height when it is shown. */
export async function prepare(sections: Pick<Section, 'id'>[]) {
  await Promise.all(
    sections.map(async ({ id }) => {
      const draw = sectionKinds[id]?.draw
      if (draw && !components[id]) components[id] = (await draw()).default
    }),
  )
}

// What nearly every page draws comes with the table, while the server is still asked for the page.
void prepare(['banner', 'menu', 'notice', 'title2', 'rush_goods'].map((id) => ({ id })))

export const componentOf = (id: string) => components[id]
