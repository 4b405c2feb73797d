import { useEffect, useLayoutEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { Button } from '../controls/Button'
import { CloseButton } from '../controls/CloseButton'
import { Link } from '../history/Link'
import { isAtOrBelow } from '../product/isAtOrBelow'
import { isZozePage } from '../product/isZozePage'
import { currentGameName, currentProduct, PRODUCTS } from '../product/product'
import { installStore } from './installStore'
import { useInstallOffer } from './useInstallOffer'
import './InstallPrompt.css'

const EXCLUDED_PATHS = [
  ...Object.values(PRODUCTS).flatMap(({ routes }) => [
    routes.signIn,
    routes.phoneSignIn,
    routes.play,
    routes.privateTable,
    routes.onboarding,
  ]),
  // Invited friends arrive in the waiting room, where the install prompt would cover seats and buttons.
  '/private-room',
  '/zoze/play',
]
const VISIBLE_CHECK_MS = 400

/** Returns false if a dialog, the cookie banner or the "rotate your device" screen covers the element. */
function isVisibleOnScreen(element: HTMLElement): boolean {
  const { left, top, width, height } = element.getBoundingClientRect()
  return element.contains(document.elementFromPoint(left + width / 2, top + height / 2))
}

type InstallPromptProps = { player: 'unknown' | 'guest' | 'member' }

/**
 * Offers to install the current page's game on the home screen, if the browser supports that and the player has not
 * dismissed the prompt recently.
 */
export function InstallPrompt({ player }: InstallPromptProps) {
  const { pathname } = useLocation()
  const gameName = currentGameName()
  const excluded = isAtOrBelow(pathname, EXCLUDED_PATHS) || !installStore.isInstallable(gameName)
  const { mode, canInstall, busy, dismiss, install } = useInstallOffer(excluded)

  const banner = useRef<HTMLDivElement>(null)
  const isOffered = mode !== 'hidden' && !excluded && !(mode === 'ios' && player === 'unknown')
  // Style sheets read this attribute and reserve space for the prompt.
  useLayoutEffect(() => {
    document.documentElement.toggleAttribute('data-offers-install', isOffered)
  }, [isOffered])
  useEffect(() => {
    if (!isOffered) return
    const visibilityTimer = setInterval(() => {
      if (!banner.current || !isVisibleOnScreen(banner.current)) return
      clearInterval(visibilityTimer)
      installStore.dispatchInstallEvent('shown')
    }, VISIBLE_CHECK_MS)
    return () => clearInterval(visibilityTimer)
  }, [isOffered])

  if (!isOffered) return null

  return (
    <div
      ref={banner}
      className={`install-prompt install-prompt--${mode}`}
      role="status"
      aria-live="polite"
      data-testid={`install-prompt-${mode}`}
    >
      <span className="install-prompt-mark" aria-hidden="true">
        {gameName.charAt(0)}
      </span>
      {mode === 'android' ? (
        <>
          <span className="install-prompt-text">
            <strong>Install {gameName}</strong> — open it from your home screen.
          </span>
          <Button
            tone="gold"
            size="small"
            className="install-prompt-install"
            data-testid="install-prompt-install"
            disabled={!canInstall}
            onClick={install}
          >
            {busy ? '…' : 'Install'}
          </Button>
        </>
      ) : (
        <span className="install-prompt-text">
          <strong>Install {gameName}</strong>
          <br /> {player === 'guest' && !isZozePage() ? <SignInFirst /> : 'Tap'} the <strong>Share</strong> icon, then{' '}
          <strong>Add to Home Screen</strong>.
        </span>
      )}
      <CloseButton
        isInHeading
        aria-label="Dismiss install prompt"
        data-testid="install-prompt-close"
        onClick={dismiss}
      />
    </div>
  )
}

/**
 * Asks guests on iPhones to sign in before they install the game. An app on the home screen has its own storage, which
 * does not contain the guest's data. Zoze stores nothing that a guest could lose.
 */
const SignInFirst = () => (
  <>
    <Link className="v-link" to={currentProduct().routes.signIn} data-testid="install-prompt-signin">
      Sign in
    </Link>{' '}
    first, as guests start anew there. Then tap
  </>
)
