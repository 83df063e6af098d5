// Creates or updates the native project of the phone app: node scripts/buildPhoneApp.mjs android|ios
// Capacitor generates the project. The files in native/ then replace some of its files.
import { execSync } from 'node:child_process'
import { cpSync, existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { build, loadEnv } from 'vite'

const phone = process.argv[2]
/** All environment variables, and the settings in .env.local. */
const settings = loadEnv('production', '.', '')
const universalLink = settings.VITE_WECHAT_UNIVERSAL_LINK
if (phone === 'ios' && universalLink && !(universalLink.startsWith('https://') && URL.canParse(universalLink))) {
  console.error(`VITE_WECHAT_UNIVERSAL_LINK must be an https address: it is "${universalLink}". See .env.example.`)
  process.exit(1)
}

/** `npm start` may be serving `dist`, so use another folder. */
const built = `.cache/${phone}`
// `envDir` makes this build read .env.local. All other builds ignore the file.
await build({ logLevel: 'warn', envDir: '.', build: { outDir: built } })

// Phones block pictures and pages with http addresses, so load them over https.
// On iPhones, a page in an iframe could call the app's native functions, so iframes are forbidden.
const policy = `upgrade-insecure-requests${phone === 'ios' ? "; frame-src 'none'" : ''}`
const upgrade = `<meta http-equiv="Content-Security-Policy" content="${policy}">`
writeFileSync(`${built}/index.html`, readFileSync(`${built}/index.html`, 'utf8').replace('<head>', `<head>${upgrade}`))

// Capacitor's command line needs Node.js 22.
const node = Number.parseInt(process.versions.node, 10) < 22 ? 'npx --yes node@22.23.3' : 'node'
const isNew = !existsSync(phone)
const command = `${node} node_modules/@capacitor/cli/bin/capacitor ${isNew ? 'add' : 'sync'} ${phone}`
// Pass on only the variables that Capacitor needs, and none of the passwords for signing the app.
const needed =
  /^(APP_ID|PATH|HOME|LANG|TE?MP|TMPDIR|USERPROFILE|(LOCAL)?APPDATA|SYSTEMROOT|COMSPEC|PATHEXT|DEVELOPER_DIR|HTTPS?_PROXY|NO_PROXY|NODE_EXTRA_CA_CERTS|npm_config_registry)$/i
const env = Object.fromEntries(Object.entries(settings).filter(([name]) => needed.test(name)))
execSync(command, { stdio: 'inherit', env: { ...env, WEB_DIR: built, CI: 'true' } })

// Remove Capacitor's logo and sample code from a new project. Later, files in these folders may be the user's own.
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

/** Capacitor writes the app id into strings.xml only when it creates the project. */
function updateAppId() {
  const file = 'android/app/src/main/res/values/strings.xml'
  const { appId } = JSON.parse(readFileSync('android/app/src/main/assets/capacitor.config.json', 'utf8'))
  const strings = readFileSync(file, 'utf8')
  writeFileSync(file, strings.replace(/(?<="(package_name|custom_url_scheme)">)[^<]*/g, appId))
}

/** Writes settings into the Xcode project file. On Android, build.gradle reads them by itself. */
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
    // Without this flag, the linker drops parts of WeChat's library.
    OTHER_LDFLAGS: '$(inherited) -ObjC',
    // An empty URL scheme is invalid, so without WeChat the app's own scheme is listed twice.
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
  // Add the privacy manifest to the project in the same way as config.xml.
  if (!project.includes('PrivacyInfo')) {
    project = project.replace(/.*2FAD976[23]203C412B000D30F8 \/\* config\.xml.*\n/g, (line) => {
      return line + line.replaceAll('2FAD976', '2FAD977').replaceAll('config.xml', 'PrivacyInfo.xcprivacy')
    })
  }
  writeFileSync(file, project)
}
