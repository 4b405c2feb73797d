/*
 * Shows the result of a match: the heading with its explanation, then a card with the scores of
 * both teams. On screen each score counts up from 0, while the live region receives the final
 * result as one text, independent of the animation. `ScoreSection` passes the whole content to
 * each `TeamScore`, which picks its own team and leaves the counting to `CountedScore`.
 */
import { type ReactNode, useEffect, useState } from 'react'
import type { Team } from '../../engine/rules/seats'
import { Card, Chip } from '../../shell/controls/Card'
import { useCountUp } from '../../shell/hooks/useCountUp'
import { useTestId } from '../../shell/product/testIds'
import { LiveRegion } from '../frame/LiveRegion'
import { SummaryAvatar } from './SummaryAvatar'
import type { SummaryContent } from './summaryContent'
import './ScoreSection.css'

/** Returns the result for screen readers, which would otherwise read only the title of the page. */
function announcementsFor(before: SummaryContent | null, content: SummaryContent): string[] {
  const { isSample, heading, line, scoreLabel, teams } = content
  const scores = [teams.A, teams.B].map(({ name, score }) => `${name} ${score}`)
  // Speaks once, when there is no earlier content, and stays silent for the sample. The text ends
  // like "Lifelines left: X 3, Y 0" for teams named X and Y. `line` needs its own full stop, as
  // only a space separates it from the label.
  return before || isSample ? [] : [`${heading}. ${line} ${scoreLabel}: ${scores.join(', ')}`]
}

/** The result of the match, with `children` below the score. */
export function ScoreSection({ content, children }: { content: SummaryContent; children?: ReactNode }) {
  const { isSample, eyebrow, heading, headingAside, chip, line, winner, lives } = content
  const id = useTestId()
  // `data-outcome` holds the letter of the winning team, or "none" if there is no winner; it does
  // not say whether the player won. `data-spent` further down is present only on entries with
  // exactly 0 left.
  return (
    <div className="ms-section ms-score" data-outcome={winner ?? 'none'}>
      <LiveRegion state={content} announcementsFor={announcementsFor} label="Result" testId={id('ms-result-words')} />
      <header className="ms-score__head" data-testid={id('ms-winner')}>
        <p className="ms-eyebrow">{eyebrow}</p>
        <h2>
          {heading}
          {headingAside}
        </h2>
        {chip && (
          <Chip className="ms-chip" tone="gold" data-team={chip.team}>
            <i aria-hidden="true" />
            {chip.text}
          </Chip>
        )}
        {line && <p className="ms-score__line">{line}</p>}
        {isSample && (
          <p className="ms-demo-notice" data-testid="ms-demo-notice">
            <b>Demonstration view</b> The numbers and players below are illustrative — real scores, captures, and MVP
            stats will appear after a real match completes.
          </p>
        )}
      </header>
      <Card as="div" className="ms-scorecard" data-testid={id('ms-score')}>
        <TeamScore team="A" content={content} />
        <span className="ms-versus">VS</span>
        <TeamScore team="B" content={content} />
        {lives && (
          <dl className="ms-lives">
            {lives.map(({ label, left, text }) => (
              <div key={label}>
                <dt>{label}</dt>
                <dd data-spent={left === 0 || undefined}>{text}</dd>
              </div>
            ))}
          </dl>
        )}
      </Card>
      {children}
    </div>
  )
}

function TeamScore({ team, content }: { team: Team; content: SummaryContent }) {
  const { name, players, score, lifeText } = content.teams[team]
  const id = useTestId()
  // False for both teams if `winner` is null, so a draw shows no crown.
  const isWinner = content.winner === team
  // React writes a false `data-winner` as the text "false" instead of omitting it, so styles must
  // compare the value. The players have their index as key because a summary without a log lists
  // two players called "Opponent" who have no seat; without a seat, the avatar is left out as
  // well.
  return (
    <div className="ms-team" data-team={team} data-winner={isWinner}>
      <p className="ms-team__name">
        {name}
        {isWinner && (
          <span role="img" aria-label="Winner">
            👑
          </span>
        )}
      </p>
      <CountedScore value={score} testId={id(`ms-team-${team.toLowerCase()}-score`)} />
      <p className="ms-team__label">{content.scoreLabel}</p>
      {lifeText && <p className="ms-team__life">{lifeText}</p>}
      <p className="ms-team__players">
        {players.map(({ seat, name: player }, index) => (
          <span key={index}>
            {seat && <SummaryAvatar seat={seat} name={player} />}
            <span className="ms-team__player" translate="no">
              {player}
            </span>
          </span>
        ))}
      </p>
    </div>
  )
}

function CountedScore({ value, testId }: { value: number; testId: string }) {
  // Starts at 0 and takes the real value in an effect, after the first render. If it started with
  // `value`, there would be no difference to count through.
  const [target, setTarget] = useState(0)
  useEffect(() => setTarget(value), [value])
  // Rounding keeps fractions off the screen while the number is between 0 and the score.
  const { shown } = useCountUp(target, { durationMs: 1400, roundValue: Math.round, respectsReducedMotion: true })
  return (
    <p className="ms-team__score" data-testid={testId} translate="no">
      {shown}
    </p>
  )
}
