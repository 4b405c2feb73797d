/*
 * Renders a read-only view of a live table, with nothing to play or bid with. The public and
 * private snapshots are merged into one room view, from which the seats, trick, bid, trump and
 * hand are drawn. The bidding section is the exception: it reads the public snapshot itself and
 * also shows the last command's error. Sections without content are left out, except the hand,
 * which then shows a waiting text.
 */
import { type Card, SUIT_GLYPHS, SUIT_IS_RED } from '../../engine/rules/cards'
import { type SeatId, teamFromId } from '../../engine/rules/seats'
import type { RoomPrivateSnapshot, RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { buildRoomView } from '../room/roomView'
import { FallbackSeat } from './FallbackSeat'
import { RoomBidPanel } from './RoomBidPanel'
import { type ConnectionLabel, RoomModePage } from './RoomModePage'
import { TableBackControl, TableSettingsControl } from './TableControls'
import './FallbackTable.css'

interface FallbackTableProps {
  table: RoomPublicSnapshot
  /**
   * Null until the player's private data is there. The hand is then empty, and the page says that
   * it will appear later.
   */
  privateSnapshot: RoomPrivateSnapshot | null
  mySeat: SeatId
  connection: ConnectionLabel
  /** The error of the last command. */
  error: string | null
  /**
   * Called by the settings control. The dialog itself is left to the parent.
   */
  onSettings: () => void
}

/**
 * Describes the table as text while the match is in a phase that this version of the page does not know, because the
 * game server is newer. The player cannot play until the phase ends.
 */
export function FallbackTable({ table, privateSnapshot, mySeat, connection, error, onSettings }: FallbackTableProps) {
  // Recomputed on every render, so the page holds no copy of the table that could fall behind the
  // snapshots.
  const view = buildRoomView(table, privateSnapshot, mySeat)
  const { roomId, matchScore, trickCards, bid, trump, ownHand } = view
  // The id is encoded so that it stays a single path segment. Both ways back, the control at the
  // top and the link at the bottom, use this address.
  const waitingRoom = `/private-room/${encodeURIComponent(roomId)}`
  // The phase is shown exactly as the server sent it, because there is no text of its own for an
  // unknown one. The score appears only if the view has one.
  const facts = (
    <>
      <Chip data-testid="gprm-phase-pill">{table.phase}</Chip>
      {matchScore && (
        <Chip data-testid="gprm-score-pill">
          Team A {matchScore.teamA} · Team B {matchScore.teamB}
        </Chip>
      )}
    </>
  )
  // Cards in the hand are disabled buttons: they can be seen but not played. In the trick, a card
  // that the view does not reveal is drawn as a symbol instead of a face. Its test id comes from
  // its position, while its key is the player, which relies on each player having at most one card
  // in a trick.
  return (
    <div data-testid="gamepage-room-mode">
      <TableBackControl to={waitingRoom} testId="gprm-back-to-waiting-room" ariaLabel="Return to waiting room" />
      <TableSettingsControl onSettingsClick={onSettings} />
      <RoomModePage title="Live table" roomId={roomId} connection={connection} facts={facts}>
        <div className="fallback-table" data-testid="gprm-page-body">
          <ul className="fallback-seats" aria-label="Seats" data-testid="gprm-seats">
            {view.seats.map((seat) => (
              <FallbackSeat key={seat.playerId} seat={seat} />
            ))}
          </ul>
          {trickCards.length > 0 && (
            <section className="v-card" data-testid="gprm-trick-area">
              <h2 className="v-heading">Current trick</h2>
              {trickCards.map(({ playerId, card, closed }, index) => (
                <p key={playerId} data-testid={`gprm-trick-card-${index}`} data-closed={closed || undefined}>
                  {playerId} {card ? <CardFace card={card} /> : '⌥'}
                </p>
              ))}
            </section>
          )}
          {bid.kind !== 'none' && (
            <section className="v-card" data-testid="gprm-bid-summary">
              <h2 className="v-heading">{bid.kind === 'final' ? 'Final bid' : 'Current bid'}</h2>
              <p>
                <b>{bid.value}</b> by {bid.bidderPlayerId} (Team {teamFromId(bid.bidderTeamId)})
              </p>
            </section>
          )}
          {trump.kind !== 'none' && (
            <section className="v-card" data-testid="gprm-trump-display">
              <h2 className="v-heading">Trump</h2>
              {trump.kind === 'revealed' ? (
                <p data-testid="gprm-trump-suit">
                  {SUIT_GLYPHS[trump.suit]} revealed by {trump.ownerPlayerId}
                </p>
              ) : (
                <p data-testid="gprm-trump-hidden">Closed by {trump.ownerPlayerId} (suit not yet public)</p>
              )}
            </section>
          )}
          <RoomBidPanel table={table} error={error} />
          <section className="v-card fallback-hand" data-testid="gprm-own-hand">
            <h2 className="v-heading">Your hand ({ownHand.length})</h2>
            {ownHand.length === 0 && (
              <p data-testid="gprm-own-hand-empty">Hand will appear when the server delivers it.</p>
            )}
            {ownHand.map((card) => (
              <button type="button" key={card.id} disabled data-testid={`gprm-own-card-${card.id}`}>
                <CardFace card={card} />
              </button>
            ))}
          </section>
          <div className="fallback-ways" data-testid="gprm-room-mode-actions">
            <ButtonLink to={waitingRoom} data-testid="gprm-banner-back-to-waiting">
              Back to waiting room
            </ButtonLink>
          </div>
        </div>
      </RoomModePage>
    </div>
  )
}

/**
 * Needs only rank and suit, so it serves both the cards in the trick and those in the hand.
 */
function CardFace({ card: { rank, suit } }: { card: Pick<Card, 'rank' | 'suit'> }) {
  // Only red suits get a class, made from the first character of the suit. The others keep the
  // inherited colour.
  return (
    <b className={SUIT_IS_RED[suit] ? `suit-${suit[0]}` : undefined}>
      {rank}
      {SUIT_GLYPHS[suit]}
    </b>
  )
}
