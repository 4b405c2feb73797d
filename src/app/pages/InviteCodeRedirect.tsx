/*
 * Forwards an invitation link to the private table page, with the code filled in if it is valid,
 * and shows a loading screen meanwhile.
 */
import { useEffect } from 'react'
import { useNavigate, useParams } from 'react-router'
import { InviteLoadingScreen } from '../../online/invites/InviteLoadingScreen'
import { validateJoinCode } from '../../online/invites/joinCode'

function inviteTarget(code: string): string {
  const validation = validateJoinCode(code)
  return validation.ok
    ? `/private-table?join=${encodeURIComponent(validation.normalised)}&tab=join&entry=deep_link`
    : '/private-table?tab=join&entry=deep_link_invalid_code'
}

export function InviteCodeRedirect() {
  const { code = '' } = useParams()
  const navigate = useNavigate()
  useEffect(() => {
    // Replaces the history entry; otherwise Back would return here and redirect again.
    navigate(inviteTarget(code), { replace: true })
  }, [code, navigate])
  return <InviteLoadingScreen code={code} />
}
