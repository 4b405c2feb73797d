import react from '@vitejs/plugin-react'
import { defineConfig, loadEnv, type Plugin } from 'vite'
import { checkSettings } from './scripts/site/checkSettings.ts'
import { codeSplitting } from './scripts/site/codeSplitting.ts'
import { compressFiles } from './scripts/site/compressFiles.ts'
import { fetchLazyChunks } from './scripts/site/fetchLazyChunks.ts'
import { linkPreviews } from './scripts/site/linkPreviews.ts'
import { prerenderCards } from './scripts/site/prerenderCards.ts'
import { prerenderFirstScreens } from './scripts/site/prerenderFirstScreens.ts'
import { reduceBengaliFont } from './scripts/site/reduceBengaliFont.ts'
import { reduceInterFont } from './scripts/site/reduceInterFont.ts'
import { rejectLookbehind } from './scripts/site/rejectLookbehind.ts'
import { type Settings, siteFiles } from './scripts/site/siteFiles.ts'
import { colorMixFallback } from './scripts/styles/colorMixFallback.ts'
import { correctViewportUnits } from './scripts/styles/correctViewportUnits.ts'
import { reducedMotionPlugin } from './scripts/styles/reducedMotionPlugin.ts'
import { ensureSettingsAreReadable } from './server/loadSettings.mjs'

/**
 * Inserts the domain name of Kestani 29, and the hosts that then have no pages of it, into the HTML page. A script in its
 * head needs them before the application has loaded.
 */
function kestaniHost({ VITE_KESTANI_HOST, VITE_MAIN_HOST, VITE_SERVER_ADDRESS }: Settings): Plugin {
  const hostOf = (setting = '') => setting.replace(/[^\w.-]/g, '').toLowerCase()
  const [host, mainHost, server] = [VITE_KESTANI_HOST, VITE_MAIN_HOST, VITE_SERVER_ADDRESS].map(hostOf)
  const otherHosts = host ? `${mainHost} www.${mainHost} ${server}` : ''
  return {
    name: 'kestani-host',
    transformIndexHtml: (html) =>
      html.replaceAll('%KESTANI_HOST%', host).replaceAll('%HOSTS_WITHOUT_KESTANI%', otherHosts),
  }
}

/**
 * The oldest supported browsers. Older ones lack `dvh` or container queries; `index.html` shows them a notice. The
 * type check of `src/` knows only the functions of these browsers (`@typescript/lib-dom` in `package.json`).
 */
const OLDEST_BROWSERS = ['chrome108', 'firefox115', 'ios16', 'safari16']

// The version shown to players who report a problem.
process.env.VITE_BUILD_STAMP = new Date().toISOString()

/**
 * The folder that contains .env.local. Browser tests do not read this file, because they must not depend on a
 * deployment's settings or report to its services.
 */
const envDir = process.env.E2E_FOLDER ? false : import.meta.dirname
if (envDir) ensureSettingsAreReadable()

export default defineConfig(({ mode }) => ({
  envDir,
  plugins: [
    checkSettings(loadEnv(mode, envDir)),
    react(),
    prerenderCards(),
    reduceBengaliFont(),
    reduceInterFont(),
    ...[siteFiles, kestaniHost, linkPreviews].map((plugin) => plugin(loadEnv(mode, envDir))),
    prerenderFirstScreens(),
    fetchLazyChunks(),
    rejectLookbehind(),
    compressFiles(),
  ],
  css: { postcss: { plugins: [correctViewportUnits(), reducedMotionPlugin(), colorMixFallback()] } },
  // Each port has its own cache folder, so that several development servers can run at the same time.
  cacheDir: `node_modules/.vite-${process.env.PORT ?? 'default'}`,
  // The builds of `npm start`, whose changes would reload the pages of a development server.
  server: { watch: { ignored: ['**/.cache/**'] } },
  optimizeDeps: { entries: ['src/**/*.{ts,tsx}', '!src/**/*.test.*'] },
  build: {
    outDir: process.env.DIST_DIR ?? 'dist',
    emptyOutDir: true,
    target: OLDEST_BROWSERS,
    // Fonts always stay separate files. Small ones would otherwise be part of the first style sheet, which delays pages
    // that do not use them.
    assetsInlineLimit: (file) => (file.endsWith('.woff2') ? false : undefined),
    chunkSizeWarningLimit: 800,
    rolldownOptions: {
      output: { codeSplitting },
      // On slow computers, Rolldown warns about the time that each plugin takes.
      checks: { bundlerTimings: false },
    },
  },
}))
