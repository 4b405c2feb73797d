import { join } from 'node:path'
import react from '@vitejs/plugin-react'
import { type HtmlTagDescriptor, type Plugin, type Rolldown, runnerImport } from 'vite'
import {
  COOKIE_BANNER,
  INVITATION_SCREEN,
  KESTANI_LANDING_SCREEN,
  KESTANI_SPLASH_SCREEN,
  LANDING_SCREEN,
  LOBBY_SCREEN,
  ROTATE_SCREEN,
  ROTATE_TO_TABLE_SCREEN,
  SPLASH_SCREEN,
  WELCOME_SCREEN,
} from '../../src/app/firstScreen/screenNames.ts'
import { assertFound } from './assertFound.ts'

type Bundle = Rolldown.OutputBundle
type PrerenderedScreens = typeof import('../../src/app/firstScreen/renderFirstScreens.tsx')

const THIS_FILE = 'scripts/site/prerenderFirstScreens.ts'
const SCREENS = 'src/app/firstScreen/renderFirstScreens.tsx'
/** The tags that Vite writes for the main script and the scripts that it imports. */
const MAIN_SCRIPT = /<script type="module" crossorigin src="([^"]+)"><\/script>/
const IMPORTED_SCRIPTS = /<link rel="modulepreload" crossorigin href="([^"]+)">\s*/g
const START_MODULE = '/app/startup/startApp.tsx'
const LANDING_PAGE = '/site/pages/LandingPage.tsx'
const LOBBY = '/lobby/pages/LobbyPage.tsx'
const SIGN_IN_PAGE = '/accounts/pages/SignInPage.tsx'
const TABLE_PAGE = '/table/pages/GamePage.tsx'
const ONBOARDING_PAGE = '/learn/pages/OnboardingPage.tsx'
const INVITE_PAGE = '/app/pages/InviteCodeRedirect.tsx'
const PRIVATE_TABLE_PAGE = '/online/pages/PrivateTablePage.tsx'
const KESTANI_LANDING_PAGE = '/app29/pages/KestaniLandingPage.tsx'

/** Screens in the HTML page: small ones, and that of the page that most new players open. */
const EMBEDDED_SCREENS = [
  SPLASH_SCREEN,
  KESTANI_SPLASH_SCREEN,
  COOKIE_BANNER,
  ROTATE_SCREEN,
  ROTATE_TO_TABLE_SCREEN,
  LANDING_SCREEN,
] as const
/** Screens in files of their own, with the page that shows them. */
const SCREEN_FILES = {
  [LOBBY_SCREEN]: '/lobby',
  [WELCOME_SCREEN]: '/onboarding',
  [INVITATION_SCREEN]: '/r',
  [KESTANI_LANDING_SCREEN]: '/kestani29',
} as const

/** Storage key of the onboarding record (`learn/onboarding/onboardingRecord.ts`). */
const ONBOARDING_RECORD = 'velmora304.onboarding.v1'
/** Storage key of the players on the device, each with the suffix of their keys (`shell/storage/storageNamespaces.ts`). */
const PLAYERS_RECORD = 'velmora304.players.v1'

/** Returns the files that a module needs. The order of the style sheets matters. */
function filesFor(module: string, bundle: Bundle) {
  const scripts = new Set<string>()
  const styles = new Set<string>()
  function add(name: string) {
    const chunk = bundle[name]
    if (chunk?.type !== 'chunk' || scripts.has(name)) return
    scripts.add(name)
    chunk.imports.forEach(add)
    for (const style of chunk.viteMetadata?.importedCss ?? []) styles.add(style)
  }
  for (const [name, chunk] of Object.entries(bundle))
    if (chunk.type === 'chunk' && chunk.moduleIds.some((id) => id.endsWith(module))) add(name)
  assertFound(scripts.size, module, THIS_FILE)
  return { scripts: [...scripts], styles: [...styles] }
}

const urlOf = (file: string) => `/${file}`

const link = (rel: string, file: string, attributes = {}): HtmlTagDescriptor => ({
  tag: 'link',
  attrs: { rel, crossorigin: true, href: urlOf(file), ...attributes },
  injectTo: 'head',
})

function fontFiles(name: string, bundle: Bundle) {
  const files = Object.keys(bundle).filter((file) => file.includes(name) && file.endsWith('.woff2'))
  assertFound(files.length, `the font ${name}`, THIS_FILE)
  return files
}

/** Returns the images in the markup of a page. */
function imagesIn(page: string): string[] {
  const backgroundFiles = Array.from(page.matchAll(/background-image:url\(\/([^)]+)\)/g), ([, file]) => file)
  assertFound(backgroundFiles.length, 'the pictures of the lobby', THIS_FILE)
  return backgroundFiles
}

type PreloadedFiles = { path: string; files: string[] }

/**
 * Creates a script that preloads the files of the current page. All URLs return the same HTML file, so static preload
 * links would apply to every page. The script is placed before all style sheets, because browsers run a script only
 * after the style sheets above it have loaded.
 */
const preloadScript = (mainScripts: string[], otherScripts: string[], pages: PreloadedFiles[]) => `<script>
      const mainScripts = ${JSON.stringify(mainScripts)}
      // After an update has deleted the files of this page, browsers can still show it when the player goes back. It is
      // then loaded again, at most once, and never after the application is visible.
      let isReloaded = performance.getEntriesByType('navigation')[0]?.type === 'reload'
      addEventListener('pageshow', ({ persisted }) => { if (persisted) isReloaded = false })
      let checkedAtMs = -Infinity
      const openNewRelease = async () => {
        if (isReloaded || isAppVisible() || performance.now() < checkedAtMs + 5000) return
        checkedAtMs = performance.now()
        const page = await fetch(location.href, { cache: 'no-cache' }).then((response) => response.text()).catch(() => '')
        // During an outage, a proxy may answer with a page of its own.
        const isReplaced = page.includes('id="root"') && !page.includes(mainScripts[0])
        if (!isReplaced || isReloaded || isAppVisible()) return
        isReloaded = true
        location.reload()
      }
      // Some servers answer requests for deleted files with a page, which does not count as a failed download.
      setTimeout(openNewRelease, 15000)
      // Repeats a failed download until it succeeds.
      const downloadSurely = async (script) => {
        while (!(await downloadScript(script).then(() => true, () => false))) {
          openNewRelease()
          await new Promise((resolve) => setTimeout(resolve, 1000))
        }
      }
      const isParsed = new Promise((resolve) => document.addEventListener('DOMContentLoaded', resolve))
      Promise.all([isParsed, ...mainScripts.map(downloadSurely)]).then(() => import(mainScripts[0]))
      const KINDS = { css: 'style', woff2: 'font', html: 'fetch' }
      const ask = (href) => {
        if (href.endsWith('.js')) return downloadScript(href).catch(() => {})
        const kind = KINDS[href.split('.').pop()] ?? 'image'
        const link = document.createElement('link')
        link.rel = 'preload'
        link.as = kind
        if (kind !== 'image') link.crossOrigin = ''
        // The only SVG file among these is the largest picture of 29's landing page, so it is loaded first.
        if (href.endsWith('.svg')) link.fetchPriority = 'high'
        link.href = href
        document.head.append(link)
      }
      for (const script of ${JSON.stringify(otherScripts)}) downloadSurely(script)
      // Invitations have two URLs.
      const isInvitation = /^\\/r\\/|^\\/private-table\\?(.*&)?join=/.test(location.pathname + location.search)
      let page = isInvitation ? '/r' : location.pathname.replace(/(.)\\/$/, '$1')
      // New players who open the lobby or a match are led to the onboarding.
      let isNew = true
      try {
        const { here, accounts, guest } = JSON.parse(localStorage.getItem('${PLAYERS_RECORD}') ?? '{"guest":""}')
        isNew = !/:true/.test(localStorage.getItem('${ONBOARDING_RECORD}' + (accounts?.[here] ?? guest)))
      } catch (_) {}
      if (isNew && ['/lobby', '/game'].includes(page)) page = '/onboarding'
      for (const { path, files } of ${JSON.stringify(pages)})
        if (path === page && !location.search.includes('room='))
          files.forEach(ask)
    </script>
    `

/** Inserts the page's own style sheets after the common ones, so that they take precedence. */
const APPLY_STYLES_SCRIPT = `
      for (const link of document.querySelectorAll('link[as="style"]')) {
        link.rel = 'stylesheet'
        document.head.append(link)
      }
    `

/** Ignores style sheets, which rendering to markup does not need and Vite's module runner cannot load. */
const withoutStyles: Plugin = {
  name: 'without-styles',
  enforce: 'pre',
  resolveId: (id) => (id.endsWith('.css') ? '\0style' : undefined),
  load: (id) => (id === '\0style' ? '' : undefined),
}

async function renderScreens() {
  const { module } = await runnerImport<PrerenderedScreens>(join(import.meta.dirname, '../..', SCREENS), {
    configFile: false,
    plugins: [react(), withoutStyles],
  })
  return module.renderFirstScreens()
}

/** Stores a prerendered screen as text, so that browsers create its elements only on the page that shows them. */
const screenTemplate = (id: string, children: string): HtmlTagDescriptor => ({
  tag: 'script',
  attrs: { id, type: 'text/html' },
  children,
  injectTo: 'body',
})

/**
 * Adds preload links and prerendered screens to the build, so that something is visible before the application has
 * started.
 */
export function prerenderFirstScreens(): Plugin {
  let screens: Awaited<ReturnType<typeof renderScreens>>
  let screenFiles: PreloadedFiles[] = []
  return {
    name: 'first-screens',
    apply: 'build',
    generateBundle: {
      order: 'pre',
      async handler() {
        screens = await renderScreens()
        screenFiles = (Object.keys(SCREEN_FILES) as (keyof typeof SCREEN_FILES)[]).map((name) => {
          const file = this.emitFile({ type: 'asset', name: `${name}.html`, source: screens[name] })
          return { path: SCREEN_FILES[name], files: [urlOf(this.getFileName(file))] }
        })
      },
    },
    transformIndexHtml: {
      order: 'post',
      async handler(html, { bundle = {} }) {
        const isNew = (file: string) => !html.includes(file)
        const start = filesFor(START_MODULE, bundle)
        const fonts = (name: string) => fontFiles(name, bundle)
        const [mainTag, mainScript] = html.match(MAIN_SCRIPT) ?? []
        assertFound(mainTag, 'the main script', THIS_FILE)
        const mainScripts = [mainScript, ...Array.from(html.matchAll(IMPORTED_SCRIPTS), ([, file]) => file)]
        const preloadedFilesOf = (path: string, pages: string[], otherFiles: string[] = []): PreloadedFiles => {
          const needed = pages.map((page) => filesFor(page, bundle))
          const withoutOthers = (files: string[]) =>
            [...new Set(files)].filter((file) => isNew(file) && ![...start.styles, ...start.scripts].includes(file))
          const styles = withoutOthers(needed.flatMap((files) => files.styles))
          const scripts = withoutOthers(needed.flatMap((files) => files.scripts))
          return { path, files: [...styles, ...otherFiles, ...scripts].map(urlOf) }
        }
        const preloading = preloadScript(mainScripts, start.scripts.filter(isNew).map(urlOf), [
          ...screenFiles,
          preloadedFilesOf('/', [LANDING_PAGE], [...fonts('more-'), ...fonts('symbols-')]),
          preloadedFilesOf('/kestani29', [KESTANI_LANDING_PAGE], ['kestani-art/alpona.svg', ...fonts('more-')]),
          preloadedFilesOf('/onboarding', [ONBOARDING_PAGE]),
          preloadedFilesOf('/r', [PRIVATE_TABLE_PAGE, INVITE_PAGE]),
          preloadedFilesOf('/private-table', [PRIVATE_TABLE_PAGE]),
          preloadedFilesOf('/lobby', [LOBBY], [...fonts('more-'), ...imagesIn(screens[LOBBY_SCREEN])]),
          preloadedFilesOf('/signin', [SIGN_IN_PAGE], ['icons/icon-192.webp']),
          // For matches on the device only: online tables (`?room=`) need other files.
          preloadedFilesOf('/game', [TABLE_PAGE]),
        ])
        const tags: HtmlTagDescriptor[] = [
          ...start.styles.filter(isNew).map((file) => link('stylesheet', file)),
          ...[...fonts('cinzel-latin-wght'), ...fonts('inter-latin-wght')].map((file) =>
            link('preload', file, { as: 'font', type: 'font/woff2' }),
          ),
          { tag: 'script', children: APPLY_STYLES_SCRIPT, injectTo: 'head' },
          ...EMBEDDED_SCREENS.map((name) => screenTemplate(name, screens[name])),
        ]
        return { html: html.replace(IMPORTED_SCRIPTS, '').replace(MAIN_SCRIPT, () => preloading), tags }
      },
    },
  }
}
