import { expect, it } from 'vitest'
import { migrationSupportReportText, normalizeMigrationStatus } from './migration'

it.each([
  ['{"reason":"asked twice"}', { reason: 'asked twice' }],
  [{ reason: 'asked twice' }, { reason: 'asked twice' }],
  ['asked twice', undefined],
  [null, undefined],
])('reads notes that are stored as %j', (notes, read) => {
  expect(normalizeMigrationStatus({ id: 7, total_assets: '1280', notes })).toMatchObject({
    id: '7',
    status: 'pending',
    totalAssets: 1280,
    importedAssets: 0,
    notes: read,
  })
})

it('tells support what is known, and leaves room for what is wrong', () => {
  const nothing = { legacy_workspace_id: null, legacy_email: null, legacy_plan: null, legacy_is_paid: null }
  const report = migrationSupportReportText({
    ...nothing,
    id: 'm1',
    completed_at: null,
    workspace_id: 'w1',
    workspace: { slug: 'halden-studio' },
  })
  const lines = report.split('\n')
  expect(lines).toHaveLength(10)
  expect(lines[3]).toBe('Legacy plan: — (paid: false)')
  expect(lines[5]).toBe('Target Zorvex workspace: halden-studio (id: w1)')
})
