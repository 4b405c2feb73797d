/*
 * Builds the choices for the pacing, card-back and language rows, pairing each stored value with
 * its label. The pacing labels take their seconds from the bot delays, so they follow a change
 * there.
 */
import { KESTANI_BOT_DELAY_MS } from '../../game29/players/botPacing'
import type { KestaniPrefs } from '../../game29/prefs/kestaniPrefs'

/**
 * Ties each list to one preference: a value outside that field's type fails to compile, but a
 * forgotten value does not.
 */
type PrefOptions<Field extends keyof KestaniPrefs> = readonly {
  readonly value: KestaniPrefs[Field]
  readonly label: string
}[]

const formatBotDelay = (pacing: KestaniPrefs['pacing']) => `${KESTANI_BOT_DELAY_MS.PLAY[pacing] / 1000} s`

export const PACING_OPTIONS: PrefOptions<'pacing'> = [
  { value: 'swift', label: `Swift · ${formatBotDelay('swift')}` },
  { value: 'balanced', label: `Balanced · ${formatBotDelay('balanced')}` },
  { value: 'leisurely', label: `Leisurely · ${formatBotDelay('leisurely')}` },
]

export const CARD_BACK_OPTIONS: PrefOptions<'cardBack'> = [
  { value: 'jade', label: 'Jade Filigree (default)' },
  { value: 'brass', label: 'Brass Damask' },
  { value: 'noir', label: 'Lapis Noir' },
]

export const LANGUAGE_OPTIONS: PrefOptions<'language'> = [
  { value: 'en', label: 'English · ইংরেজি' },
  { value: 'bn', label: 'বাংলা · Bengali' },
]
