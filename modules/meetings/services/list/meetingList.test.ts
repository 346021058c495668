import { expect, it } from 'vitest'
import { meetingDayBucket, sortMeetingList, toMeetingListItems, toMeetingSummary } from './meetingList'

const row = (id: string, changes: object = {}) => ({
  id,
  title: id,
  meeting_code: 'abc-defg-hij',
  host_id: 'maya',
  workspace_id: null,
  status: 'scheduled',
  scheduled_at: null,
  started_at: null,
  ended_at: null,
  created_at: '2026-05-01T10:00:00Z',
  ...changes,
})
const itemsOf = (...rows: ReturnType<typeof row>[]) =>
  toMeetingListItems(rows.map((meeting) => ({ meeting, role: 'participant' })))

it('shows live meetings first, then planned ones in their order, then those that are over', () => {
  const items = itemsOf(
    row('called off', { status: 'cancelled', created_at: '2026-05-03T10:00:00Z' }),
    row('over', { status: 'ended', ended_at: '2026-05-04T10:00:00Z' }),
    row('someday'),
    row('friday', { scheduled_at: '2026-05-08T10:00:00Z' }),
    row('monday', { scheduled_at: '2026-05-04T10:00:00Z' }),
    row('now', { status: 'live', started_at: '2026-05-02T10:00:00Z' }),
    row('draft', { status: 'draft', created_at: '2026-05-02T10:00:00Z' }),
  )
  const order = sortMeetingList(items).map(({ title }) => title)
  expect(order).toEqual(['now', 'monday', 'friday', 'draft', 'someday', 'over', 'called off'])
})

it.each([
  ['today', { scheduled_at: new Date(2026, 4, 6, 23, 59) }],
  ['tomorrow', { scheduled_at: new Date(2026, 4, 7) }],
  ['this_week', { scheduled_at: new Date(2026, 4, 8) }],
  ['later', { scheduled_at: new Date(2026, 4, 13) }],
  ['past', { scheduled_at: new Date(2026, 4, 5, 23, 59) }],
  ['today', { status: 'live', scheduled_at: new Date(2026, 3, 1) }],
  ['past', { status: 'ended', scheduled_at: new Date(2026, 4, 7) }],
])('puts a meeting below "%s"', (bucket, { scheduled_at, ...changes }) => {
  const [item] = itemsOf(row('one', { scheduled_at: scheduled_at.toISOString(), ...changes }))
  expect(item && meetingDayBucket(item, new Date(2026, 4, 6, 12).getTime())).toBe(bucket)
})

it.each([
  [undefined, { format: 'group_call', livestreamStatus: 'idle', watchPath: '/watch/abc-defg-hij' }],
  [
    { format: 'webinar', livestream_status: 'live' },
    { format: 'webinar', livestreamStatus: 'live' },
  ],
  [{ livestream_status: 'paused' }, { livestreamStatus: 'idle' }],
])('reads the settings %o', (settings, summary) => {
  expect(toMeetingSummary({ ...row('one'), settings })).toMatchObject(summary)
})
