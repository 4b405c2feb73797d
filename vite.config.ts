import react from '@vitejs/plugin-react'
import { defineConfig, loadEnv, type Plugin } from 'vite'
import { bengaliFace } from './scripts/site/bengaliFace.ts'
import { codeSplitting } from './scripts/site/codeSplitting.ts'
import { drawnAhead } from './scripts/site/drawnAhead.ts'
import { fetchedParts } from './scripts/site/fetchedParts.ts'
import { filesBeside, type Settings } from './scripts/site/filesBeside.ts'
import { firstScreens } from './scripts/site/firstScreens.ts'
import { packedFiles } from './scripts/site/packedFiles.ts'
import { screenUnits } from './scripts/styles/screenUnits.ts'
import { stillPage } from './scripts/styles/stillPage.ts'

/**
 * Inserts two host names into the HTML page, because scripts in its head and link previews need them before the
 * application has loaded.
 */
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

// The version shown to players who report a problem.
process.env.VITE_BUILD_STAMP = new Date().toISOString()

export default defineConfig(({ mode }) => ({
  plugins: [
    react(),
    drawnAhead(),
    bengaliFace(),
    ...[filesBeside, pageHosts].map((plugin) => plugin(loadEnv(mode, import.meta.dirname))),
    firstScreens(),
    fetchedParts(),
    packedFiles(),
  ],
  css: { postcss: { plugins: [screenUnits(), stillPage()] } },
  // Each port has its own cache folder, so that several development servers can run at the same time.
  cacheDir: `node_modules/.vite-${process.env.PORT ?? 'default'}`,
  optimizeDeps: { entries: ['src/**/*.{ts,tsx}', '!src/**/*.test.*'] },
  build: {
    outDir: process.env.DIST_DIR ?? 'dist',
    emptyOutDir: true,
    target: 'es2022',
    // Small fonts would otherwise be inlined into the first style sheet, which delays pages that do not use them.
    assetsInlineLimit: (file) => (file.endsWith('.woff2') ? false : undefined),
    chunkSizeWarningLimit: 800,
    rolldownOptions: { output: { codeSplitting } },
  },
}))
