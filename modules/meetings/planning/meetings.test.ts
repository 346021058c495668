import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'
import { meetingProblems, newPlan, spanOf, startAt } from './meetings'

const at = (time: string) => new Date(`2026-05-14T${time}:00`)

it.each([
  ['09:10', '2026-05-14', '09:30', '10:00'],
  ['09:30', '2026-05-14', '10:00', '10:30'],
  ['23:05', '2026-05-15', '09:00', '09:30'],
])('offers at %s the next half hour: %s from %s until %s', (now, day, from, until) => {
  expect(newPlan(at(now))).toMatchObject({ day, from, until })
})

it('keeps the length of a meeting that begins at another time, within its day', () => {
  const plan = { ...newPlan(at('09:10')), from: '09:30', until: '11:00' }
  expect(startAt(plan, '14:15')).toMatchObject({ from: '14:15', until: '15:45' })
  expect(startAt(plan, '23:30')).toMatchObject({ from: '23:30', until: '23:59' })
  expect(startAt(plan, null)).toMatchObject({ from: null, until: '11:00' })
  expect(meetingProblems({ ...plan, title: ' ', until: '09:30' })).toEqual({ title: 'missing', until: 'wrong' })
  expect(spanOf(plan)).toEqual({ start: at('09:30'), end: at('11:00') })
})

it('lets only the host change a meeting, which stands in the calendars of its people', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const p_id = crypto.randomUUID()
  const save = ({ client }: typeof owner, changes: object = {}) =>
    client.rpc('save_meeting', {
      p_id,
      p_workspace_id: workspaceId,
      p_title: 'Glaze talk',
      p_start: '2026-05-14T09:00:00Z',
      p_end: '2026-05-14T10:00:00Z',
      p_timezone: 'Europe/Oslo',
      p_people: [viewer.userId, crypto.randomUUID()],
      ...changes,
    })
  const eventsOf = async ({ client }: typeof owner) =>
    (await client.from('mail_calendar_events').select('title').eq('meeting_id', p_id).throwOnError()).data.length
  const seen = () => Promise.all([editor, viewer, owner].map(eventsOf))

  await save(editor).throwOnError()
  await save(editor).throwOnError()
  expect((await save(owner)).error?.code).toBe('42501')
  expect(await seen()).toEqual([1, 1, 0])
  await save(editor, { p_people: [owner.userId] }).throwOnError()
  expect(await seen()).toEqual([1, 0, 1])

  expect((await viewer.client.rpc('cancel_meeting', { p_id })).error?.code).toBe('42501')
  await editor.client.rpc('cancel_meeting', { p_id }).throwOnError()
  expect(await seen()).toEqual([0, 0, 0])
})
