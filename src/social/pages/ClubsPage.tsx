/*
 * Shows one of three views in a common frame: the overview of clubs, the details of one club, or
 * the form for a new one. `ClubsPage` waits until the session is known and then mounts the
 * content, whose `useClubs` state decides on the view. The views get that state and its actions as
 * props, so a change made in one of them also reaches the subtitle and the frame.
 */
import type { ReactNode } from 'react'
import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { LoadingState } from '../../shell/controls/states'
import { currentProduct } from '../../shell/product/product'
import { ClubDetail } from '../clubs/ClubDetail'
import { ClubsOverview } from '../clubs/ClubsOverview'
import { FoundClubForm, useClubForm } from '../clubs/FoundClubForm'
import { type Clubs, useClubs } from '../clubs/useClubs'
import '../clubs/Clubs.css'

const OVERVIEW_SUBTITLE = 'Find your club or start one'

/** Page with all clubs, where players search, join and create them. */
export function ClubsPage() {
  const { status, user } = useAuth()
  const playerId = user?.id ?? null
  // A missing user id alone does not count as signed out; the identity has to be a guest.
  const isSignedOut = useIdentity().kind === 'guest'
  if (status === 'loading')
    return (
      <ClubsFrame view="overview" subtitle={OVERVIEW_SUBTITLE}>
        <LoadingState text="Loading clubs…" testId="clubs-loading" />
      </ClubsFrame>
    )
  // The key resets the page's state when the user changes.
  return <ClubsPageContent key={playerId} isSignedOut={isSignedOut} />
}

function ClubsFrame({ view, subtitle, children }: { view: Clubs['view']; subtitle: string; children: ReactNode }) {
  const { lobby, clubs } = currentProduct().routes
  // The dock belongs to the overview only, and the shell must be told whether it is there.
  const isOverview = view === 'overview'
  return (
    <PremiumPageShell
      title="Clubs"
      subtitle={subtitle}
      backTo={lobby}
      backLabel="Lobby"
      noScroll
      hasBottomDock={isOverview}
      testId="clubs-page"
    >
      <section className="v-body clubs-body" data-testid="clubs-root" data-view={view}>
        {children}
      </section>
      {isOverview && <PremiumBottomDock activeRoute={clubs} testId="clubs-premium-dock" />}
    </PremiumPageShell>
  )
}

const subtitleOf = ({ view, detail }: Clubs) => {
  if (view === 'overview') return OVERVIEW_SUBTITLE
  // Until the club has loaded, its details have no name and the title is just "Club".
  return view === 'create' ? 'Found a new club' : (detail?.club?.name ?? 'Club')
}

function ClubsPageContent({ isSignedOut }: { isSignedOut: boolean }) {
  const clubs = useClubs()
  // The form's state lives here and not in `FoundClubForm`, which is unmounted with its view. That
  // way a draft survives Cancel.
  const form = useClubForm(clubs.submitNewClub)
  const { view, detail } = clubs

  // Replaces the plain `openForm` for the overview, so that the error of an earlier attempt is
  // gone when the form opens again, while the text stays.
  function openForm() {
    form.clearError()
    clubs.openForm()
  }

  return (
    <ClubsFrame view={view} subtitle={subtitleOf(clubs)}>
      {view === 'overview' && <ClubsOverview clubs={{ ...clubs, openForm }} isSignedOut={isSignedOut} />}
      {view === 'detail' && detail && <ClubDetail clubs={clubs} detail={detail} isSignedOut={isSignedOut} />}
      {view === 'create' && <FoundClubForm form={form} isSignedOut={isSignedOut} onCancel={clubs.openOverview} />}
    </ClubsFrame>
  )
}
