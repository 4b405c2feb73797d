import type { ReactNode } from 'react'
import { Banner } from '../../shell/controls/Banner'
import { Panel } from '../../shell/controls/Panel'
import type { KestaniProfileSectionId } from './ProfileSectionLinks'

type KestaniProfilePanelProps = {
  section: KestaniProfileSectionId
  label: string
  /** `text` is the heading, and `id` the end of its test id. Omitted if the content has its own heading. */
  banner?: { readonly text: string; readonly id: string }
  children: ReactNode
}

/** A section of the profile page. `ProfileSectionLinks` at the top of the page links to it. */
export const KestaniProfilePanel = ({ section, label, banner, children }: KestaniProfilePanelProps) => (
  <Panel className="k29-profile-panel" id={`kestani29-profile-${section}`} aria-label={label}>
    {banner && <Banner data-testid={`kestani29-profile-banner-${banner.id}`}>{banner.text}</Banner>}
    {children}
  </Panel>
)
