/*
 * Shows a decorative title picture for a fixed time if the splash is due, and then renders
 * nothing. `BootSplash` handles the claim and the timer, while `SplashPicture` is pure markup that
 * depends only on its `kestani` flag.
 */
import { useEffect, useState } from 'react'
import { isKestaniContext } from '../product/isKestaniContext'
import { BOOT_SPLASH_MS, claimSplash, isSplashDue } from './claimSplash'
import './BootSplash.css'

/**
 * Splash screen with the game's name, shown once per browser tab. A production build also shows it before the
 * application has loaded.
 */
export function BootSplash() {
  // The function is passed uncalled, so React asks only for the initial state. Claiming the splash
  // afterwards therefore does not hide the one on screen.
  const [showing, setShowing] = useState(isSplashDue)

  useEffect(() => {
    if (!showing) return
    claimSplash()
    const timer = setTimeout(() => setShowing(false), BOOT_SPLASH_MS)
    // Leaving early cancels the timer, so it cannot set state after the component is gone.
    return () => clearTimeout(timer)
  }, [showing])

  return showing ? <SplashPicture kestani={isKestaniContext()} /> : null
}

export function SplashPicture({ kestani = false }: { kestani?: boolean }) {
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
