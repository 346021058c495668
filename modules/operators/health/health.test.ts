/*
 * Checks the pure functions behind the health figures, the audit trail and the report, along with
 * the exchange rates that are kept. Fixed dates are passed in, so no result depends on the clock.
 */
import { expect, it } from 'vitest'
import { readKeptRates } from '~/modules/operators/services/exchangeRates'
import type { Json } from '~/packages/db/database.types'
import { writeCsv } from '~/packages/core/files/csvText'
import { auditActionStyle, auditTable, platformReport, readMetrics } from './health'

it('reads metrics that come as numbers or texts, and no storage where none was counted', () => {
  // 3 failures in 10 calls give 30 percent. `total_users` is left out and reads as 0, whereas a
  // null storage stays null.
  const metrics = { total_workspaces: '12', ai_calls_24h: 10, ai_failed_24h: 3, storage_bytes: null }
  expect(readMetrics(metrics)).toMatchObject({ workspaceCount: 12, totalUsers: 0, errorRate: 30, storageBytes: null })
  // Without calls the rate is 0, though failures were counted: nothing is divided by zero.
  expect(readMetrics({ ai_calls_24h: 0, ai_failed_24h: 5 }).errorRate).toBe(0)
})

// The third case pins the order of the rules: 'add' is tried before 'update', so the action is
// green and not blue.
it.each([
  ['workspace_deleted', 'workspace deleted', 'red'],
  ['workspace_reactivated', 'workspace reactivated', 'green'],
  ['add_and_update_key', 'add and update key', 'green'],
  ['sent_mail', 'sent mail', 'neutral'],
])('shows the action %s', (action, label, tone) => expect(auditActionStyle(action)).toMatchObject({ label, tone }))

it('writes the trail so that no cell runs in a spreadsheet', () => {
  const row = { created_at: '2026-03-02', action: 'rename', super_admin_id: 'kim', target_name: '=HYPERLINK("x")' }
  // Index 1 is the first row after the headings. The formula gets a leading apostrophe, and its
  // quotes are doubled for CSV.
  expect(writeCsv(auditTable([row])).split('\n')[1]).toBe(`2026-03-02,rename,kim,"'=HYPERLINK(""x"")",{}`)
})

it('says in the report what is not known', () => {
  const report = platformReport({ ai: { total_cost: 12.5, success_rate: 100 } }, new Date('2026-04-01T00:30:00+02:00'))
  // The heading and 16 figures, whether known or not.
  expect(report).toHaveLength(17)
  expect(report[1]).toEqual(['Total Workspaces', 'N/A'])
  expect(report.slice(-3)).toEqual([
    ['AI Total Cost ($)', '12.50'],
    ['AI Success Rate (%)', '100.00'],
    ['Report Generated', '2026-03-31T22:30:00.000Z'],
  ])
})

it('takes exchange rates of the last day, with the dollar among them', () => {
  const kept = { fetched_at: '2026-03-02T12:00:00Z', rates: { eur: 0.9 } }
  const at = (time: string, value: Json = kept) => readKeptRates(value, new Date(time))?.rates
  expect(at('2026-03-03T11:00:00Z')).toEqual({ eur: 0.9, usd: 1 })
  expect(at('2026-03-03T11:00:00Z', JSON.stringify(kept))).toEqual({ eur: 0.9, usd: 1 })
  // Exactly 24 hours is already too old, 23 hours still holds.
  expect(at('2026-03-03T12:00:00Z')).toBeUndefined()
  expect(at('2026-03-03T11:00:00Z', { fetched_at: kept.fetched_at })).toBeUndefined()
})
