import { useEffect, useState } from 'react'
import { hearFromStart } from '../device/earlyEvents'
import { installStore } from './installStore'

const DISMISSAL_MS = 7 * 24 * 60 * 60 * 1000

/** The browser's offer to install the page; no standard types it yet. */
type InstallOffer = Event & { prompt(): Promise<unknown>; userChoice: Promise<{ outcome: string }> }
const isOffer = (event: Event): event is InstallOffer => 'prompt' in event && 'userChoice' in event

/** How this browser lets a page be installed; hidden: not at all, or not again so soon. */
type InstallMode = 'hidden' | 'android' | 'ios'

/** `excluded`: the page has no room for it; an offer that was open is gone then. */
export function useInstallOffer(excluded: boolean) {
  const [mode, setMode] = useState<InstallMode>('hidden')
  const [offer, setOffer] = useState<InstallOffer>()
  const [busy, setBusy] = useState(false)

  useEffect(() => {
    if (installStore.isInstalled()) return installStore.announce('native')
    const dismissedAt = installStore.dismissedAt()
    const now = Date.now()
    // A dismissal in the future was noted while the device's clock ran ahead.
    if (dismissedAt !== undefined && dismissedAt <= now && now - dismissedAt < DISMISSAL_MS) return

    const onOffer = (event: Event) => {
      if (!isOffer(event)) return
      event.preventDefault()
      setOffer(event)
      setMode('android')
    }
    if (installStore.isIosSafari()) setMode('ios')
    return hearFromStart('beforeinstallprompt', onOffer)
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
      installStore.announce('dismissed')
      setMode('hidden')
    },

    async install() {
      if (!offer) return
      setBusy(true)
      try {
        installStore.announce('prompted')
        await offer.prompt()
        const { outcome } = await offer.userChoice
        installStore.announce(outcome === 'accepted' ? 'accepted' : 'dismissed')
        installStore.rememberDismissal()
        setMode('hidden')
      } finally {
        // An offer opens its dialog only once.
        setBusy(false)
        setOffer(undefined)
      }
    },
  }
}
