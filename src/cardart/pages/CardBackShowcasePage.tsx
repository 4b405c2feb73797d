/*
 * Lists card variants in four sections, or hands over to `BenchmarkTable` if the query asks for
 * it. Each section maps a list to `ShowcaseTile` elements, which put a caption under a
 * `TableCard`. The first section passes no back id, and the second passes one for each entry of
 * the catalogue. The style sheet is imported as text and placed in a `style` element, so its rules
 * apply only while the showcase is mounted.
 */
import type { ReactNode } from 'react'
import type { Rank } from '../../engine/rules/cards'
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { cardBackCatalog } from '../cardBackCatalogue'
import { isRedSuitLetter, SUIT_LETTER_GLYPHS, type SuitLetter } from '../suitLetters'
import { TableCard } from '../TableCard'
import { useActiveCardBackId } from '../useActiveCardBackId'
import { BenchmarkTable } from './BenchmarkTable'
import styles from './CardBackShowcasePage.css?inline'

/**
 * Each width is used three times: for the card, in the caption and as `data-tile-size`. The label
 * is the React key and must be unique.
 */
const TABLE_SIZES = [
  { label: 'Lobby tile', width: 56 },
  { label: 'Trick pile', width: 92 },
  { label: 'Hand fan', width: 130 },
  { label: 'Hero', width: 180 },
]

/**
 * One ace, three court cards and one number card, with every suit at least once. The rank alone is
 * the key, so a second card of the same rank would clash.
 */
const SAMPLE_CARDS: readonly (readonly [Rank, SuitLetter])[] = [
  ['A', 'S'],
  ['K', 'H'],
  ['Q', 'D'],
  ['J', 'C'],
  ['10', 'S'],
]

/**
 * The suit is the outer loop, so the order is K, Q, J of hearts, then of diamonds, spades and
 * clubs, twelve cards in all. Each rank occurs four times, which is why the tiles use rank and
 * suit together as key. `as const` keeps the literal types; plain arrays would widen to `string`
 * and not fit `Rank` and `SuitLetter`.
 */
const COURT_CARDS: readonly (readonly [Rank, SuitLetter])[] = (['H', 'D', 'S', 'C'] as const).flatMap((suit) =>
  (['K', 'Q', 'J'] as const).map((rank) => [rank, suit] as const),
)

/**
 * A page for developers that shows every variant of a card. With `?scene=table` it shows a full table in motion, for
 * performance measurements.
 */
export function CardBackShowcasePage() {
  // This hook must stay above the early return, because React needs the same hooks in the same
  // order on every render. The id is used only for the label in the first section.
  const [activeId] = useActiveCardBackId()
  // The query is read again on each render, but a change of the address does not cause a render by
  // itself. Without the parameter, `get` returns null and the showcase appears.
  if (new URLSearchParams(window.location.search).get('scene') === 'table') return <BenchmarkTable />
  return (
    <div className="cbs-root" data-testid="card-back-showcase">
      <style>{styles}</style>
      <header className="cbs-header">
        <div>
          <h1 className="v-polished">Card-Back In-Game Showcase</h1>
          <p>
            The face-down table card in three modes, drawn as the play table draws it, so that equipping a back can be
            seen at work in a real render.
          </p>
        </div>
        <ButtonLink to="/lobby" data-testid="cbs-back-lobby">
          ← Lobby
        </ButtonLink>
      </header>

      <section className="cbs-section" data-mode="hook">
        <h2>
          1 · Hook-resolved (no cardBackId prop)
          <Chip tone="gold" data-testid="cbs-equipped-id">{`Equipped: ${activeId}`}</Chip>
        </h2>
        <p>
          These backs carry no back id. They follow the active-back hook and repaint at once when another back is
          equipped in the card-back collection.
        </p>
        <div className="cbs-row">
          {TABLE_SIZES.map(({ label, width }) => (
            <ShowcaseTile key={label} data-tile-size={width} label={`${label} · ${width}px`}>
              <TableCard back width={width} />
            </ShowcaseTile>
          ))}
        </div>
      </section>

      <section className="cbs-section" data-mode="explicit">
        <h2>2 · Every back rendered with explicit cardBackId</h2>
        <p>
          Forces each of the 9 catalog backs to render at a uniform size, so a reviewer can compare palettes / motifs
          side-by-side without changing the equipped state.
        </p>
        <div className="cbs-grid">
          {cardBackCatalog.map(({ id, name }) => (
            <ShowcaseTile key={id} data-explicit-back-id={id} label={name}>
              <TableCard back cardBackId={id} width={132} />
            </ShowcaseTile>
          ))}
        </div>
      </section>

      <section className="cbs-section" data-mode="faces">
        <h2>3 · Face-card control (must stay unchanged)</h2>
        <p>
          Card backs only affect closed cards. Face-card paint stays exactly the same regardless of the equipped back.
        </p>
        <div className="cbs-row">
          {SAMPLE_CARDS.map(([rank, suit]) => (
            <ShowcaseTile key={rank} label={`${rank}${SUIT_LETTER_GLYPHS[suit]}`}>
              <TableCard rank={rank} suit={suit} width={132} />
            </ShowcaseTile>
          ))}
        </div>
      </section>

      <section className="cbs-section" data-mode="court-matrix">
        <h2>4 · Court-card figure V2 — full 4 × 3 matrix</h2>
        <p>
          Every J, Q and K of all four suits with its court figure inside the portrait frame. Use this matrix to verify
          the figure renders cleanly on every suit.
        </p>
        <div className="cbs-grid cbs-grid-court" data-testid="court-matrix">
          {COURT_CARDS.map(([rank, suit]) => (
            <ShowcaseTile
              key={rank + suit}
              data-court={rank + suit}
              label={
                <>
                  {rank}
                  <span style={{ marginLeft: 4, color: isRedSuitLetter(suit) ? '#d44a5a' : '#aaa' }}>
                    {SUIT_LETTER_GLYPHS[suit]}
                  </span>
                </>
              }
            >
              <TableCard rank={rank} suit={suit} width={148} />
            </ShowcaseTile>
          ))}
        </div>
      </section>
    </div>
  )
}

/**
 * The quoted names end up as attributes in the page, where tests or styles can select a tile. They
 * are optional, because each section sets at most one of them and the section with the sample
 * faces sets none.
 */
type TileProps = {
  /**
   * Wider than a string, because the court tiles pass a fragment with a coloured suit symbol.
   */
  label: ReactNode
  children: ReactNode
  'data-tile-size'?: number
  'data-explicit-back-id'?: string
  'data-court'?: string
}

/**
 * The rest parameter collects all props except `label` and `children`, and the `figure` receives
 * them unchanged. For the 56 px tile it holds just `data-tile-size`. React keeps `key` to itself,
 * so it does not arrive here.
 */
function ShowcaseTile({ label, children, ...dataAttributes }: TileProps) {
  return (
    <figure className="cbs-tile" {...dataAttributes}>
      {children}
      <figcaption>{label}</figcaption>
    </figure>
  )
}
