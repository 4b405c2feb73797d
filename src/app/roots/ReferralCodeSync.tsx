import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { signedInUserId, useIdentity } from '../../accounts/session/playerIdentity'
import { useReferralRedemption } from '../../economy/referral/useReferralRedemption'
import { LazyExtra } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { replaceUrl } from '../../shell/history/pageHistory'
import { currentProduct, PRODUCTS } from '../../shell/product/product'
import { readPendingReferralCode, storePendingReferralCode } from '../../shell/sharing/referral'
import { REFERRAL_PARAMETER } from '../../shell/sharing/referralParameter'
import { useIsCalmPage } from './useIsCalmPage'

const BANNER = lazyComponent(() =>
  import('../../economy/referral/ReferralGrantBanner').then((m) => m.ReferralGrantBanner),
)

/** The pages that a guest visits before signing in. */
const GUEST_PATHS = Object.values(PRODUCTS).flatMap(({ routes }) => [
  routes.home,
  routes.guestPlay,
  routes.onboarding,
  routes.lobby,
  routes.signIn,
  routes.phoneSignIn,
])

/**
 * Keeps a friend's invite code in the URL until the guest signs in, and redeems it on whatever page the player is then.
 * Links in a messenger open in the messenger's own browser, and a guest who continues in another one takes only the URL
 * along. The account may have been created in the first browser, so an account that already exists gets the code, too.
 */
export function ReferralCodeSync() {
  const { pathname, key } = useLocation()
  const identity = useIdentity()
  const { kind } = identity
  const isGuest = kind === 'guest'
  const guestCode = useRef<string | null>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each navigation removes the code from the URL
  useEffect(() => {
    if (!isGuest) return
    const code = readPendingReferralCode()
    guestCode.current = code
    const url = new URL(window.location.href)
    if (!code || !GUEST_PATHS.includes(url.pathname) || url.searchParams.has(REFERRAL_PARAMETER)) return
    url.searchParams.set(REFERRAL_PARAMETER, code)
    replaceUrl(url.href)
  }, [pathname, key, isGuest])

  useEffect(() => {
    if (kind !== 'member' || !guestCode.current) return
    storePendingReferralCode(guestCode.current)
    guestCode.current = null
  }, [kind])

  // After the effects above, which store the code that is redeemed.
  const { grantAppliedThisSession, invitee_coins_delta: coins } = useReferralRedemption(identity)
  const isCalmPage = useIsCalmPage(currentProduct())
  const userId = signedInUserId(identity)
  /** The player who has closed the banner. */
  const [readerId, setReaderId] = useState<string | null>(null)
  if (!grantAppliedThisSession || !isCalmPage || readerId === userId) return null
  return <LazyExtra code={BANNER} props={{ coins, onDismiss: () => setReaderId(userId) }} />
}
