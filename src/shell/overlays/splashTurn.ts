import { readText, writeText } from '../storage/storage'

export const BOOT_SPLASH_MS = 1400
const SHOWN_KEY = 'velmora304.bootSplashShown.v1'

export const isSplashDue = () => typeof window !== 'undefined' && readText(SHOWN_KEY, 'session') !== '1'

/** The splash shows once for each browser tab. Answers whether that is now, and nobody else can show it, too. */
export const takeSplashTurn = (): boolean => isSplashDue() && writeText(SHOWN_KEY, '1', 'session')
