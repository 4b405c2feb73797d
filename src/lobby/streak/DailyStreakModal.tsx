import { useEffect, useRef, useState } from 'react'
import { DAILY_STREAK_REWARDS } from '../../economy/catalogues/prices'
import { TransactionButton } from '../../economy/player/TransactionButton'
import { useTodayIso } from '../../economy/progression/useTodayIso'
import { Button } from '../../shell/controls/Button'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Dialog } from '../../shell/controls/Dialog'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import {
  claimDailyStreak,
  type DailyStreakStatus,
  dayAfter,
  getDailyStreakStatus,
  rewardOfDay,
  streakRecord,
} from './dailyStreak'
import './DailyStreakModal.css'

/** Delay between the claim and the closing of the dialog, in which the player sees the reward. */
const CLOSE_DELAY_MS = 1500

type DailyStreakModalProps = { open: boolean; onClose: () => void }

/** Shows the rewards of seven days, with a button that claims today's coins. */
export function DailyStreakModal({ open, onClose }: DailyStreakModalProps) {
  return open ? <OpenStreak onClose={onClose} /> : null
}

function subtitleOf(status: DailyStreakStatus): string {
  switch (status.kind) {
    case 'fresh':
      return 'Welcome — your first streak on this device begins today.'
    case 'broken':
      return 'Two days without a claim on this device. The streak resets — claim Day 1 to begin again.'
    case 'available':
      return "Today's reward is ready. Tomorrow continues the streak."
    case 'claimed_today':
      return `Already claimed. Come back tomorrow for Day ${dayAfter(status.currentDay)}.`
  }
}

function OpenStreak({ onClose }: { onClose: () => void }) {
  // These two hooks render the dialog again at midnight and after a claim in another tab, so that the button always
  // shows the current reward.
  useTodayIso()
  useLocalRecord(streakRecord)
  // The claimed day stays highlighted until the dialog closes.
  const [claimed, setClaimed] = useState<DailyStreakStatus | null>(null)
  const status = claimed ?? getDailyStreakStatus()
  const hasClaimed = claimed !== null
  const canClaim = status.kind !== 'claimed_today'
  const shownDay = canClaim ? status.nextDay : status.currentDay

  const close = useRef(onClose)
  close.current = onClose
  useEffect(() => {
    if (!hasClaimed) return
    const timer = setTimeout(() => close.current(), CLOSE_DELAY_MS)
    return () => clearTimeout(timer)
  }, [hasClaimed])

  const claim = () => {
    setClaimed(getDailyStreakStatus())
    claimDailyStreak()
  }

  return (
    <Dialog
      className="streak-dialog"
      label="Daily streak reward"
      testId="daily-streak-modal"
      onBack={onClose}
      data={{ 'data-state': status.kind }}
    >
      <div className="v-sheet streak-panel" data-claimed={hasClaimed}>
        <Eyebrow>Daily Streak</Eyebrow>
        <h2>{status.kind === 'broken' ? 'Streak Restart' : `Day ${shownDay} of 7`}</h2>
        <p className="v-hero-subtitle">{subtitleOf(status)}</p>
        <ol>
          {DAILY_STREAK_REWARDS.map((coins, index) => (
            <StreakDay key={coins} day={index + 1} shownDay={shownDay} />
          ))}
        </ol>
        {canClaim ? (
          <TransactionButton tone="gold" disabled={hasClaimed} data-testid="daily-streak-claim" onClick={claim}>
            {hasClaimed ? 'Claimed ✓' : `Claim ${formatLocalCount(status.rewardCoins)} coins`}
          </TransactionButton>
        ) : (
          <Button tone="gold" data-testid="daily-streak-close" onClick={onClose}>
            See you tomorrow
          </Button>
        )}
        <small className="v-note">
          Streak coins are kept on this device. They pay for table looks and the season pass.
        </small>
        {/* The close button is last in the dialog, so that the claim button gets the initial focus. */}
        <CloseButton aria-label="Close streak modal" data-testid="daily-streak-modal-close" onClick={onClose} />
      </div>
    </Dialog>
  )
}

const CHECK_MARK_PATH = 'M-7 .5-2.2 5.4 7-5'
const DIAMOND_PATH = 'M0-8 7 0 0 8-7 0Z'
const STAR_PATH = 'M0-9 2.6-3 9-2.6 4.1 1.6 5.7 8 0 4.5-5.7 8-4.1 1.6-9-2.6-2.6-3Z'

function StreakDay({ day, shownDay }: { day: number; shownDay: number }) {
  const state = day < shownDay ? 'past' : day === shownDay ? 'today' : 'future'
  return (
    <li className="v-row" data-day={day} data-state={state}>
      <span>DAY {day}</span>
      <svg viewBox="-20 -20 40 40" aria-hidden="true">
        <circle r="18" />
        {state === 'past' ? (
          <path className="streak-tick" d={CHECK_MARK_PATH} />
        ) : (
          <path d={day === 7 ? STAR_PATH : DIAMOND_PATH} />
        )}
      </svg>
      <b>+{formatLocalCount(rewardOfDay(day))}</b>
    </li>
  )
}
