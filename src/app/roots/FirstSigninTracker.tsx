import { useEffect, useRef } from 'react'
import type { AuthSession } from '../../accounts/session/authClient'
import type { AuthUser } from '../../accounts/session/authUser'
import { useAuth } from '../../accounts/session/useAuth'
import { APP_VERSION } from '../../shell/analytics/appVersion'
import { appPlatform, emitSigninComplete } from '../../shell/analytics/marketingEvents'
import { analyticsStarted } from '../../shell/analytics/productAnalytics'
import { readText, writeText } from '../../shell/storage/storage'
import { detectSigninProvider } from './signinProvider'

const SEEN_KEY = 'velmora304:marketing:first_signin_seen'

/** Reports each sign-in during a visit, and whether it is the first on this device. */
function useFirstSigninEvent(user: AuthUser | null, session: AuthSession | null) {
  const reported = useRef<string>(undefined)
  useEffect(() => {
    if (reported.current === user?.id) return
    reported.current = user?.id
    if (!user) return
    // Players who return from Google, Facebook or an e-mail link are signed in before the client has started.
    void analyticsStarted.then(() => {
      if (reported.current !== user.id) return
      const isFirst = readText(SEEN_KEY) !== '1'
      emitSigninComplete({
        provider: detectSigninProvider(user, session),
        is_first_signin: isFirst,
        platform: appPlatform(),
        app_version: APP_VERSION,
        user_state: 'signed_in',
      })
      if (isFirst) writeText(SEEN_KEY, '1')
    })
  }, [user, session])
}

export function FirstSigninTracker() {
  const { user, session } = useAuth()
  useFirstSigninEvent(user, session)
  return null
}
