import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { writeFile } from 'node:fs/promises'
import { type NetworkInterfaceInfo, networkInterfaces } from 'node:os'
import { basename, join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip, type InputType } from 'node:zlib'
import react from '@vitejs/plugin-react'
import { loadEnv, type Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { bengaliFace } from './scripts/site/bengaliFace.ts'
import { drawnAhead } from './scripts/site/drawnAhead.ts'
import { firstScreens } from './scripts/site/firstScreens.ts'
import { demandFound, modulesOf } from './scripts/site/namedFiles.ts'
import { qrPicture } from './scripts/site/qrPicture.ts'
import { screenUnits } from './scripts/styles/screenUnits.ts'
import { standaloneDocuments } from './src/site/legal/standaloneDocuments.ts'

function buildInfo(): Plugin {
  const text = () => {
    let sha = 'unknown'
    try {
      sha = execFileSync('git', ['rev-parse', '--short', 'HEAD'], { encoding: 'utf8', stdio: 'pipe' }).trim()
    } catch {
      // an exported source tree has no history
    }
    return JSON.stringify({ builtAtLocal: new Date().toLocaleString('en-GB'), sha })
  }
  return {
    name: 'build-info',
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'build-info.json', source: text() })
    },
    configureServer(server) {
      const started = text()
      server.middlewares.use('/build-info.json', (_request, response) => {
        response.setHeader('content-type', 'application/json')
        response.end(started)
      })
    },
  }
}

/** What .env.example names, from the environment and .env.local: the same as the application gets. */
type Settings = Record<string, string | undefined>

/** Policies that stand beside the application, for stores and search engines. */
function policyDocuments({ VITE_SUPPORT_MAIL }: Settings): Plugin {
  const documents = standaloneDocuments(VITE_SUPPORT_MAIL || 'support@velmora304.example')
  return {
    name: 'policy-documents',
    generateBundle() {
      for (const [fileName, source] of documents) this.emitFile({ type: 'asset', fileName, source })
    },
    configureServer(server) {
      for (const [file, html] of documents)
        server.middlewares.use(`/${file}`, (_request, response) => {
          response.setHeader('content-type', 'text/html; charset=utf-8')
          response.end(html)
        })
    },
  }
}

/** The code that phones scan leads to where the app is to be had; of a game at home, to this machine. */
function installCode({ VITE_INSTALL_PAGE, VITE_MAIN_HOST }: Settings): Plugin {
  const { PORT = '3040' } = process.env
  const isReachable = ({ family, internal }: NetworkInterfaceInfo) => family === 'IPv4' && !internal
  const atHome = () =>
    Object.values(networkInterfaces())
      .flatMap((places) => places ?? [])
      .find(isReachable)?.address ?? 'localhost'
  const picture = qrPicture(
    VITE_INSTALL_PAGE || (VITE_MAIN_HOST ? `https://${VITE_MAIN_HOST}/` : `http://${atHome()}:${PORT}/`),
  )
  return {
    name: 'install-code',
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'getapp-qr.png', source: picture })
    },
    configureServer(server) {
      server.middlewares.use('/getapp-qr.png', (_request, response) => {
        response.setHeader('content-type', 'image/png')
        response.end(picture)
      })
    },
  }
}

/** The page's head needs two hosts before any code of ours runs: the 29 app's, and the one that link previews ask. */
function pageHosts({ VITE_KESTANI_HOST, VITE_MAIN_HOST }: Settings): Plugin {
  const hostIn = (text?: string) => (text ?? '').replace(/[^\w.-]/g, '')
  const kestani = hostIn(VITE_KESTANI_HOST)
  const main = hostIn(VITE_MAIN_HOST)
  return {
    name: 'page-hosts',
    transformIndexHtml: (html) =>
      html.replaceAll('%KESTANI_HOST%', kestani).replaceAll('%PUBLIC_ORIGIN%', main && `https://${main}`),
  }
}

/** Texts, packed as small as they go: a tenth less than a server has time for. Without https browsers take gzip only. */
function packedFiles(): Plugin {
  return {
    name: 'packed-files',
    apply: 'build',
    async writeBundle({ dir = '' }, bundle) {
      const pack = async (name: string) => {
        const file = bundle[name]
        const content = file?.type === 'chunk' ? file.code : file?.source
        if (!content) return
        await writeFile(join(dir, `${name}.br`), await promisify(brotliCompress)(content))
        await writeFile(join(dir, `${name}.gz`), await promisify<InputType, Buffer>(gzip)(content))
      }
      await Promise.all(
        Object.keys(bundle)
          .filter((name) => /\.(js|css|html|svg)$/.test(name))
          .map(pack),
      )
    },
  }
}

const START = 'src/app/startup/startApp.tsx'
demandFound(existsSync(join(import.meta.dirname, START)), START, 'vite.config.ts')
/** Comes when the first page stands, in peace: to ask for all its files at once would be a long piece of work. */
const LATER = 'src/app/roots/RootsAfterPage.tsx'
demandFound(existsSync(join(import.meta.dirname, LATER)), LATER, 'vite.config.ts')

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
    if (needed.size === 0) add(join(import.meta.dirname, START), infos)
    return needed.has(id)
  }
}
const isForStart = createStartTest()

/**
 * What several pages share comes in a few files, by what is wanted together; a phone would otherwise ask for dozens of
 * small ones. The first group that fits takes a module, and all that it imports.
 */
const codeSplitting = {
  groups: [
    { name: 'first', tags: ['$initial' as const] },
    { debugName: 'start', name: (id: string, infos: ModuleInfos) => (isForStart(id, infos) ? 'start' : null) },
    // The two small modules would bring the whole player to pages that know none; what is left out, few need.
    {
      name: 'shell',
      test: modulesOf(
        ['shell/', 'accounts/session/authUser', 'economy/catalogues/prices'],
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
    { name: 'player', test: modulesOf(['accounts/', 'economy/', 'store/', 'lobby/']), minShareCount: 6 },
    {
      name: 'rules',
      test: modulesOf([
        'engine/rules/',
        'engine/match/',
        'engine/view/tableView.ts',
        'game29/view/tableView.ts',
        'cardart/faces/SuitGlyph',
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
        'online/room/tableHistory',
        'online/waitingRoom/lobby',
      ]),
      minShareCount: 2,
    },
    { name: 'table', test: modulesOf(['engine/', 'table/']), minShareCount: 4 },
    { name: 'ads', test: modulesOf(['store/ads/']), minShareCount: 2 },
    { name: 'daily', test: modulesOf(['economy/daily/']), minShareCount: 2 },
  ].map((group, place, { length }) => ({ ...group, priority: length - place })),
}

const ROUTER = join(import.meta.dirname, 'node_modules/react-router/dist/production/index.mjs')

// Shown to players who report a problem.
process.env.VITE_BUILD_STAMP = new Date().toISOString()

export default defineConfig(({ mode }) => ({
  plugins: [
    react(),
    drawnAhead(),
    bengaliFace(),
    buildInfo(),
    ...[policyDocuments, installCode, pageHosts].map((plugin) => plugin(loadEnv(mode, import.meta.dirname))),
    firstScreens(),
    packedFiles(),
  ],
  // The router's own entry is the one for developers, with its warnings.
  resolve: mode === 'production' ? { alias: [{ find: /^react-router$/, replacement: ROUTER }] } : {},
  css: { postcss: { plugins: [screenUnits()] } },
  // Several servers may run beside each other, each with its own prepared packages.
  cacheDir: `node_modules/.vite-${process.env.PORT ?? 'default'}`,
  optimizeDeps: { entries: ['src/**/*.{ts,tsx}', '!src/**/*.test.*'] },
  build: {
    outDir: process.env.DIST_DIR ?? 'dist',
    emptyOutDir: true,
    target: 'es2022',
    // A small face inside the first style sheet would hold up pages that show none of its letters.
    assetsInlineLimit: (file) => (file.endsWith('.woff2') ? false : undefined),
    chunkSizeWarningLimit: 800,
    modulePreload: {
      resolveDependencies: (file, needed) => (file.includes(`/${basename(LATER, '.tsx')}-`) ? [] : needed),
    },
    rolldownOptions: { output: { codeSplitting } },
  },
  test: {
    // Pages and stores name the browser they need with a "@vitest-environment happy-dom" line of their own.
    environment: 'node',
    globalSetup: 'server/backend/prepareTests.ts',
    testTimeout: 20_000,
    passWithNoTests: true,
    projects: [
      {
        extends: true,
        // A process for each of these files would take longer to start than their tests to run; worlds of their own do.
        test: {
          name: 'pages',
          include: ['src/**/*.test.tsx'],
          pool: 'vmForks',
          setupFiles: 'scripts/patientTests.ts',
        },
      },
      {
        extends: true,
        test: { name: 'rest', include: ['src/**/*.test.ts', 'server/**/*.test.ts', 'scripts/**/*.test.ts'] },
      },
    ],
  },
}))
