import { isPhoneApp } from '../shell/device/bridge'
import { KESTANI_HOSTS, MAIN_HOSTS } from '../shell/product/hosts'

/**
 * Whether the Kestani 29 pages are available: in the phone app, and on every domain except the main product's. If
 * Kestani 29 has no domain of its own, they are available there, too.
 */
export const kestaniRoutesEnabled: boolean =
  typeof window !== 'undefined' &&
  (isPhoneApp() || KESTANI_HOSTS.length === 0 || !MAIN_HOSTS.includes(window.location.hostname.toLowerCase()))
