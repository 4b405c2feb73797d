import type { ReactNode } from 'react'
import { FeltOrnament } from '../felt/FeltOrnament'
import { PreviewHud, type PreviewHudProps } from './PreviewHud'
import { PreviewSeat } from './PreviewSeat'
import { PREVIEW_PLAYERS } from './previewPlayers'
import './PreviewTable.css'

interface PreviewTableProps {
  sceneId: string
  hud: PreviewHudProps
  /** Number of closed cards that each of the other three players holds. */
  hiddenCards: number
  /** Countdown of the local player. Omitted unless it is this player's turn. */
  turn?: { timerFraction: number; seconds: number; leader?: boolean }
  children: ReactNode
}

/** The game table with everything that all previews show: the scores and the four players. */
export function PreviewTable({ sceneId, hud, hiddenCards, turn, children }: PreviewTableProps) {
  return (
    <div className="velmora-table" data-testid={`v304-scene-${sceneId}`}>
      <div className="vp-felt">
        <FeltOrnament />
      </div>
      <PreviewHud {...hud} />
      {PREVIEW_PLAYERS.map((player) => (
        <PreviewSeat
          key={player.position}
          {...player}
          cardCount={hiddenCards}
          {...(player.position === 'bottom' && turn ? { active: true, ...turn } : undefined)}
        />
      ))}
      {children}
    </div>
  )
}
