import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

const schema = v.object({
  reduceMotion: v.fallback(v.boolean(), false),
  pacing: v.fallback(v.picklist(['swift', 'balanced', 'leisurely']), 'balanced'),
  cardBack: v.fallback(v.picklist(['jade', 'brass', 'noir']), 'jade'),
  language: v.fallback(v.picklist(['en', 'bn']), 'en'),
})

/** The player's settings for Kestani 29. */
export type KestaniPrefs = v.InferOutput<typeof schema>

export const KESTANI_PREFS_DEFAULTS: Readonly<KestaniPrefs> = Object.freeze({
  reduceMotion: false,
  pacing: 'balanced',
  cardBack: 'jade',
  language: 'en',
})

export const kestaniPrefs = createLocalRecord({
  key: 'kestani29.prefs.v1',
  owner: 'device',
  schema,
  initial: (): KestaniPrefs => ({ ...KESTANI_PREFS_DEFAULTS }),
})

export const readKestaniPrefs = (): KestaniPrefs => kestaniPrefs.read()

/** Saves the settings. If the browser's storage is unavailable, they apply until the page is closed. */
export function saveKestaniPrefs(prefs: KestaniPrefs): void {
  kestaniPrefs.write(prefs)
}
