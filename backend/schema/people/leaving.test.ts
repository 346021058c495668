/*
 * Checks what happens to access, shifts, hours, leave requests, meetings and customers when an
 * employment or a membership ends, and when an employment begins. Each test writes rows through a
 * client, lets the write itself or the job 'end-employments' act on them, and reads back what has
 * changed. Most tests share the team made at the top, so their rows and roles are still there for
 * the tests after them; the three that end a membership directly make a team of their own.
 */
import { expect, it } from 'vitest'
import { backendItself, newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'hr_admin', 'admin', 'viewer', 'editor')
const { owner, hr_admin: hr, admin: founder, viewer: worker } = people
const backend = backendItself()
/**
 * Cuts the ISO string after ten characters, so the result is a UTC date whatever zone the machine
 * is in: at 2026-03-10T23:30Z, dayFrom(-1) is 2026-03-09 and dayFrom(0) is today.
 */
const dayFrom = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
/**
 * The given values are spread last and win over the defaults. The id is made here, so nothing has
 * to be read back.
 */
const employee = async (values: object) => {
  const row = { id: crypto.randomUUID(), workspace_id, legal_name: 'Åse', employment_status: 'active', ...values }
  await backend.from('employees').insert(row).throwOnError()
  return row.id
}
const accessOf = async ({ userId }: typeof owner) => {
  const found = backend.from('memberships').select('access_ends_at').eq('workspace_id', workspace_id)
  return (await found.eq('user_id', userId).single().throwOnError()).data.access_ends_at
}
/**
 * Sorted, because the query asks for no order. 'These' comes before 'They', as s sorts before y,
 * and the list expected below relies on it.
 */
const news = async () => {
  const { data } = await hr.client.from('notifications').select('message').eq('type', 'employment_ended').throwOnError()
  return data.map(({ message }) => message).toSorted()
}

it('ends what somebody still had who left long before anybody noticed, and tells HR of that alone', async () => {
  // Has neither an account nor a shift, so there is nothing left to end: this person must not add
  // a message to the two below.
  await employee({ legal_name: 'Nobody', end_date: dayFrom(-90) })
  const id = await employee({ user_id: worker.userId, end_date: dayFrom(-60) })
  const shift = {
    id: crypto.randomUUID(),
    workspace_id,
    name: 'Kiln',
    short_code: 'K',
    start_time: '08:00',
    end_time: '16:00',
  }
  await backend.from('workforce_shifts').insert(shift).throwOnError()
  const planned = { workspace_id, date: dayFrom(7), employee_id: id, shift_id: shift.id }
  await backend.from('workforce_roster_assignments').insert(planned).throwOnError()
  await runJobs('end-employments')
  expect((await worker.client.from('employee_directory').select('id').throwOnError()).data).toEqual([])
  expect(await news()).toEqual([
    expect.stringMatching(/^These shifts are free again: .* Kiln\.$/),
    'They could still sign in until now.',
  ])
})

it('begins an employment once its first day has come and its contract is signed, whichever is later', async () => {
  const begin = async (start_date: string, title: string, status = 'sent') => {
    // The title is the legal name too, and states() sorts by it: its lists read On paper, Signs
    // early, Signs late.
    const employee_id = await employee({ legal_name: title, employment_status: 'onboarding', start_date })
    const contract = { id: crypto.randomUUID(), workspace_id, employee_id, title, status }
    await backend.from('employee_contracts').insert(contract).throwOnError()
    const sign = () =>
      backend.from('employee_contracts').update({ status: 'signed' }).eq('id', contract.id).throwOnError()
    return { employee_id, sign }
  }
  const late = await begin(dayFrom(-20), 'Signs late')
  const early = await begin(dayFrom(20), 'Signs early')
  const onPaper = await begin(dayFrom(-20), 'On paper', 'signed')
  const states = async () => {
    await runJobs('end-employments')
    const ids = [late, early, onPaper].map((one) => one.employee_id)
    const { data } = await backend.from('employees').select('employment_status').in('id', ids).order('legal_name')
    return data?.map(({ employment_status }) => employment_status)
  }
  expect(await states()).toEqual(['active', 'onboarding', 'onboarding'])
  // All three are signed now. Signs late should have begun 20 days ago and becomes active; Signs
  // early still has 20 days to go.
  await Promise.all([late.sign(), early.sign()])
  expect(await states()).toEqual(['active', 'onboarding', 'active'])
  await backend
    .from('employees')
    .update({ start_date: dayFrom(0) })
    .eq('id', early.employee_id)
    .throwOnError()
  expect(await states()).toEqual(['active', 'active', 'active'])
})

it('hands in the hours of whoever is paid by them and can’t do it any more', async () => {
  // Seven days in a row hold exactly one Monday, so the default '' only satisfies the type. At 7
  // to 13 days back, it opens a week that was over by yesterday at the latest.
  const [monday = ''] = [7, 8, 9, 10, 11, 12, 13]
    .map((days) => dayFrom(-days))
    .filter((day) => new Date(day).getUTCDay() === 1)
  const id = await employee({ legal_name: 'Potter', user_id: people.editor.userId, salary_frequency: 'hourly' })
  const entry = { workspace_id, start_time: `${monday}T08:00Z`, end_time: `${monday}T12:00Z` }
  await people.editor.client.from('time_entries').insert(entry).throwOnError()
  const sheets = async () => {
    const found = hr.client.from('timesheet_submissions').select('period_start, status, total_seconds')
    return (await found.eq('user_id', people.editor.userId).throwOnError()).data
  }
  // The last day is set ahead, then to yesterday, then to the day before. There must still be one
  // sheet, not one for each change; 08:00 to 12:00 makes 4 × 3600 = 14,400 seconds.
  for (const end_date of [dayFrom(2), dayFrom(-1), dayFrom(-2)]) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    await hr.client.from('employees').update({ end_date }).eq('id', id).throwOnError()
  }
  expect(await sheets()).toEqual([{ period_start: monday, status: 'submitted', total_seconds: 14_400 }])
})

it('stops the timer of whoever leaves', async () => {
  const team = await newTeam('owner', 'editor')
  const { owner: boss, editor: gone } = team.people
  const timer = { workspace_id: team.workspaceId, source: 'timer', start_time: new Date(Date.now() - 3_600_000) }
  await gone.client
    .from('time_entries')
    .insert({ ...timer, start_time: timer.start_time.toISOString() })
    .throwOnError()
  const leave = boss.client.from('memberships').update({ left_at: new Date().toISOString() })
  await leave.eq('user_id', gone.userId).throwOnError()
  const hours = backend.from('time_entries').select('duration_seconds').eq('user_id', gone.userId).single()
  // A precision of -2 allows less than 50 seconds of difference, which leaves room for the time
  // the test itself takes.
  expect((await hours.throwOnError()).data.duration_seconds).toBeCloseTo(3600, -2)
})

it('asks nobody any more for the leave that somebody wanted after their last day', async () => {
  const id = await employee({ legal_name: 'Glazer' })
  const ask = async (days: number, status = 'pending') => {
    const day = { start_date: dayFrom(days), end_date: dayFrom(days) }
    const leave = { workspace_id, employee_id: id, leave_type: 'annual', status, ...day }
    await backend.from('leave_requests').insert(leave).throwOnError()
  }
  // Only the second gets cancelled: the first lies before the new last day, and the third has
  // already been decided. The check sorts by start_date, so the order of inserting doesn't matter.
  await Promise.all([ask(-3), ask(20), ask(30, 'approved')])
  await backend
    .from('employees')
    .update({ end_date: dayFrom(-2) })
    .eq('id', id)
    .throwOnError()
  const leave = backend.from('leave_requests').select('status').eq('employee_id', id).order('start_date')
  expect((await leave.throwOnError()).data.map(({ status }) => status)).toEqual(['pending', 'cancelled', 'approved'])
})

it('hands on the meetings and the people of whoever can’t sign in any more from a day on', async () => {
  const { workspaceId, people: team } = await newTeam('owner', 'editor', 'viewer')
  const members = () => backend.from('memberships')
  const ofEditor = { workspace_id: workspaceId, user_id: team.editor.userId }
  await members().update({ reports_to: team.editor.userId }).eq('user_id', team.viewer.userId).throwOnError()
  const meeting = { ...ofEditor, title: 'Glaze', recurrence: 'weekly', invited_member_ids: [team.viewer.userId] }
  const at = new Date().toISOString()
  await team.editor.client
    .from('mail_calendar_events')
    .insert({ ...meeting, start_time: at, end_time: at })
    .throwOnError()
  // Access runs out half a second from now, so the first run of the job may come too early. The
  // poll runs it again with each attempt, until the meeting is the owner's and the viewer reports
  // to nobody.
  const access_ends_at = new Date(Date.now() + 500).toISOString()
  await members().update({ access_ends_at }).match(ofEditor).throwOnError()
  const followers = async () => {
    await runJobs('end-employments')
    const [led, managed] = await Promise.all([
      backend.from('mail_calendar_events').select('user_id').eq('workspace_id', workspaceId).single().throwOnError(),
      members().select('reports_to').eq('user_id', team.viewer.userId).single().throwOnError(),
    ])
    return [led.data.user_id, managed.data.reports_to]
  }
  await expect.poll(followers, { timeout: 10_000 }).toEqual([team.owner.userId, null])
})

it('hands on the customers of whoever is taken out by a program', async () => {
  const { workspaceId, people: team } = await newTeam('owner', 'editor')
  const own = { workspace_id: workspaceId, owner_id: team.editor.userId }
  await team.editor.client
    .from('hub_deals')
    .insert({ ...own, name: 'Bowls' })
    .throwOnError()
  // The membership is deleted outright and no job is run here, so the deal has to change hands
  // with the deletion.
  await team.owner.client.from('memberships').delete().eq('user_id', team.editor.userId).throwOnError()
  const { data } = await team.owner.client.from('hub_deals').select('owner_id').throwOnError()
  expect(data).toEqual([{ owner_id: team.owner.userId }])
})

it('leaves it to owners to end the access of an owner', async () => {
  await backend.from('memberships').update({ role: 'owner' }).eq('user_id', founder.userId).throwOnError()
  const id = await employee({ legal_name: 'Founder', user_id: founder.userId })
  await hr.client
    .from('employees')
    .update({ end_date: dayFrom(-1) })
    .eq('id', id)
    .throwOnError()
  expect(await accessOf(founder)).toBeNull()
  // Hands back the query without throwOnError, so that HR's refusal can be read. No journey is
  // inserted in this test, yet the owner's update has to reach one, or access_ends_at would stay
  // null.
  const limit = ({ client }: typeof owner) =>
    client
      .from('lifecycle_journeys')
      .update({ access_until: dayFrom(3) })
      .eq('employee_id', id)
  expect((await limit(hr)).error?.message).toBe('Only an owner can do this')
  await limit(owner).throwOnError()
  expect(await accessOf(founder)).toMatch(/^\d{4}-/)
})

it('keeps the last day that a signed contract names, until another one goes on from it', async () => {
  const template = { id: crypto.randomUUID(), workspace_id, name: 'Season' }
  await backend.from('employment_arrangements').insert(template).throwOnError()
  const sign = async (employee_id: string, start: number, end: number | null) => {
    const contract = { id: crypto.randomUUID(), workspace_id, employee_id, template_id: template.id, title: 'Contract' }
    const days = { start_date: dayFrom(start), end_date: end === null ? null : dayFrom(end) }
    await backend
      .from('employee_contracts')
      .insert({ ...contract, ...days, status: 'sent' })
      .throwOnError()
    await backend.from('employee_contracts').update({ status: 'signed' }).eq('id', contract.id).throwOnError()
    const found = backend.from('employees').select('end_date').eq('id', employee_id)
    return (await found.single().throwOnError()).data.end_date
  }
  const [helper, leaver] = [await employee({ legal_name: 'Helper' }), await employee({ end_date: dayFrom(9) })]
  // The first contract sets day 60. The one from day 300 leaves a gap and changes nothing; the one
  // from day 61 follows directly and moves the end to 120, and the open-ended one from day 121
  // clears it.
  expect(await sign(helper, 0, 60)).toBe(dayFrom(60))
  // Next summer.
  expect(await sign(helper, 300, 360)).toBe(dayFrom(60))
  expect(await sign(helper, 61, 120)).toBe(dayFrom(120))
  expect(await sign(helper, 121, null)).toBeNull()
  // This last day was entered on the employee and not taken from a contract, so a longer contract
  // doesn't move it.
  expect(await sign(leaver, 0, 60)).toBe(dayFrom(9))
})
