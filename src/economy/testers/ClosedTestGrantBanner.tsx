import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { Button } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import { formatCount } from '../../shell/texts/numberTexts'
import { CLOSED_TEST_COINS } from '../catalogues/prices'
import '../wallet/CoinChip.css'
import './ClosedTestGrantBanner.css'

const CLOSED_TEST_BANNER_DISMISS_MS = 12_000

const COINS_TEXT = formatCount(CLOSED_TEST_COINS)

const CLOSED_TEST_GRANT_COPY = Object.freeze({
  title: 'Closed Testing Bonus',
  message: `${COINS_TEXT} Velmora Coins have been added for testing.`,
})

const VISIBILITY_CHECK_MS = 250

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
  const displayMs = autoDismissMs !== undefined && autoDismissMs >= 0 ? autoDismissMs : CLOSED_TEST_BANNER_DISMISS_MS

  useEffect(() => {
    if (!isOpen || displayMs === 0) return
    let visibleMs = 0
    const refresh = setInterval(() => {
      // While a dialog covers the banner, the time is not counted, because players cannot read the banner then.
      if (document.querySelector('dialog[open]')) return
      visibleMs += VISIBILITY_CHECK_MS
      if (visibleMs < displayMs) return
      clearInterval(refresh)
      latestDismiss.current()
    }, VISIBILITY_CHECK_MS)
    return () => clearInterval(refresh)
  }, [isOpen, displayMs])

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
            <strong>{COINS_TEXT}</strong> {message.slice(COINS_TEXT.length).trim()}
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
