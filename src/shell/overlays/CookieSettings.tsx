/*
 * Shows the cookie categories in a dialog, with a fixed switch for the necessary ones and a
 * working switch for each optional one. The component is fully controlled: switches display
 * `choices`, each toggle sends a new object to the parent, and the new value appears once the
 * parent passes it back. Saving and cancelling are left to the parent as well.
 */
import { useId } from 'react'
import { Button } from '../controls/Button'
import { Dialog } from '../controls/Dialog'
import { Switch } from '../controls/Switch'

/**
 * The keys must match the ids in `OPTIONAL`, because the switches use an id to read and replace a
 * choice.
 */
export type CookieChoices = { analytics: boolean; marketing: boolean }

/**
 * `as const` keeps the ids as literal types, so `choices[id]` is checked by the compiler. A
 * further category also needs a field in `CookieChoices`.
 */
const OPTIONAL = [
  {
    id: 'analytics',
    name: 'Analytics',
    description: 'Page-view + funnel measurement per device so we know what to fix first. No personal profile.',
  },
  {
    id: 'marketing',
    name: 'Marketing',
    description: 'Optional ad-network pixels we may add post-launch. Off by default.',
  },
] as const

type CookieSettingsProps = {
  /**
   * The choices to display, which may include changes that have not been saved.
   */
  choices: CookieChoices
  /**
   * Gets a complete new object, not just the changed field: switching marketing on from two
   * `false` values sends `analytics: false, marketing: true`.
   */
  onChange: (choices: CookieChoices) => void
  /**
   * Runs for the Cancel button and also when the dialog is dismissed, so both must have the same
   * effect.
   */
  onCancel: () => void
  /**
   * Passes no choices, because the parent already holds the current ones from `onChange`.
   */
  onSave: () => void
}

export function CookieSettings({ choices, onChange, onCancel, onSave }: CookieSettingsProps) {
  // Links the dialog to its heading, which gives it an accessible name, with an id that is unique
  // on the page.
  const titleId = useId()
  return (
    <Dialog
      className="cookie-settings-ground"
      labelledBy={titleId}
      testId="cookie-consent-overlay"
      onDismiss={onCancel}
    >
      {/* The panel takes the initial focus. Otherwise the first switch would look selected. */}
      <div className="v-sheet cookie-settings" tabIndex={-1}>
        <div className="cookie-settings-words">
          <h2 id={titleId} className="v-heading">
            Cookie settings
          </h2>
          <p className="v-note">
            Strictly-necessary cookies are always on (we need them to keep you signed in). Toggle the optional
            categories.
          </p>
          <div className="cookie-category">
            <div>
              <h3>Strictly necessary</h3>
              <p className="v-note">Auth session, language, route memory. Required for the site to work at all.</p>
            </div>
            <Switch label="Strictly-necessary cookies (always on)" checked disabled tabIndex={-1} onChange={() => {}} />
          </div>
          {OPTIONAL.map(({ id, name, description }) => (
            <div key={id} className="cookie-category">
              <div>
                <h3>{name}</h3>
                <p className="v-note">{description}</p>
              </div>
              <Switch
                label={`${name} cookies`}
                checked={choices[id]}
                data-testid={`cookie-consent-toggle-${id}`}
                onChange={(checked) => onChange({ ...choices, [id]: checked })}
              />
            </div>
          ))}
        </div>
        <div className="cookie-settings-buttons">
          <Button data-testid="cookie-consent-cancel" onClick={onCancel}>
            Cancel
          </Button>
          <Button tone="gold" data-testid="cookie-consent-save" onClick={onSave}>
            Save preferences
          </Button>
        </div>
      </div>
    </Dialog>
  )
}
