import { Tile, TileGrid } from '../../shell/controls/TileGrid'
import './TrophyWall.css'
import '../../shell/controls/HubTile.css'

export type ProfileTrophyTile = {
  readonly id: string
  readonly name: string
  readonly desc: string
  readonly glyph: string
}

type TrophyWallProps = {
  tiles: readonly ProfileTrophyTile[]
  /** Ids of the trophies that the player has earned. */
  earnedIds: readonly string[]
  /** True if there is no space for descriptions, which are then only shown as tooltips. */
  hidesDescriptions?: boolean
  testId: string
  /** Prefix of each tile's test id, followed by the trophy's id. */
  tileTestId: string
}

/** All trophies; those not earned yet are greyed out. */
export const TrophyWall = ({ tiles, earnedIds, hidesDescriptions, testId, tileTestId }: TrophyWallProps) => (
  <>
    <TileGrid as="ul" className="trophy-wall" data-testid={testId}>
      {tiles.map(({ id, name, desc, glyph }) => (
        <Tile
          as="li"
          key={id}
          data-testid={`${tileTestId}-${id}`}
          data-locked={!earnedIds.includes(id)}
          aria-label={earnedIds.includes(id) ? name : `${name} — locked`}
          title={hidesDescriptions ? desc : undefined}
        >
          <i className="v-hub-sign" aria-hidden="true">
            {glyph}
          </i>
          <b>{name}</b>
          {!hidesDescriptions && <small className="v-note">{desc}</small>}
        </Tile>
      ))}
    </TileGrid>
    <p className="v-note trophy-note">
      Of these goals, only First Hand and First Win can be reached so far. The others are still to come.
    </p>
  </>
)
