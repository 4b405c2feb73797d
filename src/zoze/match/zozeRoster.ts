/*
 * Defines who sits at the local table, and derives both team ids from the local seat. The game,
 * the trick message and the summary share these names.
 */
import { type ZozeSeat, zozeTeamOfSeat } from '../rules/zozeSeats'
import type { ZozeSeatedPlayer } from '../rules/zozeState'

/** The seat of the local player. The partner sits opposite. */
export const LOCAL_SEAT: ZozeSeat = 'S1'
export const OWN_TEAM = zozeTeamOfSeat(LOCAL_SEAT)
export const OTHER_TEAM = OWN_TEAM === 'A' ? 'B' : 'A'

export const ZOZE_PLAYER_NAMES: Readonly<Record<ZozeSeat, string>> = {
  S1: 'You',
  S2: 'Garvand',
  S3: 'Nilaveh',
  S4: 'Tavushan',
}

/**
 * Only the seat of `LOCAL_SEAT` may have `isBot: false`, because the game waits without limit for
 * a player who is not a bot.
 */
export const ZOZE_ROSTER: readonly ZozeSeatedPlayer[] = [
  { seat: 'S1', displayName: ZOZE_PLAYER_NAMES.S1, isBot: false },
  { seat: 'S2', displayName: ZOZE_PLAYER_NAMES.S2, isBot: true, botTier: 'Pro' },
  { seat: 'S3', displayName: ZOZE_PLAYER_NAMES.S3, isBot: true, botTier: 'Pro' },
  { seat: 'S4', displayName: ZOZE_PLAYER_NAMES.S4, isBot: true, botTier: 'Pro' },
]
