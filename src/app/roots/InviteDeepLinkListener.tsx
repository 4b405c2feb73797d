import { useEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { installInviteDeepLinks } from './inviteDeepLinks'

export function InviteDeepLinkListener() {
  const navigate = useRef(useNavigate())
  useEffect(() => {
    const installing = installInviteDeepLinks({ navigate: (path) => navigate.current(path, { replace: true }) })
    return () => {
      installing.then((remove) => remove()).catch(() => {})
    }
  }, [])
  return null
}
