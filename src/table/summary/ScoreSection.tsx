import { type ReactNode, useEffect, useState } from 'react'
import type { Team } from '../../engine/rules/seats'
import { useCountUp } from '../../shell/hooks/useCountUp'
import { SummaryFace } from './SummaryFace'
import type { SummaryContent } from './summaryContent'

/** How the match ended. `children` stand below the score. */
export function ScoreSection({ content, children }: { content: SummaryContent; children?: ReactNode }) {
  const { isSample, eyebrow, heading, line, winner } = content
  return (
    <div className="ms-section ms-score" data-outcome={winner ?? 'none'}>
      <header className="ms-score__head">
        <p className="ms-eyebrow">{eyebrow}</p>
        <h2>{heading}</h2>
        {isSample && (
          <p className="ms-sample-chip">
            <i aria-hidden="true" />
            Sample summary view
          </p>
        )}
        {line && <p className="ms-score__line">{line}</p>}
        {isSample && (
          <p className="ms-demo-notice" data-testid="ms-demo-notice">
            <b>Demonstration view</b> The numbers and players below are illustrative — real scores, captures, and MVP
            stats will appear after a real match completes.
          </p>
        )}
      </header>
      <div className="ms-scorecard">
        <TeamScore team="A" content={content} />
        <span className="ms-versus">VS</span>
        <TeamScore team="B" content={content} />
      </div>
      {children}
    </div>
  )
}

function TeamScore({ team, content }: { team: Team; content: SummaryContent }) {
  const { players, score } = content.teams[team]
  const isWinner = content.winner === team
  return (
    <div className="ms-team" data-team={team} data-winner={isWinner}>
      <p className="ms-team__name">
        TEAM {team}
        {isWinner && (
          <span role="img" aria-label="Winner">
            👑
          </span>
        )}
      </p>
      <CountedScore value={score} testId={`ms-team-${team.toLowerCase()}-score`} />
      <p className="ms-team__label">{content.scoreLabel}</p>
      <p className="ms-team__players">
        {players.map(({ seat, name }, index) => (
          <span key={index}>
            {seat && <SummaryFace seat={seat} name={name} />}
            {name}
          </span>
        ))}
      </p>
    </div>
  )
}

function CountedScore({ value, testId }: { value: number; testId: string }) {
  const [target, setTarget] = useState(0)
  useEffect(() => setTarget(value), [value])
  const { shown } = useCountUp(target, { durationMs: 1400, whole: Math.round, jumpWhenReduced: true })
  return (
    <p className="ms-team__score" data-testid={testId}>
      {shown}
    </p>
  )
}
