import { beforeAll, expect, it } from 'vitest'
import { type GoogleEvent, isOfKind } from '~/packages/core/meetings/calendarMeeting'
import { autoRecordKinds } from '~/packages/core/meetings/noteTakers'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const team = () => newTeam('owner', 'editor')
let place: Awaited<ReturnType<typeof team>>
beforeAll(async () => {
  place = await team()
})

type Client = typeof place.people.owner.client
const read = async (client: Client, id: string) =>
  (await client.from('notetaker_scheduled_recordings').select('*').eq('id', id).maybeSingle().throwOnError()).data

/** Has the service go on, and works off what it tells. */
async function goOn(id: string, status: string) {
  await fetch(`${process.env.OUTSIDE_ADDRESS}/notetaker.example/bots/bot-${id}?status=${status}`)
  await runJobs('follow-note-taker')
}

it('sends a note-taker once, follows it, and takes over what it brings back', async () => {
  const { client } = place.people.owner
  const id = crypto.randomUUID()
  const wish = { id, workspace_id: place.workspaceId, meeting_url: 'https://zoom.us/j/77', title: 'Oak' }
  const send = (who = client, more = {}) => callFunction(who, 'notetaker-deploy-bot', { ...wish, ...more })
  expect([await send(), await send()]).toEqual([{ id }, { id }])
  expect(await send(place.people.editor.client)).toEqual({ refused: 404 })
  expect(await send(client, { id: crypto.randomUUID(), meeting_url: 'https://x.example/chat/meet/a' })).toEqual({
    refused: 400,
  })
  expect(await send(client, { id: crypto.randomUUID(), meeting_url: 'https://zoom.us/locked' })).toEqual({
    refused: 502,
  })
  expect(await read(place.people.editor.client, id)).toBeNull()
  const stateOf = async () => (await read(client, id))?.bot_status
  await goOn(id, 'recording')
  await expect.poll(stateOf).toBe('recording')
  // Older news that arrives late changes nothing.
  await goOn(id, 'waiting')
  expect(await stateOf()).toBe('recording')
  await goOn(id, 'done')
  await runJobs('take-bot-recording')
  await expect.poll(stateOf).toBe('done')
  expect((await read(client, id))?.transcription_id).toBe(id)
  const { data: recording } = await client
    .from('notetaker_transcriptions')
    .select('*')
    .eq('id', id)
    .single()
    .throwOnError()
  expect(recording).toMatchObject({ recording_type: 'meeting_bot', title: 'Oak', duration_seconds: 9 })
  expect(recording.text).toContain('Kari Lunde: We take the oak shelves')
  const { data: sound } = await client.storage.from('auto-live').download(recording.audio_url!)
  expect(await sound?.text()).toBe('sound')
})

it('goes to the meetings that are to be recorded, and not to those moved, called off or taken out', async () => {
  // The backend sends note-takers by itself, too. Where that came in between, another try begins anew.
  place = await team()
  const { client, userId } = place.people.owner
  const start = new Date(Date.now() + 45_000)
  const plan = async (title: string, more: object = {}) => {
    const id = crypto.randomUUID()
    const row = { id, workspace_id: place.workspaceId, title, meeting_link: `https://zoom.us/${id}`, ...more }
    const times = { start_time: start.toISOString(), end_time: new Date(start.getTime() + 600_000).toISOString() }
    await client
      .from('mail_calendar_events')
      .insert({ ...times, ...row })
      .throwOnError()
    return id
  }
  const mark = (p_event_id: string, p_is_on: boolean, p_start = start.toISOString()) =>
    client
      .rpc('mark_meeting', {
        p_event_id,
        p_is_on,
        p_workspace_id: place.workspaceId,
        p_start,
        p_url: 'https://zoom.us/x',
        p_title: 'x',
      })
      .throwOnError()
  await plan('Not wanted')
  const marked = await plan('Marked')
  await mark(marked, true)
  const moved = await plan('Moved', { recording_enabled: true })
  const gone = await plan('Called off', { recording_enabled: true })
  // One that began is joined where somebody asks for it now.
  const begun = { start_time: new Date(Date.now() - 600_000).toISOString() }
  await plan('Of its kind, and begun', { ...begun, recurrence: 'daily' })
  const late = await plan('Marked late', begun)
  await mark(late, true, begun.start_time)
  const out = await plan('Taken out', { recurrence: 'daily' })
  await client
    .from('notetaker_user_settings')
    .upsert({ user_id: userId, auto_record: ['repeated'] }, { onConflict: 'user_id' })
    .throwOnError()
  await plan('Of its kind', { recurrence: 'weekly' })
  await mark(out, false)
  const later = {
    start_time: new Date(Date.now() + 3_600_000).toISOString(),
    end_time: new Date(Date.now() + 7_200_000).toISOString(),
  }
  await client.from('mail_calendar_events').update(later).eq('id', moved).throwOnError()
  await client.from('mail_calendar_events').delete().eq('id', gone).throwOnError()
  await runJobs('send-note-takers')
  await runJobs('send-note-taker')
  const sent = await backendItself()
    .from('notetaker_scheduled_recordings')
    .select('title, bot_id')
    .eq('workspace_id', place.workspaceId)
    .not('event_id', 'is', null)
    .eq('bot_status', 'joining')
    .order('title')
    .throwOnError()
  expect(sent.data.map(({ title, bot_id }) => [title, bot_id !== null])).toEqual([
    ['Marked', true],
    ['Marked late', true],
    ['Of its kind', true],
  ])
  const week = await callFunction(client, 'notetaker-meetings', { workspace_id: place.workspaceId })
  expect(week).toMatchObject({ isConnected: true, google: null, kinds: ['repeated'] })
  const recorded = Object.fromEntries(
    week.meetings.map((one: { title: string; isRecorded: boolean }) => [one.title, one.isRecorded]),
  )
  expect(recorded).toMatchObject({ Marked: true, 'Not wanted': false, Moved: true, 'Marked late': true })
})

it('sends no note-taker for a company that lies in the trash, nor tells anybody there that a meeting begins', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client, userId: user_id } = people.owner
  const start = Date.now() + 60_000
  const event = {
    workspace_id,
    user_id,
    title: 'Oak shelves',
    start_time: new Date(start).toISOString(),
    end_time: new Date(start + 3_600_000).toISOString(),
    meeting_link: 'https://meet.google.com/oak-shelf-day',
    recording_enabled: true,
    reminder_minutes: 5,
  }
  const companies = () => backendItself().from('workspaces')
  await companies().update({ deleted_at: new Date().toISOString() }).eq('id', workspace_id).throwOnError()
  // Only now, as other tests run such jobs, too.
  await backendItself().from('mail_calendar_events').insert(event).throwOnError()
  for (const job of ['send-note-takers', 'send-note-taker', 'remind-of-event']) await runJobs(job)
  const { data: sent } = await client.from('notetaker_scheduled_recordings').select('bot_status').throwOnError()
  const { data: told } = await client.from('notifications').select('title').throwOnError()
  expect([sent, told]).toEqual([[{ bot_status: 'cancelled' }], []])
})

it('stops a note-taker for its owner alone', async () => {
  const { owner, editor } = place.people
  const id = crypto.randomUUID()
  const wish = { id, workspace_id: place.workspaceId, meeting_url: 'https://whereby.com/kiln' }
  await callFunction(owner.client, 'notetaker-deploy-bot', wish)
  expect(await callFunction(editor.client, 'notetaker-stop-bot', { id })).toEqual({ refused: 404 })
  expect(await callFunction(owner.client, 'notetaker-stop-bot', { id })).toEqual({ status: 'cancelled' })
})

it('records a meeting of Google Calendar at the time at which it stands there', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const browser = 'a secret of this browser'
  const wish = { action: 'get-auth-url', workspaceId, browser }
  const { authUrl } = await callFunction(client, 'google-calendar-oauth', wish)
  const account = `${crypto.randomUUID()}@outside.example`
  const agreed = await fetch(`${authUrl}&account=${account}&answer=yes`, { redirect: 'manual' })
  const { searchParams } = new URL(agreed.headers.get('location')!)
  const back = { code: searchParams.get('code'), state: searchParams.get('state'), browser }
  await callFunction(client, 'google-calendar-oauth', { action: 'exchange-code', ...back })
  const read = async () => (await callFunction(client, 'notetaker-meetings', { workspace_id: workspaceId })).google
  expect(await read()).toMatchObject([{ event: { id: 'shelves' }, isRecorded: false }])
  const always = { user_id: people.owner.userId, auto_record: ['hosted'] }
  await client.from('notetaker_user_settings').upsert(always, { onConflict: 'user_id' }).throwOnError()
  expect(await read()).toMatchObject([{ isRecorded: true }])
  const mark = { p_workspace_id: workspaceId, p_google_event_id: 'shelves', p_title: 'Oak', p_url: '' }
  const switchTo = (p_is_on: boolean) =>
    client.rpc('mark_meeting', { ...mark, p_is_on, p_start: new Date().toISOString() }).throwOnError()
  const states = async () => {
    await runJobs('look-into-google-calendars')
    await runJobs('mark-google-meetings')
    return (await client.from('notetaker_scheduled_recordings').select('bot_status').throwOnError()).data
  }
  expect(await states()).toEqual([{ bot_status: 'marked' }])
  await switchTo(false)
  expect(await states()).toEqual([{ bot_status: 'cancelled' }])
  expect(await read()).toMatchObject([{ isRecorded: false }])
  await switchTo(true)
  await runJobs('send-note-takers')
  await runJobs('send-note-taker')
  const { data } = await client
    .from('notetaker_scheduled_recordings')
    .select('bot_status, meeting_url')
    .single()
    .throwOnError()
  expect(data).toEqual({ bot_status: 'joining', meeting_url: 'https://meet.google.com/oak-shelf-bay' })
  expect(await read()).toMatchObject([{ isRecorded: true }])
  await fetch(`${process.env.OUTSIDE_ADDRESS}/behaviour?account=${account}&refuses=1&lapse=1`)
  const week = await callFunction(client, 'notetaker-meetings', { workspace_id: workspaceId })
  expect(week).toMatchObject({ google: null, isGoogleUnread: true })
})

it('knows which meetings of Google Calendar are always recorded', () => {
  const own = { id: 'a', organizer: { self: true }, attendees: [{ email: 'Kari@halden.example' }] }
  const colleagues = new Set(['kari@halden.example'])
  const kindsOf = (event: GoogleEvent) => autoRecordKinds.filter((kind) => isOfKind(event, [kind], colleagues))
  expect(kindsOf(own)).toEqual(['hosted'])
  expect(kindsOf({ ...own, attendees: [{ email: 'ingrid@nordhem.example' }] })).toEqual(['hosted', 'outside'])
  expect(kindsOf({ ...own, recurringEventId: 'b' })).toEqual(['hosted', 'repeated'])
  expect(kindsOf({ ...own, organizer: {}, recurringEventId: 'b' })).toEqual([])
})
