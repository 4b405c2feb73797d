import { useSearchParams } from 'react-router'
import { InviteHold } from '../invites/InviteHold'

/** A test page that shows the loading screen of an invite link. */
export function ProofInviteHold() {
  const [query] = useSearchParams()
  return <InviteHold code={query.get('code') ?? 'ABC123'} proof />
}
