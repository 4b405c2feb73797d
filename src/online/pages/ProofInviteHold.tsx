import { useSearchParams } from 'react-router'
import { InviteLoadingScreen } from '../invites/InviteLoadingScreen'

/** A test page that shows the loading screen of an invite link. */
export function ProofInviteHold() {
  const [query] = useSearchParams()
  return <InviteLoadingScreen code={query.get('code') ?? 'ABC123'} proof />
}
