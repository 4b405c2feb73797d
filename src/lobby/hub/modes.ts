/*
 * Describes the lobby's game modes as plain data, so that a page can draw a tile for each without
 * knowing the modes. Fixed parts such as icon, watermark and badge are stored directly. Wording
 * comes from `texts`, which gets the translate function at the time of the call, so the list
 * itself holds no text of one language for the translated modes. A `status` returned by `texts`
 * takes precedence over the fixed one.
 */
import type { ComponentType } from 'react'
import type { SuitLetter } from '../../cardart/suitLetters'
import { areCupsOver } from '../../economy/catalogues/cupSeason'
import type { GoldIconProps } from '../../shell/icons/GoldIcon'
import { LearnIcon, PrivateTableIcon, QuickPlayIcon, TournamentIcon } from '../../shell/icons/goldIcons'

type Translate = (key: string) => string

export type LobbyMode = {
  readonly id: 'casual' | 'private' | 'tournaments' | 'learn'
  /** Name of the mode in test ids. */
  readonly testName: string
  readonly watermark: SuitLetter
  readonly Icon: ComponentType<GoldIconProps>
  readonly badge?: string
  readonly status: string
  /**
   * A function and not an object, because the list is built once when the module loads, while the
   * language and the state of the cups may differ at each call.
   */
  readonly texts: (t: Translate) => {
    title: string
    subtitle: string
    description: string
    buttonLabel: string
    /** Label of the button on small screens. */
    shortButtonLabel?: string
    /** Replaces the mode's `status`. */
    status?: string
  }
}

/** The game modes in display order. */
export const LOBBY_MODES: readonly LobbyMode[] = [
  {
    id: 'casual',
    testName: 'casual',
    watermark: 'S',
    Icon: QuickPlayIcon,
    status: 'Smart AI rivals · no waiting',
    texts: (t) => ({
      title: t('lobby_mode_casual'),
      subtitle: t('lobby_mode_casual_sub'),
      description: t('lobby_mode_casual_desc'),
      buttonLabel: `${t('play_now')} →`,
      shortButtonLabel: 'Play →',
    }),
  },
  {
    id: 'private',
    testName: 'private',
    watermark: 'D',
    Icon: PrivateTableIcon,
    badge: 'INVITE FRIENDS',
    status: 'Invite · 2–4 friends · code',
    texts: (t) => ({
      title: t('lobby_mode_private'),
      subtitle: t('lobby_mode_private_sub'),
      description: t('lobby_mode_private_desc'),
      buttonLabel: `${t('create')} / ${t('join_table')} →`,
    }),
  },
  {
    id: 'tournaments',
    testName: 'tournaments',
    watermark: 'H',
    Icon: TournamentIcon,
    status: 'Live events · seasonal',
    // `areCupsOver` is asked again at each call. While cups run, `status` is `undefined` and the
    // mode's own 'Live events · seasonal' applies; afterwards it is 'Brackets · results'.
    texts: (t) => ({
      title: t('lobby_mode_tournaments'),
      subtitle: t(areCupsOver() ? 'lobby_mode_tournaments_over_sub' : 'lobby_mode_tournaments_sub'),
      description: t(areCupsOver() ? 'lobby_mode_tournaments_over_desc' : 'lobby_mode_tournaments_desc'),
      status: areCupsOver() ? 'Brackets · results' : undefined,
      buttonLabel: `${t('view_events')} →`,
      shortButtonLabel: 'Events →',
    }),
  },
  {
    id: 'learn',
    testName: 'learn-304',
    watermark: 'C',
    Icon: LearnIcon,
    status: '30s/move · helper on',
    // Takes no translate function, so these texts stay English in every language.
    texts: () => ({
      title: 'Learn 304',
      subtitle: 'Practice Table',
      description: 'Practice with slower turns, rule hints, and card-point help.',
      buttonLabel: 'Start Practice →',
      shortButtonLabel: 'Practice →',
    }),
  },
]
