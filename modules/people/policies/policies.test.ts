/*
 * Checks the rules for policies, certificates and reminders, first as plain functions with a fixed
 * day, then against a backend through clients signed in with different roles. Several tests start
 * from newPolicy, which sets up a team, an active policy and an employee, and hands back helpers
 * to save and read. What people see is read through their own client, so the access rules are
 * tested along with the data. The reminder job is mostly run twice in a row, so that a notice sent
 * twice would show up in the counts.
 */
import { expect, it } from 'vitest'
import { gapsOf, validityOf } from '~/modules/people/services/policies'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

// The day is 2027-01-10. A certificate that ends on that very day is still "soon", and so is one
// 59 days ahead on 2027-03-10; at 60 days it is "valid". Without an end date it does not expire.
it.each([
  ['2027-01-09', 'expired'],
  ['2027-01-10', 'soon'],
  ['2027-03-10', 'soon'],
  ['2027-03-11', 'valid'],
  [null, 'valid'],
])('counts a certificate that ends on %s as %s', (expiry_date, validity) => {
  expect(validityOf({ status: 'completed', expiry_date }, '2027-01-10')).toBe(validity)
  // A record that is not completed yet is no certificate that could lapse, so even the date of
  // 2027-01-09 leaves it valid.
  expect(validityOf({ status: 'in_progress', expiry_date }, '2027-01-10')).toBe('valid')
})

it('counts what is open without what ends soon', () => {
  const ends = (expiry_date: string) => ({ status: 'completed', expiry_date })
  // Three of these dates lie before 2027-01-10 and two shortly after it. The three and the 1
  // passed to gapsOf make 4 open items; the two that end soon are counted apart.
  const records = ['2026-12-01', '2026-12-02', '2027-01-09', '2027-01-11', '2027-01-20'].map(ends)
  expect(gapsOf(records, 1, '2027-01-10')).toMatchObject({ totalOpenItems: 4, expiringSoonCertifications: 2 })
})

/** HR with a policy that holds, and somebody who is hired after it was written. */
async function newPolicy() {
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin', 'viewer')
  const { hr_admin: hr, viewer: self } = people
  // The id is chosen here, so calling save again changes the same policy instead of adding
  // another.
  const id = crypto.randomUUID()
  const save = (content: string) =>
    hr.client.rpc('save_policy', {
      p_workspace_id: workspace_id,
      p_id: id,
      p_values: { title: 'Conduct', content, status: 'active', requires_acknowledgment: true },
    })
  // The policy has to be there before the employee is inserted, or the tests would not show that
  // hiring hands out what is already active.
  await save('One').throwOnError()
  const employee = crypto.randomUUID()
  // The email is what ties the employee to the account of the viewer; with another one, own would
  // have nothing to find.
  await hr.client
    .from('employees')
    .insert({ id: employee, workspace_id, legal_name: 'Siv', email: self.email, employment_status: 'active' })
    .throwOnError()
  // There is no filter by person: the rows are those that the access rules let this client read.
  const own = async () =>
    (await self.client.from('policy_acknowledgments').select('status, version').throwOnError()).data
  return { workspace_id, hr, self, id, employee, save, own }
}

it('gives policies to whoever is hired, keeps each version, and who accepted which', async () => {
  const { hr, self, id, employee, save, own } = await newPolicy()
  expect(await own()).toEqual([{ status: 'pending', version: null }])
  // Knowing the id of a policy is not enough to write it by naming some other workspace.
  expect(
    (await self.client.rpc('save_policy', { p_workspace_id: crypto.randomUUID(), p_id: id, p_values: {} })).error,
  ).not.toBeNull()
  // Accepting also settles the request for it: the notification counts as read without a step of
  // its own.
  await self.client.rpc('acknowledge_policy', { p_policy_id: id }).throwOnError()
  const { data: asked } = await self.client.from('notifications').select('is_read').eq('type', 'policy_acknowledgment')
  expect(asked).toEqual([{ is_read: true }])
  // The second text becomes version 2, yet the acceptance stays with version 1, the text that was
  // actually read.
  expect((await save('Two').throwOnError()).data).toBe(2)
  expect(await own()).toEqual([{ status: 'acknowledged', version: 1 }])
  const { data: versions } = await hr.client.from('policy_versions').select('version_number, content')
  // The table of versions holds the former text alone; "Two" is the current one and stands in the
  // policy itself.
  expect(versions).toEqual([{ version_number: 1, content: 'One' }])
  expect((await self.client.rpc('reset_policy_acknowledgments', { p_employee_id: employee })).error).not.toBeNull()
  // The call answers with the number of acceptances it took back, here 1. The row forgets the
  // accepted version, so the audit log has to keep it, together with the title.
  expect((await hr.client.rpc('reset_policy_acknowledgments', { p_employee_id: employee }).throwOnError()).data).toBe(1)
  expect(await own()).toEqual([{ status: 'pending', version: null }])
  const { data: log } = await hr.client.from('hr_audit_log').select('metadata').eq('event_type', 'POLICIES_RESET')
  expect(log).toMatchObject([{ metadata: { acknowledgments: [{ title: 'Conduct', version: 1 }] } }])
})

it('hands what everybody has to accept or learn to those who are here, once, and says who is late', async () => {
  // The editor plays somebody who has left: the employee with that email is inserted as
  // terminated.
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin', 'viewer', 'editor')
  const { hr_admin: hr, viewer: self, editor: gone } = people
  const person = (legal_name: string, email: string, employment_status: string, department: string) => ({
    workspace_id,
    legal_name,
    email,
    employment_status,
    department,
    start_date: '2020-01-01',
  })
  await hr.client
    .from('employees')
    .insert([person('Siv', self.email, 'active', 'Studio'), person('Per', gone.email, 'terminated', 'Studio')])
    .throwOnError()
  const policy = (title: string, more: object) => ({
    workspace_id,
    title,
    status: 'draft',
    department: null,
    ...more,
  })
  const asked = { requires_acknowledgment: true }
  // All three start as drafts, so nothing is handed out before the loop below makes them active.
  await hr.client
    .from('compliance_policies')
    .insert([
      policy('Conduct', asked),
      policy('For the shop', { ...asked, department: 'Shop' }),
      policy('Parking', { requires_acknowledgment: false }),
    ])
    .throwOnError()
  // Becoming active a second time must not hand anything out again. Of the three policies one is
  // for another department and one asks for no acceptance, which leaves a single row, "Conduct"
  // for Siv.
  for (const status of ['active', 'archived', 'active']) {
    await hr.client.from('compliance_policies').update({ status }).eq('workspace_id', workspace_id).throwOnError()
  }
  const course = { workspace_id, name: 'Fire', is_mandatory: true }
  await hr.client.from('plotvex_training_courses').insert(course).throwOnError()

  const given = async () =>
    (
      await hr.client
        .from('policy_acknowledgments')
        .select('status, due_date, policy:compliance_policies(title), employee:employees(legal_name)')
        .throwOnError()
    ).data
  const [first, ...others] = await given()
  expect([first, others]).toMatchObject([
    { status: 'pending', policy: { title: 'Conduct' }, employee: { legal_name: 'Siv' } },
    [],
  ])
  // The time that passed since the row was written makes the difference slightly smaller than a
  // whole number of days, so it is rounded up: 14.99 counts as 15.
  const days = (Date.parse(first?.due_date ?? '') - Date.now()) / 86_400_000
  expect(Math.ceil(days)).toBe(15)
  const news = async ({ client }: typeof hr) =>
    (await client.from('notifications').select('title').order('title')).data?.map(({ title }) => title)
  expect(await news(self)).toEqual(['A course waits for you', 'A policy waits for you'])
  expect(await news(gone)).toEqual([])

  // Moves the deadline as the backend itself, runs the reminders twice and returns the status that
  // results.
  const due = async (day: number) => {
    const due_date = new Date(Date.now() + day * 86_400_000).toISOString()
    await backendItself().from('policy_acknowledgments').update({ due_date }).eq('workspace_id', workspace_id)
    for (const _ of [1, 2]) await runJobs('remind-hr')
    return (await given())[0]?.status
  }
  expect(await due(2)).toBe('pending')
  // Two notices were there before, so the two runs together added exactly one reminder.
  expect(await news(self)).toHaveLength(3)
  expect(await due(-1)).toBe('overdue')

  // Whoever comes back has time again, and whoever comes to the shop has its rules to read, too.
  for (const employment_status of ['on_leave', 'active']) {
    await hr.client.from('employees').update({ employment_status }).eq('legal_name', 'Siv').throwOnError()
  }
  // The row was overdue a moment ago; coming back from leave made it pending again.
  expect((await given())[0]?.status).toBe('pending')
  await hr.client.from('employees').update({ department: 'Shop' }).eq('legal_name', 'Siv').throwOnError()
  // The change of department adds the policy of the shop and leaves the one for everybody in
  // place.
  expect((await given()).map(({ policy: { title } }) => title).toSorted()).toEqual(['Conduct', 'For the shop'])
})

it('reminds people by the rules of HR, once for each, also of what was entered late', async () => {
  const { workspace_id, hr, self, employee } = await newPolicy()
  const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
  const record = { workspace_id, employee_id: employee, status: 'completed' }
  // The rule below reminds 14 days ahead. "First aid" lies exactly on that limit, "Crane" was
  // entered when it had already passed it, and "Forklift" with 20 days is not due yet.
  await hr.client
    .from('training_records')
    .insert([
      { ...record, title: 'First aid', expiry_date: day(14) },
      { ...record, title: 'Crane', expiry_date: day(9) },
      { ...record, title: 'Forklift', expiry_date: day(20) },
    ])
    .throwOnError()
  const rule = { id: 'one', category: 'compliance', trigger: 'before_due', days: 14, is_active: true }
  expect(
    (await self.client.rpc('save_reminder_rules', { p_workspace_id: workspace_id, p_rules: [rule] })).error,
  ).not.toBeNull()
  await hr.client.rpc('save_reminder_rules', { p_workspace_id: workspace_id, p_rules: [rule] }).throwOnError()
  // The rule is about compliance, so this shows that a contract with 29 days left is reported to
  // HR without a rule for contracts.
  const contract = { workspace_id, employee_id: employee, title: 'Until spring', status: 'signed', end_date: day(29) }
  await hr.client.from('employee_contracts').insert(contract).throwOnError()
  for (const _ of [1, 2]) await runJobs('remind-hr')
  const ending = await hr.client.from('notifications').select('title').eq('type', 'contract_ending')
  expect(ending.data).toEqual([{ title: 'A contract ends soon' }])
  const { data } = await self.client.from('notifications').select('message').eq('type', 'certification_expiring')
  // The message carries the title in double quotes, so the piece after the first quote is the
  // title.
  expect(data?.map(({ message }) => message?.split('"')[1]).toSorted()).toEqual(['Crane', 'First aid'])
  // Whoever has renewed one is reminded of the former one no more.
  await hr.client
    .from('training_records')
    .insert({ ...record, title: 'Crane', expiry_date: day(400) })
    .throwOnError()
  await runJobs('remind-hr')
  // The request is sent when it is awaited, so the filter on is_read added in the next line still
  // becomes part of it.
  const open = self.client.from('notifications').select('message').eq('type', 'certification_expiring')
  const left = (await open.eq('is_read', false).throwOnError()).data
  expect(left.map(({ message }) => message?.split('"')[1])).toEqual(['First aid'])
})

it('reminds people of certificates a month before they end, where HR has set no rule about them', async () => {
  const { workspace_id, hr, self, employee } = await newPolicy()
  // One certificate on either side of the limit that applies without a rule: 29 days is reminded
  // of, 32 is not.
  const records = [29, 32].map((days) => ({
    workspace_id,
    employee_id: employee,
    status: 'completed',
    title: `In ${days} days`,
    expiry_date: new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10),
  }))
  await hr.client.from('training_records').insert(records).throwOnError()
  for (const _ of [1, 2]) await runJobs('remind-hr')
  const { data } = await self.client.from('notifications').select('message').eq('type', 'certification_expiring')
  expect(data?.map(({ message }) => message?.split('"')[1])).toEqual(['In 29 days'])
})

it('drafts a set of policies that nobody sees before it is published', async () => {
  const { workspace_id, hr, self } = await newPolicy()
  const asked = { workspace_id, industry: 'Ceramics', entity_name: 'Kiln' }
  // The viewer is refused, while HR gets five drafts from the same request.
  expect(await callFunction(self.client, 'generate-policies', asked)).toEqual({ refused: 403 })
  expect(await callFunction(hr.client, 'generate-policies', asked)).toMatchObject({ count: 5, isPlain: true })
  // The five drafts exist by now, but the viewer still finds nothing except the policy that was
  // active before.
  expect((await self.client.from('compliance_policies').select('title')).data).toEqual([{ title: 'Conduct' }])
})
