import { useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { useAuth } from '../session/useAuth'

/** The way out for a player on a device that others use too. */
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
