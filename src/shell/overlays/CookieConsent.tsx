import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { consentStore } from '../consent/consent'
import { Button } from '../controls/Button'
import { Link } from '../history/Link'
import { currentProduct } from '../product/product'
import { type CookieChoices, CookieSettings } from './CookieSettings'
import './CookieConsent.css'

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

/** Banner that asks once per device which optional cookies the player accepts. */
export function CookieConsent() {
  // Renders the banner again after each navigation, because its link depends on the game to which the page belongs.
  useLocation()
  const [isOpen, setIsOpen] = useState(() => consentStore.read() === null)
  const [settingsOpen, setSettingsOpen] = useState(false)
  const [choices, setChoices] = useState<CookieChoices>({ analytics: false, marketing: false })

  const banner = useRef<HTMLElement>(null)
  useEffect(() => {
    if (isOpen && banner.current) return reserveSpaceFor(banner.current)
  }, [isOpen])

  if (!isOpen) return null

  const saveChoices = ({ analytics, marketing }: CookieChoices) => {
    consentStore.save({ version: 1, acceptedAt: new Date().toISOString(), analytics, marketing, necessary: true })
    setIsOpen(false)
  }

  return (
    <>
      <section ref={banner} className="cookie-consent" aria-label="Cookie consent" data-testid="cookie-consent">
        <div className="cookie-consent-inner">
          <div className="cookie-consent-words">
            <h2 className="v-heading">Your privacy</h2>
            <p className="v-note">
              <span className="cookie-consent-story">
                We use strictly-necessary cookies to keep you signed in and remember your language. Optional analytics +
                marketing cookies help us measure adoption.{' '}
              </span>
              <Link className="cookie-consent-policy" to={currentProduct().routes.privacy}>
                Cookie policy →
              </Link>
            </p>
          </div>
          <div className="cookie-consent-buttons">
            <Button data-testid="cookie-consent-settings" onClick={() => setSettingsOpen(true)}>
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
      {settingsOpen && (
        <CookieSettings
          choices={choices}
          onChange={setChoices}
          onCancel={() => setSettingsOpen(false)}
          onSave={() => saveChoices(choices)}
        />
      )}
    </>
  )
}
