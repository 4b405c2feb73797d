import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { demandFound, modulesOf } from './namedFiles.ts'

const HERE = 'scripts/site/codeSplitting.ts'
const SOURCE = join(import.meta.dirname, '../../src')

const START = 'app/startup/startApp.tsx'
demandFound(existsSync(join(SOURCE, START)), START, HERE)

type ModuleInfos = { getModuleInfo: (id: string) => { importedIds: string[] } | null }

/** All that the application needs to start. Every page stands on it, so it comes as one file. */
function createStartTest() {
  const needed = new Set<string>()
  function add(id: string, infos: ModuleInfos) {
    if (needed.has(id)) return
    needed.add(id)
    for (const next of infos.getModuleInfo(id)?.importedIds ?? []) add(next, infos)
  }
  return (id: string, infos: ModuleInfos) => {
    if (needed.size === 0) add(join(SOURCE, START), infos)
    return needed.has(id)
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
    // The small modules would bring much more to pages that need nothing else of theirs; what is left out, few need.
    {
      name: 'shell',
      test: modulesOf(
        ['shell/', 'accounts/session/authUser', 'economy/catalogues/prices', 'online/room/privateRoomSession'],
        [
          'shell/icons/goldIcons',
          'shell/chrome/LandscapePage',
          'shell/controls/LatePart',
          'shell/hooks/afterFrame',
          'shell/motion/restingPage',
        ],
      ),
      minShareCount: 3,
    },
    { name: 'late', test: modulesOf(['shell/controls/LatePart', 'online/table/leaveTable']), minShareCount: 2 },
    { name: 'settings', test: modulesOf(['lobby/settingsKit/']), minShareCount: 3 },
    {
      name: 'player',
      test: modulesOf(['accounts/', 'economy/', 'store/', 'lobby/'], ['accounts/session/friendlyAuthError']),
      minShareCount: 6,
    },
    // The lobby shows suits, and needs nothing else of the cards.
    { name: 'suits', test: modulesOf(['cardart/faces/SuitGlyph', 'cardart/faces/suitPaths']), minShareCount: 5 },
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
      test: modulesOf(['online/room/useHeldTable', 'online/returnToTable/', 'online/leavingCost/', 'online/invites/']),
      minShareCount: 2,
    },
    {
      name: 'deals',
      test: modulesOf([
        'economy/player/DealButton',
        'economy/wallet/CoinChip',
        'shell/chrome/CoinHud',
        'economy/cosmetics/shopAnswers',
        'economy/progression/useTodayIso',
      ]),
      minShareCount: 2,
    },
    {
      name: 'hub',
      test: modulesOf([
        'lobby/hub/ShortcutDock',
        'lobby/topBar/LobbySoundToggle',
        'social/appInvite/AppInviteShareRow',
        'shell/icons/goldIcons',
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
