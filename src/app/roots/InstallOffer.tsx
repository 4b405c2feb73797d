import { useWhoPlays } from '../../accounts/session/whoPlays'
import { InstallPrompt } from '../../shell/overlays/InstallPrompt'

export const InstallOffer = () => <InstallPrompt player={useWhoPlays().kind} />
