import { beforeAll, expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newTeam } from '~/tools/testPeople'
import { fetchHomeAssets } from './fetchHomeAssets'
import { fetchHomeDeals } from './fetchHomeDeals'
import { fetchHomeDesigns } from './fetchHomeDesigns'
import { fetchHomeEvents } from './fetchHomeEvents'
import { fetchHomeMeetings } from './fetchHomeMeetings'
import { fetchHomeTickets } from './fetchHomeTickets'

const { workspaceId, people } = await newTeam('owner', 'editor')
const { owner, editor } = people
const { signal } = new AbortController()
const longAgo = '2020-01-01T00:00:00Z'

beforeAll(() => backendClient.auth.signInWithPassword(owner))

const deals = (sort: 'recent' | 'closing' | 'overdue' | 'hottest' | 'biggest') =>
  fetchHomeDeals({ workspaceId, sort, mappings: { on_hold: 'lost' }, today: '2026-05-14', signal })

it('counts every open deal, and shows three of them in the chosen order', async () => {
  expect(await deals('recent')).toEqual({ count: 0, rows: [] })
  await backendClient
    .from('hub_deals')
    .insert(
      [
        { name: 'late', stage: 'lead', expected_close_date: '2026-05-13', value: 1, probability: 10 },
        { name: 'today', stage: 'On trial', expected_close_date: '2026-05-14', value: 3, probability: 90 },
        { name: 'undated', stage: 'proposal', expected_close_date: null, value: null, probability: null },
        { name: 'later', stage: 'negotiation', expected_close_date: '2026-06-01', value: 2, probability: 50 },
        { name: 'won', stage: 'closed_won', expected_close_date: '2026-05-01', value: 9, probability: 100 },
        { name: 'mapped away', stage: 'on hold', expected_close_date: '2026-05-01', value: 9, probability: 99 },
      ].map((deal) => ({ ...deal, workspace_id: workspaceId })),
    )
    .throwOnError()
  const namesBy = async (sort: Parameters<typeof deals>[0]) => {
    const { count, rows } = await deals(sort)
    expect(count).toBe(4)
    return rows.map((deal) => deal.name)
  }
  expect(await namesBy('closing')).toEqual(['late', 'today', 'later'])
  expect(await namesBy('overdue')).toEqual(['late'])
  expect(await namesBy('biggest')).toEqual(['today', 'later', 'late'])
  expect(await namesBy('hottest')).toEqual(['today', 'later', 'late'])
})

it("leaves out files in a colleague's own folder, and shows an administrator those for groups", async () => {
  const folderId = crypto.randomUUID()
  const { client, userId } = editor
  const of = { workspace_id: workspaceId, user_id: userId }
  await client
    .from('folders')
    .insert({ ...of, id: folderId, name: 'Own', is_personal: true })
    .throwOnError()
  const forOthers = { visible_to_groups: [crypto.randomUUID()] }
  const files = [
    { name: 'in a personal folder', folder_id: folderId, restrictions: null },
    { name: 'for a group', folder_id: null, restrictions: forOthers },
    { name: 'for everyone', folder_id: null, restrictions: null },
  ]
  await client
    .from('assets')
    .insert(files.map((file) => ({ ...of, ...file })))
    .throwOnError()
  const { count, rows } = await fetchHomeAssets(workspaceId, longAgo, signal)
  // They came at the same moment.
  expect([count, rows.map((file) => file.name).toSorted()]).toEqual([2, ['for a group', 'for everyone']])
})

it('shows what a person brought as long as they have designed nothing', async () => {
  const { client, userId } = editor
  await backendClient.auth.signInWithPassword(editor)
  const uploads = await fetchHomeDesigns(workspaceId, userId, longAgo, signal)
  expect(uploads).toMatchObject({ count: 3, rows: [{ isUpload: true }, {}, {}] })
  await client.from('workspace_design_projects').insert({ workspace_id: workspaceId, name: 'Poster' }).throwOnError()
  expect(await fetchHomeDesigns(workspaceId, userId, longAgo, signal)).toMatchObject({
    count: 1,
    rows: [{ name: 'Poster' }],
  })
  await backendClient.auth.signInWithPassword(owner)
})

it('lists the meetings of a day to those who host or were asked', async () => {
  const [hosted, asked, foreign] = ['hosted', 'asked', 'foreign'].map((title) => ({
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    title,
    host_id: title === 'hosted' ? owner.userId : editor.userId,
    scheduled_at: `2026-05-14T0${title.length}:00:00Z`,
  }))
  await editor.client.from('meetings').insert([hosted!, asked!, foreign!]).throwOnError()
  const guest = { workspace_id: workspaceId, meeting_id: asked!.id, user_id: owner.userId }
  await backendItself().from('video_meeting_participants').insert(guest).throwOnError()
  const day: [Date, Date, Date] = [new Date('2026-05-14'), new Date('2026-05-15'), new Date('2026-06-14')]
  const { count, rows } = await fetchHomeMeetings(workspaceId, owner.userId, day, signal)
  expect([count, rows.map((meeting) => meeting.title)]).toEqual([2, ['asked', 'hosted']])
})

it('counts the tickets of customers, not what colleagues report about the product', async () => {
  const tickets = [
    { subject: 'Chipped plates', channel: 'email' },
    { subject: 'A cup is missing', channel: null },
    { subject: 'Cannot read rows', channel: 'application' },
    { subject: 'Answered', channel: 'email', status: 'closed' },
  ]
  await backendItself()
    .from('hub_support_tickets')
    .insert(tickets.map((ticket) => ({ status: 'open', ...ticket, workspace_id: workspaceId })))
    .throwOnError()
  const { count, rows } = await fetchHomeTickets(workspaceId, signal)
  expect([count, rows.map((ticket) => ticket.subject).toSorted()]).toEqual([2, ['A cup is missing', 'Chipped plates']])
})

it('shows a whole day as the same day everywhere', async () => {
  const event = { workspace_id: workspaceId, user_id: owner.userId, title: 'Fair', timezone: 'Pacific/Auckland' }
  const times = { start_time: '2026-05-13T12:00:00Z', end_time: '2026-05-14T12:00:00Z', all_day: true }
  await backendClient
    .from('mail_calendar_events')
    .insert({ ...event, ...times })
    .throwOnError()
  const span: [Date, Date, Date] = [new Date('2026-05-14'), new Date('2026-05-15'), new Date('2026-06-14')]
  const { rows } = await fetchHomeEvents(workspaceId, owner.userId, span, signal)
  expect(rows).toMatchObject([{ title: 'Fair', startIso: '2026-05-14', allDay: true }])
})

it('leaves out what a guest has called off', async () => {
  const times = { start_time: '2033-03-02T10:00:00Z', end_time: '2033-03-02T11:00:00Z' }
  const booked = {
    workspace_id: workspaceId,
    user_id: owner.userId,
    title: 'Visit',
    invitee_emails: ['guest@moe.example'],
  }
  const event = backendClient.from('mail_calendar_events').insert({ ...booked, ...times })
  const { data: planned } = await event.select('meeting_id').single().throwOnError()
  const span: [Date, Date, Date] = [new Date('2033-03-01'), new Date('2033-03-02'), new Date('2033-03-03')]
  const visits = async () => {
    const { rows } = await fetchHomeEvents(workspaceId, owner.userId, span, signal)
    return rows.filter(({ title }) => title === 'Visit').length
  }
  expect(await visits()).toBe(1)
  const called = backendItself().from('meetings').update({ status: 'cancelled' })
  await called.eq('id', planned.meeting_id!).throwOnError()
  expect(await visits()).toBe(0)
})

it('shows a weekly meeting on its day, years after the first one', async () => {
  const weekly = { title: 'Kiln schedule', recurrence: 'weekly', timezone: 'Europe/Oslo', user_id: owner.userId }
  const times = { start_time: '2023-05-18T07:30:00Z', end_time: '2023-05-18T08:00:00Z' }
  await backendClient
    .from('mail_calendar_events')
    .insert({ ...weekly, ...times, workspace_id: workspaceId, invited_member_ids: [editor.userId] })
    .throwOnError()
  const today: [Date, Date, Date] = [new Date('2026-06-18'), new Date('2026-06-19'), new Date('2026-07-18')]
  const meetings = await fetchHomeMeetings(workspaceId, owner.userId, today, signal)
  expect(meetings.rows).toMatchObject([{ title: 'Kiln schedule', startIso: '2026-06-18T07:30:00.000Z' }])
  const events = await fetchHomeEvents(workspaceId, owner.userId, today, signal)
  expect(events.rows.filter(({ title }) => title === 'Kiln schedule')).toMatchObject([
    { startIso: '2026-06-25T07:30:00.000Z' },
  ])
})

it('shows the next date of a series on the day on which it begins', async () => {
  const [weekly, alone] = ['meeting', 'alone'].map((title) => ({
    workspace_id: workspaceId,
    user_id: owner.userId,
    title,
    recurrence: 'weekly',
    timezone: 'Europe/Oslo',
    start_time: '2031-06-18T07:30:00Z',
    end_time: '2031-06-18T08:00:00Z',
    meeting_provider: title === 'meeting' ? 'zorvex' : undefined,
  }))
  await backendClient.from('mail_calendar_events').insert([weekly!, alone!]).throwOnError()
  const day: [Date, Date, Date] = [new Date('2031-06-18'), new Date('2031-06-19'), new Date('2031-07-18')]
  const meetings = await fetchHomeMeetings(workspaceId, owner.userId, day, signal)
  const startOf = ({ title, startIso }: { title: string; startIso: string }) => `${title} ${startIso.slice(0, 10)}`
  expect(meetings.rows.map(startOf)).toEqual(['meeting 2031-06-18'])
  const { count, rows } = await fetchHomeEvents(workspaceId, owner.userId, day, signal)
  expect([count, ...rows.map(startOf)]).toEqual([
    3,
    'alone 2031-06-18',
    'Kiln schedule 2031-06-19',
    'meeting 2031-06-25',
  ])
})

it.each([
  ['its first date', '2034-05-17'],
  ['a later date', '2034-05-24'],
])('leaves %s of a series out once the host has ended it, and no other', async (_, day) => {
  const times = { start_time: '2034-05-17T07:30:00Z', end_time: '2034-05-17T08:00:00Z', timezone: 'Europe/Oslo' }
  const event = { title: `Ended ${day}`, recurrence: 'weekly', user_id: owner.userId, workspace_id: workspaceId }
  const made = backendClient.from('mail_calendar_events').insert({ ...event, ...times, meeting_provider: 'zorvex' })
  const { data } = await made.select('meeting_id').single().throwOnError()
  const ended = { status: 'scheduled', ended_at: `${day}T07:45:00Z`, ended_by: owner.userId }
  await backendItself().from('meetings').update(ended).eq('id', data.meeting_id!).throwOnError()
  const isShown = async (date: string) => {
    const from = new Date(date)
    const span: [Date, Date, Date] = [from, new Date(from.getTime() + 86_400_000), new Date('2034-07-01')]
    const { rows } = await fetchHomeMeetings(workspaceId, owner.userId, span, signal)
    return rows.some(({ title }) => title === event.title)
  }
  expect([await isShown(day), await isShown('2034-05-31')]).toEqual([false, true])
})
