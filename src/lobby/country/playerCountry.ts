/*
 * Stores only the code and looks up the entry on each read, so a stored code that the list lacks
 * counts as no country.
 */
import { readText, removeText, writeText } from '../../shell/storage/storage'
import { playerKey } from '../../shell/storage/storageNamespaces'
import { type CountryEntry, countryLookup } from './countryList'

const COUNTRY_KEY = 'velmora304.profile.countryCode.v1'

/** Returns the country that the player has chosen. */
export const readPlayerCountry = (): CountryEntry | undefined => countryLookup(readText(playerKey(COUNTRY_KEY)))

export function savePlayerCountry(code: string) {
  // An empty code deletes the choice.
  if (code) writeText(playerKey(COUNTRY_KEY), code)
  else removeText(playerKey(COUNTRY_KEY))
}
