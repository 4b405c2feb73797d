/*
 * Shows the ranked ladder as a row of division tiles, marks the player's own division and offers
 * the next step. The sign-in status, the identity and the rank load independently and are reduced
 * to one `RankCopy`, which fills both the chip at the top and the line at the bottom, so the two
 * agree. The button below depends on the identity, not on the rank, and a failed rank adds a retry
 * beside it.
 */
import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Banner } from '../../shell/controls/Banner'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { HeroHead } from '../../shell/controls/HeroHead'
import { Panel } from '../../shell/controls/Panel'
import { Tile, TileGrid } from '../../shell/controls/TileGrid'
import { PRODUCTS } from '../../shell/product/product'
import { formatCountedNoun } from '../../shell/texts/countedNoun'
import { KESTANI_RANKED_DIVISIONS, type KestaniRank, PLACEMENT_MATCHES } from '../ranked/ladder'
import { useOwnRank } from '../ranked/useOwnRank'
import '../../shell/controls/HubTile.css'
import '../frame/kestaniPage.css'
import './KestaniRankedPage.css'

const { routes } = PRODUCTS.kestani29

/**
 * The two texts for one standing: `chip` goes in the season panel, `line` under the divisions.
 */
type RankCopy = { chip: string; line: string }

/**
 * The 5 in this text is written out, unlike the texts of `rankCopy`, which take the number from
 * `PLACEMENT_MATCHES`. Change both together.
 */
const SIGNED_OUT: RankCopy = {
  chip: 'Sign in to enter',
  line: 'Sign in to start your Kestani 29 placement — 5 Quick Play matches enter you on the ranked ladder.',
}

/**
 * Expects a rank that has been read. The page handles guests and unread ranks before it gets here.
 */
function rankCopy(rank: KestaniRank): RankCopy {
  if (rank.kind === 'placed') {
    return {
      chip: `Rating ${Math.round(rank.rating)}`,
      line: `You've played ${formatCountedNoun(rank.matches, 'ranked Kestani 29 match', 'ranked Kestani 29 matches')} with ${formatCountedNoun(rank.wins, 'win')} — keep climbing.`,
    }
  }
  // What is not placed is in placement, so `played` exists here. If `PLACEMENT_MATCHES` is 5 and 2
  // are played, the chip reads "Placement 2 / 5" and the line counts 3 matches.
  const matchesLeft = PLACEMENT_MATCHES - rank.played
  return {
    chip: `Placement ${rank.played} / ${PLACEMENT_MATCHES}`,
    line: `${formatCountedNoun(matchesLeft, 'match', 'matches')} until you're placed on the ladder.`,
  }
}

/** The six divisions of Kestani 29, and the player's own division. */
export function KestaniRankedPage() {
  const { status } = useAuth()
  const isGuest = useIdentity().kind === 'guest'
  const rank = useOwnRank()
  const ownRank = rank.kind === 'ready' ? rank.value : null
  // Either source can be the slow one, so both count as loading. Otherwise the page would say that
  // the standing can't be read while the session is still being restored.
  const isLoading = status === 'loading' || rank.kind === 'loading'
  const unknownRankCopy: RankCopy = {
    chip: '—',
    line: isLoading ? 'Reading your standing…' : 'Your standing can’t be read right now.',
  }
  // The order matters: a rank that was read wins, then the guest text, and the loading or failure
  // text is left for everyone else. A guest is thus asked to sign in instead of being told that
  // the standing can't be read.
  const copy = ownRank ? rankCopy(ownRank) : isGuest ? SIGNED_OUT : unknownRankCopy
  // During placement or without a rank this is null, which equals no division id, so every tile
  // shows its rating range and none is marked.
  const division = ownRank?.kind === 'placed' ? ownRank.division : null
  // The gold button waits until the sign-in status is settled, so that a member does not briefly
  // see "Sign in". After that, whoever is not a guest gets the link to the lobby.
  return (
    <KestaniHubFrame page="ranked">
      <div className="v-body k29-rk-page" data-testid="kestani29-ranked-body">
        <HeroHead title="Kestani 29 Ranked" subtitle={<Bn>কেস্তানি ২৯ — শ্রেণিবদ্ধ মৌসুম</Bn>} />
        <Panel className="k29-rk-season" data-testid="kestani29-rk-season">
          <div>
            <Eyebrow>Season 1 · Zarimel</Eyebrow>
            <strong className="v-heading">Bengali Partnership Ladder</strong>
          </div>
          <Chip tone="gold">{copy.chip}</Chip>
        </Panel>
        <Banner>Divisions</Banner>
        <TileGrid columns={6} data-testid="kestani29-rk-ladder">
          {KESTANI_RANKED_DIVISIONS.map(({ id, label, bengali, glyph, range }) => (
            <Tile
              key={id}
              className="k29-rk-division"
              data-testid={`kestani29-rk-tier-${id}`}
              data-current={id === division}
            >
              <span className="v-hub-sign" aria-hidden="true">
                {glyph}
              </span>
              <h3 className="v-hub-title">{label}</h3>
              <Bn>{bengali}</Bn>
              <small className="v-note">{id === division ? 'Your division' : range}</small>
            </Tile>
          ))}
        </TileGrid>
        <div className="v-ways k29-rk-way">
          <p className="v-note">{copy.line}</p>
          {rank.kind === 'failed' && (
            <Button size="small" onClick={rank.reload} data-testid="kestani29-rk-retry">
              Retry
            </Button>
          )}
          {status !== 'loading' && (
            <ButtonLink tone="gold" to={isGuest ? routes.signIn : routes.lobby} data-testid="kestani29-rk-cta">
              {isGuest ? 'Sign in' : 'Start Quick Play'}
            </ButtonLink>
          )}
        </div>
      </div>
    </KestaniHubFrame>
  )
}
