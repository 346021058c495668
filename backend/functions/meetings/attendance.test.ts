import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

const [start, end] = ['2026-03-02T00:00:00Z', '2026-03-03T00:00:00Z']
const at = (clock: string) => `2026-03-02T${clock}:00+00:00`

/** Two meetings in a day. The host of both was in the second one for three minutes only. */
async function newDay() {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const backend = backendItself()
  const [long, short] = [crypto.randomUUID(), crypto.randomUUID()]
  const meeting = (id: string, title: string) => ({
    id,
    workspace_id: workspaceId,
    title,
    host_id: people.editor.userId,
    status: 'ended',
    started_at: at('10:00'),
    ended_at: at('10:45'),
  })
  const visit = (meeting_id: string, user_id: string, left: string) => ({
    workspace_id: workspaceId,
    meeting_id,
    user_id,
    // Of a series the first time is remembered.
    joined_at: '2026-02-02T10:00:00Z',
    left_at: at(left),
  })
  await backend
    .from('meetings')
    .insert([meeting(long, 'Glazes'), meeting(short, 'Kilns')])
    .throwOnError()
  await backend
    .from('video_meeting_participants')
    .insert([visit(long, people.editor.userId, '10:40'), visit(short, people.editor.userId, '10:03')])
    .throwOnError()
  const { client } = people.editor
  const pending = async () =>
    (await client.rpc('get_pending_meeting_attendance', { p_period_start: start, p_period_end: end }).throwOnError())
      .data
  const entries = async () =>
    (await client.from('time_entries').select('meeting_id, duration_seconds, is_billable').throwOnError()).data
  return { workspaceId, people, client, long, pending, entries }
}

it('counts a meeting as hours once, however often and where somebody confirms it', async () => {
  const { client, long, pending, entries } = await newDay()
  expect(await pending()).toMatchObject([{ meeting_id: long, title: 'Glazes', duration_seconds: 2400 }])
  const confirm = (p_response: string) =>
    client.rpc('confirm_meeting_attendance', { p_meeting_id: long, p_response, p_is_billable: true }).throwOnError()
  const [first, second] = await Promise.all([confirm('confirmed'), confirm('confirmed')])
  expect(first.data).toBe(second.data)
  await confirm('declined')
  expect(await entries()).toEqual([{ meeting_id: long, duration_seconds: 2400, is_billable: true }])
  expect(await pending()).toEqual([])
})

it('still asks about a meeting whose room somebody opens again, and about each time of a series', async () => {
  const { client, long, pending, entries } = await newDay()
  const again = { status: 'live', started_at: at('15:00'), ended_at: null }
  await backendItself().from('meetings').update(again).eq('id', long).throwOnError()
  const [first] = await pending()
  expect(first).toMatchObject({ meeting_id: long, duration_seconds: 2400 })
  await backendItself()
    .from('video_meeting_participants')
    .update({ joined_at: at('15:00'), left_at: at('15:20') })
    .eq('meeting_id', long)
    .throwOnError()
  await backendItself()
    .from('meetings')
    .update({ status: 'ended', ended_at: at('15:20') })
    .eq('id', long)
    .throwOnError()
  expect(await pending()).toMatchObject([{ duration_seconds: 1200 }, { duration_seconds: 2400 }])
  const answer = { p_meeting_id: long, p_response: 'confirmed', p_started_at: first?.started_at }
  await client.rpc('confirm_meeting_attendance', answer).throwOnError()
  expect(await pending()).toMatchObject([{ duration_seconds: 1200 }])
  expect(await entries()).toMatchObject([{ duration_seconds: 2400 }])
})

it('writes no hours for a meeting that was no work, and shows the figures to HR alone', async () => {
  const { workspaceId, people, client, long, pending, entries } = await newDay()
  const read = ({ client: reader }: typeof people.owner) =>
    reader
      .rpc('get_meeting_attendance_reconciliation', {
        p_workspace_id: workspaceId,
        p_period_start: start,
        p_period_end: end,
      })
      .throwOnError()
  expect((await read(people.owner)).data).toMatchObject([{ meetings_attended: 1, meetings_pending: 1 }])
  await client.rpc('confirm_meeting_attendance', { p_meeting_id: long, p_response: 'declined' }).throwOnError()
  expect([await entries(), await pending()]).toEqual([[], []])
  expect((await read(people.owner)).data).toMatchObject([
    { user_id: people.editor.userId, meetings_denied: 1, meetings_logged: 0, meetings_pending: 0 },
  ])
  expect((await read(people.editor)).data).toEqual([])
  const foreign = people.owner.client.rpc('confirm_meeting_attendance', { p_meeting_id: long, p_response: 'confirmed' })
  expect((await foreign).error?.code).toBe('42501')
})

it('counts each date of a series once, on the project of its event, whichever page logs it', async () => {
  const { workspaceId, people, client, long, pending } = await newDay()
  const { userId: user_id } = people.editor
  const backend = backendItself()
  const project = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Tiles' }
  await backend.from('projects').insert(project).throwOnError()
  const event = {
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    user_id,
    title: 'Glazes',
    start_time: '2026-02-23T10:00:00Z',
    end_time: '2026-02-23T10:45:00Z',
    timezone: 'Europe/Oslo',
    recurrence: 'weekly',
    meeting_id: long,
    project_id: project.id,
    track_time: true,
    is_billable: true,
  }
  await client.from('mail_calendar_events').insert(event).throwOnError()
  const entries = async () => {
    const read = client.from('time_entries').select('calendar_event_day, project_id, is_billable')
    return (await read.order('calendar_event_day').throwOnError()).data
  }
  const ofProject = { project_id: project.id, is_billable: true }
  const byHand = { workspace_id: workspaceId, user_id, calendar_event_id: event.id, ...ofProject }
  const span = { start_time: at('10:00'), end_time: at('10:45') }

  // What is written by hand for that day is not asked about again, and cannot be written twice.
  const logged = { ...byHand, ...span, calendar_event_day: '2026-03-02' }
  await client.from('time_entries').insert(logged).throwOnError()
  expect(await pending()).toEqual([])
  expect((await client.from('time_entries').insert(logged)).error?.code).toBe('23505')
  await client.from('time_entries').delete().eq('calendar_event_id', event.id).throwOnError()

  expect(await pending()).toHaveLength(1)
  await client.rpc('confirm_meeting_attendance', { p_meeting_id: long, p_response: 'confirmed' }).throwOnError()
  expect(await entries()).toEqual([{ calendar_event_day: '2026-03-02', ...ofProject }])
  expect(await pending()).toEqual([])
})
