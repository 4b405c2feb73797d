import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../accounts/session/useAuth'
import { DATA_DELETION_PAGE, SUPPORT_MAIL } from '../../shell/product/contacts'
import { currentProduct } from '../../shell/product/product'
import { ActionRow } from '../settingsKit/ActionRow'
import { DangerNote } from '../settingsKit/DangerNote'
import { SettingsSection } from '../settingsKit/SettingsSection'

export function AccountActions() {
  const navigate = useNavigate()
  const { status, signOut } = useAuth()
  const [isLeaving, setLeaving] = useState(false)
  const { name, routes } = currentProduct()
  const isSignedIn = status === 'authenticated'

  async function leave() {
    setLeaving(true)
    // Whatever the backend says, the session on this device is over.
    if (isSignedIn) await signOut().catch(() => {})
    setLeaving(false)
    navigate(routes.signIn)
  }

  return (
    <div className="settings-main">
      <SettingsSection
        id="danger"
        tone="danger"
        title="ACCOUNT ACTIONS"
        description="Critical, irreversible."
        bannerTestId="settings-section-banner"
      >
        <DangerNote>
          Danger zone. Export and Delete are permanent — there is no undo. Sign Out only ends this device's session.
        </DangerNote>
        <ActionRow
          testId="settings-signout"
          variant="danger"
          name="Sign out"
          desc={`Ends your session with the ${name} server on this device. What you have earned here waits for you.`}
          actionLabel={isSignedIn ? 'Sign Out' : 'Back to sign-in'}
          busy={isLeaving}
          busyLabel="Signing out…"
          onAction={() => void leave()}
        />
        <ActionRow
          testId="settings-export-data"
          variant="danger"
          name="Export my data"
          desc="Email support to request a copy of your account data. We typically acknowledge within 5 business days."
          actionLabel="Request Export"
          href={`mailto:${SUPPORT_MAIL}?subject=${encodeURIComponent(`${name} Data Export Request`)}`}
        />
        <ActionRow
          testId="settings-delete-account"
          variant="danger"
          name="Delete account"
          desc="See how to permanently delete your account and game data. Cannot be undone."
          actionLabel="How to Delete"
          href={DATA_DELETION_PAGE}
        />
      </SettingsSection>
      <ActionRow
        testId="settings-actions-done"
        name="Changes saved automatically"
        desc="Every setting counts from the moment you change it"
        actionLabel="Done"
        to={routes.lobby}
      />
    </div>
  )
}
