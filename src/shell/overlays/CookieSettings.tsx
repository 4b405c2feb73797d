import { useId } from 'react'
import { Dialog } from '../controls/Dialog'

export type CookieChoices = { analytics: boolean; marketing: boolean }

const OPTIONAL = [
  {
    id: 'analytics',
    name: 'Analytics',
    description: 'Anonymous page-view + funnel measurement so we know what to fix first. No personal profile.',
  },
  {
    id: 'marketing',
    name: 'Marketing',
    description: 'Optional ad-network pixels we may add post-launch. Off by default.',
  },
] as const

type CookieSettingsProps = {
  choices: CookieChoices
  onChange: (choices: CookieChoices) => void
  onCancel: () => void
  onSave: () => void
}

export function CookieSettings({ choices, onChange, onCancel, onSave }: CookieSettingsProps) {
  const titleId = useId()
  return (
    <Dialog
      className="cookie-settings-ground"
      labelledBy={titleId}
      testId="cookie-consent-overlay"
      onDismiss={onCancel}
    >
      {/* The panel takes the focus, so that no switch seems chosen. */}
      <div className="cookie-settings" tabIndex={-1}>
        <div className="cookie-settings-words">
          <h2 id={titleId} className="cookie-settings-title">
            Cookie settings
          </h2>
          <p className="cookie-settings-text">
            Strictly-necessary cookies are always on (we need them to keep you signed in). Toggle the optional
            categories.
          </p>
          <div className="cookie-category">
            <div>
              <h3>Strictly necessary</h3>
              <p>Auth session, language, route memory. Required for the site to work at all.</p>
            </div>
            <button
              type="button"
              role="switch"
              className="cookie-switch"
              aria-checked="true"
              aria-label="Strictly-necessary cookies (always on)"
              disabled
              tabIndex={-1}
            />
          </div>
          {OPTIONAL.map(({ id, name, description }) => (
            <div key={id} className="cookie-category">
              <div>
                <h3>{name}</h3>
                <p>{description}</p>
              </div>
              <button
                type="button"
                role="switch"
                className="cookie-switch"
                aria-checked={choices[id]}
                aria-label={`${name} cookies`}
                data-testid={`cookie-consent-toggle-${id}`}
                onClick={() => onChange({ ...choices, [id]: !choices[id] })}
              />
            </div>
          ))}
        </div>
        <div className="cookie-settings-buttons">
          <button type="button" className="cookie-button" data-testid="cookie-consent-cancel" onClick={onCancel}>
            Cancel
          </button>
          <button type="button" className="cookie-button primary" data-testid="cookie-consent-save" onClick={onSave}>
            Save preferences
          </button>
        </div>
      </div>
    </Dialog>
  )
}
