import { expect, it } from 'vitest'
import { newTask, type Task } from '~/shared/flow/tasks/tasks'
import { computeProjectHealth } from './projects'

const now = new Date(2026, 4, 14, 9)
const tasks = (count: number, values: Partial<Task>) =>
  Array.from({ length: count }, (_, index) => newTask(String(index), values))
const [late, blocked] = [{ due_date: '2026-05-10' }, { status: 'blocked' }]
const doneOn = (day: number) => ({ status: 'done', completed_at: new Date(2026, 4, day, 12).toISOString() })

it.each<[string, Task[], number, string]>([
  ['nothing to do', [], 100, 'On Track'],
  ['some late, one blocked', [...tasks(2, late), ...tasks(1, blocked), ...tasks(7, {})], 87, 'On Track'],
  ['all late', tasks(10, late), 50, 'At Risk'],
  ['what is due today', tasks(1, { due_date: '2026-05-14' }), 50, 'At Risk'],
  ['all late and less done than the week before', [...tasks(9, late), ...tasks(1, doneOn(2))], 35, 'Off Track'],
  ['as much done as before', [...tasks(1, doneOn(2)), ...tasks(1, doneOn(9))], 100, 'On Track'],
  ['done, but nobody knows when', tasks(3, { status: 'done', due_date: '2026-05-01' }), 100, 'On Track'],
])('says how a project stands with %s', (_what, all, score, label) => {
  expect(computeProjectHealth(all, now)).toMatchObject({ score, label })
})
