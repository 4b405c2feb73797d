/*
 * Shows the launch screen and decides when to leave it. Two effects drive `NativeLaunchScreen`:
 * one gives a sign-in that is still loading a time limit, the other passes each new status to
 * `launchRouteFor` and either waits, shows the error or schedules the navigation. The `failed`
 * flag chooses between `LaunchProgress`, which rotates the status texts, and `LaunchError`, which
 * offers a reload or the way to the lobby. Navigation replaces the history entry, so "back" does
 * not return here.
 */
import { useEffect, useRef, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { Velmora304RoyalLogo } from '../chrome/Velmora304RoyalLogo'
import { Button } from '../controls/Button'
import { usePrefersReducedMotion } from '../hooks/useMediaQuery'
import { LaunchScenery } from './LaunchScenery'
import { type LaunchAuthStatus, LOBBY_PATH, launchRouteFor } from './launchRouteFor'
import './NativeLaunchScreen.css'

/**
 * Applies only while the status is still "loading"; a status of "error" or "timeout" shows the
 * error at once.
 */
export const LAUNCH_TIMEOUT_MS = 6000
/**
 * Keeps the screen from merely flashing up when the sign-in state is known almost immediately.
 */
const MIN_DISPLAY_MS = 700
const STATUS_TEXT_MS = 1700
const FADE_MS = 280

const LAUNCH_STATUS_LINES = [
  'Preparing your table…',
  'Restoring your seat…',
  'Shuffling the deck…',
  'Connecting securely…',
] as const

type NativeLaunchScreenProps = {
  authStatus: LaunchAuthStatus
  /** Returns the onboarding's path if the player has not finished the onboarding. */
  onboardingRedirect: (path: string) => string | null | undefined
}

/** First screen of the phone app, shown until the player's sign-in state is known. */
export function NativeLaunchScreen({ authStatus, onboardingRedirect }: NativeLaunchScreenProps) {
  const navigate = useNavigate()
  const isLaunchHeld = useSearchParams()[0].get('launch-hold') === '1'
  const [failed, setFailed] = useState(false)
  // The initializer runs once, so later renders keep the first time. `performance.now()` is not
  // affected by changes of the system clock.
  const [mountedAt] = useState(() => performance.now())
  const [launchPath] = useState(() => window.location.pathname)

  // Holds the values of the newest render. Timers and effects read them here, so a new
  // `onboardingRedirect` or `navigate` function does not restart the effects and their timers.
  const latest = useRef({ authStatus, onboardingRedirect, navigate })
  latest.current = { authStatus, onboardingRedirect, navigate }

  useEffect(() => {
    // With `?launch-hold=1` neither effect does anything, so the screen stays until the parameter
    // goes away.
    if (isLaunchHeld) return
    const timer = setTimeout(() => {
      // Reads the ref because this closure would otherwise see the status from when the timer was
      // started.
      if (latest.current.authStatus === 'loading') setFailed(true)
    }, LAUNCH_TIMEOUT_MS)
    return () => clearTimeout(timer)
  }, [isLaunchHeld])

  useEffect(() => {
    if (isLaunchHeld) return
    // Still runs after the time limit has passed, so a late "authenticated" leaves the error
    // screen by itself.
    const route = launchRouteFor(authStatus, latest.current.onboardingRedirect)
    if (route === 'wait') return
    if (route === 'error') return setFailed(true)
    const leave = () => {
      // The link that opened the app may already have started loading another page.
      if (window.location.pathname === launchPath) latest.current.navigate(route, { replace: true })
    }
    // Waits only for the rest of the minimum time: a status known after 200 ms leaves after
    // another 500 ms, one known after 900 ms leaves with a delay of 0.
    const timer = setTimeout(leave, Math.max(0, MIN_DISPLAY_MS - (performance.now() - mountedAt)))
    // A status change before the timer fires cancels the outdated navigation.
    return () => clearTimeout(timer)
  }, [authStatus, isLaunchHeld, mountedAt, launchPath])

  // Works without a sign-in; unfinished onboarding still comes before the lobby.
  const openLobby = () => navigate(onboardingRedirect(LOBBY_PATH) ?? LOBBY_PATH, { replace: true })

  return (
    <main
      className="v304-launch"
      role="status"
      aria-live="polite"
      aria-label="Velmora 304 — preparing your table"
      data-testid="native-launch-screen"
      data-failed={failed || undefined}
    >
      <LaunchScenery />
      <div className="v304-launch-hero">
        <div className="v304-launch-stage" data-testid="native-launch-stage">
          <div className="v304-launch-halo" />
          {['north', 'east', 'south', 'west'].map((seat) => (
            <span key={seat} className={`v304-launch-seat ${seat}`} />
          ))}
          <div className="v304-launch-trump" data-testid="native-launch-trump" />
          <Velmora304RoyalLogo size={120} className="v304-launch-crest" testId="native-launch-logo" />
        </div>
        <div className="v-polished v304-launch-wordmark">VELMORA 304</div>
        <div className="v304-launch-divider">
          <i />
        </div>
        <div className="v304-launch-tagline">Four seats. One hidden trump.</div>
      </div>
      <div className="v304-launch-status">{failed ? <LaunchError onContinue={openLobby} /> : <LaunchProgress />}</div>
      <div className="v304-launch-maker">Orvelle · Games</div>
    </main>
  )
}

function LaunchProgress() {
  const isMotionReduced = usePrefersReducedMotion()
  const [line, setLine] = useState(0)
  const [fading, setFading] = useState(false)

  useEffect(() => {
    // With reduced motion the first text stays and no timer is started.
    if (isMotionReduced) return
    let fade: ReturnType<typeof setTimeout>
    // Each text fades after 1700 ms and is replaced 280 ms later, while it is faded. The fade must
    // stay shorter than the interval, so that at most one `fade` timer is pending. After index 3
    // the remainder leads back to 0.
    const rotation = setInterval(() => {
      setFading(true)
      fade = setTimeout(() => {
        setLine((lineIndex) => (lineIndex + 1) % LAUNCH_STATUS_LINES.length)
        setFading(false)
      }, FADE_MS)
    }, STATUS_TEXT_MS)
    return () => {
      clearInterval(rotation)
      // Before the first tick `fade` is still undefined, which `clearTimeout` ignores.
      clearTimeout(fade)
    }
  }, [isMotionReduced])

  return (
    <>
      <div className="v304-launch-rail" />
      <div className={fading ? 'v304-launch-line fading' : 'v304-launch-line'} data-testid="native-launch-status-text">
        {LAUNCH_STATUS_LINES[line]}
      </div>
      <div className="v-note" data-testid="native-launch-pure-skill">
        Pure skill card play
      </div>
    </>
  )
}

function LaunchError({ onContinue }: { onContinue: () => void }) {
  return (
    <>
      <div className="v-heading" data-testid="native-launch-error-headline">
        We couldn't reach the table
      </div>
      <div className="v-note">Check your connection and try again.</div>
      <div className="v304-launch-choices">
        <Button tone="gold" data-testid="native-launch-retry" onClick={() => window.location.reload()}>
          Retry
        </Button>
        <Button data-testid="native-launch-offline" onClick={onContinue}>
          Play offline
        </Button>
      </div>
    </>
  )
}
