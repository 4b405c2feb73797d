/*
 * Frames the progress of an invitation or rematch with a sentence on who is playing and the
 * table's code.
 */
import type { ReactNode } from 'react'
import { Panel } from '../../shell/controls/Panel'

/**
 * Without `isRematch` the text is that of a friend's invitation.
 */
type InvitationPanelProps = { code: string; isRematch?: boolean; children: ReactNode }

/** Tells invited players which table they join. `children` shows the progress. */
export const InvitationPanel = ({ code, isRematch, children }: InvitationPanelProps) => (
  <Panel className="private-table-invitation" data-testid="private-table-invitation">
    <p className="v-note">
      {isRematch ? 'Your friends play on at the private table' : 'A friend invites you to the private table'}
    </p>
    <strong translate="no">{code}</strong>
    {children}
  </Panel>
)
