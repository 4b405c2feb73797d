import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { Button } from '../../shell/controls/Button'
import { currentProduct } from '../../shell/product/product'
import { formatCount } from '../../shell/texts/numberTexts'
import './CoinChip.css'
import './GrantBanner.css'

export const GRANT_BANNER_MS = 12_000

const VISIBILITY_CHECK_MS = 250

type GrantBannerProps = {
  title: string
  coins: number
  /** Continues the number of coins: "500" is followed by "Velmora Coins have been added." */
  message: string
  onDismiss?: () => void
  /** Time after which the banner disappears. With 0 it stays until the player dismisses it. */
  autoDismissMs?: number
  testId: string
}

/** Tells players that they have received coins for something that they have not just done on this page. */
export function GrantBanner({
  title,
  coins,
  message,
  onDismiss,
  autoDismissMs = GRANT_BANNER_MS,
  testId,
}: GrantBannerProps) {
  const [isDismissed, setDismissed] = useState(false)
  const dismiss = () => {
    setDismissed(true)
    onDismiss?.()
  }
  const latestDismiss = useRef(dismiss)
  latestDismiss.current = dismiss

  useEffect(() => {
    if (isDismissed || autoDismissMs === 0) return
    let visibleMs = 0
    const refresh = setInterval(() => {
      // While a dialog covers the banner, the time is not counted, because players cannot read the banner then.
      if (document.querySelector('dialog[open]')) return
      visibleMs += VISIBILITY_CHECK_MS
      if (visibleMs < autoDismissMs) return
      clearInterval(refresh)
      latestDismiss.current()
    }, VISIBILITY_CHECK_MS)
    return () => clearInterval(refresh)
  }, [isDismissed, autoDismissMs])

  if (isDismissed) return null
  return createPortal(
    <div className="grant-banner" role="status" aria-live="polite" aria-atomic="true" data-testid={testId}>
      <div className="v-card grant-banner-card">
        <i className="coin-disc" data-letter={currentProduct().name.charAt(0)} aria-hidden="true" />
        <div>
          <div className="v-heading" data-testid={`${testId}-title`}>
            {title}
          </div>
          <div className="grant-banner-message" data-testid={`${testId}-message`}>
            <strong>{formatCount(coins)}</strong> {message}
          </div>
        </div>
        <Button size="small" aria-label={`Dismiss ${title} banner`} data-testid={`${testId}-dismiss`} onClick={dismiss}>
          Got it
        </Button>
      </div>
    </div>,
    document.body,
  )
}
