import { useLayoutEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { type ConsentCategory, consentStore, cookieSettingsOpen, hasConsent } from '../consent/consent'
import { useStore } from '../hooks/store'
import { CookieBanner } from './CookieBanner'
import { type CookieChoices, CookieSettings } from './CookieSettings'
import { reserveBannerSpace } from './reserveBannerSpace'

const OPTIONAL_COOKIES: readonly ConsentCategory[] = ['analytics', 'marketing']
const NO_CHOICES: CookieChoices = { analytics: false, marketing: false }

/** Asks once per device which optional cookies the player accepts. Also shows the settings to change the answer. */
export function CookieConsent() {
  // Renders the banner again after each navigation, because its link depends on the game to which the page belongs.
  useLocation()
  const savedChoices = useStore(consentStore)
  const isBannerOpen = savedChoices === null
  const settingsOpen = useStore(cookieSettingsOpen)
  const [changedChoices, setChangedChoices] = useState<CookieChoices | null>(null)
  const choices = changedChoices ?? savedChoices ?? NO_CHOICES

  const banner = useRef<HTMLElement>(null)
  // A layout effect, so that the page has its final height when it is painted for the first time.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the banner element appears and disappears with this value
  useLayoutEffect(() => reserveBannerSpace(banner.current), [isBannerOpen])

  const cancelChanges = () => {
    // Until the player has answered the banner, the settings show unsaved changes again when they are reopened.
    if (savedChoices) setChangedChoices(null)
    cookieSettingsOpen.write(false)
  }

  const saveChoices = (next: CookieChoices) => {
    const isWithdrawal = OPTIONAL_COOKIES.some((category) => hasConsent(category) && !next[category])
    consentStore.save(next)
    setChangedChoices(null)
    cookieSettingsOpen.write(false)
    // Services that are already running end only with the page.
    if (isWithdrawal) window.location.reload()
  }

  return (
    <>
      {isBannerOpen && (
        <CookieBanner ref={banner} onOpenSettings={() => cookieSettingsOpen.write(true)} onAnswer={saveChoices} />
      )}
      {settingsOpen && (
        <CookieSettings
          choices={choices}
          onChange={setChangedChoices}
          onCancel={cancelChanges}
          onSave={() => saveChoices(choices)}
        />
      )}
    </>
  )
}
