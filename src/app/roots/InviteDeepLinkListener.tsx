import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { isPhoneApp } from '../../shell/device/bridge'

/** Handles invite links that open the phone app. In a browser, the router handles them. */
export function InviteDeepLinkListener() {
  const navigate = useRef(useNavigate())
  useEffect(() => {
    if (!isPhoneApp()) return
    const installation = Promise.all([import('./inviteDeepLinks'), import('./openInvite')])
      .then(([{ installInviteDeepLinks }, { openInvite }]) =>
        installInviteDeepLinks({
          navigate: (path) => openInvite(path, (target) => navigate.current(target, { replace: true })),
        }),
      )
      .catch(() => undefined)
    return () => void installation.then((remove) => remove?.())
  }, [])
  return null
}
