import { join } from 'node:path'
import react from '@vitejs/plugin-react'
import { loadEnv, type Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { bengaliFace } from './scripts/site/bengaliFace.ts'
import { codeSplitting } from './scripts/site/codeSplitting.ts'
import { drawnAhead } from './scripts/site/drawnAhead.ts'
import { fetchedParts } from './scripts/site/fetchedParts.ts'
import { filesBeside, type Settings } from './scripts/site/filesBeside.ts'
import { firstScreens } from './scripts/site/firstScreens.ts'
import { leanRouter } from './scripts/site/leanRouter.ts'
import { packedFiles } from './scripts/site/packedFiles.ts'
import { screenUnits } from './scripts/styles/screenUnits.ts'
import { stillPage } from './scripts/styles/stillPage.ts'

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

const ROUTER = join(import.meta.dirname, 'node_modules/react-router/dist/production/index.mjs')

// Shown to players who report a problem.
process.env.VITE_BUILD_STAMP = new Date().toISOString()

export default defineConfig(({ mode }) => ({
  plugins: [
    react(),
    drawnAhead(),
    bengaliFace(),
    ...[filesBeside, pageHosts].map((plugin) => plugin(loadEnv(mode, import.meta.dirname))),
    firstScreens(),
    leanRouter(),
    fetchedParts(),
    packedFiles(),
  ],
  // The router's own entry is the one for developers, with its warnings.
  resolve: mode === 'production' ? { alias: [{ find: /^react-router$/, replacement: ROUTER }] } : {},
  css: { postcss: { plugins: [screenUnits(), stillPage()] } },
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
    rolldownOptions: { output: { codeSplitting } },
  },
  test: {
    // Pages and stores name the browser they need with a "@vitest-environment happy-dom" line of their own.
    environment: 'node',
    globalSetup: 'server/backend/prepareTests.ts',
    testTimeout: 20_000,
    env: { DATABASE_MEMORY: '16MB' },
    // A database runs too briefly here to win back what compiling it a second time, for speed, costs.
    execArgv: ['--liftoff-only'],
    passWithNoTests: true,
    projects: [
      {
        extends: true,
        // Starts first, by its name: these files take longest, each in a process of its own as servers have it.
        test: { name: 'alone', include: ['server/**/*.test.ts', 'scripts/**/*.test.ts'] },
      },
      {
        extends: true,
        // A process for each of these files would take longer to start than their tests to run; worlds of their own do.
        test: {
          name: 'together',
          include: ['src/**/*.test.{ts,tsx}'],
          pool: 'vmForks',
          setupFiles: 'scripts/patientTests.ts',
        },
      },
    ],
  },
}))
