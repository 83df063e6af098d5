// Makes or refreshes the native project of a phone around the built app: node scripts/buildPhoneApp.mjs android|ios
// The project is Capacitor's own, with the files of native/ in place of those that they replace.
import { execSync } from 'node:child_process'
import { cpSync, existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { build, loadEnv } from 'vite'

const phone = process.argv[2]
/** The environment and `.env.local`, as the web app reads them. */
const settings = loadEnv('production', '.', '')
const universalLink = settings.VITE_WECHAT_UNIVERSAL_LINK
if (phone === 'ios' && universalLink && !(universalLink.startsWith('https://') && URL.canParse(universalLink))) {
  console.error(`VITE_WECHAT_UNIVERSAL_LINK must be an https address: it is "${universalLink}". See .env.example.`)
  process.exit(1)
}

/** Not in `dist`, which `npm start` may be serving to browsers. */
const built = `.cache/${phone}`
// No other build reads .env.local.
await build({ logLevel: 'warn', envDir: '.', build: { outDir: built } })

// Phones refuse pictures and pages with http addresses; a server that they reach has them by https, too.
// On iPhones any frame could speak to the phone as the app does.
const policy = `upgrade-insecure-requests${phone === 'ios' ? "; frame-src 'none'" : ''}`
const upgrade = `<meta http-equiv="Content-Security-Policy" content="${policy}">`
writeFileSync(`${built}/index.html`, readFileSync(`${built}/index.html`, 'utf8').replace('<head>', `<head>${upgrade}`))

// Capacitor's command line wants Node.js 22, and would ask questions in a terminal.
const node = Number.parseInt(process.versions.node, 10) < 22 ? 'npx --yes node@22.23.3' : 'node'
const isNew = !existsSync(phone)
const command = `${node} node_modules/@capacitor/cli/bin/capacitor ${isNew ? 'add' : 'sync'} ${phone}`
// It needs no more than this of the environment: passwords that sign the app are for the makers' tools.
const needed =
  /^(APP_ID|PATH|HOME|LANG|TE?MP|TMPDIR|USERPROFILE|(LOCAL)?APPDATA|SYSTEMROOT|COMSPEC|PATHEXT|DEVELOPER_DIR|HTTPS?_PROXY|NO_PROXY|NODE_EXTRA_CA_CERTS|npm_config_registry)$/i
const env = Object.fromEntries(Object.entries(settings).filter(([name]) => needed.test(name)))
execSync(command, { stdio: 'inherit', env: { ...env, WEB_DIR: built, CI: 'true' } })

// Capacitor's own logo and sample code go. What lies there later is the user's.
const remove = (path) => rmSync(path, { recursive: true, force: true })
if (isNew && phone === 'android') {
  const pictures = readdirSync('android/app/src/main/res').filter((folder) => /^(drawable|mipmap)/.test(folder))
  for (const path of ['test', 'androidTest', 'main/java', ...pictures.map((folder) => `main/res/${folder}`)]) {
    remove(`android/app/src/${path}`)
  }
} else if (isNew) {
  remove('ios/App/App/Assets.xcassets')
}
cpSync(`native/${phone}`, phone, { recursive: true })
if (phone === 'ios') setUpXcode()
else updateAppId()

if (!settings.VITE_SITEROOT?.startsWith('https://')) {
  console.warn('\nVITE_SITEROOT is not set to an https address: on a phone this app finds no server. See .env.example.')
}

/** Capacitor writes the app's id into these strings only when it adds the project. */
function updateAppId() {
  const file = 'android/app/src/main/res/values/strings.xml'
  const { appId } = JSON.parse(readFileSync('android/app/src/main/assets/capacitor.config.json', 'utf8'))
  const strings = readFileSync(file, 'utf8')
  writeFileSync(file, strings.replace(/(?<="(package_name|custom_url_scheme)">)[^<]*/g, appId))
}

/** What Android reads from its build.gradle, Xcode keeps in its project file. */
function setUpXcode() {
  const file = 'ios/App/App.xcodeproj/project.pbxproj'
  const { version, versionCode } = JSON.parse(readFileSync('package.json', 'utf8'))
  const { appId, appName } = JSON.parse(readFileSync('ios/App/App/capacitor.config.json', 'utf8'))
  const { VITE_WECHAT_APP_ID: wechat, APPLE_TEAM_ID: team } = settings
  const values = {
    APP_NAME: appName,
    PRODUCT_BUNDLE_IDENTIFIER: appId,
    MARKETING_VERSION: version,
    CURRENT_PROJECT_VERSION: versionCode,
    // WeChat's library loses parts of itself without this.
    OTHER_LDFLAGS: '$(inherited) -ObjC',
    // An empty scheme would be refused, so without WeChat the app's own stands there twice.
    WECHAT_SCHEME: wechat || 'quelmio',
    ...(universalLink && { CODE_SIGN_ENTITLEMENTS: 'App/App.entitlements', LINK_HOST: new URL(universalLink).host }),
    ...(team && { DEVELOPMENT_TEAM: team }),
  }
  let project = readFileSync(file, 'utf8').replace(/buildSettings = {[^}]*INFOPLIST_FILE[^}]*}/g, (target) => {
    for (const [name, value] of Object.entries(values)) {
      target = target.replace(new RegExp(`\\n\\t+${name} = .*;`), '')
      target = target.replace(/\n\t+INFOPLIST_FILE = .*;/, (line) => `${line}\n\t\t\t\t${name} = "${value}";`)
    }
    return target
  })
  // The privacy list goes into the app the same way as config.xml does.
  if (!project.includes('PrivacyInfo')) {
    project = project.replace(/.*2FAD976[23]203C412B000D30F8 \/\* config\.xml.*\n/g, (line) => {
      return line + line.replaceAll('2FAD976', '2FAD977').replaceAll('config.xml', 'PrivacyInfo.xcprivacy')
    })
  }
  writeFileSync(file, project)
}
