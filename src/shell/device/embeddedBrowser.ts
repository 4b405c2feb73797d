import { isPhoneApp } from './bridge'

/** Names that apps add to the user agent of the browser inside them. "wv" is that of Android itself. */
const APP_NAMES = /; wv\)|FBAN|FBAV|FB_IAB|Instagram|\bLine\/|MicroMessenger|Snapchat|musical_ly|Twitter|Telegram/

/**
 * Whether the page is open in the browser inside another app, such as a messenger. Some sign-in providers refuse these
 * browsers.
 */
export function isEmbeddedBrowser(userAgent = navigator.userAgent): boolean {
  const isOnHomeScreen = 'standalone' in navigator && navigator.standalone === true
  if (isPhoneApp() || isOnHomeScreen) return false
  // On iPhones, the user agent of every complete browser contains "Safari".
  return APP_NAMES.test(userAgent) || (/iPhone|iPad|iPod/.test(userAgent) && !userAgent.includes('Safari/'))
}
