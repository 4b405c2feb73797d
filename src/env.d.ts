/// <reference types="vite/client" />

/** What a build reads from its environment; all of it is optional. See .env.example. */
interface ImportMetaEnv {
  readonly VITE_BACKEND_URL?: string
  readonly VITE_BACKEND_PUBLISHABLE_KEY?: string
  readonly VITE_BACKEND_ANON_KEY?: string
  /** "1": the local backend behind the page's own address, instead of the three settings above. */
  readonly VITE_LOCAL_BACKEND?: string
  readonly VITE_CRASH_REPORT_DSN?: string
  readonly VITE_ANALYTICS_KEY?: string
  readonly VITE_ANALYTICS_HOST?: string
  readonly VITE_WEB_TAG_URL?: string
  readonly VITE_PIXEL_URL?: string
  readonly VITE_MAIN_HOST?: string
  readonly VITE_SERVER_ADDRESS?: string
  readonly VITE_KESTANI_HOST?: string
  readonly VITE_MAKER_HOST?: string
  readonly VITE_TUNNEL_SUFFIX?: string
  readonly VITE_GAME_SOCKET_URL?: string
  readonly VITE_STUN_SERVER?: string
  readonly VITE_SUPPORT_MAIL?: string
  /** When this build was made; the builder sets it. */
  readonly VITE_BUILD_STAMP?: string
  readonly VITE_PRESS_MAIL?: string
  readonly VITE_PUSH_PHONE_APP?: string
  readonly VITE_PUSH_PUBLIC_KEY?: string
  readonly VITE_PUSH_API_KEY?: string
  readonly VITE_PUSH_AUTH_DOMAIN?: string
  readonly VITE_PUSH_PROJECT_ID?: string
  readonly VITE_PUSH_SENDER_ID?: string
  readonly VITE_PUSH_APP_ID?: string
  readonly VITE_PUSH_STORAGE_BUCKET?: string
  /** "1": real advertisements in the phone app instead of the network's test ones. */
  readonly VITE_ADS_LIVE?: string
  readonly VITE_ADS_REWARDED_UNIT?: string
  readonly VITE_ADS_INTERSTITIAL_UNIT?: string
  /** "1": look for recorded sounds that were added to the deployment after its build. */
  readonly VITE_RECORDED_SOUNDS?: string
  /** "1", for browser tests only: the page may let a match on the device run faster or begin near its end. */
  readonly VITE_FAST_MATCHES?: string
  readonly VITE_OAUTH_GOOGLE?: string
  readonly VITE_OAUTH_FACEBOOK?: string
}
