/*
 * Provides one bot for each seat, in seat order and named after it.
 */
import { ZOZE_SEATS } from './zozeSeats'

export const FOUR_BOTS = ZOZE_SEATS.map((seat) => ({ seat, displayName: seat, isBot: true, botTier: 'Pro' }))
