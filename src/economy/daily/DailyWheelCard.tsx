/*
 * Shows the daily wheel as a tile and opens the wheel itself in a dialog whose code is loaded
 * separately. The spin state comes from the props, while the card keeps only whether the dialog is
 * closed, open or interrupted by an error. An effect adjusts that value when the kind of state
 * changes, and the buttons in the tile change it directly. The dialog gets the same state object
 * as the tile, so both show the same spin.
 */
import { useEffect, useRef, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { LazyDialog } from '../../shell/controls/LazyPart'
import { preloadedComponent } from '../../shell/controls/lazyComponent'
import { Link } from '../../shell/history/Link'
import { usePrefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { currentProduct } from '../../shell/product/product'
import { DailyTile, type DailyTileVariant, formatDailyReward } from './DailyTile'
import { WheelIcon } from './dailyIcons'
import type { DailySpinSnapshot, DailyWheelState } from './useDailyWheel'

/**
 * Created once at module level, so that every render passes the same component to the dialog.
 */
const WHEEL_MODAL = preloadedComponent(() => import('./DailyWheelModal').then((m) => m.DailyWheelModal))

const LABELS = {
  guest: 'Daily Wheel — sign in to spin',
  loading: 'Checking Daily Wheel',
  error: 'Daily Wheel error',
  available: "Daily Wheel — today's spin ready",
  claimed: 'Daily Wheel — already spun today',
  spinning: 'Daily Wheel — spinning',
} as const

type DailyWheelCardProps = {
  state: DailyWheelState
  variant?: DailyTileVariant
  /** Opens the wheel automatically, once it is loaded. */
  opensAutomatically?: boolean
}

/** Shows whether today's spin is available, and opens the wheel. Renders nothing while the economy is turned off. */
export function DailyWheelCard({ state, variant = 'compact', opensAutomatically = false }: DailyWheelCardProps) {
  // After a failed spin the wheel is hidden. It appears again when the player retries, but not when the connection
  // comes back by itself.
  const [wheel, setWheel] = useState<'closed' | 'open' | 'interrupted'>('closed')
  // A ref, because remembering the automatic opening must not cause another render.
  const hasOpenedAutomatically = useRef(false)
  const reducedMotion = usePrefersReducedMotion()
  const { kind } = state
  const open = () => setWheel('open')
  const close = () => setWheel('closed')

  // A spin that fails goes from 'open' to 'interrupted', which hides the dialog. If the state then
  // becomes 'available' without a press on Retry, the value stays 'interrupted' and the dialog
  // stays hidden.
  useEffect(() => {
    if (kind === 'spinning') setWheel('open')
    // The update function reads the current value, so `wheel` need not be a dependency. A closed
    // wheel stays closed.
    if (kind === 'error') setWheel((wheel) => (wheel === 'open' ? 'interrupted' : wheel))
    // Waits through 'loading' until the day's result is known. The ref then prevents the change
    // from 'available' to 'claimed' from reopening a wheel that the player has closed.
    if (!opensAutomatically || hasOpenedAutomatically.current || (kind !== 'available' && kind !== 'claimed')) return
    hasOpenedAutomatically.current = true
    setWheel('open')
  }, [kind, opensAutomatically])

  // Must come after the hooks, which React needs to run in the same order on every render.
  if (kind === 'off') return null
  return (
    <>
      <DailyTile
        testId="daily-wheel"
        className="dw-card"
        variant={variant}
        state={kind}
        label={LABELS[kind]}
        title="Daily Wheel"
        icon={<WheelIcon />}
      >
        <DailyWheelContent
          state={state}
          onOpen={open}
          onRetry={() => setWheel((wheel) => (wheel === 'interrupted' ? 'open' : wheel))}
        />
      </DailyTile>
      {wheel === 'open' && (
        <LazyDialog
          code={WHEEL_MODAL}
          props={{ state, onClose: close, prefersReducedMotion: reducedMotion }}
          onDismiss={close}
        />
      )}
    </>
  )
}

/**
 * The multiplier is only mentioned, not applied to the amount: 600 coins with multiplier 2 give
 * "+600 Coins · ×2".
 */
const spunText = ({ lastAwardedCoins, lastAwardedXp, lastMultiplier }: DailySpinSnapshot) =>
  `${formatDailyReward(lastAwardedCoins, lastAwardedXp)}${lastMultiplier === 2 ? ' · ×2' : ''}`

type ContentProps = { state: DailyWheelState; onOpen: () => void; onRetry: () => void }

function DailyWheelContent({ state, onOpen, onRetry }: ContentProps) {
  const status = (text: string) => (
    <span className="daily-tile-status" data-testid="daily-wheel-status">
      {text}
    </span>
  )
  switch (state.kind) {
    // Needed for the type only, as the card has already returned for this kind.
    case 'off':
      return null
    case 'guest':
      return (
        <Link className="v-link" to={currentProduct().routes.signIn} data-testid="daily-wheel-status">
          Sign in to spin
        </Link>
      )
    case 'loading':
      return status('Checking Daily Wheel…')
    case 'error':
      return (
        <>
          {status("Couldn't sync Daily Wheel")}
          <Button
            size="small"
            aria-label="Retry Daily Wheel"
            data-testid="daily-wheel-retry"
            onClick={() => {
              // Brings back a dialog hidden by the error, but does not open one that the player
              // had closed.
              onRetry()
              state.retry()
            }}
          >
            Retry
          </Button>
        </>
      )
    case 'available':
      return (
        <>
          {status("Today's spin ready")}
          <Button
            tone="gold"
            size="small"
            aria-label="Open Daily Wheel to spin"
            data-testid="daily-wheel-spin"
            onClick={onOpen}
          >
            Spin
          </Button>
        </>
      )
    // Both kinds offer the same button, so a dialog closed during the spin can be reopened. The
    // reward is shown only once the state is 'claimed'.
    case 'spinning':
    case 'claimed':
      return (
        <>
          <span className="daily-tile-amount" data-testid="daily-wheel-amount">
            {state.kind === 'claimed' ? spunText(state.snapshot) : 'Spinning…'}
          </span>
          <Button size="small" aria-label="View today's spin reward" data-testid="daily-wheel-view" onClick={onOpen}>
            View
          </Button>
        </>
      )
  }
}
