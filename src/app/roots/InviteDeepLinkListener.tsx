import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { onPhoneBridge } from '../../shell/device/bridge'

/** In a browser the address itself is the link; only the phone app is handed others. */
export function InviteDeepLinkListener() {
  const navigate = useRef(useNavigate())
  useEffect(() => {
    if (!onPhoneBridge()) return
    const installing = import('./inviteDeepLinks')
      .then(({ installInviteDeepLinks }) =>
        installInviteDeepLinks({ navigate: (path) => navigate.current(path, { replace: true }) }),
      )
      .catch(() => undefined)
    return () => void installing.then((remove) => remove?.())
  }, [])
  return null
}
