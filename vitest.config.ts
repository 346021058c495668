import { defineConfig } from 'vitest/config'
import { featureOffers } from './tools/featureOffers.ts'

const resolve = { tsconfigPaths: true }
const shared = {
  restoreMocks: true,
  // What waits for a clock may miss it once on a busy machine.
  retry: 2,
  unstubGlobals: true,
  unstubEnvs: true,
  pool: 'threads' as const,
  // Tests talk to a real backend, also on a machine that is busy.
  testTimeout: 60_000,
  hookTimeout: 180_000,
  expect: { poll: { timeout: 20_000 } },
}

export default defineConfig({
  cacheDir: '.build/vitest',
  test: {
    globalSetup: 'tools/testBackend.mjs',
    reporters: ['default', ['json', { outputFile: process.env.UNITS_REPORT ?? '.build/units.json' }]],
    projects: [
      {
        resolve,
        test: {
          ...shared,
          name: 'node',
          isolate: false,
          setupFiles: ['tools/ownBackend.mjs', 'tools/socket.mjs', 'tools/cleanGlobals.ts'],
          include: ['{app,packages,shared,modules,backend,tools}/**/*.test.ts'],
          exclude: ['**/*.own.test.ts'],
        },
      },
      {
        resolve,
        plugins: [featureOffers()],
        test: {
          ...shared,
          name: 'page',
          isolate: false,
          environment: 'happy-dom',
          setupFiles: ['tools/ownBackend.mjs', 'tools/cleanPage.ts'],
          include: ['{app,packages,shared,modules}/**/*.test.tsx'],
          exclude: ['**/*.own.test.tsx'],
        },
      },
      {
        resolve,
        plugins: [featureOffers()],
        test: {
          ...shared,
          name: 'own',
          environment: 'happy-dom',
          setupFiles: ['tools/ownBackend.mjs', 'tools/cleanPage.ts'],
          include: ['{app,packages,shared,modules,backend}/**/*.own.test.{ts,tsx}'],
        },
      },
    ],
  },
})
