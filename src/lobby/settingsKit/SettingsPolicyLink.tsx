import type { ReactNode } from 'react'
import { Link } from 'react-router'

type SettingsPolicyLinkProps = { to: string; icon: ReactNode; name: ReactNode; desc: ReactNode; testId?: string }

/** A tile that leads to a page to read. */
export function SettingsPolicyLink({ to, icon, name, desc, testId = 'settings-policy-link' }: SettingsPolicyLinkProps) {
  return (
    <Link to={to} className="sp-policy-link" data-testid={testId}>
      <span className="sp-policy-icon" aria-hidden="true">
        {icon}
      </span>
      <span className="sp-policy-text">
        <span className="sp-row-name">{name}</span>
        <span className="sp-row-desc">{desc}</span>
      </span>
      <span className="sp-policy-arrow" aria-hidden="true">
        ›
      </span>
    </Link>
  )
}
