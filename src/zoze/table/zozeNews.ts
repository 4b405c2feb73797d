import { ZOZE_SUIT_NAMES } from '../cards/zozeSuitLooks'
import { myLegalCards } from '../match/useZozeMatch'
import { ME, ZOZE_PLAYER_NAMES } from '../match/zozeRoster'
import type { ZozeMatchState } from '../rules/zozeState'

const playedIn = ({ completedTricks, currentTrick }: ZozeMatchState) => [
  ...completedTricks.flatMap(({ playedCards }) => playedCards),
  ...(currentTrick?.playedCards ?? []),
]

/**
 * Returns the announcements for screen readers when the match changes: the zoze, each card, each trick and the player's
 * own turn.
 */
export function zozeNews(last: ZozeMatchState | null, match: ZozeMatchState): string[] {
  const { hakemSeat, zozeSuit, matchSeed, dastIndex } = match
  const before = last?.matchSeed === matchSeed && last.dastIndex === dastIndex ? last : null
  const news: string[] = []
  if (zozeSuit && !before?.zozeSuit)
    news.push(
      `${hakemSeat === ME ? 'You declare' : `${ZOZE_PLAYER_NAMES[hakemSeat]} declares`} ${ZOZE_SUIT_NAMES[zozeSuit]} as zoze`,
    )
  for (const { seat, card } of playedIn(match).slice(before ? playedIn(before).length : 0))
    news.push(`${ZOZE_PLAYER_NAMES[seat]}: ${card.rank} of ${card.suit}`)
  for (const { winnerSeat } of match.completedTricks.slice(before?.completedTricks.length ?? 0))
    news.push(`${winnerSeat === ME ? 'You take' : `${ZOZE_PLAYER_NAMES[winnerSeat]} takes`} the trick`)
  const isMyTurn = myLegalCards(match).length > 0
  const wasMyTurn = before !== null && before.zozeSuit !== null && playedIn(before).length === playedIn(match).length
  if (isMyTurn && !wasMyTurn) news.push('Your turn')
  return news
}
