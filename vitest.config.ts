import { defineConfig, mergeConfig } from 'vitest/config'
import { maxParallelTests } from './scripts/maxParallelTests.ts'
import viteConfig from './vite.config.ts'

// Some machines set NODE_ENV to "production", in which React has no test functions.
process.env.NODE_ENV = 'test'

// Pages format dates and figures in the language of the device. Tests expect English ones.
process.env.LC_ALL = 'C.UTF-8'

// Most build machines use UTC, where code that confuses the player's day with that of the server has no effect.
process.env.TZ ??= 'Asia/Colombo'

// Opening a database takes a third less processor time than with the default of 128 MB.
process.env.DATABASE_MEMORY = '16MB'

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
      include: ['{scripts,server,src}/**/*.test.{ts,tsx}'],
      // Each file gets a VM context. A process for each file would take more than twice the processor time.
      pool: 'vmForks',
      // Each file leaves some memory occupied in its process. A process that reaches this size is replaced.
      vmMemoryLimit: '450MB',
      // V8's optimising compilers are off, because most tests are too short to benefit from them.
      execArgv: ['--no-opt', '--liftoff-only', '--single-threaded-gc'],
      // With a single worker, all files would share one VM context.
      maxWorkers: Math.max(maxParallelTests() - 2, 2),
    },
  }),
)
