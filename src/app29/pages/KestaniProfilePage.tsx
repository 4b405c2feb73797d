/*
 * Combines two sources on one page: the player, with name and identity, and the career, with the
 * statistics of this game. The career is read once and handed to the hero, the heading and both
 * panels, so that they agree with each other. The recent matches do not come from it;
 * MatchesSection receives the game id and a limit of three instead.
 */
import { useCareer } from '../../accounts/career/useCareer'
import { MatchesSection } from '../../accounts/profile/MatchesSection'
import { usePlayer } from '../../economy/player/usePlayer'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { HeroHead } from '../../shell/controls/HeroHead'
import { Link } from '../../shell/history/Link'
import { PRODUCTS } from '../../shell/product/product'
import { AppInviteShareRow } from '../../social/appInvite/AppInviteShareRow'
import { KestaniAchievementsPanel, KestaniStatsPanel } from '../profile/KestaniCareerPanels'
import { KestaniProfileHero } from '../profile/KestaniProfileHero'
import { KestaniProfilePanel } from '../profile/KestaniProfilePanel'
import { ProfileSectionLinks } from '../profile/ProfileSectionLinks'
import { kestaniProfileLevel } from '../progress/kestaniProgress'
import '../frame/kestaniPage.css'
import './KestaniProfilePage.css'

const { routes } = PRODUCTS.kestani29

/**
 * Spread into MatchesSection as its copy and testIds props, so the keys must match the names of
 * those props. The matches and the ghosts share one test id, so a test that looks for it cannot
 * tell which of the two it has found.
 */
const MATCHES = {
  copy: {
    emptyText: 'No matches yet. Your latest Kestani 29 results will appear here once you finish a match.',
    guest: 'your matches are kept on this device only. With an account, they are counted on every device.',
  },
  testIds: { heading: 'profile-banner-matches', matches: 'profile-match-strip', ghosts: 'profile-match-strip' },
}

/** The player's profile, with statistics of Kestani 29 only. */
export function KestaniProfilePage() {
  const player = usePlayer()
  // The game id keeps results from the sibling game out of these figures.
  const stats = useCareer('kestani29')
  // The hero gets null as its level until the statistics are known, so that no level is computed
  // from figures that are not there yet. The heading looks at the number of matches alone: at 0 it
  // promises statistics to come, from 1 on it presents them.
  return (
    <KestaniHubFrame page="profile">
      <div className="k29-flow k29-profile" data-testid="kestani29-profile-root">
        <KestaniProfileHero player={player} level={stats.isKnown ? kestaniProfileLevel(stats) : null} />
        <HeroHead
          title={<span data-testid="kestani29-profile-overview-title">Your Profile</span>}
          aside={
            stats.matchesPlayed > 0
              ? 'Your stats, achievements, and match history in Kestani 29.'
              : 'Stats, achievements, and match history will populate as you play Kestani 29.'
          }
        />
        <ProfileSectionLinks />
        <div className="k29-profile-panels">
          <KestaniStatsPanel stats={stats} />
          <KestaniAchievementsPanel stats={stats} />
          <KestaniProfilePanel section="matches" label="Recent matches">
            <MatchesSection
              {...MATCHES}
              hasBanner
              isGuest={player.identity.kind === 'guest'}
              gameId="kestani29"
              limit={3}
              scoreSeparator="—"
            />
          </KestaniProfilePanel>
          <KestaniProfilePanel
            section="identity"
            label="Share Kestani 29"
            banner={{ text: 'Invite Friends', id: 'invite' }}
          >
            <p className="v-note">
              You play as <b translate="no">{player.name}</b>.{' '}
              <Link className="v-link" to={routes.settings}>
                Change your name or account
              </Link>
            </p>
            <AppInviteShareRow
              variant="compact"
              heading=""
              testId="kestani29-profile-app-invite-share"
              gameId="kestani29"
            />
          </KestaniProfilePanel>
        </div>
      </div>
    </KestaniHubFrame>
  )
}
