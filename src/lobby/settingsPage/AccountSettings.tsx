/*
 * Draws the player's identity card and the account section with photo, name, e-mail and country.
 * The displayed user decides between the signed-in and the guest view, and the sign-in status only
 * separates a guest who can sign in from a build without sign-in. `accountTexts` supplies the
 * matching sentences for the card and the section. The country is kept apart from the account, in
 * the state of `CountryRow` and in the player's saved country.
 */
import { useState } from 'react'
import { useProfileAvatar } from '../../accounts/avatar/useProfileAvatar'
import { guestDisplayName } from '../../accounts/guest/guestIdentity'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { firstLetter } from '../../accounts/profile/firstLetter'
import { maskEmail } from '../../accounts/profile/maskEmail'
import { avatarUrlFromAuthUser, publicNameOf } from '../../accounts/session/authUser'
import { useDisplayedUser } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { Portrait } from '../../shell/controls/Portrait'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { COUNTRY_LIST } from '../country/countryList'
import { readPlayerCountry, savePlayerCountry } from '../country/playerCountry'
import { SettingsIdentityCard } from '../settingsKit/SettingsIdentityCard'
import { SettingsRow } from '../settingsKit/SettingsRow'
import { SettingsSection } from '../settingsKit/SettingsSection'
import { PlayerNameRow } from './PlayerNameRow'

/** Settings of the account and the public profile. */
export function AccountSettings() {
  // Compared only with `disabled` here. Whether the player counts as signed in depends on `user`.
  const { status } = useAuth()
  const user = useDisplayedUser()
  const { identity } = useGuestIdentity()
  // Hooks must run on every render, so this one is also called without a user and then gets `null`
  // as the id.
  const photo = useProfileAvatar(user?.id ?? null, avatarUrlFromAuthUser(user)).avatarUrl
  const { routes } = currentProduct()
  // The guest name is passed along for the case that there is no public name to show.
  const name = publicNameOf(user, guestDisplayName(identity))
  // The masked address is for the sentences on the page. The read-only e-mail field further down
  // shows the full one.
  const email = maskEmail(user?.email)
  // Without a user the photo is dropped, whatever the hook returned, so a guest's card shows the
  // first letter of the name.
  const photoUrl = user ? photo : null
  const texts = accountTexts(user !== null, status === 'disabled', email)

  return (
    <div className="settings-main">
      <SettingsIdentityCard
        status={user ? 'authed' : status === 'disabled' ? 'disabled' : 'guest'}
        headline={name}
        sub={texts.card}
        avatarUrl={photoUrl}
        avatarInitial={firstLetter(name)}
        {...(user && { ctaLabel: 'Edit profile', ctaTo: routes.profile, ctaVariant: 'muted' })}
        {...(!user && status !== 'disabled' && { ctaLabel: 'Sign In', ctaTo: routes.signIn })}
      />
      <SettingsSection id="account" title="ACCOUNT" bannerTestId="settings-section-banner">
        <p className="group-desc" data-testid="settings-account-status">
          {texts.status}
        </p>
        {user && (
          <SettingsRow
            testId="settings-avatar-row"
            name="Profile photo"
            desc={
              photoUrl
                ? 'Shown on your profile, lobby header, and table seat.'
                : 'Add a photo so other players recognise you at the table.'
            }
            control={
              <>
                <Portrait
                  className="settings-portrait"
                  photo={photoUrl}
                  letter={firstLetter(name)}
                  alt="Profile photo"
                  data-testid="settings-avatar-tile"
                  photoTestId="settings-avatar-photo"
                />
                <Link
                  to={routes.profile}
                  className="v-button"
                  data-size="small"
                  data-testid="settings-avatar-edit-link"
                >
                  Change
                </Link>
              </>
            }
          />
        )}
        <PlayerNameRow />
        <SettingsRow
          testId="settings-email"
          name="Email"
          desc="Used for sign-in and recovery"
          disabled={!user}
          control={({ disabled, ...controlAttributes }) => (
            <input
              {...controlAttributes}
              className="v-input"
              type="email"
              placeholder={user ? 'None' : 'Sign in to add one'}
              value={user?.email ?? ''}
              readOnly
              disabled={disabled}
            />
          )}
        />
        <CountryRow />
      </SettingsSection>
    </div>
  )
}

/**
 * Chooses the sentences for the three account states. The signed-in case is checked first, so a
 * displayed user gets the account texts even if `isDisabled` is true. `email` is expected to be
 * masked already, because it is shown as it is.
 */
function accountTexts(isSignedIn: boolean, isDisabled: boolean, email: string) {
  if (isSignedIn) {
    // An empty `email` makes this an empty string, and `||` below then picks the general sentence.
    // With an address, the card and the section show the same "Signed in as" text.
    const signedIn = email && `Signed in as ${email}.`
    return {
      card: signedIn || 'Coins, level and wins are kept in your account.',
      status: signedIn || 'Signed in. Coins, level and wins are kept in your account.',
    }
  }
  if (isDisabled)
    return {
      card: 'Sign-in is not configured in this build. Your local progress stays on this device.',
      status: 'Playing as guest. Account sign-in is not configured in this build.',
    }
  // Remaining case: a guest in a build that offers sign-in. The identity card shows its "Sign In"
  // link in this state only.
  return {
    card: 'With an account, coins, level and wins count on every device, and friends find you.',
    status: 'Playing as guest. With an account, coins, level and wins count on every device.',
  }
}

/**
 * The select is passed to `SettingsRow` as a finished element, not as a function, so it does not
 * receive the row's control attributes. It therefore sets its own label and test id.
 */
function CountryRow() {
  // The saved country is read once, when the row is mounted. If there is none, the empty code
  // selects the "Select country" option.
  const [code, setCode] = useState(() => readPlayerCountry()?.code ?? '')
  return (
    <SettingsRow
      testId="settings-country"
      name="Country"
      desc="Shown in your profile on this device"
      control={
        <select
          className="v-input sp-select"
          aria-label="Country"
          data-testid="settings-country-select"
          value={code}
          onChange={({ target }) => {
            // The select is controlled, so the state must change for the choice to become visible.
            // The same code is then saved, and going back to "Select country" passes an empty
            // string to both calls.
            setCode(target.value)
            savePlayerCountry(target.value)
          }}
        >
          <option value="" data-testid="settings-country-placeholder">
            Select country
          </option>
          {COUNTRY_LIST.map((country) => (
            <option key={country.code} value={country.code}>
              {country.name}
            </option>
          ))}
        </select>
      }
    />
  )
}
