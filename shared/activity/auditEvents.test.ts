import { expect, it } from 'vitest'
import {
  auditActionKind,
  auditEntityLink,
  auditEventLabel,
  auditWords,
  securityEventLabel,
  withoutEchoes,
  type AuditEvent,
} from './auditEvents'
import { shortId } from './CopyIdChip'

const t = ((_: string, english: string) => english) as Parameters<typeof auditEventLabel>[1]
const addressOf = (kind: string, id: string) =>
  ['file', 'deal', 'contact'].includes(kind) ? `/${kind}/${id}` : undefined

it.each([
  ['ASSET_TAGGED', 'Tags updated'],
  ['folder.created', 'Folder created'],
  ['ASSET_ARCHIVED', 'ASSET ARCHIVED'],
])('calls %s "%s"', (type, label) => expect(auditEventLabel(type, t)).toBe(label))

it('names security events and acts, and shortens long ids only', () => {
  expect(securityEventLabel('sso_login_failed', t)).toBe('SSO login failed')
  expect(['asset.moved_to_trash', 'file_renamed', 'APPROVAL_RESOLVED', 'ping'].map(auditActionKind)).toEqual([
    'delete',
    'update',
    'approve',
    'other',
  ])
  expect([shortId('123456789012'), shortId('1234567890123')]).toEqual(['123456789012', '12345678…'])
})

it.each(['identity', 'security'])('names what the platform did, also as the log of %s tells it', (source) => {
  const told = { source, event_type: 'support_view_started', details: {} }
  expect(auditWords(told, t, {})).toBe('Support view began')
})

it.each([
  ['a file', 'asset', 'a', {}, '/file/a'],
  ['the file of a version', 'version', 'v', { metadata: { asset_id: 'a' } }, '/file/a'],
  ['nothing for a version without a file', 'version', 'v', {}, undefined],
  ['what a record without a page belongs to', 'note', 'n', { deal_id: 'd' }, '/deal/d'],
  ['nothing without an id', 'asset', null, {}, undefined],
])('leads to %s', (_, type, id, details, address) => {
  expect(auditEntityLink(type, id, { details, related_asset_id: '' }, addressOf)).toBe(address)
})

it('tells once what was written down for people and for automations', () => {
  const event = (source: string, event_type: string, created_at: string, entity_id = '') =>
    ({ source, event_type, created_at, entity_id, actor_id: 'maya' }) as AuditEvent
  const lines = [
    event('events', 'FOLDER_CREATED', '2026-05-14T10:00:01Z'),
    event('activity', 'folder.created', '2026-05-14T10:00:00Z', 'f'),
    event('activity', 'folder.created', '2026-05-14T09:00:00Z', 'g'),
  ]
  expect(withoutEchoes(lines).map(({ entity_id }) => entity_id)).toEqual(['f', 'g'])
})
