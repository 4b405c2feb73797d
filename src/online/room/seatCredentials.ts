import { loadOrCreateGuestIdentity } from '../../accounts/guest/guestIdentity'
import { authStore } from '../../accounts/session/authStore'

/** Returns the fields by which the server recognises the player's seat without moving it to this page. */
export const seatCredentials = (reconnectToken: string | undefined) => ({
  reconnectToken,
  accessToken: authStore.getSnapshot().session?.access_token,
  guestId: loadOrCreateGuestIdentity().guestId,
})
