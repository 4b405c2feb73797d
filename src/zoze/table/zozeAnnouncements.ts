import { cardName, dealtHandText } from '../../table/hand/cardNames'
import { teamsText } from '../../table/trick/playerName'
import { ZOZE_SUIT_NAMES } from '../cards/zozeSuitStyles'
import { myLegalCards } from '../match/useZozeMatch'
import { LOCAL_SEAT, OTHER_TEAM, OWN_TEAM, ZOZE_PLAYER_NAMES } from '../match/zozeRoster'
import { resolveDastAndStartNext } from '../rules/zozeMatch'
import { ZOZE_SEATS, zozePartnerOfSeat, zozeTeamOfSeat } from '../rules/zozeSeats'
import type { ZozeMatchState } from '../rules/zozeState'
import { checkDastEnd } from '../rules/zozeTrick'

const TEAMS = teamsText(
  ZOZE_PLAYER_NAMES[zozePartnerOfSeat(LOCAL_SEAT)],
  ZOZE_SEATS.filter((seat) => zozeTeamOfSeat(seat) === OTHER_TEAM).map((seat) => ZOZE_PLAYER_NAMES[seat]),
)

const playedCardsOf = ({ completedTricks, currentTrick }: ZozeMatchState) => [
  ...completedTricks.flatMap(({ playedCards }) => playedCards),
  ...(currentTrick?.playedCards ?? []),
]

export const dastResultText = ({ completedTricks }: ZozeMatchState) =>
  `${checkDastEnd(completedTricks) === OWN_TEAM ? 'You take' : 'Opponents take'} the Dast`

/**
 * Returns the announcements for screen readers when the match changes: the teams, the chosen trump suit, each played
 * card, the winner of each trick and deal, the score, and the start of the player's turn.
 */
export function zozeAnnouncements(previousMatch: ZozeMatchState | null, match: ZozeMatchState): string[] {
  const { hakemSeat, zozeSuit, matchSeed, dastIndex } = match
  const before = previousMatch?.matchSeed === matchSeed && previousMatch.dastIndex === dastIndex ? previousMatch : null
  const announcements: string[] = []
  if (zozeSuit && !before?.zozeSuit) {
    if (dastIndex === 0) announcements.push(TEAMS)
    const declarer = hakemSeat === LOCAL_SEAT ? 'You declare' : `${ZOZE_PLAYER_NAMES[hakemSeat]} declares`
    announcements.push(`${declarer} ${ZOZE_SUIT_NAMES[zozeSuit]} as zoze`)
    announcements.push(dealtHandText(match.players.find(({ seat }) => seat === LOCAL_SEAT)?.hand ?? []))
  }
  for (const { seat, card } of playedCardsOf(match).slice(before ? playedCardsOf(before).length : 0))
    announcements.push(`${ZOZE_PLAYER_NAMES[seat]}: ${cardName(card)}`)
  for (const { winnerSeat } of match.completedTricks.slice(before?.completedTricks.length ?? 0))
    announcements.push(`${winnerSeat === LOCAL_SEAT ? 'You take' : `${ZOZE_PLAYER_NAMES[winnerSeat]} takes`} the trick`)
  if (match.phase === 'DAST_RESOLUTION' && before?.phase !== match.phase) {
    // The dialog for the next trump suit would interrupt the score, so it is announced before it changes on the screen.
    const { dastsWonInMatch: dasts } = resolveDastAndStartNext(match).state
    announcements.push(dastResultText(match), `Dasts: your team ${dasts[OWN_TEAM]}, opponents ${dasts[OTHER_TEAM]}`)
  }
  const isMyTurn = myLegalCards(match).length > 0
  const wasMyTurn =
    before !== null && before.zozeSuit !== null && playedCardsOf(before).length === playedCardsOf(match).length
  if (isMyTurn && !wasMyTurn) announcements.push('Your turn')
  return announcements
}
