import { KESTANI_BOT_DELAY_MS } from '../../game29/players/botPacing'
import type { KestaniPrefs } from '../../game29/prefs/kestaniPrefs'

type Options<Field extends keyof KestaniPrefs> = readonly {
  readonly value: KestaniPrefs[Field]
  readonly label: string
}[]

const inSeconds = (pacing: KestaniPrefs['pacing']) => `${KESTANI_BOT_DELAY_MS.PLAY[pacing] / 1000} s`

export const PACING_OPTIONS: Options<'pacing'> = [
  { value: 'swift', label: `Swift · ${inSeconds('swift')}` },
  { value: 'balanced', label: `Balanced · ${inSeconds('balanced')}` },
  { value: 'leisurely', label: `Leisurely · ${inSeconds('leisurely')}` },
]

export const CARD_BACK_OPTIONS: Options<'cardBack'> = [
  { value: 'jade', label: 'Jade Filigree (default)' },
  { value: 'brass', label: 'Brass Damask' },
  { value: 'noir', label: 'Lapis Noir' },
]

export const LANGUAGE_OPTIONS: Options<'language'> = [
  { value: 'en', label: 'English · ইংরেজি' },
  { value: 'bn', label: 'বাংলা · Bengali' },
]
