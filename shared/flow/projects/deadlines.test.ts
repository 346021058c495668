import { expect, it } from 'vitest'
import type { ProjectTask } from '~/shared/flow/tasks/projectTask'
import { deadlineEntries } from './deadlines'

const task = (id: string, assigned_to: string, helpers: string[] = []) =>
  ({
    id,
    title: id,
    project_id: 'fair',
    due_date: '2026-05-14',
    completed_at: null,
    assigned_to,
    helpers: helpers.map((user_id) => ({ user_id })),
  }) as unknown as ProjectTask
const tasks = [task('wall', 'aiko'), task('van', 'marco', ['aiko']), { ...task('someday', 'aiko'), due_date: null }]

it.each([
  ['none without a word of the project', null, []],
  ['none where they are off', { mode: 'off', audience: 'workspace' }, []],
  ['all for everyone', { mode: 'all', audience: 'workspace', enabled_by: 'samir' }, ['wall', 'van']],
  ['only her own, also where she helps', { mode: 'mine', audience: 'workspace', enabled_by: 'samir' }, ['wall', 'van']],
  ['none that somebody switched on for himself', { mode: 'all', audience: 'me', enabled_by: 'samir' }, []],
  ['all that she switched on for herself', { mode: 'all', audience: 'me', enabled_by: 'aiko' }, ['wall', 'van']],
])('shares %s', (_what, deadline_sharing, shown) => {
  const project = { id: 'fair', name: 'Spring fair', color: null, deadline_sharing }
  expect(deadlineEntries(tasks, [project], 'aiko').map(({ id }) => id)).toEqual(shown)
})

it('keeps the tasks of others out of the calendar of whoever wants only their own', () => {
  const deadline_sharing = { mode: 'mine', audience: 'workspace' }
  const project = { id: 'fair', name: 'Spring fair', color: null, deadline_sharing }
  expect(deadlineEntries(tasks, [project], 'marco').map(({ id }) => id)).toEqual(['van'])
})
