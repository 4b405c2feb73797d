import type { ReactNode } from 'react'
import { Banner } from '../../shell/controls/Banner'
import { Panel } from '../../shell/controls/Panel'
import type { KestaniProfileSectionId } from './ProfileJumps'

type KestaniProfilePanelProps = {
  section: KestaniProfileSectionId
  label: string
  /** What its banner says, and the end of the banner's test id. Without it the content brings its own. */
  banner?: { readonly text: string; readonly id: string }
  children: ReactNode
}

/** A part of the profile, to which its card leads. */
export const KestaniProfilePanel = ({ section, label, banner, children }: KestaniProfilePanelProps) => (
  <Panel className="k29-profile-panel" id={`kestani29-profile-${section}`} aria-label={label}>
    {banner && <Banner data-testid={`kestani29-profile-banner-${banner.id}`}>{banner.text}</Banner>}
    {children}
  </Panel>
)
