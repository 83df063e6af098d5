const numbered = (first: number, titles: string) => titles.split(' ').map((title, at) => ({ id: first + at, title }))

/** Keep the first four in this order: for projects, the app has its own copy of their names. */
export const buildingTypes = numbered(1, '住宅 商铺 写字楼 公寓 别墅')
export const decorations = numbered(20, '毛坯 简装 精装 豪装')

const pictures = ['snowflake', 'basket', 'television', 'bed', 'shower', 'pot-of-food', 'elevator', 'automobile']
const facilities = numbered(40, '空调 洗衣机 电视 床 热水器 燃气灶 电梯 车位').map((one, at) => ({
  ...one,
  image: `/pictures/logos/${pictures[at]}.png`,
}))

/** The key is the `type` that the action `labelList` receives. */
export const labelLists: Record<string, { id: number; title: string; image?: string }[]> = {
  4: decorations,
  9: facilities,
  10: numbered(60, '近地铁 押一付一 可短租 拎包入住 独立阳台 可养猫 朝南主卧'),
  12: numbered(80, '满五唯一 近学校 南北通透 湖景 带车位 随时可看 可落户'),
  13: numbered(100, '现房 小户型 低密度 精装交付 湖景 近地铁 带学校'),
}

/** Returns the labels for ids such as "61,63". */
export const findLabels = (ids = '') =>
  ids.split(',').flatMap(
    (id) =>
      Object.values(labelLists)
        .flat()
        .find((one) => String(one.id) === id) ?? [],
  )
