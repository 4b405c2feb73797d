/*
 * Renders one seat of the text table as a list item: its seat and team, the player's name or a
 * waiting text, status tags and the backs of a hidden hand. Everything is derived from the seat
 * passed in, and there is no state.
 */
import { teamFromId } from '../../engine/rules/seats'
import { Chip } from '../../shell/controls/Card'
import type { RoomViewSeat } from '../room/roomView'

/**
 * Limits only the drawn backs. The label for screen readers still gives the full hand size, so 10
 * cards show 8 backs but read as 10.
 */
const MAX_CARD_BACKS = 8

export function FallbackSeat({ seat }: { seat: RoomViewSeat }) {
  const { playerId, displayName, handSize, isMe } = seat
  const isEmpty = displayName === ''
  const id = `gprm-seat-${playerId}`
  // An empty seat is neither ready nor away, whatever its flags say.
  const tags: [key: string, label: string, shows: boolean][] = [
    ['host', 'Host', seat.isHost],
    ['me', 'You', isMe],
    ['ready', 'Ready', seat.ready && !isEmpty],
    ['away', 'Away', !seat.connected && !isEmpty],
  ]
  // Passing undefined instead of false leaves the data attribute out, so its mere presence marks
  // the state.
  return (
    <li className="v-card" data-testid={id} data-me={isMe || undefined} data-empty={isEmpty || undefined}>
      <small className="v-note">
        {playerId} · Team {teamFromId(seat.teamId)}
      </small>
      {isEmpty ? (
        <span data-testid={`${id}-empty`}>Waiting…</span>
      ) : (
        <strong className="v-line" data-testid={`${id}-name`} translate="no">
          {displayName}
        </strong>
      )}
      <span className="fallback-tags">
        {tags.map(
          ([key, label, shows]) =>
            shows && (
              <Chip key={key} data-testid={`${id}-${key}`}>
                {label}
              </Chip>
            ),
        )}
      </span>
      {!isMe && handSize > 0 && (
        <span
          className="fallback-backs"
          role="img"
          aria-label={`${handSize} face-down cards`}
          data-testid={`${id}-backs`}
        >
          {Array.from({ length: Math.min(MAX_CARD_BACKS, handSize) }, (_, index) => (
            <i key={index} />
          ))}
        </span>
      )}
    </li>
  )
}
