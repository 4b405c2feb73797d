import { useEffect, useMemo, useState } from 'react'
import type { TableView } from '../../engine/view/tableView'
import { LazyDialog } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { usePrefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { currentProduct } from '../../shell/product/product'
import { useTableSound } from '../../table/frame/useTableSound'
import { PlayTable } from '../../table/play/PlayTable'
import { CoachHighlightRing, highlightSelector } from './CoachHighlightRing'
import { Learn304Coach } from './Learn304Coach'
import { chapterPosition } from './tutorialChapters'
import type { TutorialFrame } from './tutorialFrame'
import { tutorialHandlers } from './tutorialHandlers'
import { TUTORIAL_FRAME_COUNT } from './tutorialScript'
import { useTutorialFrames } from './useTutorialFrames'
import { useTutorialSounds } from './useTutorialSounds'
import './Learn304Stage.css'

export interface Learn304StageProps {
  /** Index of the tutorial step to start with. Later changes have no effect. */
  initialFrameIndex?: number
  /** Defaults to the player's preference. */
  reducedMotion?: boolean
  /** Called for each step of the tutorial that is shown, including the first. */
  onFrameChange?: (index: number, frame: TutorialFrame) => void
  onSkip: () => void
  onBackToLobby: () => void
  onFinish: () => void
}

const TABLE_SETTINGS = lazyComponent(() => import('../../table/settings/TableSettings').then((m) => m.TableSettings))

/**
 * Delay in ms before the card or button for the next move gets the keyboard focus. The table renders its panels
 * slightly later than its cards.
 */
const PANEL_DELAY_MS = 120

/** The guided hand on the real table. The parent page decides where the player goes next. */
export function Learn304Stage(props: Learn304StageProps) {
  const { initialFrameIndex = 0, onFrameChange, onSkip, onBackToLobby, onFinish } = props
  const prefersReducedMotion = usePrefersReducedMotion()
  const reducedMotion = props.reducedMotion ?? prefersReducedMotion
  const [isSettingsOpen, setSettingsOpen] = useState(false)
  const { index, frame, advance } = useTutorialFrames(initialFrameIndex, isSettingsOpen, onFrameChange)
  const { id, group, state, coach, trigger } = frame
  const { isSoundOn, toggleSound } = useTableSound()
  const closeSettings = () => setSettingsOpen(false)
  useTutorialSounds(state)
  const [wrongMoves, setWrongMoves] = useState({ index, count: 0 })
  const wrongMoveCount = wrongMoves.index === index ? wrongMoves.count : 0
  const view = useMemo(() => withMatchScores(state, isSoundOn), [state, isSoundOn])
  const chapter = chapterPosition(group)
  const isLast = id === 'finish'
  const awaitTap = trigger.kind !== 'tap-continue' && trigger.kind !== 'auto'

  // For keyboard players, moves the focus to the card or button of the next move.
  useEffect(() => {
    const target = awaitTap && highlightSelector(coach.highlight)
    if (!target) return
    const timer = setTimeout(
      () => document.querySelector<HTMLElement>(target)?.focus({ preventScroll: true }),
      PANEL_DELAY_MS,
    )
    return () => clearTimeout(timer)
  }, [awaitTap, coach])

  return (
    <div
      className="l304-stage"
      data-testid="l304-engine-stage"
      data-frame-id={id}
      data-frame-index={index}
      data-frame-group={group}
    >
      <div className="l304-stage-table" data-testid="l304-engine-table-frame">
        <PlayTable
          state={view}
          on={tutorialHandlers(trigger, {
            advance: isLast ? onFinish : advance,
            onWrongMove: () => setWrongMoves({ index, count: wrongMoveCount + 1 }),
            exit: onBackToLobby,
            toggleSound,
            openSettings: () => setSettingsOpen(true),
          })}
          matchRecord={null}
          reason={group === 'trick-2' && state.trick.length === 0 ? 'In this lesson you lead Q♥' : undefined}
          reducedMotion={reducedMotion}
        />
      </div>
      {isSettingsOpen && (
        <LazyDialog
          code={TABLE_SETTINGS}
          onDismiss={closeSettings}
          props={{
            onClose: closeSettings,
            loss: 'The lesson waits for you.',
            path: `${currentProduct().routes.settings}?from=lesson`,
          }}
        />
      )}
      <CoachHighlightRing key={`${id} ${wrongMoveCount}`} highlight={coach.highlight} />
      <Learn304Coach
        coach={coach}
        chapterIndex={chapter.index}
        chapterTotal={chapter.total}
        chapterLabel={chapter.label}
        frameIndex={index}
        frameTotal={TUTORIAL_FRAME_COUNT}
        showContinue={trigger.kind === 'tap-continue' && !isLast}
        showFinish={isLast}
        awaitTap={awaitTap}
        onContinue={advance}
        onFinish={onFinish}
        onSkip={onSkip}
        onBackToLobby={onBackToLobby}
        wrongMoveCount={wrongMoveCount}
      />
    </div>
  )
}

/** Returns the table with the sound setting, and with each team's remaining lifelines as its match points. */
function withMatchScores(state: TableView, soundOn: boolean): TableView {
  const { teamA, teamB } = state.score
  return {
    ...state,
    score: {
      teamA: { ...teamA, matchPoints: teamA.lifelines },
      teamB: { ...teamB, matchPoints: teamB.lifelines },
    },
    cornerControls: { soundOn, reactionTrayOpen: false, floatingReaction: null },
  }
}
