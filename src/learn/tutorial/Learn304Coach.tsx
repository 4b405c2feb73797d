import { useEffect, useRef } from 'react'
import { Button } from '../../shell/controls/Button'
import { CoachText } from './CoachText'
import type { TutorialCoach } from './tutorialFrame'
import './Learn304Coach.css'

interface Learn304CoachProps {
  coach: TutorialCoach
  /** Number of the chapter, starting at 1. */
  chapterIndex: number
  chapterTotal: number
  chapterLabel: string
  frameIndex: number
  frameTotal: number
  showContinue: boolean
  showFinish: boolean
  /** True if the tutorial continues when the player makes a move at the table. There is then no Continue button. */
  awaitTap: boolean
  onContinue: () => void
  onFinish: () => void
  onSkip: () => void
  onBackToLobby: () => void
  /** Number of wrong moves in this step. Each one highlights the Continue button, or the text in its place. */
  wrongMoveCount?: number
}

/** The coach's panel in the tutorial: the text for the current step, and the button that continues. */
export function Learn304Coach(props: Learn304CoachProps) {
  const { coach, chapterIndex, chapterTotal, chapterLabel, frameIndex, showContinue, showFinish, awaitTap } = props
  const { title, body, reasoning, reflection, highlight } = coach
  const isReading = showContinue || showFinish
  return (
    <section
      className="v-card l304-coach"
      role="dialog"
      aria-modal="false"
      aria-label={`Learn 304 tutorial — ${title}`}
      data-testid="l304v2-coach-overlay"
      data-chapter-index={chapterIndex}
      data-chapter-label={chapterLabel}
      data-frame-index={frameIndex}
      data-highlight-kind={highlight.kind}
    >
      <p className="v-note l304-coach-chapter" data-testid="l304v2-chapter">
        Lesson {chapterIndex} of {chapterTotal} · {chapterLabel}
      </p>
      <Button
        size="small"
        className="l304-coach-lobby"
        aria-label="Back to Lobby"
        data-testid="l304v2-coach-back-to-lobby"
        onClick={props.onBackToLobby}
      >
        Lobby
      </Button>
      <div className="l304-coach-words">
        {/* Frames that advance by themselves are too short to be read aloud. Screen readers announce the played
            cards instead. */}
        <div aria-live={isReading || awaitTap ? 'polite' : 'off'} aria-atomic="true">
          <h2 className="v-heading" data-testid="l304v2-coach-title">
            <CoachText text={title} />
          </h2>
          <div className="l304-coach-body" data-testid="l304v2-coach-body">
            {body.map((paragraph) => (
              <p key={paragraph}>
                <CoachText text={paragraph} />
              </p>
            ))}
          </div>
          {reasoning && (
            <p className="l304-coach-aside" data-testid="l304v2-coach-reasoning">
              <i aria-hidden="true">▸</i>
              <span>
                <CoachText text={reasoning} />
              </span>
            </p>
          )}
        </div>
        {reflection && (
          <p
            className="l304-coach-aside"
            data-tone="good"
            role="status"
            aria-live="polite"
            data-testid="l304v2-coach-reflection"
          >
            <i aria-hidden="true">✓</i>
            <span>
              <CoachText text={reflection} />
            </span>
          </p>
        )}
      </div>
      <Button
        size="small"
        className="l304-coach-skip"
        aria-label="Skip tutorial"
        data-testid="l304v2-coach-skip"
        onClick={props.onSkip}
      >
        Skip
      </Button>
      {isReading ? <ContinueButton {...props} /> : <Banner key={props.wrongMoveCount} {...props} />}
    </section>
  )
}

function ContinueButton({ frameIndex, showFinish, onContinue, onFinish, wrongMoveCount }: Learn304CoachProps) {
  const button = useRef<HTMLButtonElement>(null)
  // After each move at the table, the button gets the keyboard focus again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the focus must be set again for each frame
  useEffect(() => button.current?.focus({ preventScroll: true }), [frameIndex, wrongMoveCount])
  return (
    <Button
      key={wrongMoveCount}
      ref={button}
      data-reminds={wrongMoveCount ? true : undefined}
      tone="gold"
      className="l304-coach-on"
      data-testid={showFinish ? 'l304v2-coach-finish' : 'l304v2-coach-continue'}
      onClick={showFinish ? onFinish : onContinue}
    >
      {showFinish ? 'Play Quick Play' : 'Continue'}
    </Button>
  )
}

function Banner({ awaitTap, frameIndex, frameTotal, wrongMoveCount }: Learn304CoachProps) {
  return (
    <p
      className="l304-coach-on l304-coach-banner"
      data-reminds={wrongMoveCount ? true : undefined}
      role="status"
      aria-live="polite"
      data-testid="l304v2-coach-auto-banner"
      data-banner-kind={awaitTap ? 'act' : 'auto'}
    >
      {awaitTap ? 'Your turn · tap on the table' : 'Watching'} · {frameIndex + 1} / {frameTotal}
    </p>
  )
}
