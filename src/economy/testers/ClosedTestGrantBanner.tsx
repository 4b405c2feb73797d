import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { Button } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import { formatCount } from '../../shell/texts/numberTexts'
import { CLOSED_TEST_COINS } from '../catalogues/prices'
import '../wallet/CoinChip.css'
import './ClosedTestGrantBanner.css'

const CLOSED_TEST_BANNER_DISMISS_MS = 12_000

const AMOUNT = formatCount(CLOSED_TEST_COINS)

const CLOSED_TEST_GRANT_COPY = Object.freeze({
  title: 'Closed Testing Bonus',
  message: `${AMOUNT} Velmora Coins have been added for testing.`,
})

const LOOK_MS = 250

type ClosedTestGrantBannerProps = {
  grantAppliedThisSession: boolean
  onDismiss?: () => void
  /** Time after which the banner disappears. With 0 it stays until the player dismisses it. */
  autoDismissMs?: number
}

/** Tells closed testers that they have received their coins. */
export function ClosedTestGrantBanner({
  grantAppliedThisSession,
  onDismiss,
  autoDismissMs,
}: ClosedTestGrantBannerProps) {
  const [isDismissed, setDismissed] = useState(false)
  const isOpen = grantAppliedThisSession && !isDismissed
  const dismiss = () => {
    setDismissed(true)
    onDismiss?.()
  }
  const latestDismiss = useRef(dismiss)
  latestDismiss.current = dismiss
  const showMs = autoDismissMs !== undefined && autoDismissMs >= 0 ? autoDismissMs : CLOSED_TEST_BANNER_DISMISS_MS

  useEffect(() => {
    if (!isOpen || showMs === 0) return
    let seenMs = 0
    const look = setInterval(() => {
      // The time behind a dialog does not count, because the banner cannot be read then.
      if (document.querySelector('dialog[open]')) return
      seenMs += LOOK_MS
      if (seenMs < showMs) return
      clearInterval(look)
      latestDismiss.current()
    }, LOOK_MS)
    return () => clearInterval(look)
  }, [isOpen, showMs])

  if (!isOpen) return null
  const { title, message } = CLOSED_TEST_GRANT_COPY
  return createPortal(
    <div
      className="tester-banner"
      role="status"
      aria-live="polite"
      aria-atomic="true"
      data-testid="closed-test-grant-banner"
    >
      <div className="v-card tester-banner-card">
        <i className="coin-disc" data-letter={currentProduct().name.charAt(0)} aria-hidden="true" />
        <div>
          <div className="v-heading" data-testid="closed-test-grant-banner-title">
            {title}
          </div>
          <div className="tester-banner-message" data-testid="closed-test-grant-banner-message">
            <strong>{AMOUNT}</strong> {message.slice(AMOUNT.length).trim()}
          </div>
        </div>
        <Button
          size="small"
          aria-label={`Dismiss ${title} banner`}
          data-testid="closed-test-grant-banner-dismiss"
          onClick={dismiss}
        >
          Got it
        </Button>
      </div>
    </div>,
    document.body,
  )
}
