import { createApp } from 'vue'
import App from './App.vue'
import { onHide, onLaunch, onShow } from './app/launch'
import { inheritBehaviour } from './app/page'
import { hideLaunchScreen, launchLink, onFrontChange, onLink } from './platform/device'
import { type PageEntry, startPages } from './platform/pages'
import { parseQuery, splitUrl } from './platform/query'
import { restoreStorage } from './platform/storage'
import './tokens.css'

const areas = import.meta.glob<PageEntry[]>('./features/*/pages.ts', { eager: true, import: 'default' })
const queryOf = (link: string) => parseQuery(splitUrl(link)[1])

async function launch() {
  await restoreStorage()
  const query = queryOf(await launchLink())
  onLaunch(query)
  onShow(query)
  onLink((link) => onShow(queryOf(link)))
  onFrontChange((inFront) => inFront || onHide())

  inheritBehaviour()
  startPages(Object.values(areas).flat(), 'pages/mainPages/login/login')
  createApp(App).mount('#app')
  hideLaunchScreen()
}
void launch()
