/*
 * Layers the timer ring, the voice ring, the photo, the tap button and the badges of one seat in a
 * single container. `SeatPhoto` chooses what fills the face, and `TrumpCloserChip` draws the mark
 * of the player who closed the trump. The presence dot gets its state from `presenceOfSeat`, which
 * ranks bot and reconnecting states above speaking, so the voice ring can be visible while the dot
 * shows something else.
 */
import type { CSSProperties } from 'react'
import type { FrameColours } from '../../accounts/avatar/avatarFrameTiers'
import { AiPortrait } from '../../cardart/portraits/AiPortrait'
import { useEquippedCosmetics } from '../../economy/progression/useEquippedCosmetics'
import { SUIT_GLYPHS, SUIT_IS_RED } from '../../engine/rules/cards'
import type { SeatId } from '../../engine/rules/seats'
import type { TableSeat, TrumpCloserMark } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { useRuleProfile } from '../profile/useRuleProfile'
import { LockGlyph } from '../stage/LockGlyph'
import { RenderWhenIdle } from '../stage/nextFrame'
import { TimerRing } from '../stage/TimerRing'
import { SeatAvatarPhoto } from './SeatAvatarPhoto'
import { SeatStatePip } from './SeatStatePip'
import { presenceOfSeat } from './seatPresence'
import { VoiceSeatRing } from './VoiceSeatRing'
import './SeatAvatar.css'

/** The countdown is highlighted while no more than this number of seconds is left. */
const URGENT_SECONDS = 3

interface SeatAvatarProps {
  seat: TableSeat
  /**
   * Without this handler there is no tap button at all, so the avatar takes no focus.
   */
  onTapSeat?: (seat: SeatId) => void
  voiceActive: boolean
  voiceLocalMuted: boolean
}

/** The photo of a seat with all its badges. */
export function SeatAvatar({ seat, onTapSeat, voiceActive, voiceLocalMuted }: SeatAvatarProps) {
  // `timerSeconds` is compared with `undefined` further down, so that 0 is still shown. At 3
  // seconds the countdown is marked urgent, at 4 it is not.
  const { id, name, isActive, timerSeconds } = seat
  const cx = useCx()
  const { classPrefix } = useRuleProfile()
  const { frame } = useEquippedCosmetics()
  // The equipped frame is applied only at the local player's seat. For other seats this is
  // `undefined`, which leaves out both the style and the `data-framed` attribute.
  const ownFrame = seat.isLocalPlayer && frame ? frameColours(frame) : undefined
  return (
    <div className={cx('pt-avatar')} data-framed={ownFrame && 'true'} style={ownFrame}>
      <TimerRing
        seatId={id}
        active={isActive}
        startedAtMs={seat.timerStartedAtMs ?? null}
        durationMs={seat.timerDurationMs ?? null}
        remaining01={seat.timerRemaining01}
      />
      {voiceActive && <VoiceSeatRing seat={id} muted={voiceLocalMuted} />}
      <SeatPhoto seat={seat} />
      {onTapSeat && (
        <button
          type="button"
          className={cx('pt-avatar__tap')}
          data-testid={`player-seat-${id}-avatar-tap`}
          aria-label={`Open profile for ${name || id}`}
          onClick={() => onTapSeat(id)}
        />
      )}
      {seat.isDealer && (
        <span className={cx('pt-seat-mark pt-seat-mark--dealer')} title="Dealer">
          D
        </span>
      )}
      {seat.isLeader && <span className={cx('pt-seat-mark pt-seat-mark--leader')}>★</span>}
      {seat.trumpCloser && <TrumpCloserChip seatId={id} mark={seat.trumpCloser} />}
      {isActive && timerSeconds !== undefined && (
        <span
          className="v-unseen"
          data-testid={`${classPrefix}seat-seconds-${id}`}
          data-timer-seconds={timerSeconds}
          data-urgent={timerSeconds <= URGENT_SECONDS ? '1' : '0'}
          role="timer"
          aria-label={`${timerSeconds} seconds remaining`}
        >
          {timerSeconds}s
        </span>
      )}
      <span className={cx('pt-avatar__team')}>
        <SeatStatePip view={presenceOfSeat(seat, voiceActive)} />
      </span>
    </div>
  )
}

/**
 * Passes the colours to the stylesheet as custom properties. The `Record` in the type is needed
 * because `CSSProperties` does not accept names that start with `--`.
 */
const frameColours = ({ light, dark, glow }: FrameColours): CSSProperties & Record<`--frame-${string}`, string> => ({
  '--frame-light': light,
  '--frame-dark': dark,
  '--frame-glow': glow,
})

/**
 * Fills the face with the first thing available: the photo, a drawn portrait for a bot, or the
 * initial. A bot with a photo address therefore shows the photo.
 */
function SeatPhoto({ seat }: { seat: TableSeat }) {
  const { id, name, initial, avatarUrl, isBot, team } = seat
  const cx = useCx()
  // The key makes a new address mount a new photo component. Without it, a photo that once failed
  // to load would keep its fallback even after the address changes.
  const portrait = avatarUrl ? (
    <SeatAvatarPhoto key={avatarUrl} src={avatarUrl} fallback={initial} seatId={id} />
  ) : isBot ? (
    <RenderWhenIdle>
      <AiPortrait name={name || initial} team={team} />
    </RenderWhenIdle>
  ) : (
    initial
  )
  return (
    <div className={cx('pt-avatar__face')} data-has-photo={avatarUrl ? 'true' : 'false'}>
      {portrait}
    </div>
  )
}

function TrumpCloserChip({ seatId, mark }: { seatId: SeatId; mark: TrumpCloserMark }) {
  const cx = useCx()
  // This one value decides the ink, the labels and the content. It is null unless the mark is
  // `revealed`, and the chip then shows a lock and the word "closed" in place of the suit.
  const suit = mark.kind === 'revealed' ? mark.suit : null
  return (
    <span
      className={cx('pt-seat-mark pt-seat-mark--trump', suit && SUIT_IS_RED[suit] && 'pt-red-ink')}
      data-testid={`trump-closer-seat-${seatId}`}
      role="img"
      aria-label={suit ? `Trump closer · ${suit}` : 'Trump closer'}
      title={`Trump closer (${suit ?? 'closed'})`}
    >
      {suit ? (
        SUIT_GLYPHS[suit]
      ) : (
        <span data-testid="trump-closer-lock-glyph">
          <LockGlyph size={13} />
        </span>
      )}
    </span>
  )
}
