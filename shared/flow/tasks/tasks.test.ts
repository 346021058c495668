import { expect, it } from 'vitest'
import { withQueuedWrites } from '~/packages/core/offline/withQueuedWrites'
import { translations } from '~/packages/core/translations'
import { getTaskUrgency } from './getTaskUrgency'
import { dueOn, groupTasks, newTask, type Task } from './tasks'

const now = new Date(2026, 4, 14, 10, 0)
const at = (day: number, hour: number, minute = 0) => ({
  due_date: new Date(2026, 4, day, hour, minute).toISOString(),
  due_time_specified: true,
})

it.each<[string, Partial<Task>, string, string, boolean]>([
  ['yesterday', { due_date: '2026-05-13' }, 'overdue', 'Overdue 1 day', false],
  ['yesterday, important', { due_date: '2026-05-13', priority: 'high' }, 'overdue', 'Overdue 1 day', true],
  ['today', { due_date: '2026-05-14' }, 'soon', 'May 14', false],
  ['tomorrow', { due_date: '2026-05-15' }, 'upcoming', 'May 15', false],
  ['in 90 minutes', at(14, 11, 30), 'imminent', 'Due in 1 hour', true],
  ['half an hour ago', at(14, 9, 30), 'overdue', 'Overdue 30 minutes', true],
  ['in 30 hours', at(15, 16), 'upcoming', 'Tomorrow 04:00 PM', false],
  ['in exactly 72 hours', at(17, 10), 'upcoming', 'May 17, 10:00 AM', false],
  ['a minute later', at(17, 10, 1), 'none', 'May 17, 10:01 AM', false],
  ['long ago, but done', { due_date: '2026-01-01', status: 'done' }, 'none', '', false],
  ['never', {}, 'none', '', false],
])('rates a task due %s', (_when, values, tier, label, strongAlert) => {
  const options = { t: translations.t, language: 'en', now }
  const urgency = getTaskUrgency(newTask('a', values), options)
  expect(urgency).toMatchObject({ tier, label, strongAlert })
  expect(getTaskUrgency(newTask('a', values), { ...options, alertsEnabled: false })).toMatchObject({
    tier,
    className: 'text-muted-foreground',
    strongAlert: false,
  })
})

it('moves a task to another day and leaves its time', () => {
  expect(dueOn(at(14, 9, 30), '2026-06-01')).toEqual({ due_date: new Date(2026, 5, 1, 9, 30).toISOString() })
  expect(dueOn({ due_date: '2026-05-14', due_time_specified: false }, '2026-06-01')).toEqual({ due_date: '2026-06-01' })
  expect(dueOn(at(14, 9), null)).toMatchObject({ due_date: null, due_time_specified: false })
})

it('groups tasks by their day, and leaves one that was just ticked off in its place', () => {
  const task = (id: string, values: Partial<Task>) => newTask(id, { title: id, ...values })
  const payroll = task('payroll', { due_date: '2026-05-14' })
  const tasks = [
    task('later', { due_date: '2026-05-18' }),
    task('someday', {}),
    task('saturday', { due_date: '2026-05-16' }),
    { ...payroll, status: 'done' },
    task('samples', { due_date: '2026-05-01' }),
    task('call', at(14, 0, 5)),
    task('shown', { status: 'done', due_date: '2026-05-14' }),
  ]
  const before = new Map([[payroll.id, payroll]])
  const groups = groupTasks(tasks, { today: '2026-05-14', locale: 'en', before })
  expect(groups.map(({ group, tasks: members }) => [group, ...members.map(({ id }) => id)])).toEqual([
    ['overdue', 'samples'],
    ['today', 'payroll', 'call'],
    ['week', 'saturday'],
    ['later', 'later'],
    ['undated', 'someday'],
    ['done', 'shown'],
  ])
})

it('shows rows with the changes that still wait to be sent', () => {
  const key = { column: 'id', value: 'a' }
  const write = { resource: 'hub_tasks', label: '' }
  const rows = withQueuedWrites(
    [newTask('a', { title: 'Order clay' })],
    [
      { ...write, kind: 'insert', row: { id: 'b', title: 'Order cobalt' } },
      { ...write, kind: 'update', key: { ...key, value: 'b' }, values: { title: 'Order 25 kg' }, replaced: {} },
      { ...write, kind: 'update', key, values: { due_date: '2026-05-14' }, replaced: {} },
      { ...write, kind: 'update', key: { ...key, value: 'elsewhere' }, values: { title: 'No' }, replaced: {} },
    ],
    ({ id, ...values }) => newTask(id, values),
  )
  expect(rows).toMatchObject([
    { id: 'a', title: 'Order clay', due_date: '2026-05-14' },
    { id: 'b', title: 'Order 25 kg', status: 'todo' },
  ])
})
