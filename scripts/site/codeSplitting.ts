import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { assertFound, modulesOf } from './assertFound.ts'

const THIS_FILE = 'scripts/site/codeSplitting.ts'
const SOURCE = join(import.meta.dirname, '../../src')

const START_MODULE = 'app/startup/startApp.tsx'
/** The components that every page loads once it is visible. */
const DEFERRED_MODULE = 'app/roots/DeferredComponents.tsx'
/** The smallest table. It shares only a few modules with the other tables. */
const ZOZE_TABLE = 'zoze/pages/ZozeGamePage.tsx'
for (const module of [START_MODULE, DEFERRED_MODULE, ZOZE_TABLE])
  assertFound(existsSync(join(SOURCE, module)), module, THIS_FILE)

type ModuleInfo = { importedIds: string[]; importers: string[]; dynamicImporters: string[] }
type ModuleInfos = { getModuleInfo: (id: string) => ModuleInfo | null }

/** Returns a module and all modules reachable from it. `next` returns the neighbours of a module. */
function reachableModules(from: string, next: (info: ModuleInfo) => string[], modules: ModuleInfos): Set<string> {
  const reachable = new Set([from])
  for (const id of reachable) {
    const info = modules.getModuleInfo(id)
    for (const moduleId of info ? next(info) : []) reachable.add(moduleId)
  }
  return reachable
}

/** Modules that most pages need, or that are too small for a request of their own. */
const STARTUP_MODULES = modulesOf(
  [
    'shell/',
    'accounts/session/authUser',
    'cardart/faces/SuitGlyph',
    'cardart/faces/suitPaths',
    'economy/catalogues/prices',
    'lobby/patchNotes/patchNotes',
    'online/room/privateRoomSession',
    'tournaments/calendar/datedEvent',
  ],
  [
    'shell/backend/liveChannel',
    'shell/follow/',
    'shell/icons/goldIcons',
    'shell/strings/strings',
    'shell/strings/textIn',
  ],
)
/** Small modules that every page needs sooner or later. Loading them at the start saves a request. */
const SMALL_COMMON_MODULES = modulesOf(['engine/rules/lifelines', 'learn/onboarding/onboarding'])
const STARTUP_STYLES = modulesOf([
  'shell/',
  'accounts/avatar/',
  'accounts/tiers/',
  'cardart/backs/',
  'economy/decks/',
  'economy/wallet/',
  'lobby/hub/',
  'online/invites/',
  'online/returnToTable/',
  'online/room/',
  'online/table/RoomModePage',
  'social/appInvite/',
  'store/ads/RewardedAdCta',
])

/** Returns how many lazy-loaded pages and components use a module. */
const usersOf = (id: string, modules: ModuleInfos) =>
  [...reachableModules(id, ({ importers }) => importers, modules)].filter(
    (user) => modules.getModuleInfo(user)?.dynamicImporters[0],
  ).length

/** Returns a function that checks whether a module needs another one in order to run. */
function createNeedChecker(module: string) {
  let needed: Set<string> | undefined
  return (id: string, modules: ModuleInfos) => {
    needed ??= reachableModules(join(SOURCE, module), ({ importedIds }) => importedIds, modules)
    return needed.has(id)
  }
}
const isNeededForStart = createNeedChecker(START_MODULE)
const isDeferred = createNeedChecker(DEFERRED_MODULE)
const isNeededForZoze = createNeedChecker(ZOZE_TABLE)

/** Modules for pages that send requests to the game server but do not show a table. */
const ONLINE_MODULES = modulesOf([
  'engine/wire/',
  'online/invites/',
  'online/leavingCost/',
  'online/returnToTable/',
  'online/room/SettingsButton',
  'online/room/errorTexts',
  'online/room/hostPreferences',
  'online/room/isMatchRunning',
  'online/room/leaveOtherTable',
  'online/room/tableHistory',
  'online/room/useReservedSeat',
  'online/socket/',
  'shell/sharing/tableInvites',
])

/** Modules about the player that many pages need. */
const PLAYER_MODULES = modulesOf(
  ['accounts/', 'economy/', 'lobby/', 'store/'],
  ['accounts/oauth/', 'accounts/session/friendlyAuthError'],
)
/** Modules about the player that only some pages need, but that are too small for a request of their own. */
const SMALL_PLAYER_MODULES = modulesOf(
  [
    'accounts/career/',
    'accounts/profile/maskEmail',
    'accounts/profile/saveProfileRow',
    'accounts/publicName/useIsNameQuestionDue',
    'accounts/tiers/',
    'economy/cosmetics/shopErrors',
    'economy/cosmetics/useOwnershipSync',
    'economy/player/TransactionButton',
    'economy/progression/',
    'economy/seasonPass/passTexts',
    'economy/testers/',
    'economy/wallet/',
    'shell/chrome/CoinHud',
    'shell/flags/isDevFlag',
    'table/records/recordMatchEnd',
  ],
  [
    'accounts/tiers/MatchHistoryCard',
    'economy/wallet/WalletStrip',
    'economy/wallet/WalletDisclaimerSheet',
    'accounts/career/playerTiers',
    'accounts/tiers/tierColours',
  ],
)
function isForPlayer(id: string, modules: ModuleInfos) {
  if (SMALL_PLAYER_MODULES.test(id)) return usersOf(id, modules) > 1
  return PLAYER_MODULES.test(id) && usersOf(id, modules) > 5
}

/** The record of a match. The match summary reads it without loading the code of the table. */
const MATCH_LOG = ['table/summary/matchLog', 'table/summary/matchSummaryEnvelope']
/** Modules of the tables of 304 and 29, which Zoze does not have. */
const MATCH_TABLE_MODULES = modulesOf([
  'accounts/profile/profileSeatOf',
  'table/frame/HostedTable',
  'table/frame/TableNotices',
  'table/frame/useTablePlayer',
  'table/panels/',
  'table/practice/cardPointsChip',
])
const TABLE_MODULES = modulesOf(['engine/', 'table/'], MATCH_LOG)
const isForTable = (id: string, modules: ModuleInfos) =>
  MATCH_TABLE_MODULES.test(id) ? usersOf(id, modules) > 1 : TABLE_MODULES.test(id) && usersOf(id, modules) > 3

/** Every page needs these modules, so they form a single chunk. */
function isForStart(id: string, modules: ModuleInfos) {
  if (isNeededForStart(id, modules) || SMALL_COMMON_MODULES.test(id)) return true
  return id.endsWith('.css')
    ? STARTUP_STYLES.test(id) && usersOf(id, modules) > 1
    : STARTUP_MODULES.test(id) && usersOf(id, modules) > 2
}

/** Defines a group of all modules for which `isMember` returns true. */
const groupOf = (name: string, isMember: (id: string, modules: ModuleInfos) => boolean) => ({
  debugName: name,
  name: (id: string, modules: ModuleInfos) => (isMember(id, modules) ? name : null),
})

/**
 * Combines modules that several pages share into a few chunks; otherwise a phone would have to request dozens of small
 * files. A module belongs to the first group that matches, together with its imports.
 *
 * The bundler can also form groups without lists of paths (`entriesAware`), but then the lobby needs 41 files instead of
 * 9, and more bytes.
 */
export const codeSplitting = {
  groups: [
    { name: 'first', tags: ['$initial' as const] },
    groupOf('start', isForStart),
    {
      name: 'settings',
      test: modulesOf(['lobby/settingsKit/', 'lobby/settingsPage/SoundSettings']),
      minShareCount: 3,
    },
    groupOf('player', isForPlayer),
    {
      name: 'rules',
      test: modulesOf([
        'engine/rules/',
        'engine/match/',
        'engine/view/roomScorecard',
        'engine/view/tableView.ts',
        'game29/view/tableView.ts',
        'cardart/courts/Jewel',
        'cardart/courts/CourtJewel',
        'cardart/portraits/PortraitJewel',
        'cardart/overlayStyle',
        'table/seats/cornerIcons',
        'table/play/tableActivity',
        'table/stage/stageFlags',
      ]),
      maxModuleSize: 6000,
      minShareCount: 4,
    },
    // Modules of all tables. Without this group, Zoze would load the whole table of 304 for them.
    { ...groupOf('tables', isNeededForZoze), test: modulesOf(['table/', 'engine/']), minShareCount: 2 },
    { ...groupOf('portraits', isNeededForZoze), test: modulesOf(['cardart/']), minShareCount: 2 },
    // Card backs and portraits, which many pages show. The card faces are in the next group, because they are larger
    // and only pages with face-up cards need them.
    {
      name: 'backs',
      test: modulesOf(['cardart/'], ['cardart/faces/', 'cardart/courts/', 'cardart/felt/', 'cardart/TableCard']),
      minShareCount: 6,
    },
    { name: 'cards', test: modulesOf(['cardart/']), minShareCount: 6 },
    // Most pages load these modules after they have appeared. Pages that use the game server cannot appear without them.
    {
      ...groupOf('deferred', (id, modules) => isDeferred(id, modules) || ONLINE_MODULES.test(id)),
      minShareCount: 2,
    },
    // Online tables show parts of the match summary.
    {
      name: 'summary',
      test: modulesOf(['economy/rewards/useMatchReward', 'table/summary/'], MATCH_LOG),
      minShareCount: 2,
    },
    groupOf('table', isForTable),
    { name: 'match', test: modulesOf(['engine/', 'table/match/newMatchId', ...MATCH_LOG]), minShareCount: 2 },
    // The dialogs of the tables. They are downloaded as one file, once the table is visible.
    {
      name: 'tableDialogs',
      test: modulesOf(['accounts/profile/PlayerProfileSheet', 'table/practice/CardPoints', 'table/settings/']),
    },
    // This module has a chunk of its own. Otherwise, the settings page would have to load the sign-in form with it.
    { name: 'authErrors', test: modulesOf(['accounts/session/friendlyAuthError']), minShareCount: 2 },
    {
      name: 'signIn',
      test: modulesOf(['accounts/signin/', 'accounts/oauth/']),
      minShareCount: 2,
    },
    { name: 'vault', test: modulesOf(['economy/cardBacks/', 'cardart/useOwnedCardBackIds']), minShareCount: 2 },
    {
      name: 'hub',
      test: modulesOf([
        'lobby/hub/ShortcutDock',
        'lobby/topBar/LobbySoundToggle',
        'social/appInvite/AppInviteShareRow',
        'shell/follow/',
        'shell/icons/goldIcons',
        'shell/strings/',
      ]),
      minShareCount: 2,
    },
    {
      name: 'hub29',
      test: modulesOf(['game29/frame/', 'game29/brand/Kestani29Brand', 'app29/frame/']),
      minShareCount: 2,
    },
    { name: 'ads', test: modulesOf(['store/ads/']), minShareCount: 2 },
    { name: 'daily', test: modulesOf(['economy/daily/']) },
  ].map((group, index, { length }) => ({ ...group, priority: length - index })),
}
