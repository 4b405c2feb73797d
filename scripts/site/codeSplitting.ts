import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { assertFound, modulesOf } from './assertFound.ts'

const THIS_FILE = 'scripts/site/codeSplitting.ts'
const SOURCE = join(import.meta.dirname, '../../src')

const START_MODULE = 'app/startup/startApp.tsx'
/** Every page loads these modules after it has rendered. */
const DEFERRED_MODULES = ['app/roots/DeferredComponents.tsx', 'app/startup/afterFirstPage.ts']
/** The smallest table. It shares only a few modules with the other tables. */
const ZOZE_TABLE = 'zoze/pages/ZozeGamePage.tsx'
for (const module of [START_MODULE, ...DEFERRED_MODULES, ZOZE_TABLE])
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
    'shell/motion/idlePage',
    'shell/strings/strings',
    'shell/strings/textIn',
  ],
)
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
const deferredModuleCheckers = DEFERRED_MODULES.map(createNeedChecker)
const isNeededForZoze = createNeedChecker(ZOZE_TABLE)

/** Every page needs these modules, so they form a single chunk. */
function isForStart(id: string, modules: ModuleInfos) {
  if (isNeededForStart(id, modules)) return true
  return id.endsWith('.css')
    ? STARTUP_STYLES.test(id) && usersOf(id, modules) > 1
    : STARTUP_MODULES.test(id) && usersOf(id, modules) > 2
}

/**
 * Combines modules that several pages share into a few chunks; otherwise a phone would have to request dozens of small
 * files. A module belongs to the first group that matches, together with its imports.
 *
 * The bundler can also form groups without lists of paths (`entriesAware`), but then the lobby needs 41 files instead of
 * 11, and more bytes.
 */
export const codeSplitting = {
  groups: [
    { name: 'first', tags: ['$initial' as const] },
    { debugName: 'start', name: (id: string, modules: ModuleInfos) => (isForStart(id, modules) ? 'start' : null) },
    { name: 'settings', test: modulesOf(['lobby/settingsKit/']), minShareCount: 3 },
    {
      name: 'player',
      test: modulesOf(['accounts/', 'economy/', 'store/', 'lobby/'], ['accounts/session/friendlyAuthError']),
      minShareCount: 6,
    },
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
      minShareCount: 5,
    },
    // Modules of all tables. Without this group, Zoze would load the whole table of 304 for them.
    {
      debugName: 'tables',
      name: (id: string, modules: ModuleInfos) => (isNeededForZoze(id, modules) ? 'tables' : null),
      test: modulesOf(['table/', 'engine/']),
      minShareCount: 2,
    },
    {
      debugName: 'portraits',
      name: (id: string, modules: ModuleInfos) => (isNeededForZoze(id, modules) ? 'portraits' : null),
      test: modulesOf(['cardart/']),
      minShareCount: 2,
    },
    // Card backs and portraits, which many pages show. The card faces are in the next group, because they are larger
    // and only pages with face-up cards need them.
    {
      name: 'backs',
      test: modulesOf(['cardart/'], ['cardart/faces/', 'cardart/courts/', 'cardart/felt/', 'cardart/TableCard']),
      minShareCount: 6,
    },
    { name: 'cards', test: modulesOf(['cardart/']), minShareCount: 6 },
    // Modules for pages that send requests to the game server but do not show a table.
    {
      name: 'gameServer',
      test: modulesOf([
        'engine/wire/',
        'online/socket/',
        'online/room/errorTexts',
        'online/room/hostPreferences',
        'online/room/isMatchRunning',
        'online/room/tableHistory',
      ]),
      minShareCount: 2,
    },
    // The match summary and the tables show the earnings. The summary does not load the table's code for them.
    {
      name: 'earnings',
      test: modulesOf(['economy/rewards/useMatchReward', 'table/summary/MatchEarnings']),
      minShareCount: 2,
    },
    // Every page can record the result of a missed match, for which it does not load the table's code.
    { name: 'records', test: modulesOf(['table/records/recordMatchEnd']), minShareCount: 2 },
    // The rule book shows some settings of a match, for which it does not load the table's code.
    { name: 'table', test: modulesOf(['engine/', 'table/'], ['engine/match/matchSettings']), minShareCount: 4 },
    // This module has a chunk of its own. Otherwise, the settings page would have to load the sign-in form with it.
    { name: 'authErrors', test: modulesOf(['accounts/session/friendlyAuthError']), minShareCount: 2 },
    {
      name: 'signIn',
      test: modulesOf(['accounts/signin/', 'accounts/oauth/']),
      minShareCount: 2,
    },
    {
      name: 'ownTable',
      test: modulesOf([
        'online/invites/',
        'online/leavingCost/',
        'online/returnToTable/',
        'online/room/SettingsButton',
        'online/room/leaveOtherTable',
        'online/room/useReservedSeat',
        'shell/sharing/tableInvites',
      ]),
      minShareCount: 2,
    },
    {
      name: 'own',
      test: modulesOf(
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
        ],
        [
          'accounts/tiers/MatchHistoryCard',
          'economy/wallet/WalletStrip',
          'economy/wallet/WalletDisclaimerSheet',
          'accounts/career/playerTiers',
          'accounts/tiers/tierColours',
        ],
      ),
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
    { name: 'daily', test: modulesOf(['economy/daily/']), minShareCount: 2 },
    { name: 'onboarding', test: modulesOf(['learn/onboarding/onboarding']), minShareCount: 2 },
    {
      debugName: 'deferred',
      name: (id: string, modules: ModuleInfos) =>
        deferredModuleCheckers.some((isNeeded) => isNeeded(id, modules)) ? 'deferred' : null,
      // The landing page needs this small module before it is shown.
      test: modulesOf([''], ['shell/motion/idlePage']),
      minShareCount: 2,
    },
  ].map((group, index, { length }) => ({ ...group, priority: length - index })),
}
