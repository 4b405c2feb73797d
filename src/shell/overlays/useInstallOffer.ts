import { useEffect, useState } from 'react'
import { addReplayingListener } from '../device/earlyEvents'
import { installStore } from './installStore'

const DISMISSAL_MS = 7 * 24 * 60 * 60 * 1000

/** The browser's `beforeinstallprompt` event, which TypeScript's DOM types do not contain. */
type InstallOffer = Event & { prompt(): Promise<unknown>; userChoice: Promise<{ outcome: string }> }
const isOffer = (event: Event): event is InstallOffer => 'prompt' in event && 'userChoice' in event

/**
 * How this browser can install the page. "hidden": installing is not supported, or the player dismissed the prompt
 * recently.
 */
type InstallMode = 'hidden' | 'android' | 'ios'

/**
 * Returns the state of the install prompt, and functions that install the game or dismiss the prompt. An open prompt
 * closes if `excluded` becomes true.
 */
export function useInstallOffer(excluded: boolean) {
  const [mode, setMode] = useState<InstallMode>('hidden')
  const [offer, setOffer] = useState<InstallOffer>()
  const [busy, setBusy] = useState(false)

  useEffect(() => {
    if (installStore.isInstalled()) return installStore.dispatchInstallEvent('native')
    const dismissedAt = installStore.dismissedAt()
    const now = Date.now()
    // A dismissal time in the future is ignored, because it was saved while the device's clock was fast.
    if (dismissedAt !== undefined && dismissedAt <= now && now - dismissedAt < DISMISSAL_MS) return

    const onOffer = (event: Event) => {
      if (!isOffer(event)) return
      event.preventDefault()
      setOffer(event)
      setMode('android')
    }
    if (installStore.isIosSafari()) setMode('ios')
    return addReplayingListener('beforeinstallprompt', onOffer)
  }, [])

  useEffect(() => {
    if (excluded && mode !== 'hidden') setMode('hidden')
  }, [excluded, mode])

  return {
    mode,
    canInstall: !busy && offer !== undefined,
    busy,

    dismiss() {
      installStore.rememberDismissal()
      installStore.dispatchInstallEvent('dismissed')
      setMode('hidden')
    },

    async install() {
      if (!offer) return
      setBusy(true)
      try {
        installStore.dispatchInstallEvent('prompted')
        await offer.prompt()
        const { outcome } = await offer.userChoice
        installStore.dispatchInstallEvent(outcome === 'accepted' ? 'accepted' : 'dismissed')
        installStore.rememberDismissal()
        setMode('hidden')
      } finally {
        // The browser accepts only one `prompt()` call for each event.
        setBusy(false)
        setOffer(undefined)
      }
    },
  }
}
