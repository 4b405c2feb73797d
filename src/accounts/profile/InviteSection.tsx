import type { ReactNode } from 'react'
import { HeroHead } from '../../shell/controls/HeroHead'
import { Panel } from '../../shell/controls/Panel'

/** The panel "Invite friends" of the profile page. `children` contains the invite buttons. */
export const InviteSection = ({ children }: { children: ReactNode }) => (
  <Panel data-testid="profile-invite-panel">
    <HeroHead
      align="start"
      title={<span data-testid="pp-section-banner-invite">Invite friends to Velmora 304</span>}
      aside="Share the game with friends. Pick a channel — every invite goes through the same premium share row used everywhere in the app."
    />
    <div data-testid="profile-invite-row">{children}</div>
  </Panel>
)
