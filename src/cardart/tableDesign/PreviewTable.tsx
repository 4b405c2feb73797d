import type { ReactNode } from 'react'
import { FeltOrnament } from '../felt/FeltOrnament'
import { PreviewHud, type PreviewHudProps } from './PreviewHud'
import { PreviewSeat } from './PreviewSeat'
import { PREVIEW_PLAYERS } from './previewPlayers'
import './PreviewTable.css'

interface PreviewTableProps {
  sceneId: string
  hud: PreviewHudProps
  /** How many cards each of the other three still holds. */
  hiddenCards: number
  /** The local player's turn; without it nobody is on turn. */
  turn?: { timerFraction: number; seconds: number; leader?: boolean }
  children: ReactNode
}

/** The felt with what every scene has: the figures above and the four players around it. */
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
