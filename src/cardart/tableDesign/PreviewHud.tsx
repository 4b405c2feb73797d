import type { ReactNode } from 'react'
import type { SuitLetter } from '../suitLetters'
import { PreviewSuit } from './PreviewSuit'
import type { PreviewTeam } from './previewPlayers'
import './PreviewHud.css'

const LIVES = 10

export interface PreviewHudProps {
  bid: number
  bidder: string
  trumpState: 'closed' | 'open'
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
        <Fact name="Current bid">
          {bid}{' '}
          <span>
            by <b>{bidder}</b>
          </span>
        </Fact>
        <Fact name="Trump">
          {trumpState === 'closed' ? (
            '🔒 Closed'
          ) : (
            <>
              <PreviewSuit suit={trumpSuit} /> Open
            </>
          )}
        </Fact>
        <Fact name="Trick">
          {trick}
          <span> / {totalTricks}</span>
        </Fact>
      </dl>
      <TeamLives team="B" value={teamB} />
    </div>
  )
}

function Fact({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div>
      <dt>{name}</dt>
      <dd>{children}</dd>
    </div>
  )
}

function TeamLives({ team, value }: { team: PreviewTeam; value: number }) {
  return (
    <div className="vp-lives vp-plate" data-team={team}>
      <div className="vp-lives__team">
        <strong>Team {team}</strong>
        <span className="vp-lives__pips">
          {Array.from({ length: LIVES }, (_, i) => (
            <i key={i} data-lit={i < value} />
          ))}
        </span>
      </div>
      <b>{value}</b>
    </div>
  )
}
