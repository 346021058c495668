/*
 * Checks the rules that the backend itself keeps for tasks: which statuses go together, who may
 * change what, who is notified or reminded, and what goes along when something is deleted. Each
 * test makes a team of its own with newTeam, writes rows through the client of one person and
 * reads the outcome through the same or another client, so permissions take part in every result.
 * Steps that must succeed mostly end in throwOnError, while an expected refusal is read from the
 * returned status or error. Background work happens when runJobs is called with the name of a job,
 * often with a later time as its clock, so those calls have to come after the rows they work on.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

it('keeps status, pipeline and time of a task in step, from whichever side it is finished', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const [workflow_id, id] = [crypto.randomUUID(), crypto.randomUUID()]
  const [todo, review, done] = [0, 1, 2].map(() => crypto.randomUUID())
  await client.from('task_workflows').insert({ id: workflow_id, workspace_id, name: 'Launch' }).throwOnError()
  // The index becomes sort_order, so the three steps get 0, 1 and 2, and the last one alone counts
  // as done. The expectations below rest on this order.
  const statuses = [todo, review, done].map((status, sort_order) => ({
    id: status,
    workflow_id,
    workspace_id,
    name: `Step ${sort_order}`,
    sort_order,
    is_done: status === done,
  }))
  await client.from('task_workflow_statuses').insert(statuses).throwOnError()
  const task = { id, workspace_id, title: 'Pack', workflow_id, workflow_status_id: review }
  await client.from('hub_tasks').insert(task).throwOnError()
  // Gives back what the row holds after the update, not what was sent, so it shows the fields that
  // the backend filled in. The finishing time can't be foreseen, so it is reduced to whether there
  // is one.
  const change = async (values: { status?: string; workflow_status_id?: string }) => {
    const changed = client.from('hub_tasks').update(values).eq('id', id)
    const { data } = await changed.select('status, workflow_status_id, completed_at').single().throwOnError()
    return [data.status, data.workflow_status_id, data.completed_at !== null]
  }
  // A status alone is enough: the task leaves review for the step with is_done and gets its
  // finishing time.
  expect(await change({ status: 'done' })).toEqual(['done', done, true])
  // Both values are sent and agree, as review isn't a done step. The task has to stay in review
  // then, and not drop to the first open step.
  expect(await change({ status: 'todo', workflow_status_id: review })).toEqual(['todo', review, false])
  expect(await change({ workflow_status_id: done })).toEqual(['done', done, true])
  // A blocked task can't remain in a done step. No step is named, so it lands in the one with
  // sort_order 0, and the finishing time is cleared.
  expect(await change({ status: 'blocked' })).toEqual(['blocked', todo, false])
})

it('lets a viewer finish a task of their own, but neither pass it on nor touch others', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  // Both tasks share a title on purpose: an update by title aims at both, and the rows that come
  // back tell which one the viewer could change.
  const tasks = [viewer, owner].map(({ userId }) => ({ workspace_id, title: 'Sweep', assigned_to: userId }))
  await owner.client.from('hub_tasks').insert(tasks).throwOnError()
  const news = () => viewer.client.from('notifications').select('title').eq('is_read', false).throwOnError()
  expect((await news()).data).toEqual([{ title: 'owner gave you a task' }])
  // The task of the owner is passed over without an error, so the proof is the single returned row
  // and not a failure.
  const finished = await viewer.client
    .from('hub_tasks')
    .update({ status: 'done' })
    .eq('title', 'Sweep')
    .select('assigned_to')
  expect(finished.data).toEqual([{ assigned_to: viewer.userId }])
  // Finishing the task also settles the notification about it. The query asks for unread ones, so
  // it would be empty whether that one was marked as read or removed.
  expect((await news()).data).toEqual([])
  // Without throwOnError, as the refusal is the expected result. Changing the status of this same
  // task was allowed above, so it is the new assignee that is refused.
  const passedOn = await viewer.client.from('hub_tasks').update({ assigned_to: owner.userId }).eq('title', 'Sweep')
  expect(passedOn.status).toBe(403)
})

it('lets viewers finish what they or their group help with, and no more', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  // One id for the group and one for each way in which a task can concern the viewer: as a helper,
  // through the group as assignee, through the group as helper, and as assignee. The exclamation
  // marks further down tell TypeScript that they exist, which the length of 5 ensures.
  const [group_id, helped, ofGroup, together, own] = Array.from({ length: 5 }, () => crypto.randomUUID())
  await owner.client.from('user_groups').insert({ id: group_id, workspace_id, name: 'Kiln' }).throwOnError()
  const member = { workspace_id, group_id: group_id!, user_id: viewer.userId }
  await owner.client.from('user_group_members').insert(member).throwOnError()
  const task = { workspace_id, title: 'Sweep', assigned_to: owner.userId }
  // The last row gets an id that is kept nowhere. It stays with the owner alone and is the
  // counterexample: its id among the finished ones would fail the comparison.
  await owner.client
    .from('hub_tasks')
    .insert([
      { ...task, id: helped },
      { ...task, id: ofGroup, assigned_to: null, assigned_group_id: group_id },
      { ...task, id: together },
      { ...task, id: own, assigned_to: viewer.userId },
      { ...task, id: crypto.randomUUID() },
    ])
    .throwOnError()
  await owner.client
    .from('hub_task_assignees')
    .insert({ workspace_id, task_id: helped!, user_id: viewer.userId })
    .throwOnError()
  // The viewer's own task gets the group as well, so two grounds apply to it at once. It must
  // still come back once from the update.
  await owner.client
    .from('hub_task_groups')
    .insert([together, own].map((task_id) => ({ workspace_id, task_id: task_id!, group_id: group_id! })))
    .throwOnError()
  const finished = await viewer.client.from('hub_tasks').update({ status: 'done' }).eq('title', 'Sweep').select('id')
  // An update promises no order of its rows, so both sides are sorted before they are compared.
  // Five tasks match the title and four may be finished.
  expect(finished.data?.map(({ id }) => id).toSorted()).toEqual([helped, ofGroup, together, own].toSorted())
  const passOn = (id: string, assigned_to: string) =>
    viewer.client.from('hub_tasks').update({ assigned_to }).eq('id', id)
  // 42501 is the Postgres code for a lack of privilege. A helper can't even take the task over for
  // themselves, although they could finish it a moment ago.
  expect((await passOn(helped!, viewer.userId)).error?.code).toBe('42501')
  expect((await passOn(own!, owner.userId)).error?.code).toBe('42501')
})

it('asks whoever did a task for the report that it wants', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  const task = {
    id: crypto.randomUUID(),
    workspace_id,
    title: 'Fire',
    assigned_to: viewer.userId,
    requires_report: true,
  }
  await owner.client.from('hub_tasks').insert(task).throwOnError()
  // Finishes, reopens and finishes again, one after the other because the order matters. The
  // second finish must not ask again, so a single notification is expected after three updates.
  for (const status of ['done', 'todo', 'done']) {
    // oxlint-disable-next-line no-await-in-loop
    await viewer.client.from('hub_tasks').update({ status }).eq('id', task.id).throwOnError()
  }
  const asked = viewer.client.from('notifications').select('title, message').eq('type', 'task_report')
  expect((await asked.throwOnError()).data).toEqual([{ title: 'This task asks for a report', message: 'Fire' }])
})

it('lets a task into a status that needs an approval only with a yes of those who may give it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const [workflow_id, id] = [crypto.randomUUID(), crypto.randomUUID()]
  const [todo, firing] = [crypto.randomUUID(), crypto.randomUUID()]
  await owner.client.from('task_workflows').insert({ id: workflow_id, workspace_id, name: 'Kiln' }).throwOnError()
  // The first step is free and the second needs an approval. A task that may not enter the second
  // one is found in the first.
  const p_statuses = [
    { id: todo, name: 'To do' },
    { id: firing, name: 'Firing', requires_approval: true },
  ]
  await owner.client.rpc('save_task_statuses', { p_workflow_id: workflow_id, p_statuses }).throwOnError()
  const task = { id, workspace_id, title: 'Fire 400 plates', workflow_id, workflow_status_id: firing }
  // Also a new one does not begin there.
  const made = await editor.client.from('hub_tasks').insert(task).select('workflow_status_id').single()
  // The insert asked for the firing step and still succeeded, but the row came back in the first
  // one. The wish is redirected, not refused.
  expect(made.data).toEqual({ workflow_status_id: todo })
  const move = { p_task_id: id, p_status_id: firing, p_status: 'in_progress' }
  // This call succeeds too, though the task doesn't move. What it leaves behind is a request for
  // approval, which is looked up below.
  await editor.client.rpc('place_task', move).throwOnError()
  // Sends a new query on each call, so the same check can be made before and after the approval.
  const status = async () => (await owner.client.from('hub_tasks').select('workflow_status_id').eq('id', id)).data
  expect(await status()).toEqual([{ workflow_status_id: todo }])

  // Nobody chooses who says yes.
  const own = { workspace_id, entity_type: 'task', entity_id: id, approval_type: 'task_status' }
  const forged = { ...own, approver_ids: [viewer.userId], trigger_context: { status_id: firing } }
  expect((await editor.client.from('workflow_approvals').insert(forged)).status).toBe(403)

  // The editor named no approver in the move, yet the request carries the owner. As toMatchObject
  // also compares the length of arrays, this shows that one request exists and that the refused
  // insert left none.
  const asked = await owner.client
    .from('workflow_approvals')
    .select('id, approver_ids')
    .eq('requested_by', editor.userId)
  expect(asked.data).toMatchObject([{ approver_ids: [owner.userId] }])
  const approval_id = asked.data?.[0]?.id
  // Both people act on the same request, whose id is taken from the query above. The answers
  // aren't looked at, so a failed action would show up in the final status.
  const act = (client: typeof owner.client, wish: object) =>
    callFunction(client, 'workflow-approval-action', { approval_id, ...wish })
  // Whoever gets it handed on may give it, too.
  await act(owner.client, { action: 'reassign', new_approver_ids: [viewer.userId] })
  await act(viewer.client, { action: 'approve' })
  // The approval moves the task by itself: place_task isn't called a second time.
  expect(await status()).toEqual([{ workflow_status_id: firing }])
})

it('reminds everybody who does a task once, as long as it is still due then', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const group = { id: crypto.randomUUID(), workspace_id, name: 'Kiln hall' }
  await owner.client.from('user_groups').insert(group).throwOnError()
  const inGroup = { workspace_id, group_id: group.id, user_id: viewer.userId }
  await owner.client.from('user_group_members').insert(inGroup).throwOnError()
  // Due in 3 hours, while the job later runs as if 2.5 hours had passed. The task is then 30
  // minutes away from its due time.
  const due = new Date(Date.now() + 3 * 3_600_000).toISOString()
  const task = { workspace_id, due_date: due, due_time_specified: true, reminders_enabled: true }
  const [fire, moved] = [crypto.randomUUID(), crypto.randomUUID()]
  const tasks = [fire, moved].map((id) => ({ ...task, id, title: id === fire ? 'Fire' : 'Moved' }))
  await owner.client.from('hub_tasks').insert(tasks).throwOnError()
  // The people are set while both tasks are still due in 3 hours. The second task gets its later
  // date after that, so a reminder that clung to the first date would be noticed.
  for (const p_task_id of [fire, moved]) {
    const doers = { p_task_id, p_user_ids: [owner.userId, editor.userId], p_group_ids: [group.id] }
    await owner.client.rpc('set_task_assignees', doers).throwOnError()
  }
  const later = new Date(Date.now() + 9 * 3_600_000).toISOString()
  await owner.client.from('hub_tasks').update({ due_date: later }).eq('id', moved).throwOnError()
  // Despite the name this is 2.5 hours ahead. The moved task is due in 9 hours, so 6.5 are left
  // and no reminder may come.
  const inTwoHours = new Date(Date.now() + 2.5 * 3_600_000)
  await runJobs('remind-of-task', inTwoHours)
  // The same run again with the same clock: whoever has been reminded must not get a second
  // message.
  await runJobs('remind-of-task', inTwoHours)
  const remindersOf = async ({ client }: typeof owner) =>
    (await client.from('notifications').select('message').eq('type', 'task_reminder')).data
  // Owner and editor have the task directly, the viewer has it through the group, and each of them
  // gets one message. "Moved" may appear for nobody.
  for (const person of [owner, editor, viewer]) expect(await remindersOf(person)).toEqual([{ message: 'Fire' }])
})

it('calls nobody any more to a task that others have, nor to one that is due on another day', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const due_date = new Date(Date.now() + 3 * 3_600_000).toISOString()
  const task = { workspace_id, id: crypto.randomUUID(), title: 'Fire', due_date, due_time_specified: true }
  await owner.client
    .from('hub_tasks')
    .insert({ ...task, reminders_enabled: true })
    .throwOnError()
  // The list replaces the earlier one, so whoever isn't passed loses the task.
  const give = (...p_user_ids: string[]) =>
    owner.client.rpc('set_task_assignees', { p_task_id: task.id, p_user_ids, p_group_ids: [] }).throwOnError()
  // Lists the types of unread notifications, first for the editor and then for the viewer. They
  // are sorted by type so that the comparison doesn't depend on when they arrived.
  const calls = async () => {
    const open = [editor, viewer].map(({ client }) =>
      client.from('notifications').select('type').eq('is_read', false).order('type').throwOnError(),
    )
    return (await Promise.all(open)).map(({ data }) => data.map(({ type }) => type))
  }
  await give(editor.userId, viewer.userId)
  expect(await calls()).toEqual([['task_assigned'], ['task_assigned']])
  await give(viewer.userId)
  // The editor lost the task and with it the unread call. The viewer had the task before and keeps
  // it, but now has two calls to it.
  expect(await calls()).toEqual([[], ['task_assigned', 'task_assigned']])
  await runJobs('remind-of-task', new Date(Date.now() + 2.5 * 3_600_000))
  expect(await calls()).toEqual([[], ['task_assigned', 'task_assigned', 'task_reminder']])
  const tomorrow = new Date(Date.now() + 24 * 3_600_000).toISOString()
  await owner.client.from('hub_tasks').update({ due_date: tomorrow }).eq('id', task.id).throwOnError()
  // A new due date takes back the reminder, which was about the old one. Both calls to the task
  // stay, because the viewer still has it.
  expect(await calls()).toEqual([[], ['task_assigned', 'task_assigned']])
  // Takes the viewer off in two steps: first the owner joins, then the viewer is left out. After
  // that no unread call may be left for either colleague.
  await give(owner.userId, viewer.userId)
  await give(owner.userId)
  expect(await calls()).toEqual([[], []])
})

it('reminds whoever made a task once the colleague who was to do it has left', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const due_date = new Date(Date.now() + 3 * 3_600_000).toISOString()
  const task = { workspace_id, title: 'Order clay', due_date, due_time_specified: true, reminders_enabled: true }
  // The owner makes the task and the editor is to do it, so a reminder for the owner can't stem
  // from being its assignee at the start.
  await owner.client
    .from('hub_tasks')
    .insert({ ...task, assigned_to: editor.userId })
    .throwOnError()
  // Nothing is sent yet, as a query goes out when it is awaited. The filter on the next line
  // narrows it to the editor before that.
  const members = owner.client.from('memberships').update({ left_at: new Date().toISOString() })
  // An update that matches no row isn't an error by itself. Asking for a single row makes it one,
  // so the test stops here if the membership wasn't changed.
  await members.eq('user_id', editor.userId).select().single().throwOnError()
  await runJobs('remind-of-task', new Date(Date.now() + 2.5 * 3_600_000))
  const { data } = await owner.client.from('notifications').select('message').eq('type', 'task_reminder')
  expect(data).toEqual([{ message: 'Order clay' }])
})

it('gives the open work of whoever leaves to somebody who is there', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const own = { workspace_id, assigned_to: editor.userId }
  const titles = ['Order oak', 'Call the dentist', 'Glue the legs']
  // By place: 0 is open and shared, 1 is private, 2 is done. The first alone counts as open work
  // to hand on, so one title is expected with the owner.
  const tasks = titles.map((title, place) => ({
    ...own,
    title,
    is_private: place === 1,
    status: place === 2 ? 'done' : 'todo',
  }))
  // The editor creates the tasks and the deal, so the owner has no part in them until the
  // membership ends.
  await editor.client.from('hub_tasks').insert(tasks).throwOnError()
  await editor.client.from('hub_deals').insert({ workspace_id, name: 'Chairs', owner_id: editor.userId }).throwOnError()
  await owner.client
    .from('plotvex_actions')
    .insert({ ...own, title: 'Fasten the guard' })
    .throwOnError()
  const members = owner.client.from('memberships').update({ left_at: new Date().toISOString() })
  await members.eq('user_id', editor.userId).select().single().throwOnError()
  const { data: taken } = await owner.client.from('hub_tasks').select('title').eq('assigned_to', owner.userId)
  expect(taken).toEqual([{ title: 'Order oak' }])
  const { data: deal } = await owner.client.from('hub_deals').select('owner_id').single().throwOnError()
  const { data: action } = await owner.client.from('plotvex_actions').select('assigned_to').single().throwOnError()
  // The handover covers more than tasks: the deal names its person in owner_id and the action in
  // assigned_to, and both must now name the owner.
  expect([deal.owner_id, action.assigned_to]).toEqual([owner.userId, owner.userId])
  const { data: news } = await owner.client.from('notifications').select('title').eq('type', 'task_handed_on')
  expect(news).toEqual([{ title: expect.stringContaining('you have their open tasks now') }])
})

it('keeps no file of a comment or a task that is gone', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const id = crypto.randomUUID()
  await client.from('hub_tasks').insert({ id, workspace_id, title: 'Fire' }).throwOnError()
  // Uploads a file and adds a comment that points to it by its key. The random name keeps the two
  // files of this task apart in one folder, and the id of the comment is returned so that it can
  // be deleted.
  const attach = async () => {
    const storageKey = `${workspace_id}/hub_tasks/${id}/${crypto.randomUUID()}.txt`
    // Storage calls report a failure in their result and don't throw, so it is checked by hand.
    // Without the file the counts below would mean nothing.
    expect((await client.storage.from('hub_assets').upload(storageKey, 'Cone 6')).error).toBeNull()
    const row = { id: crypto.randomUUID(), workspace_id, task_id: id, content: 'See', attachments: [{ storageKey }] }
    await client.from('hub_task_comments').insert(row).throwOnError()
    return row.id
  }
  // Files are counted after the clean-up job has run, as it does the removing. If listing fails
  // the result is undefined, which doesn't pass for 0.
  const left = async () => {
    await runJobs('remove-files')
    return (await client.storage.from('hub_assets').list(`${workspace_id}/hub_tasks/${id}`)).data?.length
  }
  // Makes two comments with a file each and keeps the id of the first. The count goes from 2 to 1
  // with that comment, and to 0 with the task, which takes the file of the other comment along.
  const [said] = [await attach(), await attach()]
  await client.from('hub_task_comments').delete().eq('id', said).throwOnError()
  expect(await left()).toBe(1)
  await client.from('hub_tasks').delete().eq('id', id).throwOnError()
  expect(await left()).toBe(0)
})

it('reminds a person at the time they chose, but of no task that was finished or closed to them meanwhile', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const tasks = ['Glaze', 'Finished', 'Private'].map((title) => ({ id: crypto.randomUUID(), workspace_id, title }))
  await owner.client.from('hub_tasks').insert(tasks).throwOnError()
  // Set 1.5 seconds ahead, so that the reminders can be stored first and the two tasks changed
  // afterwards.
  const remind_at = new Date(Date.now() + 1500).toISOString()
  const reminders = tasks.map(({ id }) => ({ workspace_id, task_id: id, remind_at }))
  // The rows name no person. Each reminder belongs to the editor, who inserts it, and so the owner
  // is expected to hear nothing at the end.
  await editor.client.from('hub_task_reminders').insert(reminders).throwOnError()
  const change = (title: string, values: { status: string } | { is_private: boolean }) =>
    owner.client.from('hub_tasks').update(values).eq('workspace_id', workspace_id).eq('title', title).throwOnError()
  await change('Finished', { status: 'done' })
  // The owner made this task and the editor isn't named in it, so from here on it is closed to the
  // editor although their reminder still exists.
  await change('Private', { is_private: true })
  // Runs the job before each look. No time is passed to it, unlike in the other reminder tests, so
  // the chosen moment really has to pass.
  const told = async ({ client }: typeof owner) => {
    await runJobs('bring-back-task')
    return (await client.from('notifications').select('message').eq('type', 'task_reminder')).data
  }
  // Tries again until the reminder is there, for 10 seconds at most. The two calls after it run
  // the job twice more and show that nothing is added.
  await expect.poll(() => told(editor), { timeout: 10_000 }).toEqual([{ message: 'Glaze' }])
  expect([await told(editor), await told(owner)]).toEqual([[{ message: 'Glaze' }], []])
})

it('opens the files of a private task only to those whom it names', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const id = crypto.randomUUID()
  // The owner made the task and the viewer is assigned to it. That leaves the editor as the one
  // person without a tie to it, although the role is higher than that of a viewer.
  const task = { id, workspace_id, title: 'Salaries', is_private: true, assigned_to: viewer.userId }
  await owner.client.from('hub_tasks').insert(task).throwOnError()
  const path = `${workspace_id}/hub_tasks/${id}/list.txt`
  // The result isn't checked here, but a failed upload would show below, where the owner has to be
  // able to open the file.
  await owner.client.storage.from('hub_assets').upload(path, new Blob(['12,000']))
  const opens = async ({ client }: typeof owner) =>
    (await client.storage.from('hub_assets').download(path)).error === null
  expect([await opens(owner), await opens(editor), await opens(viewer)]).toEqual([true, false, true])
})

it('finds a task with everybody who was told of it, until it is gone', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const [id, group_id] = [crypto.randomUUID(), crypto.randomUUID()]
  await owner.client
    .from('user_groups')
    .insert({ id: group_id, workspace_id: workspaceId, name: 'Kiln' })
    .throwOnError()
  await owner.client
    .from('user_group_members')
    .insert({ group_id, user_id: viewer.userId, workspace_id: workspaceId })
    .throwOnError()
  await owner.client.from('hub_tasks').insert({ id, workspace_id: workspaceId, title: 'Glaze' }).throwOnError()
  // Reaches the viewer through the group and the others directly, so the count of 1 for each
  // covers both ways.
  const give = { p_task_id: id, p_user_ids: [owner.userId, editor.userId], p_group_ids: [group_id] }
  await owner.client.rpc('set_task_assignees', give).throwOnError()
  const found = () =>
    Promise.all(
      [owner, editor, viewer].map(async ({ client }) => {
        const { data } = await client.rpc('my_tasks', { p_workspace_id: workspaceId }).select('title').throwOnError()
        return data.length
      }),
    )
  expect(await found()).toEqual([1, 1, 1])
  // Marks the task as deleted and keeps its row. The lists of all three have to leave it out all
  // the same.
  await owner.client.from('hub_tasks').update({ deleted_at: new Date().toISOString() }).eq('id', id).throwOnError()
  expect(await found()).toEqual([0, 0, 0])
})

it('reminds of a day on its morning by the clock of the workspace', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const settings = { timezone: 'Australia/Sydney' }
  // Written by the backend and not through the owner's client. It sets the whole settings value,
  // not just the time zone in it.
  await backendItself().from('workspaces').update({ settings }).eq('id', workspace_id).throwOnError()
  // A plain date without a time, two days ahead by UTC. Sydney may already be on the next day, but
  // even then the due day is still to come.
  const due_date = new Date(Date.now() + 2 * 86_400_000).toISOString().slice(0, 10)
  // Nobody does it yet.
  const task = { workspace_id, title: 'Glaze', due_date, reminders_enabled: true }
  await client.from('hub_tasks').insert(task).throwOnError()
  // There it is noon by now.
  await runJobs('remind-of-task', new Date(`${due_date}T02:00Z`))
  // At 02:00 UTC it is still night by UTC, but 12:00 in Sydney, or 13:00 in summer time. The
  // message is there because the morning was reckoned in the time zone of the workspace. With no
  // assignee it goes to the owner, who made the task.
  const { data } = await client.from('notifications').select('message').eq('type', 'task_reminder')
  expect(data).toEqual([{ message: 'Glaze' }])
})

it('tells a manager once what their colleague is late with, where the team wants it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  // Two things are set on the editor's membership: whom they report to, and that this person is to
  // hear of late work.
  await owner.client
    .from('memberships')
    .update({ reports_to: owner.userId, notification_escalation_enabled: true })
    .eq('user_id', editor.userId)
    .throwOnError()
  const late = {
    workspace_id,
    due_date: new Date(Date.now() - 60_000).toISOString(),
    due_time_specified: true,
    status: 'todo',
    is_private: false,
  }
  // Each row after the first differs from it in a single respect: finished, declined, private, or
  // the manager's own. Whichever message turned up besides "Fire" would point to the rule that
  // failed.
  const tasks = [
    { ...late, title: 'Fire', assigned_to: editor.userId },
    { ...late, title: 'Done', assigned_to: editor.userId, status: 'done' },
    { ...late, title: 'Declined', assigned_to: editor.userId, status: 'rejected' },
    { ...late, title: 'Private', assigned_to: editor.userId, is_private: true },
    { ...late, title: 'Own', assigned_to: owner.userId },
  ]
  await editor.client.from('hub_tasks').insert(tasks).throwOnError()
  await runJobs('tell-of-late-tasks', new Date())
  // Runs again as if 20 minutes had passed. The task is still late, but the manager has been told
  // and gets no second message.
  await runJobs('tell-of-late-tasks', new Date(Date.now() + 20 * 60_000))
  const { data } = await owner.client.from('notifications').select('title, message').eq('type', 'task_late')
  expect(data).toEqual([{ title: 'editor is late with a task', message: 'Fire' }])
})

it('puts the follow-ups of a deal into the trash with it, and brings them back', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const deal = crypto.randomUUID()
  await client.from('hub_deals').insert({ id: deal, workspace_id, name: 'Plates' }).throwOnError()
  const task = { workspace_id, title: 'Call', related_deal_id: deal }
  // Both tasks belong to the deal, but the first alone has the source crm. That is what makes it a
  // follow-up which shares the fate of the deal.
  await client
    .from('hub_tasks')
    .insert([{ ...task, source: 'crm' }, task])
    .throwOnError()
  // Puts the deal into the trash with a time, or takes it out with null, and then counts the tasks
  // that aren't deleted. The tasks themselves aren't touched here, so a change in the count comes
  // from the deal.
  const open = async (deleted_at: string | null) => {
    await client.from('hub_deals').update({ deleted_at }).eq('id', deal).throwOnError()
    return (await client.from('hub_tasks').select('id').is('deleted_at', null).throwOnError()).data.length
  }
  // With the deal in the trash the task without a source remains, which makes 1. Restoring the
  // deal brings the follow-up back, which makes 2.
  expect(await open(new Date().toISOString())).toBe(1)
  expect(await open(null)).toBe(2)
})
