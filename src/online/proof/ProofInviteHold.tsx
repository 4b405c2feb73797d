import { useSearchParams } from 'react-router'
import { InviteHold } from '../invites/InviteHold'

/** The screen of an opening invite link, which stays. */
export function ProofInviteHold() {
  const [query] = useSearchParams()
  return <InviteHold code={query.get('code') ?? 'ABC123'} proof />
}
