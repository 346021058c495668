import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newTeam } from '~/tools/testPeople'
import { exportAuditLogs } from './auditData'

it('exports each line once, also of thousands that were written at the same moment', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const lines = Array.from({ length: 2500 }, (_, index) => ({
    workspace_id,
    event_type: 'DEAL_WON',
    created_at: index < 1800 ? '2026-05-01T10:00:00.123456Z' : '2026-04-01T10:00:00Z',
  }))
  await backendItself().from('events').insert(lines).throwOnError()
  await backendClient.auth.setSession(people.owner.session)
  const wanted = { categories: ['crm'] }
  const events = await exportAuditLogs(workspace_id, wanted, Infinity)
  expect(new Set(events.map(({ id }) => id)).size).toBe(2500)
  expect(await exportAuditLogs(workspace_id, wanted, 1200)).toHaveLength(1200)
})
