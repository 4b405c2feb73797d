import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { onPhoneBridge } from '../../shell/device/bridge'

/** Handles invite links that open the phone app. In a browser, the router handles them. */
export function InviteDeepLinkListener() {
  const navigate = useRef(useNavigate())
  useEffect(() => {
    if (!onPhoneBridge()) return
    const installing = Promise.all([import('./inviteDeepLinks'), import('./goToInvite')])
      .then(([{ installInviteDeepLinks }, { goToInvite }]) =>
        installInviteDeepLinks({
          navigate: (path) => goToInvite(path, (free) => navigate.current(free, { replace: true })),
        }),
      )
      .catch(() => undefined)
    return () => void installing.then((remove) => remove?.())
  }, [])
  return null
}
