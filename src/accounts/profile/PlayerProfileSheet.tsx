/*
 * Shows who sits at a tapped seat, combining what the table already knows with a public profile
 * that is loaded separately. The sheet opens at once with the seat's name, photo and initial, and
 * the profile's values take over when they arrive. The body then picks one view: bot, guest,
 * loading, statistics or error. For the player's own seat, match counts come from the local career
 * instead of the loaded profile.
 */
import { type BotTier, botTierLabel } from '../../engine/rules/botNames'
import type { SeatId, Team } from '../../engine/rules/seats'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { CloseButton } from '../../shell/controls/CloseButton'
import { Dialog } from '../../shell/controls/Dialog'
import { Portrait } from '../../shell/controls/Portrait'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { StatList } from '../../shell/controls/StatList'
import { currentProduct } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { levelProgress } from '../career/levels'
import { tierForLevel } from '../career/playerTiers'
import { useCareer } from '../career/useCareer'
import type { PublicProfile, PublicProfileResult } from './fetchPublicProfile'
import { firstLetter } from './firstLetter'
import { usePublicProfile } from './usePublicProfile'
import './PlayerProfileSheet.css'

export type PlayerProfileSeat = {
  seatId: SeatId
  displayName: string
  avatarUrl: string | null
  /**
   * Letter for the portrait until a profile with a name is loaded; after that, the letter is taken
   * from the profile's name.
   */
  initial: string
  team: Team
  isDealer: boolean
  /**
   * True if the player has won the trick that is being collected (local match) or has led the current trick (online
   * room).
   */
  isLeader: boolean
  isLocalPlayer: boolean
  isBot: boolean
  /**
   * A bot without a tier is presented as "Pro", both in the chip and in the body text.
   */
  botTier: BotTier | null
  /** Null for guests and bots. */
  authUserId: string | null
}

type PlayerProfileSheetProps = {
  /** The tapped seat, or null if the dialog is closed. */
  seat: PlayerProfileSeat | null
  onClose: () => void
  /** True if the table has voice chat. */
  voiceMuteEnabled?: boolean
  /**
   * The sheet keeps no mute state of its own. The owner must change this value in
   * `onToggleVoiceMute`, or the switch stays as it is.
   */
  voiceMuted?: boolean
  onToggleVoiceMute?: () => void
}

/** A dialog with the profile of the player whose seat was tapped during a match. */
export function PlayerProfileSheet({ seat, ...options }: PlayerProfileSheetProps) {
  // The hooks sit in `SeatSheet`, so no profile is requested while the dialog is closed, and that
  // component can rely on a seat that is not null.
  return seat && <SeatSheet seat={seat} {...options} />
}

/**
 * The intersection narrows `seat` from "seat or null" to a seat.
 */
type SeatSheetProps = PlayerProfileSheetProps & { seat: PlayerProfileSeat }

function SeatSheet({ seat, onClose, voiceMuteEnabled, voiceMuted = false, onToggleVoiceMute }: SeatSheetProps) {
  // Bots pass null even if their seat carries an account id, so no profile is looked up for them.
  const result = usePublicProfile(seat.isBot ? null : seat.authUserId, seat.isLocalPlayer)
  const profile = result?.status === 'ok' ? result.profile : null
  // The brackets matter: the seat's name stands in while no profile is loaded, and "Player"
  // replaces whatever is still empty after that choice.
  const name = (profile?.displayName ?? seat.displayName) || 'Player'
  // Uses `||` and not `??`, so an empty URL in the profile also falls back to the seat's photo.
  const photo = profile?.avatarUrl || seat.avatarUrl
  // The row needs voice chat at the table and a handler to call. It is left out for the player's
  // own seat and for bots.
  const canMute = voiceMuteEnabled && onToggleVoiceMute && !seat.isLocalPlayer && !seat.isBot

  return (
    <Dialog onDismiss={onClose} label={name} className="player-peek" testId="player-profile-peek-backdrop">
      <section
        className="v-sheet player-peek-sheet"
        data-testid="player-profile-peek-sheet"
        data-seat={seat.seatId}
        data-team={seat.team}
      >
        <CloseButton aria-label="Close player profile" data-testid="player-profile-peek-close" onClick={onClose} />
        <header>
          <Portrait
            className="player-peek-avatar"
            data-bot={seat.isBot}
            photo={photo}
            letter={profile?.displayName ? firstLetter(profile.displayName) : seat.initial}
            photoTestId="player-profile-peek-avatar-img"
          />
          <div className="player-peek-who">
            <div className="player-peek-name">
              <b className="v-heading" data-testid="player-profile-peek-name">
                {name}
              </b>
              {seat.isLocalPlayer && <Chip tone="gold">YOU</Chip>}
            </div>
            <div className="player-peek-chips">
              <Chip>Team {seat.team}</Chip>
              {seat.isBot && (
                <Chip className="player-peek-bot" data-testid="player-profile-peek-bot-tier">
                  {botTierLabel(seat.botTier ?? 'Pro')}
                </Chip>
              )}
              {seat.isDealer && <Chip title="Dealer">D</Chip>}
              {seat.isLeader && <Chip title="Trick leader">★</Chip>}
            </div>
          </div>
        </header>
        <SheetBody seat={seat} name={name} result={result} />
        {canMute && (
          <div className="v-note player-peek-mute" data-testid="player-profile-peek-mute-row">
            <span>
              <b>Mute voice from this player</b>
              {voiceMuted
                ? "You won't hear this player. They aren't told."
                : "Silences their voice locally. They aren't notified."}
            </span>
            <Button
              size="small"
              tone={voiceMuted ? 'danger' : 'quiet'}
              role="switch"
              aria-checked={voiceMuted}
              aria-label={`${voiceMuted ? 'Unmute' : 'Mute'} voice from this player`}
              title={voiceMuted ? 'Unmute' : 'Mute voice'}
              data-testid="player-profile-peek-mute-toggle"
              data-voice-muted={voiceMuted}
              onClick={onToggleVoiceMute}
            >
              {voiceMuted ? 'MUTED' : 'MUTE'}
            </Button>
          </div>
        )}
      </section>
    </Dialog>
  )
}

/**
 * Looked up by the id of the current product, so a new product needs its own entry. The texts
 * differ because the rules on what bots may know differ between the games.
 */
const BOT_KNOWLEDGE_TEXTS = {
  velmora304: 'Bots play with public information only — no card or trump knowledge from your hand.',
  kestani29: 'Bots see no hand but their own. They do know the suit of a hidden trump, whoever picked it.',
} as const

type SheetBodyProps = { seat: PlayerProfileSeat; name: string; result: PublicProfileResult | null }

/**
 * The order of the checks matters. Bots come first because they have no account id and would
 * otherwise get the guest text. Guests come before the check for a missing result, so that they do
 * not depend on what the profile request returns. After that, null means that the profile is still
 * loading.
 */
function SheetBody({ seat, name, result }: SheetBodyProps) {
  if (seat.isBot)
    return (
      <p data-testid="player-profile-peek-body-bot">
        {name} is {seat.botTier === 'Elite' ? 'an' : 'a'} {seat.botTier ?? 'Pro'}-tier AI seat.{' '}
        {BOT_KNOWLEDGE_TEXTS[currentProduct().id]}
      </p>
    )
  if (!seat.authUserId)
    return (
      <p data-testid="player-profile-peek-body-guest">
        This seat is playing as a guest. Sign-in unlocks profile stats, level, and lifetime record.
      </p>
    )
  if (!result)
    return (
      <div className="player-peek-loading" data-testid="player-profile-peek-body-loading" role="status">
        <i />
        <i />
        <i />
      </div>
    )
  if (result.status === 'ok') return <ProfileStats profile={result.profile} isOwn={seat.isLocalPlayer} />
  // Here the result is neither missing nor `ok`. A viewer who is not signed in gets a hint to do
  // so, and other failures show their own message or, if that is empty, a general one.
  return (
    <p data-testid="player-profile-peek-body-error" role="alert">
      {result.status === 'not-authenticated'
        ? 'Sign in to view player profiles.'
        : result.errorMessage || 'Could not load profile'}
    </p>
  )
}

/**
 * Rounds before formatting, so a balance of 12.6 is shown as 13.
 */
const formatRounded = (value: number) => formatLocalCount(Math.round(value))
/** Minimum number of matches for which a win rate is shown. */
const MIN_MATCHES_FOR_WIN_RATE = 5

/**
 * Gets a loaded profile, so the figures of other players are complete at once. For the own seat,
 * the local career may still be loading, and the played and won counts are dashes until it is
 * known.
 */
function ProfileStats({ profile, isOwn }: { profile: PublicProfile; isOwn: boolean }) {
  const { profileLevel, xpTotal, coinsBalance } = profile
  // Called for other players' seats too, because a hook must not depend on a condition. Its
  // numbers are used only if `isOwn`.
  const ownCareer = useCareer(currentProduct().id)
  // For the player's own seat, the numbers are the same as on the profile page.
  const matchesPlayed = isOwn ? ownCareer.matchesPlayed : profile.gamesPlayed
  const matchesWon = isOwn ? ownCareer.matchesWon : profile.gamesWon
  // The bar's label is built from these parts: with 40 XP in the level and 60 to go, it reads "40
  // / 100 XP" and "60 to next".
  const { xpInLevel, xpToNext, progressPercent } = levelProgress(xpTotal)
  const areStatsLoaded = !isOwn || ownCareer.isKnown
  // The minimum also rules out a division by zero. With 4 matches the rate is a dash and the hint
  // below explains why; with 3 wins in 5 matches it is 60%. The hint waits for loaded numbers, so
  // it does not flash up for an experienced player whose career is still loading.
  const showsWinRate = matchesPlayed >= MIN_MATCHES_FOR_WIN_RATE
  const stats = [
    { testId: 'player-profile-peek-coins', label: 'Coins', value: formatRounded(coinsBalance) },
    {
      testId: 'player-profile-peek-played',
      label: 'Played',
      value: areStatsLoaded ? formatRounded(matchesPlayed) : '—',
    },
    { testId: 'player-profile-peek-won', label: 'Won', value: areStatsLoaded ? formatRounded(matchesWon) : '—' },
    {
      testId: 'player-profile-peek-winrate',
      label: 'Win rate',
      value: showsWinRate ? `${Math.round((matchesWon / matchesPlayed) * 100)}%` : '—',
    },
  ]
  return (
    <div data-testid="player-profile-peek-body">
      {/* The level in a public profile belongs to the game 304, so other games do not show it. */}
      {currentProduct().id === 'velmora304' && (
        <>
          <div className="player-peek-level">
            <b data-testid="player-profile-peek-level">Lv {profileLevel}</b>
            {tierForLevel(profileLevel).name}
          </div>
          <ProgressBar className="player-peek-track" value={progressPercent} />
          <div className="v-note player-peek-xp">
            <span>
              {xpInLevel} / {xpInLevel + xpToNext} XP
            </span>
            <span>{xpToNext} to next</span>
          </div>
        </>
      )}
      <StatList className="player-peek-figures" stats={stats} />
      {areStatsLoaded && !showsWinRate && <small>Win rate appears after {MIN_MATCHES_FOR_WIN_RATE} matches.</small>}
    </div>
  )
}
