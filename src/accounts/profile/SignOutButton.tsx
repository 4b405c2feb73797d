/*
 * Signs the player out through `useAuth` and shows a busy button until the request settles,
 * whether it succeeds or fails.
 */
import { useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { useAuth } from '../session/useAuth'

export function SignOutButton() {
  const { signOut } = useAuth()
  const [isBusy, setBusy] = useState(false)
  return (
    <Button
      data-testid="profile-sign-out"
      busy={isBusy}
      onClick={() => {
        setBusy(true)
        void signOut().finally(() => setBusy(false))
      }}
    >
      {isBusy ? 'Signing out…' : 'Sign out'}
    </Button>
  )
}
