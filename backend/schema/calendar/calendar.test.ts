import { createTransport } from 'nodemailer'
import { expect, it, vi } from 'vitest'
import { backendItself, callFunction, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
const { owner, editor, viewer } = people
type Person = typeof owner

const soon = (hours: number) =>
  new Date(Math.ceil(Date.now() / 3_600_000) * 3_600_000 + hours * 3_600_000).toISOString()
const later = () => new Date(Date.now() + 60_000)

async function plan({ client, userId }: Person, changes: object = {}) {
  const event = {
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    user_id: userId,
    title: `Glaze ${crypto.randomUUID().slice(0, 8)}`,
    start_time: soon(24),
    end_time: soon(25),
    timezone: 'Europe/Oslo',
    notes: 'Six tiles',
    ...changes,
  }
  await client.from('mail_calendar_events').insert(event).throwOnError()
  return event
}
const eventsOf = ({ client }: Person) => client.from('mail_calendar_events')
const newsOf = async ({ client }: Person, title: string) => {
  const news = client.from('notifications').select('title').like('title', `%${title}%`).order('created_at')
  return (await news.throwOnError()).data.map((one) => one.title.replace(title, '…'))
}
const invitationsSeenBy = async ({ client }: Person, event: string) =>
  (await client.from('mail_calendar_event_invitees').select().eq('event_id', event).throwOnError()).data

it('tells guests once of what was moved and pulled, and keeps all else', async () => {
  const { id, title } = await plan(owner, { invited_member_ids: [editor.userId, viewer.userId, crypto.randomUUID()] })
  await runJobs('tell-guests')
  expect(await newsOf(editor, title)).toEqual(['owner invites you to …'])

  await eventsOf(owner)
    .update({ start_time: soon(48), end_time: soon(49) })
    .eq('id', id)
    .throwOnError()
  await eventsOf(owner)
    .update({ end_time: soon(50) })
    .eq('id', id)
    .throwOnError()
  await runJobs('tell-guests', later())
  await runJobs('tell-guests', later())
  expect(await newsOf(editor, title)).toEqual(['owner changed the time or place of …'])
  const { data } = await eventsOf(editor).select('notes, invited_member_ids').eq('id', id).single().throwOnError()
  expect(data).toEqual({ notes: 'Six tiles', invited_member_ids: [editor.userId, viewer.userId].toSorted() })

  // What is taken back before anybody was told is no news.
  await eventsOf(owner)
    .update({ end_time: soon(51), invited_member_ids: [editor.userId] })
    .eq('id', id)
    .throwOnError()
  await eventsOf(owner)
    .update({ end_time: soon(50) })
    .eq('id', id)
    .throwOnError()
  await runJobs('tell-guests', later())
  expect(await newsOf(editor, title)).toEqual(['owner changed the time or place of …'])
  expect(await newsOf(viewer, title)).toEqual(['owner meets without you: …'])

  expect(await callFunction(editor.client, 'cancel-calendar-invite', { event_id: id })).toEqual({ refused: 403 })
  expect(await callFunction(owner.client, 'cancel-calendar-invite', { event_id: id })).toEqual({ success: true })
  await runJobs('tell-cancelled-guests')
  expect(await newsOf(editor, title)).toEqual(['owner cancelled …'])
  const told = editor.client.from('notifications').select('details').like('title', `%${title}`).single()
  expect((await told.throwOnError()).data.details).toMatchObject({
    event_id: id,
    start_time: expect.stringContaining(soon(48).slice(0, 19)),
  })
  const meeting = owner.client.from('meetings').select('status').eq('title', title)
  expect((await meeting.throwOnError()).data).toEqual([{ status: 'cancelled' }])
})

it('lets each guest answer for themselves, and the organiser take over another time', async () => {
  const { id, title } = await plan(owner, { invited_member_ids: [editor.userId, viewer.userId] })
  await runJobs('tell-guests')
  expect(await invitationsSeenBy(owner, id)).toHaveLength(2)
  const [own, ...others] = await invitationsSeenBy(editor, id)
  expect([own?.invitee_user_id, others]).toEqual([editor.userId, []])

  const answer = { p_invitee_id: own?.id ?? '', p_status: 'proposed', p_start: soon(30), p_end: soon(31) }
  expect((await viewer.client.rpc('answer_calendar_invite', answer)).error?.code).toBe('42501')
  const forged = editor.client.from('mail_calendar_event_invitees').update({ status: 'accepted' }).eq('event_id', id)
  expect((await forged.select()).data).toEqual([])
  await editor.client.rpc('answer_calendar_invite', answer).throwOnError()
  expect(await newsOf(owner, title)).toEqual(['editor proposes another time for …'])

  await eventsOf(owner)
    .update({ start_time: soon(30), end_time: soon(31) })
    .eq('id', id)
    .throwOnError()
  await runJobs('tell-guests', later())
  expect(await invitationsSeenBy(editor, id)).toMatchObject([{ status: 'accepted', proposed_start: null }])
  expect(await newsOf(editor, title)).toEqual(['owner changed the time or place of …'])
  expect(await newsOf(viewer, title)).toEqual(['owner changed the time or place of …'])
})

it('mails at once what begins soon, and nothing of a meeting that was ended', async () => {
  const minutes = (count: number) => new Date(Date.now() + count * 60_000).toISOString()
  const { people: others } = await newTeam('owner', 'viewer')
  const { client, userId } = others.owner
  const guest = others.viewer
  const { data: member } = await client.from('memberships').select('workspace_id').limit(1).single().throwOnError()
  const invite = async (from: number) => {
    const times = { start_time: minutes(from), end_time: minutes(from + 60) }
    const id = crypto.randomUUID()
    const row = { id, workspace_id: member.workspace_id, user_id: userId, title: 'Glazes', timezone: 'UTC' }
    await client
      .from('mail_calendar_events')
      .insert({ ...row, ...times, invited_member_ids: [guest.userId] })
      .throwOnError()
    await runJobs('tell-guests')
    return id
  }
  const waiting = async () => {
    const asked = { p_workspace_id: member.workspace_id, p_until: minutes(600) }
    const { data } = await guest.client.rpc('read_catch_up', asked).throwOnError()
    return Object(data[0]?.events).length
  }
  const mailed = async () => (await sentTo(guest.email)).filter(({ subject }) => subject.includes('Glazes')).length
  await invite(6)
  await runJobs('mail-notifications')
  expect(await mailed()).toBe(1)

  const ended = await invite(50)
  expect(await waiting()).toBe(2)
  const meeting = { status: 'ended', ended_at: minutes(0) }
  await backendItself().from('meetings').update(meeting).eq('id', ended).throwOnError()
  await runJobs('mail-notifications', new Date(Date.now() + 600_000))
  expect([await waiting(), await mailed()]).toEqual([1, 1])
})

it('leads from the news of a whole Monday to that Monday', async () => {
  const monday = { all_day: true, start_time: '2035-05-13T22:00:00Z', end_time: '2035-05-14T22:00:00Z' }
  const { title } = await plan(owner, { ...monday, invited_member_ids: [editor.userId] })
  await runJobs('tell-guests')
  const news = editor.client.from('notifications').select('link').like('title', `%${title}`).single()
  expect((await news.throwOnError()).data.link).toContain('?date=2035-05-14&')
})

it('invites to the next date of a series that began years ago', async () => {
  const email = `${crypto.randomUUID()}@nordhem.example`
  const began = { recurrence: 'custom:TH', start_time: '2023-05-18T20:30:00Z', end_time: '2023-05-18T21:00:00Z' }
  await editor.client.from('profiles').update({ timezone: 'Asia/Tokyo' }).eq('user_id', editor.userId).throwOnError()
  const { title } = await plan(owner, { ...began, invitee_emails: [email], invited_member_ids: [editor.userId] })
  await runJobs('tell-guests')
  const [mail] = await sentTo(email)
  expect(mail?.text).toMatch(/^[^]*Thursday, .* 22:30[^]*Thursday/)
  expect(mail?.text).not.toContain('2023')
  const link = mail?.link.href.split('/').at(-1)?.split('?')[0]
  const door = await callFunction(newVisitor(), 'answer-calendar-invite', { link, action: 'view' })
  expect(Date.parse(door.end)).toBeGreaterThan(Date.now())
  const news = editor.client.from('notifications').select('message, link').like('title', `%${title}`).single()
  const { message, link: way } = (await news.throwOnError()).data
  expect(`${message} ${way}`).not.toContain('2023')
  // There it is the next morning.
  expect(message).toContain('Friday')
})

it('lets somebody outside answer by the link in their mail', async () => {
  const email = `${crypto.randomUUID()}@nordhem.example`
  const { id, title } = await plan(owner, { invitee_emails: [email.toUpperCase()], recurrence: 'custom:MO,TH' })
  await runJobs('tell-guests')
  const [mail] = await sentTo(email)
  expect(mail?.text).toContain(' · Norway Time\nRepeats Monday, Thursday')
  const link = mail?.link.href.split('/').at(-1) ?? ''
  const ask = (body: object) => callFunction(newVisitor(), 'answer-calendar-invite', { link, ...body })
  expect(await ask({ action: 'view' })).toMatchObject({ title, organiser: 'owner', status: 'pending' })
  expect(await ask({ action: 'answer', status: 'accepted' })).toMatchObject({ status: 'accepted' })
  expect(await newsOf(owner, title)).toEqual([`${email} comes to …`])
  await eventsOf(owner).delete().eq('id', id).throwOnError()
  expect(await ask({ action: 'view' })).toEqual({ refused: 404 })
})

it.each([
  ['none', true],
  ['weekly', false],
])('tells a guest that a meeting has ended before its time (repeated: %s)', async (recurrence, isEnded) => {
  const email = `${crypto.randomUUID()}@nordhem.example`
  const times = { start_time: soon(-1), end_time: soon(1) }
  const { id } = await plan(owner, { ...times, category: 'Meeting', recurrence, invitee_emails: [email] })
  await runJobs('tell-guests')
  const link = (await sentTo(email))[0]?.link.href.split('/').at(-1)?.split('?')[0]
  const ended = { status: 'ended', ended_at: soon(0) }
  await owner.client.from('meetings').update(ended).eq('id', id).throwOnError()
  const seen = await callFunction(newVisitor(), 'answer-calendar-invite', { link, action: 'view' })
  expect(seen).toMatchObject({ is_ended: isEnded })
})

it('takes the answer that a guest gives in their own mail program, and of nobody else', async () => {
  const { client, userId: user_id } = people.owner
  const [email, own] = [`${crypto.randomUUID()}@nordhem.example`, `${crypto.randomUUID()}@halden.example`]
  const mailbox = { workspace_id: workspaceId, email_address: own, mailbox_type: 'personal', user_id }
  await backendItself().from('mail_mailboxes').insert(mailbox).throwOnError()
  const { id, title } = await plan(owner, { invitee_emails: [email] })
  await runJobs('tell-guests')
  const [invitation] = await sentTo(email)
  const asked = invitation?.calendar?.file.replaceAll('\r\n ', '') ?? ''
  expect(asked).toContain(`ORGANIZER;CN="owner":mailto:${own}`)
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  const answer = async (from: string, status: string) => {
    const content = asked.replace('METHOD:REQUEST', 'METHOD:REPLY').replace('NEEDS-ACTION;RSVP=TRUE', status)
    await server.sendMail({ from, to: own, subject: title, text: status, icalEvent: { method: 'REPLY', content } })
    await runJobs('take-calendar-answer')
    const { data } = await client.from('mail_calendar_event_invitees').select('status').eq('event_id', id).single()
    return data?.status
  }
  expect(await answer(`${crypto.randomUUID()}@nordhem.example`, 'DECLINED')).toBe('pending')
  expect(await answer(email, 'ACCEPTED')).toBe('accepted')
  expect(await newsOf(owner, title)).toEqual([`${email} comes to …`])
  // A calendar that brings the event up to date doesn't ask once more, and takes no news from another address.
  await backendItself().from('mail_mailboxes').update({ is_active: false }).eq('email_address', own).throwOnError()
  await eventsOf(owner).update({ location: 'Kiln room' }).eq('id', id).throwOnError()
  await runJobs('tell-guests', later())
  await vi.waitFor(async () => expect(await sentTo(email)).toHaveLength(2))
  const moved = (await sentTo(email))[0]?.calendar?.file.replaceAll('\r\n ', '')
  expect(moved).toContain('PARTSTAT=ACCEPTED:')
  expect(moved).toContain(`ORGANIZER;CN="owner":mailto:${own}`)
})

it('tells guests of another place, also where some call in', async () => {
  const both = { location: 'Ovnsgata 4', meeting_link: 'https://call.example/kiln' }
  const { id, title } = await plan(owner, { invited_member_ids: [editor.userId], ...both })
  await runJobs('tell-guests')
  await eventsOf(owner).update({ location: 'Strandgata 9' }).eq('id', id).throwOnError()
  await runJobs('tell-guests', later())
  expect(await newsOf(editor, title)).toEqual(['owner changed the time or place of …'])
})

it('tells whoever declined of another time, and not of another place', async () => {
  const { id, title } = await plan(owner, { invited_member_ids: [editor.userId] })
  await runJobs('tell-guests')
  const [invitation] = await invitationsSeenBy(editor, id)
  const answer = { p_invitee_id: invitation!.id, p_status: 'declined' }
  await editor.client.rpc('answer_calendar_invite', answer).throwOnError()
  const change = async (changes: object) => {
    await eventsOf(owner).update(changes).eq('id', id).throwOnError()
    await runJobs('tell-guests', later())
    return newsOf(editor, title)
  }
  expect(await change({ location: 'Kiln room' })).toEqual(['owner invites you to …'])
  expect(await change({ start_time: soon(48), end_time: soon(49) })).toEqual(['owner changed the time or place of …'])
})

it('has colleagues who are asked by their address among the members, and nobody ask themselves', async () => {
  const outside = `${crypto.randomUUID()}@nordhem.example`
  const asked = [viewer.email.toUpperCase(), owner.email, outside]
  const { id } = await plan(owner, { invitee_emails: asked, optional_invitee_keys: [viewer.email] })
  const row = eventsOf(viewer).select('invited_member_ids, invitee_emails, optional_invitee_keys').eq('id', id).single()
  expect((await row.throwOnError()).data).toEqual({
    invited_member_ids: [viewer.userId],
    invitee_emails: [outside],
    optional_invitee_keys: [viewer.userId],
  })
})

it('shows colleagues when somebody is busy, and what with only where that is not private', async () => {
  const open = await plan(viewer, { start_time: '2021-05-14T08:00:00Z', end_time: '2021-05-14T09:00:00Z' })
  await plan(viewer, { start_time: '2021-05-14T10:00:00Z', end_time: '2021-05-14T11:00:00Z', visibility: 'private' })
  const asked = { p_members: [viewer.userId], p_from: '2021-05-14T00:00:00Z', p_to: '2021-05-15T00:00:00Z' }
  const see = async ({ client }: Person, workspace = workspaceId) => {
    const { data } = await client.rpc('calendar_of_members', { ...asked, p_workspace_id: workspace }).throwOnError()
    return data.map(({ title }) => title).toSorted()
  }
  expect(await see(owner)).toEqual([open.title, null])
  const { people: elsewhere } = await newTeam('owner')
  expect(await see(elsewhere.owner)).toEqual([])

  const check = {
    workspaceId,
    memberUserIds: [viewer.userId],
    start: '2021-05-14T08:30:00Z',
    end: '2021-05-14T09:30:00Z',
  }
  expect(await callFunction(owner.client, 'calendar-availability', { action: 'check', ...check })).toMatchObject({
    availability: [{ userId: viewer.userId }],
  })
  expect(await callFunction(elsewhere.owner.client, 'calendar-availability', { action: 'check', ...check })).toEqual({
    refused: 403,
  })
})

it('takes an event that is made private out of what others find, and leaves it to its guests', async () => {
  const { id, title } = await plan(owner, { category: 'Meeting', invited_member_ids: [viewer.userId] })
  await eventsOf(owner).update({ visibility: 'private' }).eq('id', id).throwOnError()
  const find = async ({ client }: Person) => {
    const { data: people } = await client
      .from('video_meeting_participants')
      .select('id')
      .eq('meeting_id', id)
      .throwOnError()
    const { data } = await client.from('meetings').select('title').eq('id', id).throwOnError()
    return [...data.map((one) => one.title), people.length]
  }
  expect(await Promise.all([owner, viewer, editor].map(find))).toEqual([[title, 2], [title, 2], [0]])
  await eventsOf(owner).update({ visibility: 'default' }).eq('id', id).throwOnError()
  expect(await find(editor)).toEqual([title, 2])
})

it('lets the meetings of somebody who leaves go on under the colleague who follows, with their guests', async () => {
  const { workspaceId: workspace_id, people: team } = await newTeam('owner', 'editor', 'viewer')
  const email = `${crypto.randomUUID()}@nordhem.example`
  const guests = { invited_member_ids: [team.owner.userId, team.viewer.userId], invitee_emails: [email] }
  const weekly = { workspace_id, recurrence: 'weekly', category: 'Meeting', start_time: soon(-47), end_time: soon(-46) }
  const { id, title } = await plan(team.editor, { ...weekly, ...guests })
  const own = await plan(team.editor, { workspace_id })
  const asked = await plan(team.viewer, { workspace_id, invited_member_ids: [team.editor.userId, team.owner.userId] })
  const secret = await plan(team.editor, { workspace_id, ...guests, visibility: 'private' })
  await runJobs('tell-guests')
  const members = team.owner.client.from('memberships').update({ left_at: new Date().toISOString() })
  await members.eq('user_id', team.editor.userId).select().single().throwOnError()

  const { data } = await eventsOf(team.owner).select('id, invited_member_ids').eq('user_id', team.owner.userId)
  expect(data).toEqual([{ id, invited_member_ids: [team.viewer.userId] }])
  const still = eventsOf(team.viewer).select('invited_member_ids').eq('id', asked.id).single()
  expect((await still.throwOnError()).data.invited_member_ids).toEqual([team.owner.userId])
  const left = eventsOf(team.editor).select('id').in('id', [id, own.id, secret.id])
  expect((await left.throwOnError()).data?.map((one) => one.id).toSorted()).toEqual([own.id, secret.id].toSorted())
  expect(await newsOf(team.owner, 'has left')).toEqual(['editor …, and you lead their meetings now'])
  await runJobs('tell-guests', later())
  expect(await newsOf(team.viewer, title)).toEqual(['editor invites you to …'])
  expect(await callFunction(team.owner.client, 'cancel-calendar-invite', { event_id: id })).toEqual({ success: true })
  await runJobs('tell-cancelled-guests')
  expect((await sentTo(email))[0]?.subject).toBe(`owner cancelled ${title}`)
  const meeting = team.owner.client.from('meetings').select('status').eq('title', title)
  expect((await meeting.throwOnError()).data).toEqual([{ status: 'cancelled' }])
})

it('reminds of a whole day in its morning', async () => {
  const hoursFromNow = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString()
  const day = { all_day: true, reminder_minutes: 10, end_time: hoursFromNow(15.1) }
  const night = await plan(viewer, { ...day, start_time: hoursFromNow(0.1) })
  const { title } = await plan(viewer, { ...day, start_time: hoursFromNow(-8.9) })
  await runJobs('remind-of-event')
  expect([await newsOf(viewer, night.title), await newsOf(viewer, title)]).toEqual([[], ['… begins soon']])
})

it('says no longer that an event begins soon once it is moved or called off', async () => {
  const near = { reminder_minutes: 24 * 60, start_time: soon(2), end_time: soon(3) }
  const [moved, gone] = [await plan(viewer, near), await plan(viewer, near)]
  await runJobs('remind-of-event')
  expect([await newsOf(viewer, moved.title), await newsOf(viewer, gone.title)]).toEqual([
    ['… begins soon'],
    ['… begins soon'],
  ])
  const later = { start_time: soon(72), end_time: soon(73) }
  await eventsOf(viewer).update(later).eq('id', moved.id).throwOnError()
  await eventsOf(viewer).delete().eq('id', gone.id).throwOnError()
  expect([await newsOf(viewer, moved.title), await newsOf(viewer, gone.title)]).toEqual([[], []])
})

it('reminds of each date of a series once, and puts away what has long begun', async () => {
  const past = { type: 'calendar_reminder', title: 'Old begins soon', details: { start_time: soon(-30) } }
  await owner.client
    .from('notifications')
    .insert({ ...past, user_id: owner.userId, workspace_id: workspaceId })
    .throwOnError()
  const { id, title } = await plan(owner, {
    recurrence: 'daily',
    reminder_minutes: 48 * 60,
    start_time: soon(-47),
    end_time: soon(-46),
  })
  const remind = async () => {
    // Two dates are due at once, and each run reminds of one.
    for (let run = 0; run < 4; run++) await runJobs('remind-of-event')
    return newsOf(owner, title)
  }
  expect(await remind()).toEqual(['… begins soon', '… begins soon'])
  const open = owner.client.from('notifications').select('title').eq('type', past.type).eq('is_read', false)
  const line = { title: `${title} begins soon` }
  expect((await open.throwOnError()).data).toEqual([line, line])
  const earlier = { start_time: soon(-47.5), end_time: soon(-46.5) }
  await eventsOf(owner).update(earlier).eq('id', id).throwOnError()
  expect(await remind()).toEqual(['… begins soon', '… begins soon'])
})

it('makes a room for a meeting that somebody wants or asks others to, and for nothing else', async () => {
  const roomOf = async (changes: object) => {
    const { id, title } = await plan(owner, { category: 'Meeting', ...changes })
    const event = eventsOf(owner).select('meeting_link, meeting_provider').eq('id', id).single()
    const { count } = await editor.client
      .from('meetings')
      .select('id', { count: 'exact', head: true })
      .eq('title', title)
    const { meeting_link, meeting_provider } = (await event.throwOnError()).data
    return [meeting_link?.startsWith('/chat/meet/') ?? false, meeting_provider, count]
  }
  expect(await roomOf({})).toEqual([false, null, 0])
  expect(await roomOf({ meeting_provider: 'zorvex' })).toEqual([true, 'zorvex', 1])
  expect(await roomOf({ meeting_provider: 'zorvex', location: 'Kiln 3' })).toEqual([false, null, 0])
  expect(await roomOf({ invited_member_ids: [editor.userId] })).toEqual([true, 'zorvex', 1])
  expect(await roomOf({ invited_member_ids: [editor.userId], meeting_provider: 'none' })).toEqual([false, 'none', 1])
})

it('closes the room of a meeting that is to be no call, and forgets one to which nobody is asked', async () => {
  const changed = async (changes: object) => {
    const { id, title } = await plan(owner, { category: 'Meeting', meeting_provider: 'zorvex', ...changes })
    await eventsOf(owner).update({ meeting_provider: 'none', meeting_link: null }).eq('id', id).throwOnError()
    const rooms = owner.client.from('meetings').select('status, meeting_code').eq('title', title)
    return (await rooms.throwOnError()).data
  }
  expect(await changed({ invited_member_ids: [editor.userId] })).toEqual([{ status: 'scheduled', meeting_code: null }])
  expect(await changed({})).toMatchObject([{ status: 'draft' }])
})

it('asks people to a meeting that goes on by the clock of its host', async () => {
  const { client, userId } = viewer
  await client.from('profiles').update({ timezone: 'America/Mexico_City' }).eq('user_id', userId).throwOnError()
  const meeting = { id: crypto.randomUUID(), workspace_id: workspaceId, host_id: userId, title: 'Water' }
  await client
    .from('meetings')
    .insert({ ...meeting, started_at: '2031-01-02T05:43:00Z' })
    .throwOnError()
  const email = `${crypto.randomUUID()}@museum.example`
  await client.rpc('add_to_meeting', { p_meeting_id: meeting.id, p_emails: [email] }).throwOnError()
  await runJobs('tell-guests')
  expect((await sentTo(email))[0]?.text).toContain('1 January 2031 at 23:43')
})
