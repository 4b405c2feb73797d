import type { ReactNode } from 'react'
import './PremiumDetailView.css'

type PremiumDetailViewProps = {
  title?: ReactNode
  icon?: ReactNode
  /** Name of the screen that this detail belongs to. */
  breadcrumb?: string
  backLabel?: string
  onBack?: () => void
  variant?: 'default' | 'coins'
  testId?: string
  children?: ReactNode
}

/** A detail inside a hub page, with a way back of its own. */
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
    <div className="pdv-root" data-testid={testId} data-variant={variant}>
      <div className="pdv-topbar">
        <button
          type="button"
          className="pdv-back"
          data-testid="premium-detail-back"
          aria-label={`Back to ${breadcrumb || 'previous'}`}
          onClick={() => onBack?.()}
        >
          <span className="pdv-back-icon" aria-hidden="true">
            ‹
          </span>
          {backLabel || breadcrumb || 'Back'}
        </button>
        {breadcrumb && (
          <span className="pdv-breadcrumb" data-testid="premium-detail-breadcrumb">
            {breadcrumb}
          </span>
        )}
      </div>
      <div className="pdv-titlebar">
        {icon && (
          <span className="pdv-title-icon" data-testid="premium-detail-title-icon" aria-hidden="true">
            {icon}
          </span>
        )}
        <h2 className="pdv-title" data-testid="premium-detail-title">
          {title}
        </h2>
      </div>
      <div className="pdv-body" data-testid="premium-detail-body">
        {children}
      </div>
    </div>
  )
}
