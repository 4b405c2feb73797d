import { isPhoneApp } from '../shell/device/bridge'
import { MAIN_HOSTS } from '../shell/product/hosts'

/** Whether the Kestani 29 pages are available: in the phone app, and on every domain except the main product's. */
export const kestaniRoutesEnabled: boolean =
  typeof window !== 'undefined' && (isPhoneApp() || !MAIN_HOSTS.includes(window.location.hostname.toLowerCase()))
