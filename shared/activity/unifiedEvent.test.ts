import { expect, it } from 'vitest'
import { auditSummary } from './auditSummary'
import { describeUserAgent } from './describeUserAgent'
import { normalizeAuditEvent } from './unifiedEvent'

it.each([
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 19_2 like Mac OS X) Mobile/15E148 Safari/604.1', 'Safari', 'iOS', 'Mobile'],
  ['Mozilla/5.0 (iPad; CPU OS 19_2 like Mac OS X) Version/19.2 Mobile/15E148 Safari/604.1', 'Safari', 'iOS', 'Tablet'],
  ['Mozilla/5.0 (Windows NT 10.0) Chrome/142.0 Safari/537.36 Edg/142.0', 'Edge', 'Windows 10/11', 'Desktop'],
  ['Mozilla/5.0 (Windows NT 6.1) Chrome/109.0 OPR/95.0', 'Chrome', 'Windows', 'Desktop'],
  ['Mozilla/5.0 (Linux; Android 16; Pixel 9) Chrome/142.0 Mobile Safari/537.36', 'Chrome', 'Android', 'Mobile'],
  ['', 'Unknown', 'Unknown', 'Unknown'],
])('knows %s', (agent, browser, os, device) => expect(describeUserAgent(agent)).toEqual({ browser, os, device }))

it.each([
  [{ email: 'ida@halden.example' }, 'Member Role Changed: ida@halden.example'],
  [{ entity_name: 'Ida', email: 'ida@halden.example' }, 'Member Role Changed: Ida'],
  [[1], 'Member Role Changed'],
])('entitles an event with %j', (metadata, title) => {
  const row = { id: 'e', source: 'activity', created_at: '', event_type: 'member_role_changed', metadata }
  expect(normalizeAuditEvent(row)).toMatchObject({ title, actor_id: '', category: 'system' })
})

const changes = [{ field: 'status', oldValue: 'active', newValue: 'paused' }]
it.each([
  [null, '—'],
  [{ entity_name: 'Jonas', changes }, 'Jonas'],
  [{ mode: 'soft_delete', workspace_name: 'Kiln' }, 'Kiln'],
  [{ category: 'hr', changes }, 'status: active → paused'],
  [{ changes: [], description: 'Asked anew' }, 'Asked anew'],
  [
    { actor_name: 'Maya', shift_count: 3, is_late: false, note: '', place: 'Oslo', team: 'Glaze' },
    'shift count: 3, is late: false, place: Oslo',
  ],
  [{ category: 'hr', entity_id: 'e' }, '—'],
])('sums %j up', (details, summary) => expect(auditSummary(details)).toBe(summary))
