import { availableParallelism } from 'node:os'
import { defineConfig, mergeConfig } from 'vitest/config'
import viteConfig from './vite.config.ts'

// Some machines set NODE_ENV to "production", in which React has no test functions.
process.env.NODE_ENV = 'test'

/** Tests with long calculations, which take several times as long in a VM context. */
const CALCULATIONS = ['src/shell/music/renderTrack.test.ts', 'src/tournaments/demo/bracket.test.ts']

// Separate from vite.config.ts, because machines that only build the site don't install the test runner.
export default defineConfig((environment) =>
  mergeConfig(viteConfig(environment), {
    // Tests must not depend on the settings of a deployment in .env.local.
    envDir: false,
    test: {
      // Tests of components and stores start with the line "@vitest-environment happy-dom".
      environment: 'node',
      globalSetup: 'server/backend/prepareTests.ts',
      // These limits only end tests that would otherwise wait forever. On a busy machine, opening a database can take a
      // minute.
      testTimeout: 300_000,
      hookTimeout: 300_000,
      expect: { poll: { timeout: 30_000 } },
      setupFiles: 'scripts/prepareTestFile.ts',
      env: { DATABASE_MEMORY: '16MB' },
      // V8's optimising compilers are off, because tests are too short to benefit from them.
      execArgv: ['--liftoff-only', '--no-opt', '--no-maglev', '--single-threaded-gc'],
      passWithNoTests: true,
      // During `npm test`, more workers would compete with the browsers, and all tests would take longer. With a single
      // worker, the files of "short" would share one VM context.
      maxWorkers: Math.max(availableParallelism() - 2, 2),
      projects: [
        {
          extends: true,
          // The project with the longest tests. It starts first, because projects start in alphabetical order. Files that
          // run in the same process share the modules of the servers, which take longer to load than most tests.
          test: {
            name: 'long',
            include: ['server/**/*.test.ts', 'scripts/**/*.test.ts', ...CALCULATIONS],
            isolate: false,
          },
        },
        {
          extends: true,
          // Separate processes would take longer to start than these tests take to run, so each file gets a VM context
          // instead.
          test: {
            name: 'short',
            include: ['src/**/*.test.{ts,tsx}'],
            exclude: CALCULATIONS,
            pool: 'vmForks',
            setupFiles: ['scripts/prepareTestFile.ts', 'scripts/preventLateIntervals.ts'],
          },
        },
      ],
    },
  }),
)
