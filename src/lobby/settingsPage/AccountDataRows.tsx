import { isPhoneApp } from '../../shell/device/bridge'
import { DATA_DELETION_PAGE, SUPPORT_MAIL } from '../../shell/product/contacts'
import { currentProduct } from '../../shell/product/product'
import { productOrigin } from '../../shell/sharing/siteOrigin'
import { ActionRow } from '../settingsKit/ActionRow'

/** Links to export or delete the player's stored data. */
export function AccountDataRows() {
  const { name } = currentProduct()
  // The deletion page has no link back to the game. Players of the phone app therefore read it in the browser.
  const deletionPage = isPhoneApp() ? productOrigin() + DATA_DELETION_PAGE : DATA_DELETION_PAGE
  return (
    <>
      <ActionRow
        testId="settings-export-data"
        variant="danger"
        name="Export my data"
        desc={`Email support to request a copy of your account data. We typically acknowledge within 5 business days. If no mail opens, write to ${SUPPORT_MAIL}.`}
        actionLabel="Request Export"
        href={`mailto:${SUPPORT_MAIL}?subject=${encodeURIComponent(`${name} Data Export Request`)}`}
      />
      <ActionRow
        testId="settings-delete-account"
        variant="danger"
        name="Delete account"
        desc="See how to permanently delete your account and game data. Cannot be undone."
        actionLabel="How to Delete"
        href={deletionPage}
      />
    </>
  )
}
