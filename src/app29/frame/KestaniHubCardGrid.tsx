import type { ReactNode } from 'react'
import { Bn, markBengali } from '../../game29/brand/Bn'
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
  /** One symbol character. */
  readonly glyph: string
  readonly blurb: string
  readonly unlock?: string
  /** The card's own line about what is not here yet. */
  readonly empty?: string
}

type KestaniHubCardGridProps = {
  /** How classes and test ids name the page: "lb", "tn". */
  code: string
  /** How its address names it: "leaderboards". */
  page: string
  title: string
  bengali: string
  /** What the page says below its title. */
  copy: ReactNode
  /** Read from the backend; nothing while there is nothing to show. */
  live?: ReactNode
  /** Before it is known how much room `live` takes, no card stands where it would have to move away. */
  isWaiting?: boolean
  cards: readonly KestaniHubCard[]
  /** The line of cards without one of their own. */
  empty?: string
  /** Stands in place of a card's line and button. */
  instead?: Partial<Record<string, ReactNode>>
}

/** The body of the pages of 29 that announce what is coming: a head, what is live, and a card for each promise. */
export function KestaniHubCardGrid(props: KestaniHubCardGridProps) {
  const { code, page, title, bengali, copy, live, isWaiting = false, cards, empty, instead = {} } = props
  return (
    <div className={`v-body k29-hub k29-${code}-page`} data-testid={`kestani29-${page}-body`}>
      <HeroHead level={1} title={title} subtitle={<Bn>{bengali}</Bn>} aside={!isWaiting && copy} />
      {live}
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
              {instead[card.id] ?? (
                <>
                  <p className="k29-hub-empty">{markBengali(card.empty ?? empty ?? '')}</p>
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
