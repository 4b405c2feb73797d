import { useEffect, useState } from 'react'
import { isKestaniContext } from '../product/isKestaniContext'
import { readText, writeText } from '../storage/storage'
import './BootSplash.css'

export const BOOT_SPLASH_MS = 1400
const SHOWN_KEY = 'velmora304.bootSplashShown.v1'

/** The name of the game, once for each browser tab. */
export function BootSplash() {
  const [showing, setShowing] = useState(() => typeof window !== 'undefined' && readText(SHOWN_KEY, 'session') !== '1')

  useEffect(() => {
    if (!showing) return
    writeText(SHOWN_KEY, '1', 'session')
    const timer = setTimeout(() => setShowing(false), BOOT_SPLASH_MS)
    return () => clearTimeout(timer)
  }, [showing])

  if (!showing) return null
  const kestani = isKestaniContext()
  return (
    <div
      className={kestani ? 'pt-bootsplash pt-bootsplash--kestani29' : 'pt-bootsplash'}
      data-testid="boot-splash"
      data-game={kestani ? 'kestani29' : 'velmora304'}
      aria-hidden="true"
    >
      <div className="pt-bootsplash-wordmark">{kestani ? 'KESTANI 29' : 'VELMORA 304'}</div>
      <div className="pt-bootsplash-tagline">{kestani ? 'Ded Ovizade Davir Izodoru' : 'The Premium 304'}</div>
      <div className="pt-bootsplash-rule" />
    </div>
  )
}
