import { expect, it } from 'vitest'
import { type AuditEntry, auditFiltersToQuery, joinedEntries } from './history'

const now = new Date(2026, 4, 14, 15, 30)
const wanted = {
  datePreset: 'all',
  customRange: { from: null, to: null },
  category: '',
  userId: '',
  search: ' ',
} as const
const at = (...parts: [number, number, number, number?, number?]) => new Date(...parts).toISOString()

it.each([
  [{}, {}],
  [{ datePreset: 'today' }, { from: at(2026, 4, 14), to: at(2026, 4, 15) }],
  [{ datePreset: '7days' }, { from: at(2026, 4, 7, 15, 30) }],
  [
    { datePreset: 'custom', customRange: { from: '2026-05-01', to: '2026-05-02' } },
    { from: at(2026, 4, 1), to: at(2026, 4, 3) },
  ],
  [{ datePreset: 'custom' }, { from: at(2026, 4, 7, 15, 30) }],
  [
    { category: 'kits', userId: 'maya', search: 'pine' },
    { entityTypes: ['brand_kit'], actorId: 'maya', search: 'pine' },
  ],
] as const)('asks for %j', (filters, query) => {
  expect(auditFiltersToQuery({ ...wanted, ...filters }, now)).toEqual(expect.objectContaining(query))
})

it('tells of files that were added together once, and apart from what happened later', () => {
  const entry = (id: number, minute: number, more: Partial<AuditEntry> = {}): AuditEntry => ({
    id: `${id}`,
    workspace_id: 'w',
    actor_id: 'freya',
    action: 'created',
    entity_type: 'asset',
    entity_id: `file ${id}`,
    details: { type: 'image' },
    name: `Photo ${id}`,
    created_at: at(2026, 4, 14, 12, minute),
    ...more,
  })
  const entries = [entry(1, 40), entry(2, 20), entry(3, 19), entry(4, 18, { details: { type: 'logo' } }), entry(4, 17)]
  expect(joinedEntries(entries).map((group) => group.length)).toEqual([1, 2, 1, 1])
})
