import { expect, it } from 'vitest'
import { callAnalyticsRange, fillCallBuckets } from './analytics'
import { parseCallTranscript } from './calls'

it.each([
  ['', []],
  ['{"role": "user"}', []],
  [
    '[{"role":"user","content":"Hi"},{"role":"assistant","text":"Hello","timestamp":"0:03"}]',
    [
      { speaker: 'Caller', text: 'Hi' },
      { speaker: 'AI', text: 'Hello', timestamp: '0:03' },
    ],
  ],
  [
    'AI: Halden.\n\nCaller:  Is it open?\n\nUntil six.',
    [
      { speaker: 'AI', text: 'Halden.' },
      { speaker: 'Caller', text: 'Is it open?' },
      { speaker: 'AI', text: 'Until six.' },
    ],
  ],
])('reads what was said from %j', (stored, lines) => expect(parseCallTranscript(stored)).toEqual(lines))

it('puts the figures of a time together so that a chart can show them', () => {
  const now = new Date(2026, 4, 14, 15)
  const bucketOf = (from: string, to: string) => callAnalyticsRange('custom', from, to, now).bucket
  expect([
    bucketOf('2026-05-13', '2026-05-14'),
    bucketOf('2026-04-01', '2026-05-14'),
    bucketOf('2025-07-01', '2026-05-14'),
    bucketOf('2025-04-01', '2026-05-14'),
  ]).toEqual(['hour', 'day', 'week', 'month'])
  const all = callAnalyticsRange('all', null, null, now)
  expect(fillCallBuckets([], all.start, all.end, all.bucket)).toHaveLength(240)

  const { start, end, bucket } = callAnalyticsRange('7d', null, null, now)
  const rows = [
    { bucket: '2026-05-13T00:00', total: '3', missed: 1 },
    { bucket: 'soon', total: 9 },
  ]
  const points = fillCallBuckets(rows, start, end, bucket)
  expect(points).toHaveLength(7)
  expect(points.at(-2)).toMatchObject({ key: '2026-05-13', label: 'May 13', total: 3, missed: 1, outbound: 0 })
})
