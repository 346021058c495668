import { expect, it } from 'vitest'
import type { Member } from '~/packages/core/people/membersData'
import { exportRow, listedMembers } from './members'

const member = (display_name: string, change: Partial<Member> = {}): Member => ({
  id: display_name,
  user_id: display_name,
  display_name,
  email: `${display_name.toLowerCase()}@kiln.example`,
  avatar_url: null,
  role: 'editor',
  custom_role_id: null,
  status: 'active',
  created_at: '2026-01-01T00:00:00Z',
  last_active_at: null,
  access_ends_at: null,
  reports_to: null,
  is_manager: false,
  department: null,
  notification_escalation_enabled: false,
  module_permissions: {},
  profile: { display_name, email: null, avatar_url: null, job_title: null, phone: null },
  ...change,
})
const team = [
  member('Aiko', { last_active_at: '2026-05-01' }),
  member('Bo', { custom_role_id: 'kiln', role: 'viewer' }),
  member('Ida', { last_active_at: '2026-05-09', role: 'viewer' }),
]
const studio = { id: 'studio', name: 'Studio', description: null, color: null }
const groups = [{ ...studio, people: [{ user_id: 'Ida', role: 'member' as const }] }]
const list = (change: object) =>
  listedMembers(team, groups, { search: '', filters: {}, sort: 'display_name', page: 0, view: '', ...change })
    .map(({ display_name }) => display_name)
    .join(' ')

it.each([
  [{}, 'Aiko Bo Ida'],
  [{ search: 'BO@KILN' }, 'Bo'],
  [{ filters: { role: ['viewer'] } }, 'Ida'],
  [{ filters: { role: ['kiln', 'editor'] } }, 'Aiko Bo'],
  [{ filters: { group: ['studio'] } }, 'Ida'],
  [{ sort: '-last_active_at' }, 'Ida Aiko Bo'],
  [{ sort: 'last_active_at' }, 'Aiko Ida Bo'],
])('lists for %j: %s', (change, names) => expect(list(change)).toBe(names))

it('filters 2,000 members at once', () => {
  const many = Array.from({ length: 2000 }, (_, index) => member(`Person ${index}`))
  const started = performance.now()
  const state = { search: '199', filters: { role: ['editor'] }, sort: '-role', page: 0, view: '' }
  expect(listedMembers(many, groups, state)).toHaveLength(12)
  expect(performance.now() - started).toBeLessThan(50)
})

it('writes a member for a file, with the names of groups and role', () => {
  const row = exportRow(
    team[1]!,
    [{ ...groups[0]!, people: [{ user_id: 'Bo', role: 'admin' }] }],
    [{ id: 'kiln', name: 'Kiln master' }],
  )
  expect(row.join('|')).toBe('Bo|bo@kiln.example|viewer|Kiln master|Studio|2026-01-01T00:00:00Z||')
})
