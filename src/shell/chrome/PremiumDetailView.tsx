/*
 * Frames a detail view with a header and a body. It keeps no state and does not navigate: the back
 * button only calls `onBack`, and the parent must then replace the view. `variant` reaches the DOM
 * as a data attribute and changes nothing else here.
 */
import type { ReactNode } from 'react'
import { Button } from '../controls/Button'
import { Eyebrow } from '../controls/Eyebrow'
import './detail.css'
import './PremiumDetailView.css'

type PremiumDetailViewProps = {
  title?: ReactNode
  /**
   * Decoration only, since it is hidden from screen readers. The title must make sense without it.
   */
  icon?: ReactNode
  /** Name of the parent page. */
  breadcrumb?: string
  /**
   * Visible text of the back button. If it is missing or empty, the breadcrumb is used, then
   * "Back". The accessible name ignores it: with breadcrumb "Shop" it is "Back to Shop", whatever
   * the label says.
   */
  backLabel?: string
  onBack?: () => void
  variant?: 'default' | 'coins'
  testId?: string
  children?: ReactNode
}

/** A detail view inside a main page, with its own back button. */
export function PremiumDetailView({
  title,
  icon,
  breadcrumb,
  backLabel,
  onBack,
  variant = 'default',
  testId = 'premium-detail-view',
  children,
}: PremiumDetailViewProps) {
  return (
    <div className="v-detail pdv-root" data-testid={testId} data-variant={variant}>
      <header className="v-detail-head">
        <Button
          size="small"
          data-testid="premium-detail-back"
          aria-label={`Back to ${breadcrumb || 'previous'}`}
          onClick={() => onBack?.()}
        >
          ‹ {backLabel || breadcrumb || 'Back'}
        </Button>
        {icon && (
          <span className="v-detail-sign" data-testid="premium-detail-title-icon" aria-hidden="true">
            {icon}
          </span>
        )}
        <h2 className="v-polished v-line v-detail-title" data-testid="premium-detail-title">
          {title}
        </h2>
        {breadcrumb && (
          <Eyebrow className="pdv-breadcrumb" data-testid="premium-detail-breadcrumb">
            {breadcrumb}
          </Eyebrow>
        )}
      </header>
      <div className="v-detail-body" data-testid="premium-detail-body">
        {children}
      </div>
    </div>
  )
}
