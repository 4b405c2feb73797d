import type { ReactNode } from 'react'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Shamsa } from './Shamsa'
import './zozeBrand.css'
import './ZozePageShell.css'

interface ZozePageShellProps {
  title: string
  backTo: string
  backLabel?: string
  children: ReactNode
}

/** The layout of the pages of Zoze: the application's page shell with its own colours and background. */
export function ZozePageShell({ title, backTo, backLabel, children }: ZozePageShellProps) {
  return (
    <PremiumPageShell
      title={title}
      subtitle="حکم"
      backTo={backTo}
      backLabel={backLabel}
      className="zoze-page"
      testId="zoze-page"
    >
      <svg className="zoze-page__sun" viewBox="-200 -200 400 400" aria-hidden="true">
        <Shamsa />
      </svg>
      <div className="zoze-page__body">{children}</div>
    </PremiumPageShell>
  )
}
