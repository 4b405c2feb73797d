/*
 * Shows the daily wheel in a dialog and turns the state of the daily spin into a spin button, a
 * busy button or the reward. The result comes with the state passed in; nothing here draws a slot.
 * Once the state is claimed, a resting angle is derived from the winning slot and handed to the
 * wheel, which animates towards it. That angle stays in component state, so a later day's spin
 * continues from it.
 */
import { useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Dialog } from '../../shell/controls/Dialog'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import type { DailyWheelSlot } from '../catalogues/dailyWheel'
import { formatDailyReward } from './DailyTile'
import { SparkIcon, TrophyIcon, WheelCoinIcon } from './dailyIcons'
import { nextRewardTime } from './nextRewardTime'
import { SpinningWheel, type WheelPosition } from './SpinningWheel'
import { DAILY_WHEEL, type DailySpinSnapshot, type DailyWheelState } from './useDailyWheel'
import { landingAngle, SLOT_DEGREES } from './wheelSlots'
import './DailyWheelModal.css'

type DailyWheelModalProps = { state: DailyWheelState; onClose: () => void; prefersReducedMotion: boolean }
type OpenWheelState = Extract<DailyWheelState, { snapshot: DailySpinSnapshot }>

/** Dialog with the wheel. Renders nothing while there is no data, for example after a failed spin. */
export function DailyWheelModal({ state, ...rest }: DailyWheelModalProps) {
  // A state without a snapshot unmounts OpenWheel and drops its landing, so after a failed spin
  // the wheel starts again from angle 0.
  return 'snapshot' in state ? <OpenWheel state={state} {...rest} /> : null
}

function OpenWheel({ state, onClose, prefersReducedMotion }: DailyWheelModalProps & { state: OpenWheelState }) {
  const { snapshot } = state
  // Equal angles at the start mean that the wheel has nothing to animate until a landing is set.
  const [landing, setLanding] = useState<WheelPosition & { day: string }>({ day: '', from: 0, angle: 0 })
  const day = DAILY_WHEEL.dayKey(snapshot)
  const hasLanded = state.kind === 'claimed'
  // Setting state during rendering makes React render again before it shows the result. The day
  // comparison ends that loop after one pass, and keeps the same landing object afterwards, so
  // that the wheel does not spin twice for one day.
  if (hasLanded && day !== landing.day) {
    const { index } = snapshot.lastSlot
    // Slot 2 lies 90° clockwise from the top, so a turn of -90° brings it there. Reduced motion
    // uses that angle directly, while landingAngle adds full turns, such as 2565° for slot 7 when
    // starting from 0.
    const angle = prefersReducedMotion ? -SLOT_DEGREES * index : landingAngle(index, landing.angle)
    setLanding({ day, from: landing.angle, angle })
  }

  return (
    <Dialog className="dw-dialog" labelledBy="daily-wheel-title" testId="daily-wheel-modal" onDismiss={onClose}>
      <div className="v-sheet dw-panel">
        <div className="dw-banner" aria-hidden="true">
          Daily Wheel
        </div>
        <header className="dw-head">
          <Eyebrow>Free Every Day</Eyebrow>
          <h2 className="v-heading" id="daily-wheel-title">
            Daily Reward Wheel
          </h2>
          <p>One spin per day. Every slot is a reward — no losing slots, ever.</p>
        </header>
        <SpinningWheel
          rest={landing}
          phase={hasLanded ? 'landed' : state.kind === 'spinning' ? 'waiting' : 'ready'}
          reducedMotion={prefersReducedMotion}
        />
        <div className="dw-action">
          {state.kind === 'available' && (
            <Button tone="gold" aria-label="Spin the wheel" data-testid="daily-wheel-spin-now" onClick={state.spin}>
              Spin the Wheel
            </Button>
          )}
          {state.kind === 'spinning' && (
            <Button tone="gold" busy aria-label="Spinning" data-testid="daily-wheel-spinning">
              Spinning…
            </Button>
          )}
          {hasLanded && <SpinResult snapshot={snapshot} />}
        </div>
        <StreakNote streakDay={snapshot.streakDay} />
        {/* Last in the dialog, so that the initial focus is on the spin button. */}
        <CloseButton aria-label="Close Daily Wheel" data-testid="daily-wheel-close" onClick={onClose} />
      </div>
    </Dialog>
  )
}

/**
 * The Record type makes a new slot kind a compile error until it has an icon.
 */
const RESULT_ICONS: Readonly<Record<DailyWheelSlot['kind'], () => React.ReactNode>> = {
  coins: WheelCoinIcon,
  xp_bonus: SparkIcon,
  coins_royal: TrophyIcon,
}

function SpinResult({ snapshot }: { snapshot: DailySpinSnapshot }) {
  const { lastSlot, lastAwardedCoins, lastAwardedXp, lastMultiplier } = snapshot
  const ResultIcon = RESULT_ICONS[lastSlot.kind]
  return (
    <div className="v-sheen dw-result" role="status" aria-live="polite" data-testid="daily-wheel-result">
      <ResultIcon />
      <span>
        <strong className="v-heading" data-testid="daily-wheel-result-label">
          {formatDailyReward(lastAwardedCoins, lastAwardedXp, 'Velmora Coins')}
        </strong>
        <small data-testid="daily-wheel-result-meta">
          {lastSlot.label} · {lastMultiplier === 2 ? 'Day-7 streak ×2 multiplier' : `Next at ${nextRewardTime()}`}
        </small>
      </span>
    </div>
  )
}

function streakDayStatus(day: number, streakDay: number) {
  // Today is tested first, so on day 7 the last dot is `today` and not `apex`. A streak of 3 gives
  // done, done, today, three times future, then apex.
  if (day === streakDay) return 'today'
  if (day < streakDay) return 'done'
  return day === 7 ? 'apex' : 'future'
}

/**
 * With the role `img`, assistive technology reads the note as one picture with one label instead
 * of seven separate dots.
 */
function StreakNote({ streakDay }: { streakDay: number }) {
  return (
    <div
      className="dw-streak"
      role="img"
      aria-label={`Streak day ${streakDay} of 7 · Day 7 doubles your spin reward`}
      data-testid="daily-wheel-streak-note"
    >
      <span>Streak day {streakDay} of 7</span>
      <span className="dw-dots">
        {[1, 2, 3, 4, 5, 6, 7].map((day) => (
          <i key={day} data-state={streakDayStatus(day, streakDay)}>
            {day === 7 && '×2'}
          </i>
        ))}
      </span>
    </div>
  )
}
