import { expect, it } from 'vitest'
import type { AuditEvent } from '~/shared/activity/auditEvents'
import { operationsCsv, operationsFileName } from './operationsCsv'

it('writes the file of Operations', () => {
  const event = { created_at: new Date(2026, 2, 3, 9, 5, 7).toISOString(), event_type: 'equity_grant_paused' }
  const details = { entity_name: 'Grant "A"' }
  expect(operationsCsv([{ ...event, details } as unknown as AuditEvent], () => 'Maya')).toBe(
    '"Timestamp","User","Action","Details"\n"2026-03-03 09:05:07","Maya","equity grant paused","Grant ""A"""',
  )
  expect(operationsFileName('Fixed  Assets', new Date(2026, 2, 3))).toBe('fixed-assets-audit-2026-03-03.csv')
})
