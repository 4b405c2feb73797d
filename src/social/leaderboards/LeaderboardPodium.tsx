/*
 * Shows the top three players on pillars in the order of `PODIUM_ORDER`. Each pillar finds its
 * player by `rank`, not by position in the array, so the entries may come in any order. A place
 * without a player keeps its pillar, with dashes for name and rating.
 */
import type { CSSProperties } from 'react'
import { PODIUM_ORDER, PODIUM_PALETTES, type PodiumRank } from '../ladder/podium'
import './LeaderboardPodium.css'

export type PodiumEntry = {
  playerId: string
  displayName: string
  rank: number
  rating: number
  tierTitle?: string
}

/**
 * Eight sparkles at 45 degrees fill the circle around first place; the last one has a turn of
 * 315deg and a wait of 700ms.
 */
const SPARKLES = Array.from({ length: 8 }, (_, index) => index)

/**
 * `CSSProperties` has no custom properties, so this accepts names starting with `--` and returns
 * them as a style.
 */
const cssVariables = (values: Record<`--${string}`, string | number>): CSSProperties => values

export const LeaderboardPodium = ({ entries }: { entries: readonly PodiumEntry[] }) => (
  <section className="podium" aria-label="Top three players" data-testid="leaderboard-podium">
    {PODIUM_ORDER.map((place) => (
      <PodiumStep key={place} place={place} entry={entries.find(({ rank }) => rank === place)} />
    ))}
  </section>
)

function PodiumStep({ place, entry }: { place: PodiumRank; entry: PodiumEntry | undefined }) {
  const { mid, dark, glyph } = PODIUM_PALETTES[place]
  return (
    <div
      className="podium-pillar"
      style={cssVariables({ '--mid': mid, '--dark': dark, '--glyph': glyph })}
      data-rank={place}
      data-testid={`leaderboard-podium-pillar-${place}`}
    >
      {place === 1 && (
        <span className="podium-crown" aria-hidden="true">
          ♛
        </span>
      )}
      <span className="podium-medallion" aria-hidden="true">
        {place}
        {place === 1 &&
          SPARKLES.map((index) => (
            <i key={index} style={cssVariables({ '--turn': `${index * 45}deg`, '--wait': `${index * 100}ms` })} />
          ))}
      </span>
      <strong className="podium-name v-line" title={entry?.displayName}>
        {entry?.displayName ?? '—'}
      </strong>
      {entry?.tierTitle && <span className="podium-tier">{entry.tierTitle}</span>}
      <b>{entry?.rating ?? '—'}</b>
      <small>RATING</small>
      <span className="podium-plinth">#{place}</span>
    </div>
  )
}
