import { playerKey } from '../../shell/storage/playerShelves'
import { readText, removeText, writeText } from '../../shell/storage/storage'
import { type CountryEntry, countryLookup } from './countryList'

const KEY = 'velmora304.profile.countryCode.v1'

/** Returns the country that the player has chosen. */
export const readPlayerCountry = (): CountryEntry | undefined => countryLookup(readText(playerKey(KEY)))

export function savePlayerCountry(code: string) {
  if (code) writeText(playerKey(KEY), code)
  else removeText(playerKey(KEY))
}
