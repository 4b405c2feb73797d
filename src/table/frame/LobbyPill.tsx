import { memo } from 'react'
import { ButtonLink } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import { useStageFlag } from '../stage/stageFlags'
import './LobbyPill.css'

/**
 * The link to the lobby, for large screens. Small screens have an exit button at the table instead. The lobby replaces
 * the table in the browser history, because "back" would start a new match.
 */
export const LobbyPill = memo(function LobbyPill() {
  useStageFlag('lobby-pill')
  return (
    <div className="lobby-pill" data-testid="game-premium-exit-overlay">
      <ButtonLink
        to={currentProduct().routes.lobby}
        replace
        data-testid="game-premium-exit-pill"
        title="Exit to lobby"
        aria-label="Exit to lobby"
      >
        <svg
          width="14"
          height="14"
          viewBox="0 0 14 14"
          fill="none"
          stroke="currentColor"
          strokeWidth={2}
          aria-hidden="true"
        >
          <path d="M9 2 4 7l5 5" />
        </svg>
        Lobby
      </ButtonLink>
    </div>
  )
})
