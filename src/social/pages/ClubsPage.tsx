import { useAuth } from '../../accounts/session/useAuth'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { currentProduct } from '../../shell/product/product'
import { ClubDetail } from '../clubs/ClubDetail'
import { ClubsOverview } from '../clubs/ClubsOverview'
import { FoundClubForm, useClubForm } from '../clubs/FoundClubForm'
import { type Clubs, useClubs } from '../clubs/useClubs'
import '../clubs/Clubs.css'

/** Groups of players: to look through, to join, to found. */
export function ClubsPage() {
  const { status, user } = useAuth()
  const isPlayerKnown = status !== 'loading'
  const playerId = user?.id ?? null
  // Whoever signs in or out meets a page of their own.
  return <ClubsOf key={`${isPlayerKnown} ${playerId}`} isPlayerKnown={isPlayerKnown} playerId={playerId} />
}

const SUBTITLES: Record<Clubs['view'], (clubs: Clubs) => string> = {
  overview: () => 'Find your club or start one',
  detail: ({ detail }) => detail?.club?.name ?? 'Club',
  create: () => 'Found a new club',
}

function ClubsOf({ isPlayerKnown, playerId }: { isPlayerKnown: boolean; playerId: string | null }) {
  const clubs = useClubs(isPlayerKnown)
  const form = useClubForm(clubs.found)
  const { view, detail, openForm } = clubs
  const { lobby, clubs: ownRoute } = currentProduct().routes
  const isVisitor = isPlayerKnown && playerId === null
  const isOverview = view === 'overview'

  function openEmptyForm() {
    form.clearError()
    openForm()
  }

  return (
    <PremiumPageShell
      title="Clubs"
      subtitle={SUBTITLES[view](clubs)}
      backTo={lobby}
      backLabel="Lobby"
      noScroll
      hasBottomDock={isOverview}
      testId="clubs-page"
    >
      <section className="clubs" data-testid="clubs-root" data-view={view}>
        {isOverview && <ClubsOverview clubs={{ ...clubs, openForm: openEmptyForm }} isVisitor={isVisitor} />}
        {view === 'detail' && detail && <ClubDetail clubs={clubs} detail={detail} isVisitor={isVisitor} />}
        {view === 'create' && <FoundClubForm form={form} isVisitor={isVisitor} onCancel={clubs.openOverview} />}
      </section>
      {isOverview && <PremiumBottomDock activeRoute={ownRoute} testId="clubs-premium-dock" />}
    </PremiumPageShell>
  )
}
