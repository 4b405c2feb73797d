/**
 * Replaces the native side of Capacitor with a fake that lives in the page. The plugin headers
 * announce which methods exist, and calls to them arrive at `nativePromise` or `nativeCallback`.
 * Both work on the same listeners and list of URLs as `window.phone`, through which a test sends
 * events to the app and reads what the app has done.
 */
type Listener = (event: unknown) => void

declare global {
  interface Window {
    phone: {
      /** URLs opened in the phone's own browser. */
      opened: string[]
      /**
       * While this is true, opening a URL fails with an error and the URL is not recorded.
       */
      isBrowserBroken?: boolean
      /** True once the app is in the background. */
      isMinimized?: boolean
      dispatch: (event: 'appUrlOpen' | 'backButton', details: object) => void
    }
  }
}

/**
 * Runs in the page before any other script: simulates the phone app's interface for links, the Back button and signing
 * in.
 */
export function phoneApp() {
  // These variables have to stay inside the function: a script that is injected into a page cannot
  // reach imports or variables around it.
  const listeners = new Map<string, Listener[]>()
  const opened: string[] = []
  const methods = (promises: string[]) => [
    ...promises.map((name) => ({ name, rtype: 'promise' })),
    { name: 'addListener', rtype: 'callback' },
    { name: 'removeListener', rtype: 'callback' },
  ]
  window.phone = {
    opened,
    dispatch(event, details) {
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
        // The address comes from the page's storage, so it can be set before the app starts. It is
        // null if none was set.
        if (method === 'getLaunchUrl') return { url: localStorage.getItem('test.launchUrl') }
        if (method === 'minimizeApp') window.phone.isMinimized = true
        // Tells the app that no other app has opened the link.
        if (method === 'openUrl') return { completed: false }
        if (plugin === 'Browser' && method === 'open' && options.url) {
          if (window.phone.isBrowserBroken) throw new Error('No browser')
          opened.push(options.url)
        }
        return {}
      },
      async nativeCallback(_plugin: string, method: string, { eventName }: { eventName: string }, listener: Listener) {
        // A new array is stored instead of extending the old one, so a listener added during
        // `dispatch` is not called for the event in progress.
        if (method === 'addListener') listeners.set(eventName, [...(listeners.get(eventName) ?? []), listener])
        return 'listener'
      },
    },
  })
}
