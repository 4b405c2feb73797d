/*
 * Passes the kind of the current identity to the install prompt.
 */
import { useIdentity } from '../../accounts/session/playerIdentity'
import { InstallPrompt } from '../../shell/overlays/InstallPrompt'

export const InstallOffer = () => <InstallPrompt player={useIdentity().kind} />
