import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { demandFound, modulesOf } from './namedFiles.ts'

const HERE = 'scripts/site/codeSplitting.ts'
const SOURCE = join(import.meta.dirname, '../../src')

const START = 'app/startup/startApp.tsx'
demandFound(existsSync(join(SOURCE, START)), START, HERE)

type ModuleInfo = { importedIds: string[]; importers: string[]; dynamicImporters: string[] }
type ModuleInfos = { getModuleInfo: (id: string) => ModuleInfo | null }

/** The modules that can be reached from one, itself among them, by the ways that `next` names. */
function reach(from: string, next: (info: ModuleInfo) => string[], infos: ModuleInfos): Set<string> {
  const reached = new Set([from])
  for (const id of reached) {
    const info = infos.getModuleInfo(id)
    for (const other of info ? next(info) : []) reached.add(other)
  }
  return reached
}

/** What most pages need, and what is so small that asking for it takes longer than reading it. */
const PARTS = modulesOf(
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
  ['shell/icons/goldIcons', 'shell/motion/restingPage'],
)
const SHEETS = modulesOf([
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

/** How many pages, and other parts that come later, bring a module along. */
const usersOf = (id: string, infos: ModuleInfos) =>
  [...reach(id, ({ importers }) => importers, infos)].filter((user) => infos.getModuleInfo(user)?.dynamicImporters[0])
    .length

/** All that the application needs to start. Every page stands on it, so it comes as one file, and a style sheet. */
function createStartTest() {
  let needed: Set<string> | undefined
  return (id: string, infos: ModuleInfos) => {
    needed ??= reach(join(SOURCE, START), ({ importedIds }) => importedIds, infos)
    if (needed.has(id)) return true
    return id.endsWith('.css') ? SHEETS.test(id) && usersOf(id, infos) > 1 : PARTS.test(id) && usersOf(id, infos) > 2
  }
}
const isForStart = createStartTest()

/**
 * What several pages share comes in a few files, by what is wanted together; a phone would otherwise ask for dozens of
 * small ones. The first group that fits takes a module, and all that it imports.
 */
export const codeSplitting = {
  groups: [
    { name: 'first', tags: ['$initial' as const] },
    { debugName: 'start', name: (id: string, infos: ModuleInfos) => (isForStart(id, infos) ? 'start' : null) },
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
        'engine/view/tableView.ts',
        'game29/view/tableView.ts',
        'cardart/courts/Jewel',
        'cardart/courts/CourtJewel',
        'cardart/portraits/PortraitJewel',
        'cardart/overContainer',
        'table/seats/cornerIcons',
        'table/play/openTable',
        'table/stage/tableMarks',
      ]),
      maxModuleSize: 6000,
      minShareCount: 5,
    },
    // Many pages show a back or a portrait. The faces are larger, and only those with open cards need them.
    {
      name: 'backs',
      test: modulesOf(['cardart/'], ['cardart/faces/', 'cardart/courts/', 'cardart/felt/', 'cardart/TableCard']),
      minShareCount: 6,
    },
    { name: 'cards', test: modulesOf(['cardart/']), minShareCount: 6 },
    // Pages that only ask the game server about a table need none of what draws one.
    {
      name: 'line',
      test: modulesOf([
        'engine/wire/',
        'engine/view/roomScorecard',
        'online/socket/',
        'online/room/refusals',
        'online/room/hostWishes',
        'online/room/isMatchRunning',
        'online/room/tableHistory',
      ]),
      minShareCount: 2,
    },
    { name: 'table', test: modulesOf(['engine/', 'table/']), minShareCount: 4 },
    // Settings need it without the sign-in.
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
        'online/room/SettingsAction',
        'online/room/leaveOtherTable',
        'online/room/useHeldTable',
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
          'accounts/tiers/',
          'economy/cosmetics/shopAnswers',
          'economy/player/DealButton',
          'economy/progression/',
          'economy/seasonPass/passTexts',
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
  ].map((group, place, { length }) => ({ ...group, priority: length - place })),
}
