/*
 * Lists sample matches, newest first, on pages of fixed size, and lets the player star them. The
 * library is one state value in `ReplaysPage`; the order and the pages are derived from it on each
 * render. A tap in a row goes up through `onStar`, which replaces the library, and the new value
 * flows back down to the rows. Nothing is stored outside this state, so the stars are gone when
 * the page is left.
 */
import { useState } from 'react'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Button } from '../../shell/controls/Button'
import { Card, Chip } from '../../shell/controls/Card'
import { currentProduct } from '../../shell/product/product'
import {
  chunkPages,
  REPLAYS_PER_PAGE,
  type ReplayEntry,
  readableName,
  replaysNewestFirst,
  seedDemoReplayLibrary,
  starReplay,
  unstarReplay,
} from '../replays/replayLibrary'
import '../replays/Replays.css'

/**
 * Preview of the planned replay library, with sample matches. Players can mark a match with a star, but the marks are
 * not saved.
 */
export function ReplaysPage() {
  // The function itself is passed, not its result, so React calls it for the first render and not
  // on every later one.
  const [library, setLibrary] = useState(seedDemoReplayLibrary)
  // Whether to star or unstar depends on the entry as it was shown. The update is a function, so
  // that quick taps on several rows build on each other and none is lost.
  const toggleStar = ({ id, starred }: ReplayEntry) =>
    setLibrary((library) => (starred ? unstarReplay(library, id) : starReplay(library, id)))

  // The pages are keyed by position, as they have no identity of their own, while rows are keyed
  // by entry. Each page repeats the column heads, because only the rows are split up; the
  // introduction appears on the first page only. If the library were empty, there would be no page
  // to carry it.
  return (
    <PremiumPageShell
      title="Replay Library"
      subtitle="Still to come"
      backTo={currentProduct().routes.lobby}
      noScroll
      actions={<Chip>Sample matches</Chip>}
      testId="replays-page"
    >
      <div className="v-body" data-testid="replays-stage">
        <Card className="replays-panel" aria-label="Replay library" data-testid="replays-panel">
          <LandscapePages totalLabel="Replays" testId="replays-pager">
            {chunkPages(replaysNewestFirst(library), REPLAYS_PER_PAGE).map((entries, index) => (
              <LandscapePage key={index} testId={`replays-page-list-${index + 1}`}>
                {index === 0 && (
                  <p className="replays-intro">
                    These samples show how it will be: your last 24 hours of matches, and a star to keep one for good.
                  </p>
                )}
                <div className="replays-row replays-head">
                  <span>Match</span>
                  <span>Saved</span>
                  <span>Tournament</span>
                  <span>Action</span>
                </div>
                {entries.map((entry) => (
                  <ReplayRow key={entry.id} entry={entry} onStar={() => toggleStar(entry)} />
                ))}
              </LandscapePage>
            ))}
          </LandscapePages>
        </Card>
      </div>
    </PremiumPageShell>
  )
}

/**
 * Draws one match from its entry and keeps no state, so the chip, the button's colour and its
 * label all follow `starred`. The time is shown in the language and time zone of the browser. A
 * match outside a tournament gets a dash.
 */
const ReplayRow = ({ entry, onStar }: { entry: ReplayEntry; onStar: () => void }) => (
  <div className="v-row v-note replays-row" data-starred={entry.starred} data-testid={`replays-row-${entry.id}`}>
    <strong className="v-heading">
      <img src="/lobby-art/casual.webp" alt="" />
      {readableName(entry.matchId)}
      {entry.starred && <Chip tone="gold">★ Starred</Chip>}
    </strong>
    <span>{new Date(entry.savedAtMs).toLocaleString()}</span>
    <span className="replays-tournament v-line" data-empty={entry.tournamentId === undefined}>
      {entry.tournamentId ? readableName(entry.tournamentId) : '—'}
    </span>
    <Button
      size="small"
      tone={entry.starred ? 'quiet' : 'green'}
      aria-label={`${entry.starred ? 'Unstar' : 'Star'} ${readableName(entry.matchId)}`}
      onClick={onStar}
      data-starred={entry.starred}
      data-testid={`replays-star-${entry.id}`}
    >
      {entry.starred ? 'Unstar' : 'Star'}
    </Button>
  </div>
)
