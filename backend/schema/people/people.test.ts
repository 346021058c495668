import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'

type Client = Awaited<ReturnType<typeof newPerson>>['client']

/** Somebody with their manager, a colleague, and whoever runs HR. */
async function newStaff() {
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin', 'department_admin', 'viewer', 'editor')
  const { hr_admin: hr, department_admin: manager, viewer: self, editor: colleague } = people
  const managerId = crypto.randomUUID()
  const selfId = crypto.randomUUID()
  const record = (id: string, email: string, more: object) => ({
    workspace_id,
    id,
    legal_name: 'Åse Lund',
    email,
    employment_status: 'active',
    ...more,
  })
  await hr.client
    .from('employees')
    .insert([
      record(managerId, manager.email, { reports_to: null, salary_amount: 70_000, city: 'Bergen' }),
      record(selfId, self.email, { reports_to: managerId, salary_amount: 50_000, city: 'Oslo' }),
    ])
    .throwOnError()
  const ask = async (more: object = {}) => {
    const id = crypto.randomUUID()
    const days = { start_date: '2027-03-04', end_date: '2027-03-04', leave_type: 'sick', reason: 'Migraine' }
    await self.client
      .from('leave_requests')
      .insert({ id, workspace_id, user_id: self.userId, ...days, ...more })
      .throwOnError()
    return id
  }
  return { workspace_id, hr, manager, self, colleague, selfId, managerId, ask }
}

const seen = (data: unknown[] | null) => data?.length ?? 0

it('shows each person what is theirs', async () => {
  const { workspace_id, hr, manager, self, colleague, selfId, ask } = await newStaff()
  const leaveId = await ask()
  await hr.client.rpc('decide_leave_request', { p_request_id: leaveId, p_decision: 'approved' }).throwOnError()
  const contract = { workspace_id, employee_id: selfId, title: 'Contract' }
  await hr.client
    .from('employee_contracts')
    .insert([
      { ...contract, status: 'signed' },
      { ...contract, status: 'draft' },
    ])
    .throwOnError()
  const path = `${workspace_id}/employees/${selfId}/certificates/${crypto.randomUUID()}.txt`
  const stored = await self.client.storage
    .from('hr-documents')
    .upload(path, new Blob(['Migraine'], { type: 'text/plain' }))
  expect(stored.error).toBeNull()

  const reads = async (client: Client) => ({
    directory: seen((await client.from('employee_directory').select().eq('id', selfId)).data),
    record: seen((await client.from('employees').select().eq('id', selfId)).data),
    pay: seen((await client.from('employee_compensation_history').select().eq('employee_id', selfId)).data),
    contracts: seen((await client.from('employee_contracts').select().eq('employee_id', selfId)).data),
    away: seen(
      (
        await client.rpc('absences_of', {
          p_workspace_id: workspace_id,
          p_user_ids: [self.userId],
          p_from: '2027-03-01',
          p_to: '2027-03-31',
        })
      ).data,
    ),
    reason: seen((await client.from('leave_requests').select('reason').eq('id', leaveId)).data),
    certificate: (await client.storage.from('hr-documents').download(path)).error ? 0 : 1,
    log: seen((await client.from('hr_audit_log').select().eq('employee_id', selfId)).data) > 0,
    history: JSON.stringify(
      (await client.from('hub_business_timeline').select().eq('entity_id', selfId)).data,
    ).includes('50000'),
  })
  const open = { directory: 1, away: 1, history: false }
  const closed = { ...open, record: 0, pay: 0, contracts: 0, reason: 0, certificate: 0, log: false }
  expect(await reads(self.client)).toEqual({
    ...open,
    record: 1,
    pay: 1,
    contracts: 1,
    reason: 1,
    certificate: 1,
    log: false,
  })
  expect(await reads(manager.client)).toEqual({ ...closed, reason: 1 })
  expect(await reads(hr.client)).toEqual({
    ...open,
    record: 1,
    pay: 1,
    contracts: 2,
    reason: 1,
    certificate: 1,
    log: true,
  })
  expect(await reads(colleague.client)).toEqual(closed)

  // A lower level in HR, as for rosters, opens none of it.
  await backendItself()
    .from('memberships')
    .update({ module_permissions: { hr: 'contribute' } })
    .eq('user_id', colleague.userId)
    .throwOnError()
  expect(await reads(colleague.client)).toEqual(closed)
  const found = await manager.client.rpc('search_workspace', { p_workspace_id: workspace_id, p_query: 'Åse' })
  expect(found.data?.filter(({ kind }) => kind === 'employee').map(({ id }) => id)).not.toContain(selfId)
})

it('lets people correct only what is theirs to correct', async () => {
  const { workspace_id, hr, self, selfId } = await newStaff()
  await hr.client
    .from('employees')
    .update({ profile_update_requested_at: '2026-12-01T10:00:00Z' })
    .eq('id', selfId)
    .throwOnError()
  await self.client
    .rpc('update_my_details', { p_workspace_id: workspace_id, p_details: { city: 'Moss', salary_amount: 90_000 } })
    .throwOnError()
  const { data } = await hr.client
    .from('employees')
    .select('city, salary_amount, profile_update_completed_at')
    .eq('id', selfId)
    .single()
  expect(data).toEqual({ city: 'Moss', salary_amount: 50_000, profile_update_completed_at: expect.any(String) })
  expect(
    (await self.client.from('employees').update({ salary_amount: 90_000 }).eq('id', selfId).select()).data,
  ).toEqual([])
})

it('leads nobody to their own details who has no account to open them', async () => {
  const { workspace_id: workspaceId, hr, selfId } = await newStaff()
  const record = { id: crypto.randomUUID(), workspace_id: workspaceId, legal_name: 'Siv', email: 'siv@home.example' }
  await hr.client.from('employees').insert(record).throwOnError()
  const ask = (employeeId: string) =>
    callFunction(hr.client, 'send-employee-email', { workspaceId, employeeId, subject: 'Your details', message: 'Hi' })
  expect(await ask(selfId)).toEqual({ sent: true })
  expect(await ask(record.id)).toEqual({ refused: 409 })
})

it('shows private details to HR only where somebody works', async () => {
  const { workspace_id, hr, manager, self, selfId } = await newStaff()
  const p_details = { date_of_birth: '1990-05-04', personal_email: 'siv@home.example' }
  await self.client.rpc('update_my_details', { p_workspace_id: workspace_id, p_details }).throwOnError()
  const reads = async (client: Client) =>
    seen((await client.from('hr_profiles').select('date_of_birth').eq('user_id', self.userId)).data)
  const other = await newTeam('owner')
  // A record for somebody who is not there opens nothing.
  const claim = { workspace_id: other.workspaceId, legal_name: 'Siv', user_id: self.userId }
  expect((await other.people.owner.client.from('employees').insert(claim)).error).not.toBeNull()
  expect(await Promise.all([self, hr, manager, other.people.owner].map(({ client }) => reads(client)))).toEqual([
    1, 1, 0, 0,
  ])
  await hr.client.from('employees').update({ employment_status: 'terminated' }).eq('id', selfId).throwOnError()
  expect(await reads(hr.client)).toBe(0)
})

it('decides about leave once, and never about one’s own', async () => {
  const { hr, manager, self, colleague, workspace_id, ask } = await newStaff()
  const id = await ask()
  const decide = (client: Client, p_decision = 'approved') =>
    client.rpc('decide_leave_request', { p_request_id: id, p_decision })
  expect((await decide(self.client)).error?.code).toBe('42501')
  expect((await decide(colleague.client)).error?.code).toBe('42501')

  // The manager answers where the notification leads, which tells no reason.
  const { data: news } = await manager.client
    .from('notifications')
    .select('title, message, related_entity_id')
    .eq('type', 'approval_requested')
  expect(news).toHaveLength(1)
  expect(JSON.stringify(news)).not.toMatch(/migraine|sick/i)
  const answer = { approval_id: news?.[0]?.related_entity_id, action: 'approve' }
  expect(await callFunction(manager.client, 'workflow-approval-action', answer)).toEqual({ success: true })
  expect((await decide(hr.client, 'rejected')).data).toEqual([
    { status: 'approved', decided_by: manager.userId, was_first: false },
  ])
  const told = await self.client.from('notifications').select('type').eq('workspace_id', workspace_id)
  expect(told.data).toEqual([{ type: 'approval_decided' }])

  // Longer leave waits again; the same days with another reason do not.
  const change = (p_changes: object) =>
    self.client.rpc('change_leave_request', { p_request_id: id, p_changes: { ...p_changes } })
  expect((await change({ reason: null })).data).toBe('approved')
  expect((await change({ end_date: '2027-03-05', status: 'approved' })).data).toBe('pending')
  expect((await decide(hr.client)).data).toEqual([{ status: 'approved', decided_by: hr.userId, was_first: true }])
  const { data: log } = await self.client
    .from('leave_approval_log')
    .select('action, notes')
    .eq('leave_request_id', id)
    .order('action_at')
  expect(log?.map(({ action }) => action)).toEqual(['requested', 'approved', 'changed', 'changed', 'approved'])
  expect(JSON.parse(log?.[3]?.notes ?? '')).toMatchObject({ end_date: { from: '2027-03-04', to: '2027-03-05' } })
  const { data: open } = await manager.client
    .from('workflow_approvals')
    .select('id')
    .eq('entity_id', id)
    .eq('status', 'pending')
  expect(open).toEqual([])
})

it('approves at once what needs no approval, and nothing else', async () => {
  const { workspace_id, hr, self, ask } = await newStaff()
  const rule = { workspace_id, name: 'Sick leave', leave_type: 'sick', requires_approval: false }
  await hr.client.from('leave_policies').insert(rule).throwOnError()
  const { data } = await self.client
    .from('leave_requests')
    .select('status')
    .eq('id', await ask())
    .single()
    .throwOnError()
  expect(data.status).toBe('approved')
  await expect(ask({ leave_type: 'annual', status: 'approved' })).rejects.toThrow('You don’t have the right to do this')
})

it('lets whoever answers for somebody write down their leave, also where they have no account yet', async () => {
  const { workspace_id, hr, manager, self, colleague, selfId, managerId } = await newStaff()
  const newcomer = await newPerson()
  const newcomerId = crypto.randomUUID()
  const record = { id: newcomerId, workspace_id, legal_name: 'Ola Moe', email: newcomer.email, reports_to: managerId }
  await hr.client.from('employees').insert(record).throwOnError()
  const leave = { leave_type: 'sick', start_date: '2027-03-04', end_date: '2027-03-05', status: 'pending' }
  const enter = (client: Client, p_employee_id: string, p_id = crypto.randomUUID()) =>
    client.rpc('enter_leave', { p_id, p_employee_id, p_leave: leave })
  for (const refused of [enter(self.client, selfId), enter(colleague.client, selfId), enter(self.client, newcomerId)])
    expect((await refused).error?.code).toBe('42501')

  const id = crypto.randomUUID()
  for (const _ of [1, 2]) await enter(hr.client, selfId, id).throwOnError()
  const own = await self.client.from('leave_requests').select('status, approved_by').throwOnError()
  expect(own.data).toEqual([{ status: 'approved', approved_by: hr.userId }])
  await manager.client.rpc('cancel_leave_request', { p_request_id: id }).throwOnError()
  const told = self.client.from('notifications').select('title').eq('type', 'leave_changed').order('created_at')
  expect((await told.throwOnError()).data.map(({ title }) => title)).toEqual([
    'Your leave from 4 March on is entered',
    'Your leave from 4 March on was cancelled',
  ])
  const asked = await hr.client.from('workflow_approvals').select('id').eq('entity_id', id).throwOnError()
  expect(asked.data).toEqual([])

  await enter(manager.client, newcomerId).throwOnError()
  const days = { p_workspace_id: workspace_id, p_from: '2027-03-01', p_to: '2027-03-31' }
  const away = async (person: string) =>
    (await colleague.client.rpc('absences_of', { ...days, p_user_ids: [person] }).throwOnError()).data.length
  expect(await away(newcomerId)).toBe(1)
  const member = { workspace_id, user_id: newcomer.userId, role: 'viewer' }
  await backendItself().from('memberships').insert(member).throwOnError()
  expect(await away(newcomer.userId)).toBe(1)
  expect((await newcomer.client.from('leave_requests').select('leave_type')).data).toEqual([{ leave_type: 'sick' }])
})

it('cancels no request of others by an approval of one’s own', async () => {
  const { workspace_id, colleague, self, ask } = await newStaff()
  const id = await ask()
  const approval_id = crypto.randomUUID()
  const forged = { id: approval_id, workspace_id, entity_type: 'leave_request', entity_id: id, approval_type: 'leave' }
  await colleague.client.from('workflow_approvals').insert(forged)
  await callFunction(colleague.client, 'workflow-approval-action', { approval_id, action: 'cancel' })
  expect((await self.client.from('leave_requests').select('status').eq('id', id).single()).data).toEqual({
    status: 'pending',
  })
})

it('begins one offboarding, and no circle of managers', async () => {
  const { hr, selfId, managerId } = await newStaff()
  const change = (id: string, values: object) => hr.client.from('employees').update(values).eq('id', id)
  await change(selfId, { end_date: '2027-06-30' }).throwOnError()
  await change(selfId, { end_date: null }).throwOnError()
  await change(selfId, { end_date: '2027-07-31' }).throwOnError()
  const journeys = async () => {
    const all = hr.client.from('lifecycle_journeys').select('journey_type, target_date, status')
    return (await all.eq('employee_id', selfId).throwOnError()).data
  }
  const leaving = { journey_type: 'offboarding', target_date: '2027-07-31' }
  expect((await journeys()).filter(({ status }) => status === 'active')).toEqual([{ ...leaving, status: 'active' }])
  // Whoever is said to leave works until that day, and it all ends when they stay after all.
  await change(selfId, { employment_status: 'terminated' }).throwOnError()
  const { data } = await hr.client.from('employees').select('employment_status, end_date').eq('id', selfId).single()
  expect(data).toEqual({ employment_status: 'active', end_date: '2027-07-31' })
  await change(selfId, { end_date: null }).throwOnError()
  expect((await journeys()).filter(({ status }) => status === 'active')).toEqual([])
  expect((await change(managerId, { reports_to: selfId })).error?.message).toBe(
    'This would be a circle: they report to this person already',
  )
})

it('keeps each pay with its day, and today’s in the record', async () => {
  const { hr, manager, selfId } = await newStaff()
  const pay = (p_amount: number, p_from: string) => ({
    p_id: crypto.randomUUID(),
    p_employee_id: selfId,
    p_amount,
    p_currency: 'EUR',
    p_frequency: 'annual',
    p_from,
    p_reason: 'Review',
  })
  const raised = pay(52_000.55, '2026-12-01')
  await hr.client.rpc('change_pay', raised).throwOnError()
  await hr.client.rpc('change_pay', raised).throwOnError()
  await hr.client.rpc('change_pay', pay(60_000, '2099-01-01')).throwOnError()
  expect((await manager.client.rpc('change_pay', pay(1, '2026-12-01'))).error?.code).toBe('42501')
  const history = hr.client
    .from('employee_compensation_history')
    .select('salary_amount')
    .eq('employee_id', selfId)
    .order('effective_date', { ascending: false })
  expect((await history).data?.map((row) => row.salary_amount).toSorted()).toEqual([50_000, 52_000.55, 60_000])
  const today = { effective_date: new Date().toISOString().slice(0, 10) }
  await backendItself().from('employee_compensation_history').update(today).eq('salary_amount', 60_000).throwOnError()
  await runJobs('begin-pay')
  const { data } = await hr.client.from('employees').select('salary_amount').eq('id', selfId).single()
  expect(data?.salary_amount).toBe(60_000)
})

it('lets somebody begin with what was agreed last before their first day, also where that comes earlier', async () => {
  const { workspace_id, hr } = await newStaff()
  const dayFrom = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
  const id = crypto.randomUUID()
  const person = { workspace_id, id, legal_name: 'Siv', start_date: dayFrom(20), salary_amount: 50_000 }
  await hr.client.from('employees').insert(person).throwOnError()
  const change = (p_amount: number) => ({ p_id: crypto.randomUUID(), p_employee_id: id, p_amount })
  const pay = { p_currency: 'EUR', p_frequency: 'annual', p_from: dayFrom(0) }
  await hr.client.rpc('change_pay', { ...change(60_000), ...pay }).throwOnError()
  const paid = async () => {
    await runJobs('begin-pay')
    return (await hr.client.from('employees').select('salary_amount').eq('id', id).single().throwOnError()).data
  }
  expect(await paid()).toEqual({ salary_amount: 60_000 })
  const changeRecord = (values: object) => hr.client.from('employees').update(values).eq('id', id).throwOnError()
  await changeRecord({ salary_amount: 61_000 })
  await changeRecord({ start_date: dayFrom(-1) })
  expect(await paid()).toEqual({ salary_amount: 61_000 })
  await hr.client.rpc('change_pay', { ...change(62_000), ...pay }).throwOnError()
  expect(await paid()).toEqual({ salary_amount: 62_000 })
})

it('reminds people once that a certificate ends within a month, until they have renewed it', async () => {
  const { workspace_id, self, hr, selfId } = await newStaff()
  const record = (days: number) => {
    const expiry_date = new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)
    const certificate = { workspace_id, employee_id: selfId, title: 'Laser', status: 'completed', expiry_date }
    return hr.client.from('training_records').insert(certificate).throwOnError()
  }
  const reminders = async () => {
    await runJobs('remind-hr', new Date(Date.now() + 86_400_000))
    const { data } = await self.client.from('notifications').select('is_read').eq('type', 'certification_expiring')
    return data
  }
  await record(13)
  await reminders()
  expect(await reminders()).toEqual([{ is_read: false }])
  await record(400)
  expect(await reminders()).toEqual([{ is_read: true }])
})
