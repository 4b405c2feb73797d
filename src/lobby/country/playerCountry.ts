import { readText, removeText, writeText } from '../../shell/storage/storage'
import { type CountryEntry, countryLookup } from './countryList'

const KEY = 'velmora304.profile.countryCode.v1'

/** Where the player says to come from. */
export const readPlayerCountry = (): CountryEntry | undefined => countryLookup(readText(KEY))

export function savePlayerCountry(code: string) {
  if (code) writeText(KEY, code)
  else removeText(KEY)
}
