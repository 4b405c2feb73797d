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
import { LazyDialog } from '../../shell/controls/LazyPart'
import { preloadedComponent } from '../../shell/controls/lazyComponent'
import { vibrateOnTap } from '../../shell/device/vibrateOnTap'
import { usePrefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { pauseLocalMatches } from '../match/pauseLocalMatches'
import { PlayTable, type PlayTableProps } from '../play/PlayTable'
import { useTableSound } from './useTableSound'

const PROFILE = preloadedComponent(() =>
  import('../../accounts/profile/PlayerProfileSheet').then((m) => m.PlayerProfileSheet),
)
const SETTINGS = preloadedComponent(() => import('../settings/TableSettings').then((m) => m.TableSettings))

const NO_REACTIONS = { reactionTrayOpen: false, reactionGlyphs: [], floatingReaction: null }

interface HostedTableProps extends Omit<PlayTableProps, 'on' | 'reducedMotion' | 'marksPlayable'> {
  /**
   * The handlers for the player's actions. `HostedTable` handles the sound button and taps on seats itself. It also
   * handles the settings button if `on` has no handler for it.
   */
  on: Omit<TableHandlers, 'onToggleMute' | 'onTapSeat'>
  /** Called after the player has switched the sound on or off. Used by pages that play sounds of their own. */
  onSoundToggled?: (isOn: boolean) => void
  /**
   * Called when the player mutes or unmutes another player in the voice chat. Without it, profiles have no mute button.
   */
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
  // The match is paused while a dialog is loading or open, because the dialog covers the player's cards.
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
