import { expect, it } from 'vitest'
import { accessSettings } from '~/packages/core/meetings/meetingAccess'
import { backendItself, callFunction, newMachine, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

type Person = { id: string; name: string; state: string; isInvited: boolean }
const soon = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString()

/** Somebody's page in a room: a colleague's with their account, a guest's with the link of their invitation. */
async function enter(client: ReturnType<typeof newVisitor>, wish: object) {
  const seat = await callFunction(client, 'meeting-manager', { action: 'join', ...wish })
  const act = async (action: string, more: object = {}) => {
    const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/meeting-manager`, {
      method: 'POST',
      headers: { authorization: `Bearer ${seat.token}`, apikey: 'sb_publishable_local' },
      body: JSON.stringify({ action, ...more }),
    })
    return answer.json()
  }
  const people = async (): Promise<Person[]> => (await act('stay')).people
  return { seatId: String(seat.seatId), act, people }
}

async function newMeeting(start = soon(0.1)) {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner: host, editor: colleague, viewer: absent } = people
  const [customer, other] = [`${crypto.randomUUID()}@nordhem.example`, `${crypto.randomUUID()}@nordhem.example`]
  const contact = { workspace_id: workspaceId, first_name: 'Henrik', last_name: 'Dahl', email: customer }
  await backendItself().from('hub_contacts').insert(contact).throwOnError()
  const { meetingId, meetingCode: code } = await callFunction(host.client, 'meeting-manager', {
    action: 'create-meeting',
    workspaceId,
    title: 'Glaze talk',
    settings: { ...accessSettings.invited, passcode: '4711' },
  })
  const event = {
    workspace_id: workspaceId,
    user_id: host.userId,
    title: 'Glaze talk',
    category: 'Meeting',
    meeting_id: meetingId,
    meeting_code: code,
    meeting_link: `/chat/meet/${code}`,
    recurrence: 'none',
    start_time: start,
    end_time: new Date(Date.parse(start) + 3_600_000).toISOString(),
    invited_member_ids: [colleague.userId, absent.userId],
    invitee_emails: [customer, other],
  }
  await host.client.from('mail_calendar_events').insert(event).throwOnError()
  await runJobs('tell-guests')
  const invitationOf = async (email: string) => {
    const [mail] = await sentTo(email)
    expect(mail?.link).toMatchObject({ label: 'Join' })
    const { pathname, search } = new URL(mail!.link.href)
    expect(search).toBe('?join')
    return pathname.replace('/p/m/', '')
  }
  const listed = async () => {
    const { data } = await host.client.rpc('list_my_meetings', { p_workspace_id: workspaceId }).throwOnError()
    return data.find(({ id }) => id === meetingId)?.status
  }
  return { workspaceId, meetingId, code, host, colleague, absent, customer, other, invitationOf, listed }
}

it('takes a customer from the invitation through the meeting, and tells afterwards who was there', async () => {
  const { workspaceId, meetingId, code, host, colleague, absent, customer, other, invitationOf, listed } =
    await newMeeting()
  const hosting = await enter(host.client, { code })
  const expected = (await hosting.people()).filter(({ state }) => state === 'invited').map(({ name }) => name)
  expect(expected.toSorted()).toEqual(['Henrik Dahl', 'editor', other, 'viewer'].toSorted())

  // The link alone opens nothing here; the invitation does, without the passcode.
  const outside = newVisitor(newMachine())
  const invitation = await invitationOf(customer)
  const door = (more: object) => callFunction(outside, 'meeting-manager', { action: 'door', code, ...more })
  expect(await door({})).toMatchObject({ entry: 'closed' })
  expect(await door({ invitation })).toMatchObject({ entry: 'open', needsPasscode: false, invitedName: 'Henrik Dahl' })
  const guest = await enter(outside, { code, invitation, name: 'Somebody' })
  const { sessionId } = await guest.act('stay', { isNew: true })
  expect(await hosting.people()).toContainEqual(
    expect.objectContaining({ name: 'Henrik Dahl', state: 'inside', isInvited: true }),
  )

  // A reload: the seat is still theirs, also where the last word of the former page comes late.
  await guest.act('leave', { isComingBack: true, sessionId })
  expect(await guest.act('stay', { isNew: true })).toMatchObject({ state: 'inside' })
  await guest.act('leave', { isComingBack: true, sessionId })
  expect(await guest.act('stay')).toMatchObject({ state: 'inside' })

  await enter(colleague.client, { code })
  const promised = {
    id: 'send the samples by friday',
    text: 'Send the samples by Friday',
    assigneeId: colleague.userId,
  }
  // Whoever was not there gets nothing of it by a recording that they call one of this meeting.
  const planted = { id: crypto.randomUUID(), workspace_id: workspaceId, meeting_id: meetingId, text: 'Nothing' }
  await absent.client.from('notetaker_transcriptions').insert(planted).throwOnError()
  const note = { p_meeting_id: meetingId, p_item: promised }
  await host.client.rpc('note_promise', note).throwOnError()
  // Sent once more after an answer was lost.
  await host.client.rpc('note_promise', note).throwOnError()
  await callFunction(absent.client, 'notetaker-process-completed-session', { transcription_id: planted.id })
  const { data: taken } = await absent.client
    .from('notetaker_transcriptions')
    .select('action_items')
    .eq('id', planted.id)
  expect(JSON.stringify(taken)).not.toContain(promised.text)
  const removed = await enter(newVisitor(newMachine()), { code, invitation: await invitationOf(other), name: 'Mira' })
  await hosting.act('remove', { seatId: removed.seatId })
  await hosting.act('end')
  const { data: present } = await colleague.client.rpc('meeting_attendees', { p_meeting_id: meetingId }).throwOnError()
  expect(present.map(({ name }) => name)).toEqual(['owner', 'Henrik Dahl', 'editor'])

  const recording = { id: crypto.randomUUID(), workspace_id: workspaceId, meeting_id: meetingId, text: 'Host: Good.' }
  await host.client.from('notetaker_transcriptions').insert(recording).throwOnError()
  await callFunction(host.client, 'notetaker-process-completed-session', { transcription_id: recording.id })
  const { data: tasks } = await colleague.client.rpc('my_tasks', { p_workspace_id: workspaceId }).throwOnError()
  expect(tasks).toMatchObject([{ title: promised.text, linked_recording_id: recording.id }])
  const kept = { taskId: tasks[0]?.id, completed: true }
  await colleague.client.from('hub_tasks').update({ status: 'done' }).eq('id', kept.taskId!).throwOnError()
  const agreed = await colleague.client.rpc('promises_of_meeting', { p_meeting_id: meetingId }).throwOnError()
  expect(agreed.data).toMatchObject([{ recording_id: recording.id, item: { ...promised, ...kept } }])
  // A promise leads to no task that lies in the trash, and to it again once that is back.
  const links = []
  for (const deleted_at of [new Date().toISOString(), null]) {
    await colleague.client.from('hub_tasks').update({ deleted_at }).eq('id', kept.taskId!).throwOnError()
    const { data } = await colleague.client.rpc('promises_of_meeting', { p_meeting_id: meetingId }).throwOnError()
    links.push((data[0]!.item as { taskId?: string }).taskId)
  }
  expect(links).toEqual([undefined, kept.taskId])
  const foreign = await absent.client.rpc('promises_of_meeting', { p_meeting_id: meetingId }).throwOnError()
  expect(foreign.data).toEqual([])

  const yesterday = { started_at: soon(-26), ended_at: soon(-25) }
  await backendItself().from('meetings').update(yesterday).eq('id', meetingId).throwOnError()
  expect([await door({ invitation }), await listed()]).toEqual([expect.objectContaining({ entry: 'over' }), 'ended'])
})

it('keeps a meeting of next week to come that somebody looked into, and those out who were taken off its list', async () => {
  const { meetingId, code, host, customer, invitationOf, listed } = await newMeeting(soon(7 * 24))
  const invitation = await invitationOf(customer)
  const outside = newVisitor(newMachine())
  const guest = await enter(outside, { code, invitation })
  await guest.act('leave', { isComingBack: true })
  await backendItself()
    .from('media_sessions')
    .update({ seen_at: soon(-1) })
    .eq('meeting_id', meetingId)
    .throwOnError()
  await runJobs('end-empty-meetings')
  expect(await listed()).toBe('scheduled')
  const list = host.client.from('mail_calendar_events').update({ invitee_emails: [] })
  await list.eq('meeting_id', meetingId).throwOnError()
  expect(await callFunction(outside, 'meeting-manager', { action: 'door', code, invitation })).toEqual({ refused: 404 })
  expect(await guest.act('stay', { isNew: true })).toMatchObject({ state: 'left' })
})

it('is recorded no more once the page that did so was loaded anew', async () => {
  const { code, host, colleague } = await newMeeting()
  const [hosting, listening] = [await enter(host.client, { code }), await enter(colleague.client, { code })]
  const { sessionId } = await hosting.act('stay', { isNew: true })
  await hosting.act('record', { recordingId: crypto.randomUUID() })
  expect(await listening.act('stay')).toMatchObject({ recordedBy: 'owner' })
  await hosting.act('leave', { isComingBack: true, sessionId })
  expect(await hosting.act('stay', { isNew: true })).toMatchObject({ state: 'inside', recordedBy: null })
  expect(await listening.act('record', { recordingId: crypto.randomUUID() })).not.toHaveProperty('error')
})

it('lets nobody in by an event that a colleague of the host made up', async () => {
  const { workspaceId, meetingId, code, host, absent } = await newMeeting()
  const friend = `${crypto.randomUUID()}@friends.example`
  const event = {
    workspace_id: workspaceId,
    user_id: absent.userId,
    title: 'Listen in',
    meeting_id: meetingId,
    meeting_link: `/chat/meet/${code}`,
    start_time: soon(0.1),
    end_time: soon(1),
    invitee_emails: [friend],
  }
  await absent.client.from('mail_calendar_events').insert(event).throwOnError()
  await runJobs('tell-guests')
  const [mail] = await sentTo(friend)
  const invitation = new URL(mail!.link.href).pathname.replace('/p/m/', '')
  const door = { action: 'door', code, invitation }
  expect(await callFunction(newVisitor(newMachine()), 'meeting-manager', door)).toMatchObject({ entry: 'closed' })
  const { people } = await enter(host.client, { code })
  expect((await people()).map(({ name }) => name)).not.toContain(friend)
})

it('tells a guest who comes early when it begins', async () => {
  const { code, customer, invitationOf } = await newMeeting(soon(24))
  const ask = { action: 'door', code, invitation: await invitationOf(customer) }
  const { beginsAt } = await callFunction(newVisitor(newMachine()), 'meeting-manager', ask)
  expect(Date.parse(beginsAt)).toBeGreaterThan(Date.now())
})
