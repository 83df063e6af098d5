import bridge from '../node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js?raw'

/** Results of native plugin methods, by "Plugin.method". All other methods return an empty object. */
// biome-ignore lint/suspicious/noExplicitAny: the options differ for each method
export type Plugins = Record<string, (options: any) => unknown>

/** The phone's native storage. It remains when the phone deletes the storage of the web view. */
export const createPreferencesPlugin = (records: Map<string, string>): Plugins => ({
  'Preferences.keys': () => ({ keys: [...records.keys()] }),
  'Preferences.get': ({ key }) => ({ value: records.get(key) ?? null }),
  'Preferences.set': ({ key, value }) => void records.set(key, value),
  'Preferences.remove': ({ key }) => void records.delete(key),
})

/** Turns a window into the web view of an Android phone, with Capacitor's own bridge and simulated plugins. */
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
  /** Emits an event of a plugin. */
  return (event: string, data = {}) =>
    phone.Capacitor.fromNative({ ...listeners.get(event), success: true, save: true, data })
}

const methodOf = (is: (method: { name: string }) => boolean) =>
  is({ name: 'addListener' }) || is({ name: 'removeListener' }) ? {} : { rtype: 'promise' }
