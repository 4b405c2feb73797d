/*
 * Lays out the cards of the current trick and gives each a state that drives its animation. The
 * state comes from the props and from `useLandedSeats`, and is passed to one `TrickSlot` per card.
 * The whole area is hidden from screen readers.
 */
import type { SeatId } from '../../engine/rules/seats'
import { SEAT_POSITION } from '../../engine/view/tableSeats'
import type { TablePrivatePeek, TableTrickCard } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { memoByContent } from '../stage/memoByContent'
import type { TablePoint } from '../stage/tableGeometry'
import { TrickSlot, type TrickState } from './TrickSlot'
import { useLandedSeats } from './useLandedSeats'
import './TrickArea.css'

interface TrickAreaProps {
  trick: readonly TableTrickCard[]
  /** The winner's pile, to which the trick moves; null while the trick stays on the table. */
  collectTo: TablePoint | null
  /** True while a card is dragged above the trick area. */
  dragDropActive: boolean
  winnerOwnerId: SeatId | null
  /**
   * Front sides of closed cards that this viewer may see, matched to the trick by player.
   */
  privatePeeks?: readonly TablePrivatePeek[]
}

/** The current trick in the centre of the table, which is also the drop zone for cards. */
export const TrickArea = memoByContent(function TrickArea(props: TrickAreaProps) {
  const { trick, collectTo, dragDropActive, winnerOwnerId, privatePeeks } = props
  const cx = useCx()
  const seatsWithLandedCard = useLandedSeats(trick.map((playedCard) => playedCard.ownerId))
  // The order of the checks matters, because the winner can remain set while the trick is
  // collected. Collecting comes first, then the result, and only an undecided trick tells landed
  // cards from entering ones.
  const stateOf = (owner: SeatId): TrickState => {
    if (collectTo) return 'collecting'
    if (winnerOwnerId) return owner === winnerOwnerId ? 'winner' : 'complete'
    return seatsWithLandedCard.includes(owner) ? 'landed' : 'entering'
  }
  // Follows the same precedence as `stateOf`, so that the zone and its cards agree.
  const zone = collectTo ? 'collecting' : winnerOwnerId ? 'winner' : trick.length > 0 ? 'active' : 'idle'
  // Slots are keyed by owner, which requires at most one card per seat in a trick. `|| undefined`
  // removes the drop attribute when false, where React would otherwise write "false".
  return (
    <div
      className={cx('pt-trick-area')}
      data-testid="trick-area"
      translate="no"
      data-drop-active={dragDropActive || undefined}
      aria-hidden="true"
    >
      <div
        className={cx('pt-landing-zone')}
        data-testid="trick-landing-zone"
        data-zone-state={zone}
        aria-hidden="true"
      />
      {trick.map(({ ownerId, card, visibility, position }, index) => (
        <TrickSlot
          key={ownerId}
          ownerId={ownerId}
          card={card}
          visibility={visibility}
          position={position ?? SEAT_POSITION[ownerId] ?? 'bottom'}
          index={index}
          state={stateOf(ownerId)}
          isWinner={ownerId === winnerOwnerId}
          collectTo={collectTo}
          peek={privatePeeks?.find((peek) => peek.playerId === ownerId)?.card ?? null}
        />
      ))}
    </div>
  )
})
