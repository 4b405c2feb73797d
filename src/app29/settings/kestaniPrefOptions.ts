import type { KestaniPrefs } from '../../game29/prefs/kestaniPrefs'

type Options<Field extends keyof KestaniPrefs> = readonly {
  readonly value: KestaniPrefs[Field]
  readonly label: string
}[]

export const PACING_OPTIONS: Options<'pacing'> = [
  { value: 'swift', label: 'Swift · 0.8 s' },
  { value: 'balanced', label: 'Balanced · 1.4 s' },
  { value: 'leisurely', label: 'Leisurely · 2.4 s' },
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
