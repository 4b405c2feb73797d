import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { type ConsentCategory, consentStore, cookieSettingsOpen, hasConsent } from '../consent/consent'
import { Button } from '../controls/Button'
import { Link } from '../history/Link'
import { RETURNS_ON_BACK } from '../history/returnsOnBack'
import { useStore } from '../hooks/store'
import { currentProduct } from '../product/product'
import { type CookieChoices, CookieSettings } from './CookieSettings'
import './CookieConsent.css'

const OPTIONAL_COOKIES: readonly ConsentCategory[] = ['analytics', 'marketing']
const NO_CHOICES: CookieChoices = { analytics: false, marketing: false }

/**
 * Shortens the pages by the banner's height, so that the banner does not cover their buttons. Returns the clean-up
 * function.
 */
function reserveSpaceFor(banner: HTMLElement) {
  const { style } = document.documentElement
  const observer = new ResizeObserver(() => style.setProperty('--strip-height', `${banner.offsetHeight}px`))
  observer.observe(banner)
  return () => {
    observer.disconnect()
    style.removeProperty('--strip-height')
  }
}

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
  useEffect(() => {
    if (isBannerOpen && banner.current) return reserveSpaceFor(banner.current)
  }, [isBannerOpen])

  const cancelChanges = () => {
    // Until the player has answered the banner, the settings show unsaved changes again when they are reopened.
    if (savedChoices) setChangedChoices(null)
    cookieSettingsOpen.write(false)
  }

  const saveChoices = (next: CookieChoices) => {
    const isWithdrawal = OPTIONAL_COOKIES.some((category) => hasConsent(category) && !next[category])
    const { analytics, marketing } = next
    consentStore.save({ version: 1, acceptedAt: new Date().toISOString(), analytics, marketing, necessary: true })
    setChangedChoices(null)
    cookieSettingsOpen.write(false)
    // Services that are already running end only with the page.
    if (isWithdrawal) window.location.reload()
  }

  return (
    <>
      {isBannerOpen && (
        <section ref={banner} className="cookie-consent" aria-label="Cookie consent" data-testid="cookie-consent">
          <div className="cookie-consent-inner">
            <div className="cookie-consent-words">
              <h2 className="v-heading">Your privacy</h2>
              <p className="v-note">
                <span className="cookie-consent-story">
                  We use strictly-necessary cookies to keep you signed in and remember your language. Optional analytics
                  + marketing cookies help us measure adoption.{' '}
                </span>
                <Link
                  className="cookie-consent-policy"
                  to={`${currentProduct().routes.privacy}#cookies`}
                  state={RETURNS_ON_BACK}
                >
                  Cookie policy →
                </Link>
              </p>
            </div>
            <div className="cookie-consent-buttons">
              <Button data-testid="cookie-consent-settings" onClick={() => cookieSettingsOpen.write(true)}>
                Settings
              </Button>
              <Button
                data-testid="cookie-consent-reject"
                onClick={() => saveChoices({ analytics: false, marketing: false })}
              >
                Reject all
              </Button>
              <Button
                tone="gold"
                data-testid="cookie-consent-accept"
                onClick={() => saveChoices({ analytics: true, marketing: true })}
              >
                Accept all
              </Button>
            </div>
          </div>
        </section>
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
