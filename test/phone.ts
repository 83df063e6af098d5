import bridge from '../node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js?raw'

/** What the plugins of a phone answer, as "Plugin.method"; those that aren't named have nothing to say. */
// biome-ignore lint/suspicious/noExplicitAny: each method has options of its own
export type Plugins = Record<string, (options: any) => unknown>

/** The phone's native storage, which outlives that of a web view. */
export const createPreferencesPlugin = (records: Map<string, string>): Plugins => ({
  'Preferences.keys': () => ({ keys: [...records.keys()] }),
  'Preferences.get': ({ key }) => ({ value: records.get(key) ?? null }),
  'Preferences.set': ({ key, value }) => void records.set(key, value),
  'Preferences.remove': ({ key }) => void records.delete(key),
})

/** Makes a window that of an Android phone: Capacitor's own bridge, and made-up plugins behind it. */
export function makePhone(frame: Window & typeof globalThis, plugins: Plugins) {
  const listeners = new Map<string, object>()
  const phone = Object.assign(frame, {
    androidBridge: {
      async postMessage(text: string) {
        const { options, ...call } = JSON.parse(text)
        if (call.methodName === 'addListener') listeners.set(`${call.pluginId}.${options.eventName}`, call)
        else {
          const answer = async () => (await plugins[`${call.pluginId}.${call.methodName}`]?.(options)) ?? {}
          const result = await answer().then(
            (data) => ({ success: true, data }),
            (error) => ({ success: false, error: { message: error.message } }),
          )
          phone.Capacitor.fromNative({ ...call, ...result })
        }
      },
    },
    Capacitor: {
      PluginHeaders: { find: () => ({ methods: { find: methodOf } }) },
      fromNative: (_: object) => {},
    },
  })
  phone.eval(bridge)
  /** What a plugin tells by itself. */
  return (event: string, data = {}) =>
    phone.Capacitor.fromNative({ ...listeners.get(event), success: true, save: true, data })
}

const methodOf = (is: (method: { name: string }) => boolean) =>
  is({ name: 'addListener' }) || is({ name: 'removeListener' }) ? {} : { rtype: 'promise' }
