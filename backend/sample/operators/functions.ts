/*
 * Fills the console's record of edge functions: one earlier build with its version, two weeks of
 * call counts and one open risk. The build is a small JSON description, compressed with Brotli and
 * written as base64. The version row points to it through the same `build` name. Call counts are
 * computed from the usual number for each function, so they vary from day to day but come out the
 * same on each run.
 */
import { brotliCompressSync } from 'node:zlib'
import { sample } from '~/backend/server/samples/sample'

/**
 * Stored as text within the build and not run here. The backticks keep its line breaks as they
 * are.
 */
const source = `import { edgeFunction } from '~/backend/server/functions/edgeFunction'

/** Says that the backend answers. */
export default edgeFunction(async () => ({ ok: true }))
`

/** An earlier release, from before the function also asked the database. */
const earlier = {
  build: 'earlier',
  functions: [{ slug: 'ping', sources: ['backend/functions/core/ping.ts'], files: ['functions/ping.js'] }],
  sources: { 'backend/functions/core/ping.ts': source },
  files: { 'functions/ping.js': 'export default async () => ({ ok: true })\n' },
}

/** Calls on a usual day. */
const calls = { ping: 480, 'zorvex-ai': 62, 'generate-signed-url': 1900, 'omnar-sdk-context': 730, 'mail-ai': 18 }

/** What the console knows of functions from before the first start. */
export default sample({
  // The factor for calls runs from 0.7 to 1.3 in steps of a fifteenth. For `ping`, yesterday gives
  // 480 * 0.7 = 336 and the day before 480 * (0.7 + 7 / 15) = 560. `place` shifts the pattern, so
  // functions do not rise and fall together. Two failures fall on every sixth day, and today has
  // no row.
  rows: (start) => ({
    edge_function_builds: [
      { build: earlier.build, packed: brotliCompressSync(JSON.stringify(earlier)).toString('base64') },
    ],
    edge_function_versions: [
      {
        function_slug: 'ping',
        version_number: 1,
        build: earlier.build,
        hash: 'earlier',
        source_hash: 'earlier',
        created_at: start.at(-40, '09:00'),
      },
    ],
    edge_function_calls: Object.entries(calls).flatMap(([function_slug, usual], place) =>
      Array.from({ length: 14 }, (_, day) => ({
        function_slug,
        day: start.day(-day - 1),
        calls: Math.round(usual * (0.7 + ((day * 7 + place * 3) % 10) / 15)),
        failures: (day + place) % 6 === 0 ? 2 : 0,
      })),
    ),
    edge_function_risks: [
      {
        function_slug: 'mail-ai',
        kind: 'failures',
        severity: 'high',
        message: '21 of 64 calls failed on one day',
        first_seen_at: start.at(-2, '16:20'),
        last_seen_at: start.at(-1, '08:10'),
      },
    ],
  }),
})
