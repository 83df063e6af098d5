import { watchEffect } from 'vue'
import { onEveryPage, platformName } from '@/platform/pageStack'
import { requireSignIn } from './session'
import { appState } from './state'
import { words } from './words'

/** How bright a colour is, however that is written: none is that of paper. */
function brightness(color = '') {
  const paint = document.createElement('canvas').getContext('2d')!
  for (const layer of ['#fff', color]) {
    paint.fillStyle = layer
    paint.fillRect(0, 0, 1, 1)
  }
  const [red, green, blue] = paint.getImageData(0, 0, 1, 1).data
  return red * 0.3 + green * 0.59 + blue * 0.11
}

/** The colour of a text, unless it couldn't be read on its ground: then white, or the design's own. */
function textOn(ground?: string, wish?: string) {
  const light = brightness(ground)
  if (wish && Math.abs(brightness(wish) - light) > 60) return wish
  return light < 128 ? '#fff' : undefined
}

/** What all pages inherit. Called once, before the first page. */
export function inheritBehaviour() {
  onEveryPage((page) => {
    page.barColor = page.entry.barColor ?? words.bgc
    page.barText = textOn(page.barColor, page.entry.barText ?? words.textc)
    if (page.entry.forMembers) requireSignIn(page)
  })
  watchEffect(() => {
    platformName.value = appState.appInfo.name || words.sysname || ''
  })
}
