/*
 * Lists the player's recent matches with their results, or explains why there are none.
 * `fetchOwnMatches` first waits for pending reports, then reads the newest match and the finished
 * ones in two queries and joins them. `useBackendCall` runs it for the signed-in user's id and
 * gives back a state, from which the page picks the intro text and one panel or the list. A seed
 * stored on the device tells each row whether its match was abandoned.
 */
import * as v from 'valibot'
import { signedInUserId, useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { abandonedMatch, reportBeforeLoading } from '../../game29/handOff/finishedMatches'
import { backendOrUndefined } from '../../shell/backend/backend'
import { readRows } from '../../shell/backend/procedure'
import { type CallState, callFailedText, useBackendCall } from '../../shell/backend/useBackendCall'
import { Banner } from '../../shell/controls/Banner'
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Panel } from '../../shell/controls/Panel'
import { EmptyState, FailedState, LoadingState } from '../../shell/controls/states'
import { PRODUCTS } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { type KestaniMatchRow, kestaniMatchRow, replayText } from '../replays/replayText'
import '../frame/kestaniPage.css'
import './KestaniReplaysPage.css'

/**
 * These columns are what the `kestaniMatchRow` schema gets to see, so a field that the schema
 * requires must also be named here.
 */
const MATCH_COLUMNS =
  'id, created_at, finished_at, match_mode, seed, winner_team, total_hands_played, final_match_points_a, final_match_points_b'

/**
 * Query for the player's matches. No filter is needed, because row-level security hides the matches of other players.
 */
const ownMatches = () => backendOrUndefined()?.from('kestani29_matches').select(MATCH_COLUMNS)

/** Returns the latest finished matches. If the player's newest match is still in progress, it comes first. */
async function fetchOwnMatches() {
  // Must finish before the queries start. Run side by side with them, a report that changes a
  // match could arrive too late to appear in this list.
  await reportBeforeLoading()
  const newestFirst = { ascending: false }
  // One schema for both queries, so their rows have the same type and can be joined below.
  const rows = v.array(kestaniMatchRow)
  // The two queries do not depend on each other and run together. `ownMatches` is called once for
  // each, so that the filter and limit of one do not end up on the other. Without a backend the
  // chain yields undefined, and `readRows` receives that instead of a query.
  const [newest, finished] = await Promise.all([
    readRows(ownMatches()?.order('created_at', newestFirst).limit(1), rows),
    readRows(ownMatches()?.in('winner_team', ['A', 'B']).order('created_at', newestFirst).limit(20), rows),
  ])
  // One failure fails the whole list, since half a list would look complete. If both fail, the
  // error of the newest match is returned.
  if (!newest.ok || !finished.ok) return newest.ok ? finished : newest
  // Holds at most one match, because the query is limited to 1. A newest match that has ended is
  // dropped here, as the finished query is the one to supply it; keeping it would list it twice
  // with the same React key. One match in progress and 20 finished ones give 21 rows.
  const unfinishedMatches = newest.value.filter(({ finished_at }) => !finished_at)
  return { ...finished, value: [...unfinishedMatches, ...finished.value] }
}

const { routes } = PRODUCTS.kestani29

function introText(matches: CallState<readonly KestaniMatchRow[]>): string {
  // This text is also shown to guests, whose matches are stored only on their device.
  if (matches.kind !== 'ready') return 'Your latest Kestani 29 matches.'
  // The count includes a match in progress. Zero and one have wordings of their own, so "Your last
  // 1 … matches" cannot appear.
  const { length } = matches.value
  if (length === 0) return 'Recent matches will be saved here once you finish a Kestani 29 Quick Play.'
  return length === 1 ? 'Your last Kestani 29 match.' : `Your last ${length} Kestani 29 matches.`
}

/** The player's latest matches and their results. */
export function KestaniReplaysPage() {
  const { status } = useAuth()
  const identity = useIdentity()
  // The id ties the call to the account, so the list belongs to whoever is signed in now.
  const matches = useBackendCall(signedInUserId(identity), fetchOwnMatches)
  const abandonedMatchSeed = useLocalRecord(abandonedMatch)
  // Loading and failed states give an empty list here, but the branches below catch them before
  // the length is tested.
  const rows = matches.kind === 'ready' ? matches.value : []
  // The order of the branches matters. Loading and failure come first, so an empty list is not
  // announced before there is an answer. An unknown identity comes next and reloads the whole page
  // on retry, since it is the session and not the match call that has to be read again. Only then
  // does zero rows mean that there are no matches.
  return (
    <KestaniHubFrame page="replays">
      <div className="v-body" data-testid="kestani29-rl-page">
        <p className="k29-notice" data-testid="kestani29-rl-intro">
          {introText(matches)} <Bn>কেস্তানি ২৯ · রিপ্লে</Bn>
        </p>
        <Banner level={2} data-testid="kestani29-rl-banner">
          Replays
        </Banner>
        {status === 'loading' || matches.kind === 'loading' ? (
          <Panel>
            <LoadingState testId="kestani29-rl-loading" />
          </Panel>
        ) : matches.kind === 'failed' ? (
          <Panel>
            <FailedState text={matches.text} onRetry={matches.reload} testId="kestani29-rl-failed" />
          </Panel>
        ) : identity.kind === 'unknown' ? (
          <Panel>
            <FailedState
              text={callFailedText('network')}
              onRetry={() => window.location.reload()}
              testId="kestani29-rl-failed"
            />
          </Panel>
        ) : rows.length > 0 ? (
          <ol className="k29-rl-list" data-testid="kestani29-rl-list">
            {rows.map((match) => (
              <MatchRow key={match.id} match={match} isAbandoned={match.seed === abandonedMatchSeed} />
            ))}
          </ol>
        ) : (
          <NoMatches isSignedIn={identity.kind === 'member'} />
        )}
      </div>
    </KestaniHubFrame>
  )
}

function MatchRow({ match, isAbandoned }: { match: KestaniMatchRow; isAbandoned: boolean }) {
  // The current time is passed in at each render. No timer runs here, so texts that depend on it
  // change only when the row renders again.
  const { result, mode, details, pill, tone } = replayText(match, Date.now(), isAbandoned)
  return (
    <li className="v-card" data-testid={`kestani29-rl-row-${match.id}`}>
      <div>
        <strong>{result}</strong> <span className="v-note">· {mode}</span>
        <p className="v-note">{details}</p>
      </div>
      <Chip tone={tone}>{pill}</Chip>
    </li>
  )
}

/**
 * Serves two cases: a member without matches is sent to the lobby, and a guest to the sign-in
 * page.
 */
const NoMatches = ({ isSignedIn }: { isSignedIn: boolean }) => (
  <Panel className="k29-rl-empty" aria-label="No replays yet" data-testid="kestani29-rl-empty">
    <EmptyState
      title={isSignedIn ? 'No replays yet' : 'Sign in to save replays'}
      picture={<Kestani29Coin29 size={44} />}
      action={
        <>
          <Bn as="p">একটি Quick Play ম্যাচ শেষ করলেই এখানে রিপ্লে দেখা যাবে।</Bn>
          <ButtonLink tone="gold" to={isSignedIn ? routes.lobby : routes.signIn} data-testid="kestani29-rl-cta-lobby">
            {isSignedIn ? 'Back to Lobby' : 'Sign in'}
          </ButtonLink>
        </>
      }
    >
      {isSignedIn
        ? 'Finish a Quick Play match to see its result here.'
        : 'Signed-in players have their match history saved automatically. Sign in to start your replay library.'}
    </EmptyState>
  </Panel>
)
