/*
 * Defines the lobby's links to other pages once, and selects from them by list. The lists hold ids
 * only, so a label, route or icon is changed in a single place. A lobby calls `lobbyShortcuts`
 * with a list name; the ids of that list are filtered by feature flag and then joined with their
 * definitions. The order of a list is the order of the result.
 */
import type { ComponentType } from 'react'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import type { GoldIconProps } from '../../shell/icons/GoldIcon'
import {
  CardBacksIcon,
  DecksIcon,
  FriendsIcon,
  LeaderboardsIcon,
  MissionsIcon,
  ReplayIcon,
  RewardsIcon,
  TournamentIcon,
} from '../../shell/icons/goldIcons'
import type { Product } from '../../shell/product/product'
import { ClubsIcon, CoinStackIcon, EventsIcon, RankedIcon, TrophiesIcon, WheelIcon } from './shortcutIcons'

type Shortcut = {
  readonly label: string
  readonly meta: string
  /**
   * Name of a route in the product's route table, not a path. A name that the table does not have
   * fails the type check.
   */
  readonly to: keyof Product['routes']
  readonly Icon: ComponentType<GoldIconProps>
}

/** Links from the lobby to other pages. The keys are part of the test ids. */
const SHORTCUTS = {
  rewards: { label: 'Rewards', meta: 'Daily & bonuses', to: 'progression', Icon: RewardsIcon },
  store: { label: 'Coin Store', meta: 'Coins, daily & cosmetics', to: 'store', Icon: CoinStackIcon },
  missions: { label: 'Missions', meta: 'Season pass', to: 'seasonPass', Icon: MissionsIcon },
  decks: { label: 'Decks', meta: 'Themes', to: 'decks', Icon: DecksIcon },
  'card-backs': { label: 'Card Backs', meta: 'Vault', to: 'cardBacks', Icon: CardBacksIcon },
  friends: { label: 'Friends', meta: 'Open', to: 'friends', Icon: FriendsIcon },
  trophies: { label: 'Trophies', meta: 'Cabinet', to: 'trophies', Icon: TrophiesIcon },
  ranked: { label: 'Ranked', meta: 'This season · climb', to: 'ranked', Icon: RankedIcon },
  clubs: { label: 'Clubs', meta: 'Find your guild', to: 'clubs', Icon: ClubsIcon },
  wheel: { label: 'Daily Wheel', meta: 'One free spin', to: 'dailyWheel', Icon: WheelIcon },
  leaderboards: { label: 'Leaderboards', meta: 'Who leads', to: 'leaderboards', Icon: LeaderboardsIcon },
  tournaments: { label: 'Tournaments', meta: 'Cups', to: 'tournaments', Icon: TournamentIcon },
  events: { label: 'Events', meta: 'Festivals', to: 'events', Icon: EventsIcon },
  replays: { label: 'Replays', meta: 'Your matches', to: 'replays', Icon: ReplayIcon },
} satisfies Record<string, Shortcut>

/**
 * The exact keys are known here because `SHORTCUTS` is checked with `satisfies`. A `Record<string,
 * Shortcut>` annotation would widen this type to `string`, and misspelled ids in the lists would
 * compile.
 */
export type ShortcutId = keyof typeof SHORTCUTS

const HUB_SHORTCUTS: readonly ShortcutId[] = [
  'rewards',
  'store',
  'missions',
  'decks',
  'card-backs',
  'friends',
  'trophies',
  'ranked',
  'clubs',
]

/**
 * Shortcuts in the player dock on phones, where the lobby has no space for them. Friends is among them because very low
 * screens have no bottom dock.
 */
const PHONE_SHORTCUTS: readonly ShortcutId[] = [
  'friends',
  'missions',
  'wheel',
  'trophies',
  'ranked',
  'decks',
  'card-backs',
  'clubs',
]

/** All shortcuts, for lobbies that have no other links to these pages. */
const ALL_SHORTCUTS: readonly ShortcutId[] = [
  ...HUB_SHORTCUTS,
  'wheel',
  'leaderboards',
  'tournaments',
  'events',
  'replays',
]

const SHORTCUT_LISTS = { hub: HUB_SHORTCUTS, phone: PHONE_SHORTCUTS, all: ALL_SHORTCUTS } as const

/**
 * The flag is read at each call, so a change shows at the next one. With `cosmetics_shop` off,
 * 'hub' returns eight of its nine shortcuts and the others keep their order. The id is added to
 * each result because the definitions carry it only as their key.
 */
export const lobbyShortcuts = (listName: keyof typeof SHORTCUT_LISTS) =>
  SHORTCUT_LISTS[listName]
    .filter((id) => id !== 'card-backs' || isFeatureEnabled('cosmetics_shop'))
    .map((id) => ({ id, ...SHORTCUTS[id] }))
