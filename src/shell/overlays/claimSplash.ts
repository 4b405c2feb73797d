import { isZozePage } from '../product/isZozePage'
import { readText, writeText } from '../storage/storage'

export const BOOT_SPLASH_MS = 1400
const SHOWN_KEY = 'velmora304.bootSplashShown.v1'

/** The pages of Zoze have no splash screen, because it would show the name of another game. */
export const isSplashDue = () =>
  typeof window !== 'undefined' && !isZozePage() && readText(SHOWN_KEY, 'session') !== '1'

/** The splash is shown once per browser tab. Returns true for the first caller only. */
export const claimSplash = (): boolean => isSplashDue() && writeText(SHOWN_KEY, '1', 'session')
