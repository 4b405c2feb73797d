/*
 * Reduces the state of the daily bonus to what the dock needs and draws it as one row. The lobby
 * calls `dailySummaryOf`, the dock passes the result on, and `kind` then selects the content of
 * the row. The functions for claiming and retrying travel inside the summary, so the row needs no
 * access to the hook.
 */
import type { ReactNode } from 'react'
import { SparkIcon } from '../../economy/daily/dailyIcons'
import { GuestRewardLink } from '../../economy/daily/GuestRewardLink'
import { nextRewardTime } from '../../economy/daily/nextRewardTime'
import type { DailyBonusState } from '../../economy/daily/useDailyBonus'
import { Button } from '../../shell/controls/Button'
import { formatCount } from '../../shell/texts/numberTexts'

/**
 * A union told apart by `kind`. `claim` exists only on 'available' and `retry` only on 'error', so
 * a button cannot be wired up in a state that lacks its action.
 */
export type PlayerDockDailySummary =
  | { readonly kind: 'guest' | 'loading' }
  | { readonly kind: 'claimed'; readonly day: number }
  | {
      readonly kind: 'available'
      readonly day: number
      readonly coins: number
      readonly xp: number
      readonly claim: () => void
      /**
       * Disables the button and changes its text, so a second click cannot start another claim.
       */
      readonly claiming: boolean
    }
  | { readonly kind: 'error'; readonly retry: () => void }

/** Returns the state and text of the daily bonus, or `null` while the economy is turned off. */
export function dailySummaryOf(state: DailyBonusState): PlayerDockDailySummary | null {
  // There is no default branch. Under strict type checks, a new kind of state fails to compile
  // here until it gets a case.
  switch (state.kind) {
    case 'off':
      return null
    case 'guest':
    case 'loading':
      return { kind: state.kind }
    case 'claimed':
      return { kind: 'claimed', day: state.snapshot.currentStreakDay }
    case 'available': {
      // An open bonus shows the day that a claim would reach, a claimed one the current day. With
      // `currentStreakDay` 2 and `nextStreakDay` 3, the row reads "Day 3" while the claim is open.
      const { nextStreakDay: day, coinsAvailable: coins, xpAvailable: xp } = state.snapshot
      return { kind: 'available', day, coins, xp, claim: state.claim, claiming: state.claiming }
    }
    case 'error':
      return { kind: 'error', retry: state.retry }
  }
}

/**
 * The frame stays the same in each state and only its content changes. As a polite live region, it
 * lets screen readers announce the change without interrupting.
 */
export const PlayerDockDailyBonus = ({ summary }: { summary: PlayerDockDailySummary }) => (
  <div
    className="v-row v-note pdock-daily"
    role="status"
    aria-live="polite"
    data-state={summary.kind}
    data-testid="player-dock-daily"
  >
    <SparkIcon />
    <b>Daily Bonus</b>
    <DailyContent summary={summary} />
  </div>
)

/**
 * Guest, loading, claimed and error texts share this test id, so `data-state` on the row tells
 * them apart.
 */
const StatusText = ({ children }: { children: ReactNode }) => (
  <span className="pdock-daily-words" data-testid="player-dock-daily-status">
    {children}
  </span>
)
const Day = ({ day }: { day: number }) => <span data-testid="player-dock-daily-day">Day {day}</span>

function DailyContent({ summary }: { summary: PlayerDockDailySummary }) {
  switch (summary.kind) {
    case 'guest':
      return (
        <>
          <StatusText>Sign in to claim</StatusText>
          <GuestRewardLink />
        </>
      )
    case 'loading':
      return <StatusText>Checking…</StatusText>
    // The time of the next reward is worked out during rendering, so the text changes only when
    // the row renders again.
    case 'claimed':
      return (
        <>
          <Day day={summary.day} />
          <StatusText>claimed · next at {nextRewardTime()}</StatusText>
        </>
      )
    // The label for screen readers includes the day, as the visible text "Claim" does not say what
    // is claimed.
    case 'available':
      return (
        <>
          <Day day={summary.day} />
          <span className="pdock-daily-words" data-testid="player-dock-daily-amount">
            +{formatCount(summary.coins)} Coins · +{formatCount(summary.xp)} XP
          </span>
          <Button
            tone="gold"
            size="small"
            disabled={summary.claiming}
            aria-label={`Claim Daily Bonus — Day ${summary.day}`}
            data-testid="player-dock-daily-claim"
            onClick={summary.claim}
          >
            {summary.claiming ? 'Claiming…' : 'Claim'}
          </Button>
        </>
      )
    case 'error':
      return (
        <>
          <StatusText>Couldn't sync</StatusText>
          <Button
            size="small"
            aria-label="Retry Daily Bonus"
            data-testid="player-dock-daily-retry"
            onClick={summary.retry}
          >
            Retry
          </Button>
        </>
      )
  }
}
