/*
 * Follows work requests from asking through approval and acceptance to the tasks made of them, and
 * checks who is told on the way. Acceptance, approval and escalation go through functions, while
 * plain updates of a request set off further changes that the tests read back. The steps within a
 * test share one request, so each expects the state that the one before has left. Where two people
 * act on the same request, one result has to hold for both.
 */
import { expect, it, vi } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

it('gives a request to whoever takes it first, and tells the other one who has it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const id = crypto.randomUUID()
  // Nobody chooses the number.
  const request = { id, workspace_id, title: 'Pictures of the planters', request_number: 'REQ-0007' }
  // Nothing is sent here yet: the query starts when it is awaited in the next line. It sends
  // number 7 and gets back number 1, the first of this workspace.
  const asked = viewer.client.from('hub_work_requests').upsert(request).select('request_number, status, requested_by')
  expect((await asked.single()).data).toEqual({
    request_number: 'REQ-0001',
    status: 'new',
    requested_by: viewer.userId,
  })
  // The answer got lost: sent again it is the same one.
  await viewer.client.from('hub_work_requests').upsert(request).throwOnError()
  const accept = async ({ client }: typeof owner) =>
    (await client.rpc('accept_request', { p_request_id: id }).throwOnError()).data.assigned_to
  // Neither call fails, and both name the same person. The slower one learns from the answer who
  // has the request.
  const [one, other] = await Promise.all([accept(owner), accept(editor)])
  expect(one).toBe(other)
  // Two people tried to take it, yet whoever asked is told once.
  const { data: told } = await viewer.client.from('notifications').select('type').eq('related_entity_id', id)
  expect(told).toEqual([{ type: 'work_request_accepted' }])
  // Who gets it is called to it, until others have it or nobody wants it any more.
  const calls = async () => {
    // Gives one list for each of the two people, with false for a notification that still calls
    // and true for one that is settled.
    const open = [owner, editor].map(({ client }) => client.from('notifications').select('is_read').throwOnError())
    return (await Promise.all(open)).map(({ data }) => data.map(({ is_read }) => is_read))
  }
  const give = (assigned_to: string) =>
    owner.client.from('hub_work_requests').update({ assigned_to, status: 'new' }).eq('id', id).throwOnError()
  await give(viewer.userId)
  await give(editor.userId)
  // The viewer had it for a moment in between. Only the editor, who has it now, is called.
  expect(await calls()).toEqual([[], [false]])
  await give(viewer.userId)
  // With the request gone to somebody else, the editor's notification stays but counts as read.
  expect(await calls()).toEqual([[], [true]])
  await give(editor.userId)
  // What happened to it is nobody's to write.
  const forged = {
    request_id: id,
    workspace_id,
    message: 'Done',
    update_type: 'status_change',
    new_status: 'completed',
  }
  // The editor has the request in hand and still may not write its history: 42501 is the Postgres
  // code for missing rights.
  expect((await editor.client.from('work_request_updates').insert(forged)).error?.code).toBe('42501')
  // Deleting takes the notifications along, also the one that was already read.
  await owner.client.from('hub_work_requests').delete().eq('id', id).throwOnError()
  expect(await calls()).toEqual([[], []])
})

it('keeps a request that needs an approval until those who may give it have done so', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const [id, request_type_id] = [crypto.randomUUID(), crypto.randomUUID()]
  const p_type = {
    id: request_type_id,
    workspace_id,
    name: 'Repair',
    requires_approval: true,
    default_priority: 'high',
  }
  const p_fields = [{ field_name: 'kiln', field_label: 'Kiln', field_type: 'text', is_required: true }]
  await owner.client.rpc('save_request_type', { p_type, p_fields }).throwOnError()
  const declined = crypto.randomUUID()
  // Two requests of the same type: the first will be approved, the second turned down.
  const requests = [id, declined].map((one) => ({ id: one, workspace_id, title: 'Door', request_type_id }))
  await editor.client.from('hub_work_requests').insert(requests).throwOnError()
  // The same for one that is raised in somebody's name.
  const raised = { workspace_id, title: 'Door', request_type_id, requested_by: editor.userId }
  const { data } = await backendItself().from('hub_work_requests').insert(raised).select().single().throwOnError()
  // It waits for approval like the others although the backend wrote it, and it takes the third
  // number after the two above.
  expect(data).toMatchObject({ status: 'new', approval_status: 'pending', request_number: 'REQ-0003' })
  const state = async () => {
    const read = owner.client.from('hub_work_requests').select('status, approval_status, priority').eq('id', id)
    return (await read.single()).data
  }
  // Does not fail, but must not change anything either before the approval. The state read below
  // still says new.
  await editor.client.rpc('accept_request', { p_request_id: id }).throwOnError()
  const approve = ({ client }: typeof owner) =>
    client.from('hub_work_requests').update({ approval_status: 'approved' }).eq('id', id)
  // The editor may enter themselves as manager, but this must not give them the right to approve
  // their own request.
  await editor.client.from('hub_work_requests').update({ manager_id: editor.userId }).eq('id', id).throwOnError()
  expect((await approve(editor)).error?.code).toBe('42501')
  expect(await state()).toEqual({ status: 'new', approval_status: 'pending', priority: 'high' })
  await approve(owner).throwOnError()
  // The same call as before the approval, and now it takes effect.
  await editor.client.rpc('accept_request', { p_request_id: id }).throwOnError()
  expect(await state()).toEqual({ status: 'accepted', approval_status: 'approved', priority: 'high' })

  const change = ({ client }: typeof owner, values: object) =>
    client.from('hub_work_requests').update(values).eq('id', declined).select('status').single()
  // Turning down the approval also ends the request itself: only the approval is sent, and the
  // status follows.
  expect((await change(owner, { approval_status: 'rejected' })).data).toEqual({ status: 'rejected' })
  // Setting it back to new would be a way past the decision, so it is refused with a message
  // people can read.
  expect((await change(editor, { status: 'new' })).error?.message).toBe('This request was declined')
  // Somebody else had this page open, too.
  expect((await change(owner, { approval_status: 'approved' })).error?.message).toBe('Somebody has already decided')
})

it('hands what a manager has not decided on when they leave', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const backend = backendItself()
  // An update that is not finished: whoever calls this has to add the filters before awaiting it,
  // or it would go to far more memberships than one.
  const membersOf = (userId: string) => backend.from('memberships').update({ reports_to: userId })
  // Makes a chain: the viewer reports to the editor, and the editor to the owner. The request of
  // the viewer is therefore the editor's to decide.
  await membersOf(editor.userId).eq('user_id', viewer.userId).eq('workspace_id', workspace_id).throwOnError()
  await membersOf(owner.userId).eq('user_id', editor.userId).eq('workspace_id', workspace_id).throwOnError()
  const type = { id: crypto.randomUUID(), workspace_id, name: 'Repair', requires_approval: true }
  await owner.client.from('hub_request_types').insert(type).throwOnError()
  const request = { id: crypto.randomUUID(), workspace_id, title: 'Door', request_type_id: type.id }
  await viewer.client.from('hub_work_requests').insert(request).throwOnError()
  const left = { status: 'left', left_at: new Date().toISOString() }
  // The editor leaves with the request undecided.
  await backend
    .from('memberships')
    .update(left)
    .eq('user_id', editor.userId)
    .eq('workspace_id', workspace_id)
    .throwOnError()
  const { data } = await owner.client.from('hub_work_requests').select('manager_id, assigned_to').eq('id', request.id)
  // It moves one step up the chain, to the person the editor reported to, both as manager and as
  // the one it is assigned to.
  expect(data).toEqual([{ manager_id: owner.userId, assigned_to: owner.userId }])
  const { data: told } = await owner.client.from('notifications').select('type').eq('related_entity_id', request.id)
  // The new manager is also told, as they have not seen this request before.
  expect(told).toEqual([{ type: 'work_request_review' }])
})

it('tells whoever is asked by text message, too, where the workspace wants that', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  // Eight random digits, so that the messages found below belong to this run. A zero in front is
  // replaced: 07123456 becomes 47123456.
  const number = String(Math.random()).slice(2, 10).replace(/^0/, '4')
  const profile = { phone: number, phone_country_code: '+47' }
  await editor.client.from('profiles').update(profile).eq('user_id', editor.userId).throwOnError()
  await owner.client.rpc('save_work_notices', { p_workspace_id: workspace_id, p_values: { sms_enabled: true } })
  const request = { workspace_id, title: 'Cartons', assigned_to: editor.userId }
  await owner.client.from('hub_work_requests').insert(request).throwOnError()
  await vi.waitFor(async () => {
    // The plus of the country code is written as %2B, since a bare plus in a query is read as a
    // space.
    const answer = await fetch(`${process.env.OUTSIDE_ADDRESS}/texts.example/messages?to=%2B47${number}`)
    // Exactly one message, with who asks, then number and title, then a link. It is sent on its
    // own time, so this is tried for up to eight seconds.
    expect(await answer.json()).toEqual([
      expect.stringMatching(/^owner asks you for something\nREQ-0001 Cartons\nhttp/),
    ])
  }, 8000)
})

it('leads from a request to the task made of it, and lets nobody else link theirs', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const [id, taskId, project_id] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  await viewer.client.from('hub_work_requests').insert({ id, workspace_id, title: 'Cartons' }).throwOnError()
  await owner.client.from('projects').insert({ id: project_id, workspace_id, name: 'Packing' }).throwOnError()
  // The editor makes the task, and that decides who may link it below.
  await editor.client
    .from('hub_tasks')
    .insert({ id: taskId, workspace_id, project_id, title: 'Cartons' })
    .throwOnError()
  const escalate = ({ client }: typeof owner) => client.rpc('escalate_request', { p_request_id: id, p_task_id: taskId })
  // Even the owner of the workspace is refused, because the task is somebody else's.
  expect((await escalate(owner)).error?.code).toBe('42501')
  await escalate(editor).throwOnError()
  // The second time changes nothing and does not fail, and the list below still has one entry.
  await escalate(editor).throwOnError()
  const { data } = await viewer.client.rpc('project_requests', { p_project_id: project_id })
  expect(data).toMatchObject([{ task_id: taskId, request_id: id, status: 'escalated' }])
})

// Each row holds start, hours, whether only working time counts, and the end. Oslo is two hours
// ahead of UTC in May, and a working day goes from 9 to 17. The first row starts on Thursday at
// 16:30: half an hour fits that day, and the other three and a half end on Friday at 12:30, which
// is 10:30 in UTC. The second crosses a weekend. The third starts on a Saturday and moves to
// Monday at 9 even with no hours. The fourth adds 30 hours by the clock.
it.each([
  ['2026-05-14T14:30:00Z', 4, true, '2026-05-15T10:30:00+00:00'],
  ['2026-05-15T13:00:00Z', 4, true, '2026-05-18T09:00:00+00:00'],
  ['2026-05-16T12:00:00Z', 0, true, '2026-05-18T07:00:00+00:00'],
  ['2026-05-15T13:00:00Z', 30, false, '2026-05-16T19:00:00+00:00'],
  // No time was given.
  ['2026-05-15T13:00:00Z', null!, true, null],
])('counts from %s on %s hours, of working days in Oslo: %s', async (start, hours, in_business, end) => {
  const { people } = await newTeam('owner')
  const { data } = await people.owner.client.rpc('later_by', { start, hours, in_business, zone: 'Europe/Oslo' })
  expect(data).toBe(end)
})

it('lets a request go on once everybody who was asked about it has agreed', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { editor, viewer } = people
  const backend = backendItself()
  const request = {
    id: crypto.randomUUID(),
    workspace_id,
    title: 'A third kiln',
    status: 'new',
    approval_status: 'pending',
  }
  await backend.from('hub_work_requests').insert(request).throwOnError()
  // One approval for each person, in this order: index 0 is the editor's and index 1 the viewer's.
  const approvals = [editor, viewer].map(({ userId }) => ({
    id: crypto.randomUUID(),
    workspace_id,
    request_id: request.id,
    approver_id: userId,
  }))
  await backend.from('hub_request_approvals').insert(approvals).throwOnError()
  const decide = ({ client }: typeof editor, index: number) =>
    client.rpc('decide_request_approval', { p_approval_id: approvals[index]!.id, p_decision: 'approved' })
  const status = async () =>
    (await backend.from('hub_work_requests').select('approval_status').eq('id', request.id).single()).data
      ?.approval_status

  // The viewer was asked, too, but may not answer in place of the editor.
  expect((await decide(viewer, 0)).error).not.toBeNull()
  await decide(editor, 0).throwOnError()
  // One of two has agreed, so the request still waits.
  expect(await status()).toBe('pending')
  await decide(viewer, 1).throwOnError()
  expect(await status()).toBe('approved')
  // An answer is given once. A second one is refused, even when it says the same.
  expect((await decide(viewer, 1)).error).not.toBeNull()
})
it('is done with the last of its tasks, open again with one of them, and taken up anew where all are gone', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const id = crypto.randomUUID()
  await editor.client.from('hub_work_requests').insert({ id, workspace_id, title: 'Door' }).throwOnError()
  const tasks = [crypto.randomUUID(), crypto.randomUUID()] as const
  const rows = tasks.map((one) => ({ id: one, workspace_id, title: 'Door' }))
  await owner.client.from('hub_tasks').insert(rows).throwOnError()
  // Links both tasks to the same request, one after the other.
  for (const p_task_id of tasks) {
    // oxlint-disable-next-line no-await-in-loop
    await owner.client.rpc('escalate_request', { p_request_id: id, p_task_id }).throwOnError()
  }
  // Changes one task and returns the status that the request has then. Only tasks are touched, so
  // whatever happens to the request follows from them.
  const after = async (task: string, values: object) => {
    await owner.client.from('hub_tasks').update(values).eq('id', task).throwOnError()
    return (await owner.client.from('hub_work_requests').select('status').eq('id', id).single().throwOnError()).data
      .status
  }
  // One of two tasks is done, which is not enough.
  expect(await after(tasks[0], { status: 'done' })).toBe('escalated')
  expect(await after(tasks[1], { status: 'done' })).toBe('completed')
  const { data } = await editor.client.from('notifications').select('type').eq('type', 'work_request_completed')
  // Whoever asked is told once, with the last task and not with each.
  expect(data).toHaveLength(1)
  expect(await after(tasks[1], { status: 'todo' })).toBe('escalated')
  // Somebody calls it done while both are open: to finish one of them changes nothing.
  await after(tasks[0], { status: 'todo' })
  await owner.client.from('hub_work_requests').update({ status: 'completed' }).eq('id', id).throwOnError()
  // The other task is still open, and counting anew would say escalated. What a person has set by
  // hand holds.
  expect(await after(tasks[0], { status: 'done' })).toBe('completed')
  await after(tasks[1], { status: 'done' })
  // Opening a task again does bring the request back, although a person had called it completed
  // before.
  expect(await after(tasks[1], { status: 'todo' })).toBe('escalated')
  const deleted_at = new Date().toISOString()
  // What is left is the first task, which is done, so a deletion can complete the request.
  expect(await after(tasks[1], { deleted_at })).toBe('completed')
  expect(await after(tasks[1], { deleted_at: null })).toBe('escalated')
  await after(tasks[0], { deleted_at })
  // Both tasks are gone now. That is not completed, as nothing is left that was done: the request
  // falls back to accepted and can be taken up anew.
  expect(await after(tasks[1], { deleted_at })).toBe('accepted')
  // One task back from the trash is enough to carry on, so its link to the request has outlasted
  // the deletion.
  expect(await after(tasks[1], { deleted_at: null })).toBe('escalated')
})
