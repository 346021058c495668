import { expect, it } from 'vitest'
import { dueColumns, readDue } from './dueTime'
import {
  applyTaskFilters,
  columnOfTask,
  commonStep,
  nobody,
  sortTasks,
  type ProjectTask,
  type TaskFilters,
} from './projectTask'
import { newTask } from './tasks'

const workflows = [{ id: 'launch', name: 'Launch', prefix: 'LAU', is_default: true, statuses: [] }]
const task = (id: string, values: Partial<ProjectTask>): ProjectTask => ({
  ...newTask(id, {}),
  workspace_id: 'halden',
  description: null,
  start_date: null,
  end_date: null,
  approver_id: null,
  project_id: null,
  workflow_id: 'launch',
  task_number: null,
  sort_order: null,
  tags: null,
  related_deal_id: null,
  created_at: '2026-05-01T08:00:00Z',
  updated_at: '2026-05-01T08:00:00Z',
  helpers: [],
  groups: [],
  ...values,
})

const tasks = [
  task('kiln', {
    title: 'Fire the kiln',
    assigned_to: 'bilal',
    due_date: '2026-05-13',
    priority: 'high',
    task_number: 12,
  }),
  task('done', { title: 'Order clay', status: 'done', due_date: '2026-05-13', tags: ['Clay'], priority: null }),
  task('today', { title: 'Call Mori', due_date: '2026-05-14', priority: 'low', helpers: [{ user_id: 'bilal' }] }),
  task('someday', { title: '100 % cotton', workflow_status_id: 'review' }),
]

it.each<[string, TaskFilters, string, string[]]>([
  ['what is late, without what is done', { due: ['overdue'] }, '', ['kiln']],
  ['what is due today', { due: ['today'] }, '', ['today']],
  ['the week, without what has no date', { due: ['this_week'] }, '', ['kiln', 'done', 'today']],
  ['those of nobody', { assignee: [nobody] }, '', ['done', 'someday']],
  ['also those with which somebody helps', { assignee: ['bilal'] }, '', ['kiln', 'today']],
  ['a status by its id or its common name', { status: ['review', 'done'] }, '', ['done', 'someday']],
  ['a number as people write it', {}, 'lau-12', ['kiln']],
  ['a tag and a word', { tags: ['Clay'] }, 'ORDER', ['done']],
])('finds %s', (_what, filters, search, found) => {
  const narrowing = { filters, search, workflows, today: '2026-05-14', locale: 'en' }
  expect(applyTaskFilters(tasks, narrowing).map(({ id }) => id)).toEqual(found)
})

it('counts what was declined as over', () => {
  const declined = task('logo', { status: 'rejected', completed_at: '2026-05-12T08:00:00Z', due_date: '2026-05-13' })
  const narrowing = { filters: { due: ['overdue'] }, search: '', workflows, today: '2026-05-14', locale: 'en' }
  expect(applyTaskFilters([declined], narrowing)).toEqual([])
  const [todo, done] = ['todo', 'done'].map((id) => ({
    id,
    name: id,
    color: null,
    sort_order: 0,
    is_done: id === 'done',
    requires_approval: false,
  }))
  expect(columnOfTask(declined, [todo!, done!], false)).toBe(done)
  expect(columnOfTask(task('mail', { status: 'pending' }), [todo!, done!], false)).toBe(todo)
})

it.each([
  ['due_date', ['kiln', 'done', 'today', 'someday']],
  ['-due_date', ['someday', 'today', 'kiln', 'done']],
  ['priority', ['kiln', 'done', 'someday', 'today']],
  ['sort_order', ['kiln', 'done', 'today', 'someday']],
])('sorts by %s', (sort, order) => {
  expect(sortTasks(tasks, sort).map(({ id }) => id)).toEqual(order)
})

it.each([
  ['2026-05-14', '09:30', 'Australia/Brisbane', '2026-05-13T23:30:00.000Z'],
  ['2026-03-29', '03:30', 'Europe/Oslo', '2026-03-29T01:30:00.000Z'],
  ['2026-01-05', '00:15', 'America/New_York', '2026-01-05T05:15:00.000Z'],
])('keeps %s %s of %s as an instant, and reads it back', (day, time, zone, due_date) => {
  const columns = dueColumns({ day, time, zone })
  expect(columns).toEqual({ due_date, due_time_specified: true, due_timezone: zone })
  expect(readDue(columns)).toEqual({ day, time, zone })
})

it.each<[string, string, string, string, string | undefined]>([
  ['goes on as soon as somebody begins', 'plan', 'todo', 'in_progress', 'fire'],
  ['goes on again after its end', 'end', 'done', 'in_progress', 'fire'],
  ['stays where it is while it goes on', 'test', 'blocked', 'in_progress', undefined],
  ['goes back to the beginning', 'test', 'in_progress', 'todo', 'plan'],
  ['leaves its end to the database', 'test', 'in_progress', 'done', undefined],
])('%s in its own workflow when moved among all tasks', (_what, from, before, status, to) => {
  const statuses = ['plan', 'fire', 'test', 'end'].map((id, sort_order) => ({
    id,
    name: id,
    color: null,
    sort_order,
    is_done: id === 'end',
    requires_approval: false,
  }))
  const moved = task('cups', { workflow_status_id: from, status: before })
  const step = commonStep(moved, status, [{ ...workflows[0]!, statuses }])
  expect(step).toEqual({ status, ...(to && { workflow_status_id: to }) })
})
