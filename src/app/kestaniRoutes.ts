import { onPhoneBridge } from '../shell/device/bridge'
import { MAIN_HOSTS } from '../shell/product/hosts'

/** The 29 app's pages live in the phone app and on every host but the main product's own. Decided once. */
export const kestaniRoutesEnabled: boolean =
  typeof window !== 'undefined' && (onPhoneBridge() || !MAIN_HOSTS.includes(window.location.hostname.toLowerCase()))
