import { type CSSProperties, useRef } from 'react'
import { LiveRegion } from '../../table/frame/LiveRegion'
import { FocusAnchor } from '../../table/hand/FocusAnchor'
import { useTrickToast } from '../match/useTrickToast'
import { isMyDeclaration, myLegalCards, type ZozeTableActions } from '../match/useZozeMatch'
import { LOCAL_SEAT } from '../match/zozeRoster'
import { firstHakemCards } from '../rules/zozeDeal'
import { activeZozeSeat } from '../rules/zozeMatch'
import type { ZozeMatchState } from '../rules/zozeState'
import { useTableZoom } from './useTableZoom'
import { ZozeDastBanner, ZozeMatchOver } from './ZozeBanners'
import { ZozeDeclaration } from './ZozeDeclaration'
import { ZozeFelt } from './ZozeFelt'
import { ZozeHand } from './ZozeHand'
import { ZozeScoreBar } from './ZozeScoreBar'
import { ZozeSeat } from './ZozeSeat'
import { ZozeTrickArea } from './ZozeTrickArea'
import { zozeAnnouncements } from './zozeAnnouncements'
import '../brand/zozeBrand.css'
import './ZozeTable.css'

interface ZozeTableProps {
  match: ZozeMatchState
  on: ZozeTableActions
}

export function ZozeTable({ match, on }: ZozeTableProps) {
  const stage = useRef<HTMLDivElement>(null)
  const zoom = useTableZoom(stage)
  const toast = useTrickToast(match)
  const { phase, players, hakemSeat, dastIndex, completedTricks } = match
  const activeSeat = phase === 'PLAYING' ? activeZozeSeat(match) : null
  const isDeclaring = isMyDeclaration(match)
  const hand = players.find(({ seat }) => seat === LOCAL_SEAT)?.hand ?? []
  const size: CSSProperties = { zoom }
  return (
    <div ref={stage} className="zoze-stage" data-testid="zoze-game" data-watched="">
      <div className="zoze-table" style={size}>
        <ZozeFelt />
        <ZozeScoreBar match={match} />
        {players.map((player) => (
          <ZozeSeat
            key={player.seat}
            player={player}
            isHakem={player.seat === hakemSeat}
            isActive={player.seat === activeSeat}
          />
        ))}
        <ZozeTrickArea match={match} />
        <LiveRegion state={match} announcementsFor={zozeAnnouncements} label="Table" testId="zoze-words" />
        <FocusAnchor areCardsComing={phase === 'DAST_RESOLUTION' && hand.length === 0} hasCards={hand.length > 0} />
        <ZozeHand
          key={dastIndex}
          hand={hand}
          playableCards={myLegalCards(match)}
          turn={`${dastIndex}-${completedTricks.length}`}
          isHidden={isDeclaring}
          onPlay={on.play}
        />
        <div className="zoze-toast-place" aria-hidden="true">
          {toast && (
            <p key={toast} className="zoze-toast" data-testid="zoze-trick-toast" translate="no">
              {toast}
            </p>
          )}
        </div>
        {phase === 'DAST_RESOLUTION' && <ZozeDastBanner match={match} />}
        {phase === 'MATCH_OVER' && <ZozeMatchOver match={match} onRematch={on.rematch} />}
      </div>
      {isDeclaring && <ZozeDeclaration cards={firstHakemCards(match)} zoom={zoom} onDeclare={on.declare} />}
    </div>
  )
}
