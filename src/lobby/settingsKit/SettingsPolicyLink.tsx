/*
 * Draws a whole row as one link, with an icon, a name, a description and an arrow.
 */
import type { ReactNode } from 'react'
import { Link } from '../../shell/history/Link'
import '../../shell/controls/layout.css'

type SettingsPolicyLinkProps = {
  to: string
  /** History state for the policy page. */
  state?: unknown
  /**
   * Hidden from screen readers, as is the arrow. The link's accessible name comes from `name` and
   * `desc`, so the icon must not carry information of its own.
   */
  icon: ReactNode
  name: ReactNode
  desc: ReactNode
  testId?: string
}

/** Tile with a link to a policy page. */
export function SettingsPolicyLink(props: SettingsPolicyLinkProps) {
  const { to, state, icon, name, desc, testId = 'settings-policy-link' } = props
  return (
    <Link to={to} state={state} className="v-row sp-row sp-policy-link" data-testid={testId}>
      <span aria-hidden="true">{icon}</span>
      <span className="sp-row-text">
        <span className="sp-row-name">{name}</span>
        <span className="v-note sp-row-desc">{desc}</span>
      </span>
      <span aria-hidden="true">›</span>
    </Link>
  )
}
