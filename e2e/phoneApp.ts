type Listener = (event: unknown) => void

declare global {
  interface Window {
    phone: {
      /** The pages that the phone's own browser was asked to show. */
      opened: string[]
      isBrowserBroken?: boolean
      /** The player has left the app, which goes on. */
      isMinimized?: boolean
      tell: (event: 'appUrlOpen' | 'backButton', details: object) => void
    }
  }
}

/** Runs in the page before anything else: the phone app around it, as far as links, Back and signing in need it. */
export function phoneApp() {
  const listeners = new Map<string, Listener[]>()
  const opened: string[] = []
  const methods = (promises: string[]) => [
    ...promises.map((name) => ({ name, rtype: 'promise' })),
    { name: 'addListener', rtype: 'callback' },
    { name: 'removeListener', rtype: 'callback' },
  ]
  window.phone = {
    opened,
    tell(event, details) {
      for (const listener of listeners.get(event) ?? []) listener(details)
    },
  }
  Object.assign(window, {
    androidBridge: { postMessage() {} },
    Capacitor: {
      isNativePlatform: () => true,
      getPlatform: () => 'android',
      PluginHeaders: [
        { name: 'App', methods: methods(['getLaunchUrl', 'minimizeApp']) },
        { name: 'Browser', methods: methods(['open', 'close']) },
        { name: 'AppLauncher', methods: methods(['openUrl']) },
      ],
      async nativePromise(plugin: string, method: string, options: { url?: string }) {
        if (method === 'getLaunchUrl') return { url: localStorage.getItem('test.launchUrl') }
        if (method === 'minimizeApp') window.phone.isMinimized = true
        if (method === 'openUrl') return { completed: false }
        if (plugin === 'Browser' && method === 'open' && options.url) {
          if (window.phone.isBrowserBroken) throw new Error('No browser')
          opened.push(options.url)
        }
        return {}
      },
      async nativeCallback(_plugin: string, method: string, { eventName }: { eventName: string }, listener: Listener) {
        if (method === 'addListener') listeners.set(eventName, [...(listeners.get(eventName) ?? []), listener])
        return 'listener'
      },
    },
  })
}
