/*
 * Shows the result of a dast for a moment between deals, and the result of the match at its end.
 * Both banners read their numbers from the match state and change nothing in it. The first appears
 * by itself after a delay; the second offers the ways to go on and asks for the focus on the first
 * of them.
 */
import { useEffect, useRef, useState } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { useFocusOnRequest } from '../../table/hand/useFocusOnRequest'
import { LOCAL_SEAT, OWN_TEAM, ZOZE_PLAYER_NAMES } from '../match/zozeRoster'
import { zozePartnerOfSeat } from '../rules/zozeSeats'
import type { ZozeMatchState } from '../rules/zozeState'
import { dastResultText } from './zozeAnnouncements'
import './ZozeBanners.css'

const PARTNER = ZOZE_PLAYER_NAMES[zozePartnerOfSeat(LOCAL_SEAT)]

/** How long the last trick of a deal stays visible before the banner with the result covers it. */
const LAST_TRICK_MS = 700

export function ZozeDastBanner({ match }: { match: ZozeMatchState }) {
  const { dastIndex, tricksWonInDast } = match
  const [isShown, setShown] = useState(false)
  useEffect(() => {
    // The empty dependency list starts the timer once, when the banner is mounted. A banner that
    // stayed mounted for the next dast would show at once, without the delay. Clearing the timer
    // stops it from setting state after the banner has gone.
    const timer = setTimeout(() => setShown(true), LAST_TRICK_MS)
    return () => clearTimeout(timer)
  }, [])
  if (!isShown) return null
  return (
    <div className="zoze-sign zoze-banner" data-testid="zoze-dast-banner">
      <p className="v-eyebrow">Dast {dastIndex + 1}</p>
      <h2>{dastResultText(match)}</h2>
      <p>
        {tricksWonInDast.A} — {tricksWonInDast.B} tricks
      </p>
    </div>
  )
}

/**
 * Render this only when the match has a winner: any value other than the player's own team,
 * including null, reads as a win for the opponents. The last entry of completedDasts is the dast
 * that ended the match, because it is added before the winner is set.
 */
export function ZozeMatchOver({ match, onRematch }: { match: ZozeMatchState; onRematch: () => void }) {
  const { matchWinnerTeamId, dastsWonInMatch, completedDasts } = match
  const resultLink = useRef<HTMLAnchorElement>(null)
  // The ref is read inside the function because it is still null while the component renders.
  useFocusOnRequest('over', () => resultLink.current)
  return (
    <section className="zoze-sign zoze-banner" aria-labelledby="zoze-over-title" data-testid="zoze-match-over">
      <p className="v-eyebrow">Match Over</p>
      <h2 id="zoze-over-title">
        {matchWinnerTeamId === OWN_TEAM ? (
          <>
            You + <span translate="no">{PARTNER}</span> win the match
          </>
        ) : (
          'Opponents win the match'
        )}
      </h2>
      <p>
        Dasts {dastsWonInMatch.A} — {dastsWonInMatch.B}
        {completedDasts.at(-1)?.isKot && ' · Final Dast was a Kot (×2)'}
      </p>
      <div className="zoze-banner__ways">
        {/* Both links replace the table in the history, because "back" would start a new match. */}
        <ButtonLink ref={resultLink} tone="gold" to="/zoze/match-summary" replace data-testid="zoze-view-summary">
          View Result
        </ButtonLink>
        <Button onClick={onRematch} data-testid="zoze-rematch">
          Rematch
        </Button>
        <ButtonLink to="/zoze/lobby" replace data-testid="zoze-back-to-lobby">
          Lobby
        </ButtonLink>
      </div>
    </section>
  )
}
