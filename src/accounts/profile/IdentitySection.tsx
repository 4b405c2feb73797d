/*
 * Renders the head of the profile page for both signed-in players and guests. Whether `user` is
 * null decides the badge, the bio and the buttons: account management and sign-out on one side,
 * sign-in links on the other. The photo editor's state arrives in `photo` and is shared by the
 * avatar, the photo button and the status line below the panel, so the three show the same edit in
 * progress.
 */
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Panel } from '../../shell/controls/Panel'
import { AvatarFrame } from '../avatar/AvatarFrame'
import type { FrameColours } from '../avatar/avatarFrameTiers'
import { ProfilePhotoButton } from '../photo/ProfilePhotoButton'
import { ProfilePhotoStatus } from '../photo/ProfilePhotoStatus'
import type { ProfilePhoto } from '../photo/useProfilePhotoEditor'
import type { AuthUser } from '../session/authUser'
import { accountHandle } from './accountHandle'
import { firstLetter } from './firstLetter'
import { maskEmail } from './maskEmail'
import { SignOutButton } from './SignOutButton'
import './IdentitySection.css'

type IdentitySectionProps = {
  /** Null for guests. */
  user: AuthUser | null
  /**
   * Identifies the avatar if there is no user id. If this is empty too, the fixed id `guest` is
   * used.
   */
  guestId: string
  displayName: string
  /** The country that the player has entered. */
  country?: string
  /**
   * Passed on to the avatar frame as it is, including null.
   */
  level: number | null
  /**
   * A fraction, unlike the whole percentages that the progress bars on other profile views take.
   */
  xpProgress01: number
  /** URL of the displayed photo: the pending one or the saved one. */
  photoUrl: string | null
  /**
   * Must be the result of `useProfilePhotoEditor` for this page. Another instance would have its
   * own editor, so the preview and the busy state would not match the page's photo.
   */
  photo: ProfilePhoto
  /** Equipped items that replace the photo and the frame of the player's level. */
  equipped: { readonly avatarUrl: string | null; readonly frame: FrameColours | null }
}

/** The player's name, photo and account, with buttons to change them. */
export function IdentitySection(props: IdentitySectionProps) {
  // The frame gets the first value that is set: the pending preview, then the equipped avatar.
  // With neither, it gets `undefined` for a signed-in user but `null` for a guest, so the two must
  // not be merged into one fallback. `photoUrl` does not go to the frame. It sets `data-has-image`
  // and fills a hidden image, which a hidden first letter replaces if there is no photo.
  const { user, guestId, displayName, country, level, xpProgress01, photoUrl, photo, equipped } = props
  // Guests have no email, so `undefined` is passed for them. The account strip appears only if the
  // result is not empty, and the full address is not rendered by this component itself.
  const maskedEmail = maskEmail(user?.email)

  return (
    <div className="identity-section" data-testid="profile-page-hero">
      <Panel className="identity-panel" data-testid="profile-identity-panel">
        <div
          className="identity-avatar"
          data-testid="profile-avatar"
          data-has-image={photoUrl !== null}
          aria-busy={photo.busy}
        >
          <AvatarFrame
            userId={user?.id || guestId || 'guest'}
            displayName={displayName}
            avatarUrl={photo.state.previewUrl ?? equipped.avatarUrl ?? (user ? undefined : null)}
            equippedFrame={equipped.frame}
            level={level}
            xpProgress={xpProgress01}
            size={120}
            showLevelBadge
            testId="profile-avatar-frame"
          />
          {photoUrl ? (
            <img hidden src={photoUrl} alt="" referrerPolicy="no-referrer" data-testid="profile-avatar-photo" />
          ) : (
            <span hidden>{firstLetter(displayName)}</span>
          )}
          <ProfilePhotoButton photo={photo} />
        </div>
        <div className="identity-who">
          <Chip
            tone={user ? 'good' : undefined}
            data-signed-in={user !== null}
            data-testid={user ? 'profile-account-badge' : 'profile-guest-badge'}
          >
            {user ? 'SIGNED IN' : 'GUEST'}
          </Chip>
          <h1 className="v-heading" data-testid="profile-headline" translate="no">
            {displayName}
          </h1>
          <div className="v-line identity-handle" data-testid="profile-handle" translate="no">
            {accountHandle(user?.email)}
          </div>
          {maskedEmail && (
            <div className="identity-strip" data-testid="profile-account-strip">
              <span>Account</span> <b data-testid="profile-account-masked-email">{maskedEmail}</b>
            </div>
          )}
          {country && (
            <div className="identity-strip" data-testid="profile-country">
              <span>Country</span> <b>{country}</b>
            </div>
          )}
          <p data-testid="profile-bio">
            {user
              ? 'Your stats, streaks, and achievements will fill in as you play.'
              : 'Playing as guest. With an account, coins, level and wins count on every device.'}
          </p>
          <div className="identity-actions">
            {user ? (
              <>
                <ButtonLink to="/settings" data-testid="profile-manage-account">
                  Manage account
                </ButtonLink>
                <SignOutButton />
              </>
            ) : (
              <>
                <ButtonLink tone="gold" to="/signin" data-testid="profile-signin-cta">
                  Sign in
                </ButtonLink>
                <ButtonLink to="/signin" data-testid="profile-guest-signin-cta" aria-label="Sign in to save progress">
                  ✦ Sign in to save progress
                </ButtonLink>
              </>
            )}
          </div>
        </div>
      </Panel>
      <ProfilePhotoStatus photo={photo} />
    </div>
  )
}
