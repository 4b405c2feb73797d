import type { ReactNode } from 'react'
import { Bn, withBengaliSpans } from '../../game29/brand/Bn'
import { Banner } from '../../shell/controls/Banner'
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { HeroHead } from '../../shell/controls/HeroHead'
import { LoadingState } from '../../shell/controls/states'
import { Tile, TileGrid } from '../../shell/controls/TileGrid'
import { PRODUCTS } from '../../shell/product/product'
import '../../shell/controls/HubTile.css'
import './KestaniHubCardGrid.css'

export type KestaniHubCard = {
  readonly id: string
  readonly label: string
  readonly bengali: string
  /** A single character that serves as the icon of the feature card. */
  readonly glyph: string
  readonly blurb: string
  readonly unlock?: string
  /** Text about content that is not available yet. Default: the `empty` text of the whole page. */
  readonly empty?: string
}

type KestaniHubCardGridProps = {
  /** Short code of the page in class names and test ids, such as "lb" for the leaderboards. */
  code: string
  /** The page's name in test ids, such as "leaderboards". */
  page: string
  title: string
  bengali: string
  /** Text below the title. */
  copy: ReactNode
  /** Content from the backend, shown above the feature cards. */
  liveContent?: ReactNode
  /**
   * True while `liveContent` is loading. The feature cards are hidden until then, because they would move when it
   * appears.
   */
  isWaiting?: boolean
  cards: readonly KestaniHubCard[]
  /** Text about missing content, for all feature cards that have no such text of their own. */
  empty?: string
  /** Content that replaces the text and button of a feature card, by the card's id. */
  replacements?: Partial<Record<string, ReactNode>>
}

/** Body of pages that announce planned features: a header, live data, and a feature card for each of them. */
export function KestaniHubCardGrid(props: KestaniHubCardGridProps) {
  const { code, page, title, bengali, copy, liveContent, isWaiting = false, cards, empty, replacements = {} } = props
  return (
    <div className={`v-body k29-hub k29-${code}-page`} data-testid={`kestani29-${page}-body`}>
      <HeroHead level={1} title={title} subtitle={<Bn>{bengali}</Bn>} aside={!isWaiting && copy} />
      {liveContent}
      {isWaiting ? (
        <LoadingState text={typeof copy === 'string' ? copy : undefined} />
      ) : (
        <TileGrid columns={cards.length} data-testid={`kestani29-${page}-grid`}>
          {cards.map((card) => (
            <Tile
              key={card.id}
              className={`k29-hub-card k29-${code}-card--${card.id}`}
              data-testid={`kestani29-${code}-card-${card.id}`}
            >
              <Banner level={3}>{card.label}</Banner>
              <div className="k29-hub-sign">
                <span className="v-hub-sign" aria-hidden="true">
                  {card.glyph}
                </span>
                <Bn as="p">{card.bengali}</Bn>
              </div>
              <p className="k29-hub-blurb">{card.blurb}</p>
              {card.unlock && <Chip tone="gold">{card.unlock}</Chip>}
              {replacements[card.id] ?? (
                <>
                  <p className="k29-hub-empty">{withBengaliSpans(card.empty ?? empty ?? '')}</p>
                  <ButtonLink
                    size="small"
                    to={PRODUCTS.kestani29.routes.lobby}
                    data-testid={`kestani29-${code}-cta-${card.id}`}
                  >
                    Quick Play
                  </ButtonLink>
                </>
              )}
            </Tile>
          ))}
        </TileGrid>
      )}
    </div>
  )
}
