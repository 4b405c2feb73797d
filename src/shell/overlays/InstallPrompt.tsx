import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { Button } from '../controls/Button'
import { CloseButton } from '../controls/CloseButton'
import { hearFromStart } from '../device/earlyEvents'
import { isAtOrBelow } from '../product/isAtOrBelow'
import { PRODUCTS } from '../product/product'
import { installStore } from './installStore'
import './InstallPrompt.css'

const DISMISSAL_MS = 7 * 24 * 60 * 60 * 1000
const EXCLUDED_PATHS = [
  ...Object.values(PRODUCTS).flatMap(({ routes }) => [
    routes.signIn,
    routes.phoneSignIn,
    routes.play,
    routes.privateTable,
    routes.onboarding,
  ]),
  // Friends come here by a link, and seats and buttons reach down to the lower edge.
  '/private-room',
]
const GLANCE_MS = 400

/** The browser's offer to install the page; no standard types it yet. */
type InstallOffer = Event & { prompt(): Promise<unknown>; userChoice: Promise<{ outcome: string }> }
const isOffer = (event: Event): event is InstallOffer => 'prompt' in event && 'userChoice' in event

type Mode = 'hidden' | 'android' | 'ios'

/** Not while a question, a dialog or the request to turn the phone lies over it. */
function isInSight(element: HTMLElement): boolean {
  const { left, top, width, height } = element.getBoundingClientRect()
  return element.contains(document.elementFromPoint(left + width / 2, top + height / 2))
}

/** Offers a place on the home screen, where the browser allows it and the player has not just declined. */
export function InstallPrompt() {
  const [mode, setMode] = useState<Mode>('hidden')
  const [offer, setOffer] = useState<InstallOffer>()
  const [busy, setBusy] = useState(false)
  const { pathname } = useLocation()

  useEffect(() => {
    if (installStore.isInstalled()) return installStore.announce('native')
    const dismissedAt = installStore.dismissedAt()
    if (dismissedAt !== undefined && Date.now() - dismissedAt < DISMISSAL_MS) return

    const onOffer = (event: Event) => {
      if (!isOffer(event)) return
      event.preventDefault()
      setOffer(event)
      setMode('android')
    }
    if (installStore.isIosSafari()) setMode('ios')
    return hearFromStart('beforeinstallprompt', onOffer)
  }, [])

  const excluded = isAtOrBelow(pathname, EXCLUDED_PATHS)
  useEffect(() => {
    if (excluded && mode !== 'hidden') setMode('hidden')
  }, [excluded, mode])

  const banner = useRef<HTMLDivElement>(null)
  const isOffered = mode !== 'hidden' && !excluded
  // For the page, which makes room.
  useLayoutEffect(() => {
    document.documentElement.toggleAttribute('data-offers-install', isOffered)
  }, [isOffered])
  useEffect(() => {
    if (!isOffered) return
    const glance = setInterval(() => {
      if (!banner.current || !isInSight(banner.current)) return
      clearInterval(glance)
      installStore.announce('shown')
    }, GLANCE_MS)
    return () => clearInterval(glance)
  }, [isOffered])

  if (!isOffered) return null

  const dismiss = () => {
    installStore.rememberDismissal()
    installStore.announce('dismissed')
    setMode('hidden')
  }

  const install = async () => {
    if (!offer) return
    setBusy(true)
    try {
      installStore.announce('prompted')
      await offer.prompt()
      const { outcome } = await offer.userChoice
      installStore.announce(outcome === 'accepted' ? 'accepted' : 'dismissed')
      installStore.rememberDismissal()
      setMode('hidden')
    } finally {
      // An offer opens its dialog only once.
      setBusy(false)
      setOffer(undefined)
    }
  }

  return (
    <div
      ref={banner}
      className={`install-prompt install-prompt--${mode}`}
      role="status"
      aria-live="polite"
      data-testid={`install-prompt-${mode}`}
    >
      <span className="install-prompt-mark" aria-hidden="true">
        V
      </span>
      {mode === 'android' ? (
        <>
          <span className="install-prompt-text">
            <strong>Install Velmora 304</strong> — open it from your home screen.
          </span>
          <Button
            tone="gold"
            size="small"
            className="install-prompt-install"
            data-testid="install-prompt-install"
            disabled={busy || !offer}
            onClick={install}
          >
            {busy ? '…' : 'Install'}
          </Button>
        </>
      ) : (
        <span className="install-prompt-text">
          <strong>Install Velmora 304</strong>
          <br /> Tap the <strong>Share</strong> icon, then <strong>Add to Home Screen</strong>.
        </span>
      )}
      <CloseButton inRow aria-label="Dismiss install prompt" data-testid="install-prompt-close" onClick={dismiss} />
    </div>
  )
}
