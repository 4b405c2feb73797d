import { useEffect, useMemo, useState } from 'react'
import { profileSeatOf } from '../../accounts/profile/profileSeatOf'
import { ownerId, useIdentity } from '../../accounts/session/playerIdentity'
import { resolveTableTheme } from '../../economy/catalogues/tableSkins'
import { useActiveDeck } from '../../economy/decks/useActiveDeck'
import { useEquippedCosmetics } from '../../economy/progression/useEquippedCosmetics'
import type { SeatId } from '../../engine/rules/seats'
import type { TableHandlers } from '../../engine/view/tableView'
import type { MotionSwitch } from '../../lobby/settingsPage/SoundSettings'
import { tableHintSettings } from '../../lobby/tableHintSettings'
import { LazyDialog, lazyComponent, usePreload } from '../../shell/controls/LazyPart'
import { vibrateOnTap } from '../../shell/device/vibrateOnTap'
import { usePrefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { pauseLocalMatches } from '../match/pauseLocalMatches'
import { PlayTable, type PlayTableProps } from '../play/PlayTable'
import { useTableSound } from './useTableSound'

const PROFILE = lazyComponent(() =>
  import('../../accounts/profile/PlayerProfileSheet').then((m) => m.PlayerProfileSheet),
)
const SETTINGS = lazyComponent(() => import('../settings/TableSettings').then((m) => m.TableSettings))
const PRELOADED_PARTS = [PROFILE, SETTINGS]

const NO_REACTIONS = { reactionTrayOpen: false, reactionGlyphs: [], floatingReaction: null }

interface HostedTableProps extends Omit<PlayTableProps, 'on' | 'reducedMotion' | 'marksPlayable'> {
  /**
   * The handlers of the game and its page. `HostedTable` itself handles the sound button, taps on seats and, unless
   * `on` has a handler for it, the settings button.
   */
  on: Omit<TableHandlers, 'onToggleMute' | 'onTapSeat'>
  /** Called after the sound was switched on or off. For pages that play sounds of their own. */
  onSoundToggled?: (isOn: boolean) => void
  /** Mutes a player in the voice chat. Adds a mute button to the profiles of the seats. */
  onToggleVoiceMute?: (seat: SeatId) => void
  /** The reduced-motion switch of a game that has its own setting for it. */
  motion?: MotionSwitch
}

/**
 * A `PlayTable` with everything that is the same for all games: sound, haptics, reduced motion, help, the equipped
 * cosmetics and the player's profile.
 */
export function HostedTable(props: HostedTableProps) {
  const { state, on, onSoundToggled, onToggleVoiceMute, motion, tableTier, ...table } = props
  const ownId = ownerId(useIdentity())
  const { isSoundOn, toggleSound } = useTableSound()
  const [activeDeckId] = useActiveDeck()
  const { skinId, avatarUrl } = useEquippedCosmetics()
  // A game with its own deck also has its own felt, so the player's table theme is not used.
  const cosmetics = table.deckId === undefined ? resolveTableTheme(activeDeckId, skinId, tableTier) : { tableTier }
  const reducedMotion = usePrefersReducedMotion()
  const { legalHighlight } = useLocalRecord(tableHintSettings)
  const [tappedSeat, setTappedSeat] = useState<SeatId | null>(null)
  const [isSettingsOpen, setSettingsOpen] = useState(false)
  usePreload(PRELOADED_PARTS)
  const toggleAllSound = () => {
    toggleSound()
    onSoundToggled?.(!isSoundOn)
  }
  const view = useMemo(
    () => ({
      ...state,
      seats: state.seats.map((seat) =>
        seat.isLocalPlayer
          ? { ...seat, authUserId: ownId ?? seat.authUserId, avatarUrl: avatarUrl ?? seat.avatarUrl }
          : seat,
      ),
      cornerControls: { ...NO_REACTIONS, ...state.cornerControls, soundOn: isSoundOn },
    }),
    [state, ownId, avatarUrl, isSoundOn],
  )
  const tappedPlayer = profileSeatOf(view.seats, tappedSeat)
  const isDialogOpen = tappedPlayer !== null || isSettingsOpen
  // The match is paused while a dialog is open or loading, because it covers the player's cards.
  useEffect(() => (isDialogOpen ? pauseLocalMatches() : undefined), [isDialogOpen])
  const closeProfile = () => setTappedSeat(null)
  const closeSettings = () => setSettingsOpen(false)
  return (
    <>
      <PlayTable
        {...cosmetics}
        reducedMotion={reducedMotion}
        marksPlayable={legalHighlight}
        {...table}
        state={view}
        on={{
          ...on,
          onOpenSettings: on.onOpenSettings ?? (() => setSettingsOpen(true)),
          onConfirmBid() {
            vibrateOnTap()
            on.onConfirmBid()
          },
          onPlayCard(card) {
            vibrateOnTap()
            on.onPlayCard(card)
          },
          onToggleMute: toggleAllSound,
          onTapSeat: setTappedSeat,
        }}
      />
      {isSettingsOpen && (
        <LazyDialog code={SETTINGS} onDismiss={closeSettings} props={{ onClose: closeSettings, motion }} />
      )}
      {tappedPlayer && (
        <LazyDialog
          code={PROFILE}
          onDismiss={closeProfile}
          props={{
            seat: tappedPlayer,
            onClose: closeProfile,
            voiceMuteEnabled: onToggleVoiceMute !== undefined,
            voiceMuted: table.voiceLocallyMutedSeats?.has(tappedPlayer.seatId),
            onToggleVoiceMute: () => onToggleVoiceMute?.(tappedPlayer.seatId),
          }}
        />
      )}
    </>
  )
}
