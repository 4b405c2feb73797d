import { chooseCard } from '../match/bots'
import { buildBotView } from '../match/buildBotView'
import type { MatchState } from '../match/matchState'
import { legalCards } from '../match/play'
import type { SeatId } from '../rules/seats'

/** Returns the card that the strongest bot would play for this seat. The bot sees only what the player can see. */
export function suggestedCard(match: Readonly<MatchState>, seat: SeatId): string | null {
  if (match.phase !== 'PLAYING' || match.activePlayer !== seat) return null
  return chooseCard(buildBotView(match, seat), legalCards(match, seat), 3)
}
