import { type ComponentProps, useState } from 'react'
import { useNavigate } from 'react-router'
import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { currentProduct } from '../../shell/product/product'
import { ActionRow } from '../settingsKit/ActionRow'

const OTHER_DEVICES_NOTE =
  ' To sign out all other devices, choose a new password: “Forgot password?” on the sign-in page.'

/** Signs out on this device and opens the product's sign-in page. */
export function SignOutRow({ variant }: Pick<ComponentProps<typeof ActionRow>, 'variant'>) {
  const navigate = useNavigate()
  const { signOut, user } = useAuth()
  const [isLeaving, setLeaving] = useState(false)
  const { name, routes } = currentProduct()
  const isSignedIn = useIdentity().kind !== 'guest'

  async function leave() {
    setLeaving(true)
    // The local session ends even if the request to the backend fails.
    if (isSignedIn) await signOut().catch(() => {})
    setLeaving(false)
    // The next sign-in opens the lobby instead of these settings.
    navigate(`${routes.signIn}?next=${routes.lobby}`)
  }

  return (
    <ActionRow
      testId="settings-signout"
      variant={variant}
      name="Sign out"
      desc={`Ends your session with the ${name} server on this device. What you have earned here waits for you.${user?.email ? OTHER_DEVICES_NOTE : ''}`}
      actionLabel={isSignedIn ? 'Sign Out' : 'Back to sign-in'}
      busy={isLeaving}
      busyLabel="Signing out…"
      onAction={() => void leave()}
    />
  )
}
