import { expect, it } from 'vitest'
import { buildTimeEntryFlags, detectBotCadence } from './entryFlags'

const actions = (gaps: number[]) => {
  let time = Date.parse('2026-05-14T08:00:00Z')
  return [0, ...gaps].map((gap) => ({
    title: '',
    category: '',
    source: '',
    created_at: new Date((time += gap)).toISOString(),
  }))
}

it.each([
  ['eight actions each minute', Array(7).fill(60_000), true],
  ['seven actions at any rhythm', Array(6).fill(60_000), false],
  ['sixteen actions within seconds', Array.from({ length: 15 }, (_, n) => 1000 + (n % 5) * 500), true],
  ['somebody at work', [4000, 90_000, 12_000, 300_000, 2000, 45_000, 8000, 61_000], false],
])('knows a script by its rhythm: %s', (_what, gaps, possible) => {
  expect(detectBotCadence(actions(gaps)).possible).toBe(possible)
})

it.each([
  ['an idle hour alone', { elapsedSeconds: 3600 }, undefined],
  ['an idle hour whose words say little', { elapsedSeconds: 3600, aiScore: 30 }, 'medium'],
  ['a short one without any action', { elapsedSeconds: 1499, aiScore: 30 }, undefined],
  ['an idle hour that was real work', { elapsedSeconds: 1500, confirmedRealDespiteIdle: true }, 'high'],
])('flags %s', (_what, judged, risk) => {
  expect(buildTimeEntryFlags({ platformActivity: [], ...judged })?.risk).toBe(risk)
})
