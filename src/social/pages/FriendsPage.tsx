/*
 * Chooses between a loading message, a preview, a sign-in prompt and the player's own friends,
 * based on the session and the URL. The friends and the preview both render `FriendsHub`, one with
 * loaded data and the other with sample data. The order of the checks matters: a loading session
 * comes first, then the previews, then the sign-in prompt. All variants share one frame with
 * different test ids.
 */
import type { ReactNode } from 'react'
import { useSearchParams } from 'react-router'
import { useSessionRetry } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { ButtonLink } from '../../shell/controls/Button'
import { EmptyState, FailedState, LoadingState } from '../../shell/controls/states'
import { Link } from '../../shell/history/Link'
import { FriendsIcon } from '../../shell/icons/goldIcons'
import { currentProduct } from '../../shell/product/product'
import { FriendsHub } from '../friends/FriendsHub'
import { FRIENDS_UNAVAILABLE_TEXT } from '../friends/friendsErrors'
import { friendsInviteHandle } from '../friends/friendsInviteHandle'
import { useFriendLists } from '../friends/useFriendLists'
import { useReferralStats } from '../friends/useReferralStats'

/** Sample data for previews of the page, which the URL parameter `proof` opens. */
const DEMO_REFERRAL_ROW = { referral_code: 'ERZZ0FBM', total_invited: 3, total_coins_earned: 6000 }

/** Page for friends, friend requests, and invitations to the game. */
export function FriendsPage() {
  const { status } = useAuth()
  const [query] = useSearchParams()
  const previewMode = query.get('proof')
  // A session that is disabled is treated like a player who has not signed in.
  const isAnonymous = status === 'anonymous' || status === 'disabled'

  if (status === 'loading')
    return (
      <FriendsFrame testId="friends-page-loading">
        <CenteredState>
          <LoadingState text="Loading Friends…" />
        </CenteredState>
      </FriendsFrame>
    )
  // Checked before the sign-in, so these previews also open without an account. For example,
  // `proof=error&handle=Ann` shows the hub with the error text and the player name Ann.
  if (previewMode === '1' || previewMode === 'error')
    return (
      <DemoFriends error={previewMode === 'error' ? FRIENDS_UNAVAILABLE_TEXT : null} handle={query.get('handle')} />
    )
  // `proof=signedout` shows the prompt even to a player who is signed in.
  if (previewMode === 'signedout' || isAnonymous) return <SignedOut />
  return <OwnFriends />
}

/** A centred message that is the only content of the page. */
const CenteredState = ({ children }: { children: ReactNode }) => <div className="friends-body">{children}</div>

/**
 * The extra link to the lobby is hidden and outside the tab order, so players do not meet it; the
 * shell gets the same target through `backTo`.
 */
function FriendsFrame({ testId, children }: { testId: string; children: ReactNode }) {
  const { lobby } = currentProduct().routes
  return (
    <PremiumPageShell title="Friends" subtitle="Add, invite, and play together" backTo={lobby} noScroll testId={testId}>
      <Link to={lobby} hidden tabIndex={-1} data-testid="friends-back">
        ‹ Lobby
      </Link>
      {children}
    </PremiumPageShell>
  )
}

function SignedOut() {
  return (
    <FriendsFrame testId="friends-page-signedout">
      <CenteredState>
        <EmptyState
          title="Sign in to manage friends"
          picture={<FriendsIcon title="" size={44} />}
          action={
            <ButtonLink to={currentProduct().routes.signIn} tone="gold" data-testid="friends-signin-cta">
              Sign In
            </ButtonLink>
          }
        >
          Add friends, accept invitations, and play private tables together. Sign-in syncs your friends list across
          devices.
        </EmptyState>
      </CenteredState>
    </FriendsFrame>
  )
}

/**
 * The user can still be missing here, as the page only ruled out a loading, anonymous or disabled
 * session. The hooks then run with `null`, because they may not be called conditionally, and the
 * player sees a failure message instead of the hub.
 */
function OwnFriends() {
  const { user } = useAuth()
  // There may be no way to retry the session; `null` then becomes `undefined`, as if no `onRetry`
  // had been given.
  const retrySession = useSessionRetry()
  const userId = user?.id ?? null
  const friendLists = useFriendLists(userId)
  const referral = useReferralStats(userId)
  return (
    <FriendsFrame testId="friends-page">
      {userId ? (
        <FriendsHub friendLists={friendLists} referral={referral} playerName={friendsInviteHandle(user)} />
      ) : (
        <CenteredState>
          <FailedState text={FRIENDS_UNAVAILABLE_TEXT} onRetry={retrySession ?? undefined} />
        </CenteredState>
      )}
    </FriendsFrame>
  )
}

/**
 * Takes the list object of `useFriendLists` without a user and overrides what the preview needs.
 * `loaded` is forced to true so that the hub does not count as loading, and an error of the hook
 * itself wins over the sample error. An empty `handle` falls back to the name from the session,
 * just like a missing one.
 */
function DemoFriends({ error, handle }: { error: string | null; handle: string | null }) {
  const { user } = useAuth()
  const friendLists = useFriendLists(null)
  return (
    <FriendsFrame testId="friends-page">
      <FriendsHub
        friendLists={{
          ...friendLists,
          loaded: true,
          error: friendLists.error ?? error,
          // Retry reloads the whole page, since the preview has no user whose lists could be
          // fetched.
          load: async () => window.location.reload(),
        }}
        referral={DEMO_REFERRAL_ROW}
        playerName={handle || friendsInviteHandle(user)}
      />
    </FriendsFrame>
  )
}
