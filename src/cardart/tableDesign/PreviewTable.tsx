import type { ReactNode } from 'react'
import { FeltOrnament } from '../felt/FeltOrnament'
import { PreviewHud, type PreviewHudProps } from './PreviewHud'
import { PreviewSeat } from './PreviewSeat'
import { PREVIEW_PLAYERS } from './previewPlayers'
import './PreviewTable.css'

interface PreviewTableProps {
  sceneId: string
  hud: PreviewHudProps
  /** Number of cards that each of the other three players still holds. */
  hiddenCards: number
  /** Set while the local player is active; otherwise no seat is. */
  turn?: { timerFraction: number; seconds: number; leader?: boolean }
  children: ReactNode
}

/** The parts that all scenes share: the table, the scores and the four players. */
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
