import { visibleText } from './visibleText'

/** The maximum length of a player's name, in the pages and at tables of the game server. */
export const DISPLAY_NAME_MAX_LENGTH = 30

/**
 * Returns a name as the database stores it, so that equal names are found and compared as equal. Some letters have two
 * encodings that look the same, for example in Bengali, Hindi and Sinhala.
 */
export const normalizeName = (name: string): string => visibleText(name).replace(/\s+/g, ' ').trim().normalize('NFC')
