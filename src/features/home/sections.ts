/*
 * Decides by the `id` of a section which component draws it and which styles the block around it
 * gets, and loads the components ahead of display. `sectionKinds` is the fixed table, from which
 * `loadSectionComponents` fills the shared map `components`. `sectionComponent` only reads that
 * map and starts no loading, so a page should wait for the load before it shows its sections. If
 * it reads too early, the map's reactivity lets it draw again once the component is there.
 * Importing this module already starts the load for a few section types.
 */
import { type Component, shallowReactive } from 'vue'
import { log } from '@/platform/log'
import { cssLength, type Section } from './designedPage'

type Style = Section['style']

interface SectionKind {
  /** Loads the component, which gets the section as a prop. Without a component, the section is an empty block. */
  component?: () => Promise<{ default: Component }>
  /** Styles for the element around the component. */
  block?: (style: Style) => Record<string, string | undefined>
}

/**
 * The next helpers build on this one: `coloured` adds a background, and `inset` adds padding to
 * that.
 */
const bottom = ({ marginBottom }: Style) => ({ marginBottom: cssLength(marginBottom) })
const coloured = (style: Style) => ({ ...bottom(style), background: style.bgColor })
/**
 * The inner space comes from the operator's `margin`, not from `padding`.
 */
const inset = (style: Style) => ({ ...coloured(style), padding: cssLength(style.margin) })
/**
 * The sections with this block have no component, so without a minimum height they would collapse
 * and their background would not be seen. The colour is in `background` here, whereas `coloured`
 * reads `bgColor`.
 */
const band = (style: Style) => ({ ...bottom(style), background: style.background, minHeight: '44px' })
/** For takeout, companies and points goods, operators set lengths in px. */
const insetByPx = (style: Style, padding: unknown) => ({
  marginBottom: `${Number(style.marginBottom) || 0}px`,
  padding: `${Number(padding) || 0}px`,
  background: style.bgColor,
})
/**
 * Takes the inner space from `padding`, whereas `forPoints` takes it from `margin`. A value of
 * '12' gives 12px, but '12px' gives 0px, because `Number` can't convert it and the fallback
 * applies.
 */
const padded = (style: Style) => insetByPx(style, style.padding)
const delivery: SectionKind = { component: () => import('./sections/DeliveryGoods.vue'), block: padded }
/**
 * This call runs while the module loads, before the definition of `goodsCards` further down. It
 * works because function declarations are hoisted; an arrow function in a `const` would throw
 * here.
 */
const forPoints = goodsCards((style) => insetByPx(style, style.margin))
/**
 * For sections that share one component and differ here only in the styles of their block. Without
 * an argument, the block gets no styles of its own.
 */
const rows = (block?: SectionKind['block']): SectionKind => ({
  component: () => import('./sections/SectionRows.vue'),
  block,
})
/**
 * This entry and the next ones are shared by several ids. Each id is still stored separately in
 * `components`, but repeated imports give the same module.
 */
const storeCards: SectionKind = { component: () => import('./sections/StoreCards.vue') }
const tabbed: SectionKind = { component: () => import('./TabbedLists.vue') }
const figures: SectionKind = { component: () => import('./sections/FigureTiles.vue') }
const feed: SectionKind = { component: () => import('./sections/PostsFeed.vue') }
const companies: SectionKind = { component: () => import('./sections/HiringCompanies.vue'), block: padded }

/** By the `id` of the section. */
export const sectionKinds: Record<string, SectionKind> = {
  // notices, titles, search, headlines, community
  notice: { component: () => import('./sections/NoticeBar.vue') },
  notice2: { component: () => import('./sections/NoticeBar.vue') },
  notice3: { component: () => import('./sections/NoticeBar.vue') },
  notice1: {},
  title: { component: () => import('./sections/TitleBar.vue') },
  title2: { component: () => import('./sections/TitleBar.vue') },
  // Platform rule: `search` and `search2` always search for companies, whatever the operator has set.
  search: { component: () => import('./sections/CompanySearch.vue') },
  search2: { component: () => import('./sections/CompanySearch.vue') },
  search3: { block: band },
  search23: { block: band },
  search33: { component: () => import('./sections/SearchWave.vue') },
  headline: { component: () => import('./sections/HeadlineRows.vue') },
  headline2: { component: () => import('../info/HeadlineCarousel.vue'), block: coloured },
  community: { component: () => import('./sections/ChatGroupBar.vue') },

  // pictures and media
  magic_cube: { component: () => import('./sections/PictureMosaic.vue') },
  picturew: { component: () => import('./sections/PictureTiles.vue') },
  picturew2: { component: () => import('./sections/PictureTiles.vue') },
  picturew3: { component: () => import('./sections/PictureTiles.vue') },
  picturew4: { component: () => import('./sections/PictureTiles.vue') },
  picturew5: { component: () => import('./sections/PictureTiles.vue') },
  picturew6: { component: () => import('./sections/PictureTiles.vue') },
  pictures: { component: () => import('./sections/CaptionedPictures.vue') },
  picture: { component: () => import('./sections/StackedPictures.vue') },
  banner: { component: () => import('./sections/BannerCarousel.vue') },
  banner2: {
    component: () => import('./sections/CaptionCarousel.vue'),
    // `marginBottom` has to follow the spread, because it replaces the value that `coloured` has
    // set.
    block: (style) => ({ ...coloured(style), marginBottom: cssLength(style.marginBottom, 1) }),
  },
  richtext: { component: () => import('./sections/RichTextSection.vue') },
  vido: { component: () => import('./sections/VideoSection.vue') },
  line: { component: () => import('./sections/DividerLine.vue') },
  blank: { block: ({ background, height }) => ({ background, height: cssLength(height) }) },

  menu: { component: () => import('./sections/IconMenu.vue') },
  menu2: { component: () => import('./sections/IconMenu.vue') },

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
    component: () => import('./sections/GoodsCarousel.vue'),
    // The background is fixed, so the operator's `bgColor` has no effect on this block.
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
  // Platform rule: the space below the stores in `shop` is 20 times as large as below other sections.
  shop: rows((style) => ({ marginBottom: cssLength(style.marginBottom, 40) })),
  shop2: { component: () => import('./sections/StoreRows.vue') },
  shop3: storeCards,
  shop4: storeCards,
  shop5: storeCards,
  shop6: storeCards,
  shop_join: { component: () => import('../takeout/NewStoresTicker.vue') },
  options: tabbed,
  options2: tabbed,
  options3: tabbed,
  area_select: { component: () => import('./sections/AreaHeader.vue') },
  jump_wxapp: {},
  suprapalmar_statistics: figures,
  suprapalmar_statistics2: figures,
  Suprapalmar_posts: feed,
  Suprapalmar_posts2: feed,
  Suprapalmar_posts3: feed,
  house_keep: { component: () => import('./sections/HomeServices.vue') },
  house_keep2: { component: () => import('./sections/HomeServiceCards.vue') },
  shop222222222: { component: () => import('./sections/HomeServiceTabs.vue') },
  dating_statistics: figures,
  dating_user: rows((style) => ({
    marginBottom: cssLength(style.marginBottom, 1),
    padding: cssLength(style.padding, 1),
    background: style.bgColor,
  })),
  recruit_statistics: figures,
  recruit_enterprise: companies,
  recruit_enterprise2: companies,
  // Platform rule: the space below jobs is 30 px larger than the operator has set.
  recruit_recruit: rows((style) => ({
    ...insetByPx(style, style.padding),
    marginBottom: `${(Number(style.marginBottom) || 0) + 30}px`,
  })),
  recruit_resume: { component: () => import('./sections/Resumes.vue') },
  user_info: { component: () => import('./sections/MemberSummary.vue') },
  // full-screen adverts, which aren't available in an app
  flow2: {},
  flow3: {},
}

/**
 * The ids that use this share the component and choose only the block. `inset` gives colour and
 * padding, while `bottom`, as for `coupon_goods2`, leaves only the space below to be set.
 */
function goodsCards(block: SectionKind['block']): SectionKind {
  return { component: () => import('./sections/GoodsCards.vue'), block }
}

/**
 * Loaded components by section id, shared by all pages. Entries are never removed, so later pages
 * find them at once. The reactivity is shallow because only new keys matter: a component object
 * that is itself made reactive costs time and makes Vue warn.
 */
const components = shallowReactive<Record<string, Component>>({})

/** Loads the components of the sections. Each section then has its full height as soon as it is shown. */
export async function loadSectionComponents(sections: Pick<Section, 'id'>[]) {
  // The sections load in parallel, and the promise is fulfilled when the slowest load has ended,
  // whether it succeeded or not.
  await Promise.all(
    sections.map(async ({ id }) => {
      // An id that isn't in the table has no loader and is skipped, just like a section without a
      // component.
      const load = sectionKinds[id]?.component
      // Skips only loads that have finished. If the same id is requested twice at once, the loader
      // runs twice, but both imports give the same module and the second assignment changes
      // nothing.
      if (!load || components[id]) return
      // The failure is caught for each section, since a single rejection would make `Promise.all`
      // reject for the whole page. Nothing is stored for the id, so a later call tries again.
      const loaded = await load().catch(() => log('section did not load:', id))
      if (loaded) components[id] = loaded.default
    }),
  )
}

// Load the most common components now, while the page still waits for its own response.
void loadSectionComponents(['banner', 'menu', 'notice', 'title2', 'rush_goods'].map((id) => ({ id })))

/**
 * Gives `undefined` for an id that is unknown, has no component or hasn't loaded yet. A template
 * or computed value that calls this is updated when the component is stored.
 */
export const sectionComponent = (id: string) => components[id]
