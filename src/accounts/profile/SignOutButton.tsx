import { useState } from 'react'
import { useAuth } from '../session/useAuth'

/** The way out for a player on a device that others use too. */
export function SignOutButton() {
  const { signOut } = useAuth()
  const [isBusy, setBusy] = useState(false)
  return (
    <button
      type="button"
      data-testid="profile-sign-out"
      disabled={isBusy}
      onClick={() => {
        setBusy(true)
        void signOut().finally(() => setBusy(false))
      }}
    >
      {isBusy ? 'Signing out…' : 'Sign out'}
    </button>
  )
}
