/*
 * Draws the score bar: a lives plate for team A, the bid, trump and trick facts, and a lives plate
 * for team B. It holds no state and shows the numbers as they are passed in.
 */
import type { ReactNode } from 'react'
import type { SuitLetter } from '../suitLetters'
import { PreviewSuit } from './PreviewSuit'
import type { PreviewTeam } from './previewPlayers'
import './PreviewHud.css'

/**
 * Number of pips drawn per team, whatever the team's value is.
 */
const MAX_LIVES = 10

export interface PreviewHudProps {
  bid: number
  bidder: string
  trumpState: 'closed' | 'open'
  /**
   * Required even while the trump is closed, but shown only when trumpState is 'open'.
   */
  trumpSuit: SuitLetter
  trick: number
  totalTricks: number
  teamA: number
  teamB: number
}

export function PreviewHud({ bid, bidder, trumpState, trumpSuit, trick, totalTricks, teamA, teamB }: PreviewHudProps) {
  return (
    <div className="vp-hud" data-testid="v304-hud">
      <TeamLives team="A" value={teamA} />
      <dl className="vp-hud__facts vp-plate">
        <HudValue name="Current bid">
          {bid}{' '}
          <span>
            by <b>{bidder}</b>
          </span>
        </HudValue>
        <HudValue name="Trump">
          {trumpState === 'closed' ? (
            '🔒 Closed'
          ) : (
            <>
              <PreviewSuit suit={trumpSuit} /> Open
            </>
          )}
        </HudValue>
        <HudValue name="Trick">
          {trick}
          <span> / {totalTricks}</span>
        </HudValue>
      </dl>
      <TeamLives team="B" value={teamB} />
    </div>
  )
}

/**
 * The wrapping div keeps each name and its value together as one group inside the dl.
 */
function HudValue({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div>
      <dt>{name}</dt>
      <dd>{children}</dd>
    </div>
  )
}

/**
 * Pips with an index below the value are lit: 8 lights pips 0 to 7 and leaves two dark. A value
 * above 10 lights all ten, while the number beside them still shows the full value.
 */
function TeamLives({ team, value }: { team: PreviewTeam; value: number }) {
  return (
    <div className="vp-lives vp-plate" data-team={team}>
      <div className="vp-lives__team">
        <strong>Team {team}</strong>
        <span className="vp-lives__pips">
          {Array.from({ length: MAX_LIVES }, (_, i) => (
            <i key={i} data-lit={i < value} />
          ))}
        </span>
      </div>
      <b>{value}</b>
    </div>
  )
}
