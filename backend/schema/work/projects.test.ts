/*
 * Drives projects, their tasks and workflows, the bin and absences through signed-in clients, and
 * compares what different people then see. Each test makes a team of its own, so several queries
 * name no workspace and still expect only that team's rows. `backendItself` writes where no person
 * should count as the author, and reads what no single person could see in full. A read that is
 * not allowed gives fewer rows, a refused function call gives an error, and the checks differ
 * accordingly.
 */
import { expect, it, vi } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

it('shows a private project and its tasks only to those to whom it was opened', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'admin', 'editor')
  const { owner, admin, editor } = people
  const id = crypto.randomUUID()
  await owner.client.from('projects').insert({ id, workspace_id, name: 'Second shop' }).throwOnError()
  await owner.client.from('hub_tasks').insert({ workspace_id, project_id: id, title: 'Compare rents' }).throwOnError()
  // Returns the answer without throwing, because one call below is meant to fail. The way through
  // JSON turns the loose objects into a value that the typed parameter accepts.
  const open = async (p_members: object[], p_group_ids: string[] = []) =>
    owner.client.rpc('set_project_access', {
      p_project_id: id,
      p_visibility: 'private',
      p_members: JSON.parse(JSON.stringify(p_members)),
      p_group_ids,
    })
  // Gives the number of projects and of tasks, so [1, 1] is full sight and [0, 0] none. Both are
  // asked for, as a task could leak although its project is hidden.
  const seenBy = async ({ client }: typeof owner) => {
    const projects = await client.from('projects').select('id').eq('id', id)
    const tasks = await client.from('hub_tasks').select('id').eq('project_id', id)
    return [projects.data?.length, tasks.data?.length]
  }
  // The address comes in capitals and with spaces around it and still has to find the editor. The
  // empty object names nobody and must not spoil the call. The owner is not in the list and keeps
  // access, while the admin gets none from the role alone.
  await open([{ invited_email: ` ${editor.email.toUpperCase()} ` }, {}])
  expect([await seenBy(owner), await seenBy(admin), await seenBy(editor)]).toEqual([
    [1, 1],
    [0, 0],
    [1, 1],
  ])
  // Also somebody who was invited can ask others in, and stays in without being named.
  const byEditor = { p_project_id: id, p_visibility: 'private', p_members: [], p_group_ids: [] }
  await editor.client.rpc('set_project_access', byEditor).throwOnError()
  expect(await seenBy(editor)).toEqual([1, 1])
  // A group that does not exist: nobody is locked out by the half of it.
  expect((await open([{ user_id: admin.userId }], [crypto.randomUUID()])).error).not.toBeNull()
  expect([await seenBy(admin), await seenBy(editor)]).toEqual([
    [0, 0],
    [1, 1],
  ])
})

it('closes the first project of a workspace, too, which nobody has made', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  // Here the function makes the project, not a person. There is no maker whose access could be
  // kept, so the one who closes it has to stay in.
  await owner.client.rpc('flow_provision_workspace_defaults', { p_workspace_id: workspaceId }).throwOnError()
  const read = async ({ client }: typeof owner) =>
    (await client.from('projects').select('id').eq('workspace_id', workspaceId).throwOnError()).data ?? []
  const [first] = await read(owner)
  const access = { p_project_id: first?.id ?? '', p_visibility: 'private', p_members: [], p_group_ids: [] }
  await owner.client.rpc('set_project_access', access).throwOnError()
  // The owner still finds the project after closing it, the editor no longer does.
  expect([await read(owner), await read(editor)]).toEqual([[first], []])
})

it('opens a private project to somebody else once nobody is left who may, and gives its tasks to nobody who may not', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'admin', 'editor')
  const { owner, admin, editor } = people
  // Makes a private project as the given person, opens it to the members and puts one task in it,
  // assigned to the editor.
  const add = async ({ client }: typeof owner, name: string, members: string[]) => {
    const id = crypto.randomUUID()
    await client.from('projects').insert({ id, workspace_id, name, visibility: 'private' }).throwOnError()
    const p_members = members.map((user_id) => ({ user_id }))
    const access = { p_project_id: id, p_visibility: 'private', p_members, p_group_ids: [] }
    await client.rpc('set_project_access', access).throwOnError()
    const task = { workspace_id, project_id: id, title: name, assigned_to: editor.userId }
    // Written by the system, so that it goes back to nobody.
    await backendItself().from('hub_tasks').insert(task).throwOnError()
  }
  // Nobody but the editor may open the first project. The second also belongs to the admin who
  // made it, so somebody remains there when the editor leaves.
  await add(editor, 'Own', [])
  await add(admin, 'Shared', [editor.userId])
  // Leaving is what sets everything off: no other call stands between this update and the two
  // reads below.
  await backendItself()
    .from('memberships')
    .update({ left_at: new Date().toISOString() })
    .eq('user_id', editor.userId)
    .throwOnError()
  const { data: seen } = await owner.client.from('projects').select('name').eq('visibility', 'private').throwOnError()
  // The owner gets the project that would otherwise be shut to everybody. The other one still has
  // the admin and stays hidden from the owner.
  expect(seen).toEqual([{ name: 'Own' }])
  const { data: tasks } = await backendItself()
    .from('hub_tasks')
    .select('title, assigned_to')
    .eq('workspace_id', workspace_id)
    .order('title')
    .throwOnError()
  // Each task goes to somebody who may open its project: the owner for the one just opened, the
  // admin for the shared one. Giving both to the owner would hand over a task the owner cannot
  // see.
  expect(tasks).toEqual([
    { title: 'Own', assigned_to: owner.userId },
    { title: 'Shared', assigned_to: admin.userId },
  ])
})

it('lets pages of colleagues know that a project was closed to them, and not which one', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const id = crypto.randomUUID()
  await owner.client.from('projects').insert({ id, workspace_id, name: 'Second shop' }).throwOnError()
  const heard: object[] = []
  // Listens to every kind of change, but only to rows of this workspace, since other tests write
  // to the same table.
  const rows = { event: '*' as const, schema: 'public', table: 'projects', filter: `workspace_id=eq.${workspace_id}` }
  const channel = editor.client.channel(`workspace-hub-${workspace_id}`, { config: { private: true } })
  // Waits until the subscription first reports back. The project may only be closed after that, as
  // nobody would hear an earlier change.
  await new Promise((resolve) => {
    channel.on('postgres_changes', rows, (change) => heard.push(change)).subscribe(resolve)
  })
  const access = { p_project_id: id, p_visibility: 'private', p_members: [], p_group_ids: [] }
  await owner.client.rpc('set_project_access', access).throwOnError()
  // The message comes on its own time, so this looks again for up to five seconds until exactly
  // one has arrived.
  await vi.waitFor(() => expect(heard).toHaveLength(1), 5000)
  expect(JSON.stringify(heard)).not.toMatch(`Second shop|${id}`)
  await editor.client.removeChannel(channel)
})

it('gives a workspace one workflow and one project, also when two people open it at once', async () => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  // Three calls at the same moment, two of them by the same person, as with two open tabs. None
  // may fail, and together they may leave no more than one call would.
  await Promise.all(
    [owner, editor, owner].map(({ client }) =>
      client.rpc('flow_provision_workspace_defaults', { p_workspace_id }).throwOnError(),
    ),
  )
  const { data } = await owner.client
    .from('projects')
    .select('name, workflow:task_workflows(name, statuses:task_workflow_statuses(name))')
    .eq('workspace_id', p_workspace_id)
  // The list has to have exactly this one entry, so a second project would fail here.
  expect(data).toMatchObject([{ name: 'General', workflow: { name: 'Standard Pipeline' } }])
  // Defaults that were written twice into the same workflow would show as more than four.
  expect(data?.[0]?.workflow?.statuses).toHaveLength(4)
})

it('keeps one order when two people drag at once, also where no room is left between tasks', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const [a, b, c, d] = [0, 1, 2, 3].map(() => crypto.randomUUID())
  // The places are 0, 1, 2 and 3, whole numbers without a gap. Nothing fits between the first two
  // tasks unless others move.
  const rows = [a, b, c, d].map((id, sort_order) => ({ id, workspace_id, title: `Task ${sort_order}`, sort_order }))
  await owner.client.from('hub_tasks').insert(rows).throwOnError()
  // One person puts the fourth task between the first and the second, the other puts the third
  // before the first. Both moves touch the same neighbours at once.
  await Promise.all([
    owner.client.rpc('place_task', { p_task_id: d!, p_after: a, p_before: b }).throwOnError(),
    editor.client.rpc('place_task', { p_task_id: c!, p_before: a }).throwOnError(),
  ])
  const { data } = await editor.client.from('hub_tasks').select('id, sort_order').order('sort_order')
  // Starting from a, b, c, d, the two moves give c, a, d, b, whichever of them comes first.
  expect(data?.map(({ id }) => id)).toEqual([c, a, d, b])
  // Two tasks with the same number would have no fixed order, so all four must differ.
  expect(new Set(data?.map(({ sort_order }) => sort_order)).size).toBe(4)
})

it('takes a status away only with a place for its tasks', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const [workflow_id, gone, kept] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  await client.from('task_workflows').insert({ id: workflow_id, workspace_id, name: 'Kiln' }).throwOnError()
  // Both statuses carry the same name, so only the id can tell them apart. The second one ends a
  // task.
  const p_statuses = [gone, kept].map((id) => ({ id, name: 'Firing', is_done: id === kept }))
  await client.rpc('save_task_statuses', { p_workflow_id: workflow_id, p_statuses }).throwOnError()
  const task = { workspace_id, title: 'Fire', workflow_id, workflow_status_id: gone }
  await client.from('hub_tasks').insert(task).throwOnError()
  // A status cannot be the new place for its own tasks, as it is about to go.
  expect((await client.rpc('delete_task_status', { p_status_id: gone, p_move_to: gone })).error).not.toBeNull()
  await client.rpc('delete_task_status', { p_status_id: gone, p_move_to: kept }).throwOnError()
  const { data } = await client.from('hub_tasks').select('workflow_status_id, status').eq('workspace_id', workspace_id)
  // The task takes on the meaning of its new place, too: that status ends tasks, so the plain
  // status becomes done.
  expect(data).toEqual([{ workflow_status_id: kept, status: 'done' }])
})

it('lets the tasks of a project go on in its new workflow, under the same names where these are there', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const [workflow_id, project_id] = [crypto.randomUUID(), crypto.randomUUID()]
  // One status asks for an approval. A change of workflow must carry tasks into it all the same.
  const p_statuses = ['Planned', 'Firing', 'Tested'].map((name) => ({
    id: crypto.randomUUID(),
    name,
    is_done: name === 'Tested',
    requires_approval: name === 'Firing',
  }))
  await client.from('task_workflows').insert({ id: workflow_id, workspace_id, name: 'Kiln' }).throwOnError()
  await client.rpc('save_task_statuses', { p_workflow_id: workflow_id, p_statuses }).throwOnError()
  await client.from('projects').insert({ id: project_id, workspace_id, name: 'Kiln', workflow_id }).throwOnError()
  // One task for each status, with the name of the status as its title. The title later tells
  // where a task came from.
  const tasks = p_statuses.map(({ id, name }) => ({ title: name, workflow_status_id: id }))
  const place = { workspace_id, project_id, workflow_id }
  await client
    .from('hub_tasks')
    .insert(tasks.map((task) => ({ ...place, ...task })))
    .throwOnError()
  const copy = { p_workflow_id: workflow_id, p_name: 'Fair', p_prefix: 'FAI' }
  const { data: own } = await client.rpc('duplicate_task_workflow', copy).throwOnError()
  // Takes one name out of the copy, so that one task finds no namesake there.
  await client.from('task_workflow_statuses').delete().eq('workflow_id', own!).eq('name', 'Planned').throwOnError()
  // Only the project is changed here. Its tasks have to follow by themselves.
  await client.from('projects').update({ workflow_id: own! }).eq('id', project_id).throwOnError()
  const { data } = await client
    .from('hub_tasks')
    .select('title, workflow_id, status:task_workflow_statuses!hub_tasks_workflow_status_id_fkey(name)')
    .order('title')
  // Two tasks find their old names among the statuses of the copy. The one from the deleted status
  // goes to Firing, and does not keep pointing at the old workflow.
  expect(data).toEqual([
    { title: 'Firing', workflow_id: own, status: { name: 'Firing' } },
    { title: 'Planned', workflow_id: own, status: { name: 'Firing' } },
    { title: 'Tested', workflow_id: own, status: { name: 'Tested' } },
  ])
})

it('takes the tasks of a project into the bin and back, without those that lay there before', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const project_id = crypto.randomUUID()
  await client.from('projects').insert({ id: project_id, workspace_id, name: 'Fair' }).throwOnError()
  // This task went into the bin on its own, days before the project. The different time is what
  // sets it apart.
  const binned = { workspace_id, project_id, title: 'Old', deleted_at: '2026-05-01T08:00:00Z' }
  await client.from('hub_tasks').insert(binned).throwOnError()
  await client.from('hub_tasks').insert({ workspace_id, project_id, title: 'Book the van' }).throwOnError()
  const bin = (deleted_at: string | null) =>
    client.from('projects').update({ deleted_at }).eq('id', project_id).throwOnError()
  const left = async () => (await client.from('hub_tasks').select('title').is('deleted_at', null)).data
  // The project takes the one task that is left with it, so no task remains outside the bin.
  await bin('2026-05-14T08:00:00Z')
  expect(await left()).toEqual([])
  await bin(null)
  // Only the task that went with the project comes back. The older one was thrown away for itself
  // and stays there.
  expect(await left()).toEqual([{ title: 'Book the van' }])
  // The project tells of them all: thousands of lines more would take longer than a request may.
  const told = client.from('activity_log').select('action').like('action', '%\\_trashed').throwOnError()
  // The backslash in the pattern makes the underscore a plain character and not a wildcard. One
  // entry for the project is all there may be, and none for the task that went along.
  expect((await told).data).toEqual([{ action: 'project_trashed' }])
})

it('leaves nothing of a private project to others when it is deleted for good', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const id = crypto.randomUUID()
  const project = { id, workspace_id, name: 'Second shop', visibility: 'private' }
  // The editor makes it, so the owner cannot open it at any time in this test.
  await editor.client.from('projects').insert(project).throwOnError()
  const task = { id: crypto.randomUUID(), workspace_id, project_id: id, title: 'Compare rents' }
  await editor.client.from('hub_tasks').insert(task).throwOnError()
  await editor.client.from('projects').update({ deleted_at: new Date().toISOString() }).eq('id', id).throwOnError()
  // Erasing comes after the project was put into the trash, and has to take the task along.
  await editor.client.rpc('erase_trash_item', { p_kind: 'project', p_id: id }).throwOnError()
  // A task that outlived its project could turn up in either list, and for the owner it would be
  // news of something private. So both people look in both places.
  for (const { client } of [owner, editor]) {
    expect((await client.from('hub_tasks').select('title').throwOnError()).data).toEqual([])
    expect((await client.rpc('get_unified_trash', { p_workspace_id: workspace_id }).throwOnError()).data).toEqual([])
  }
})

it('tells colleagues when somebody is away, but not what that person has only asked for', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const leave = { workspace_id, user_id: viewer.userId, leave_type: 'sick', end_date: '2026-05-20' }
  // The keys are start dates, the values what is decided. With undefined the request is left
  // waiting. All three end on the 20th.
  const decisions = { '2026-05-18': 'approved', '2026-05-19': undefined, '2026-05-17': 'rejected' }
  for (const [start_date, p_decision] of Object.entries(decisions)) {
    const id = crypto.randomUUID()
    await owner.client
      .from('leave_requests')
      .insert({ ...leave, id, start_date })
      .throwOnError()
    if (p_decision) await owner.client.rpc('decide_leave_request', { p_request_id: id, p_decision }).throwOnError()
  }
  // All three requests start within these days and end after them, so what is missing from an
  // answer is missing because of its status.
  const request = {
    p_workspace_id: workspace_id,
    p_user_ids: [viewer.userId],
    p_from: '2026-05-14',
    p_to: '2026-05-19',
  }
  const seenBy = async ({ client }: typeof owner) =>
    (await client.rpc('absences_of', request)).data?.map(({ status }) => status)
  // The colleague learns only of the approved days. The person concerned and the owner also see
  // the request that still waits, and the rejected one is shown to none of them.
  expect([await seenBy(editor), await seenBy(viewer), await seenBy(owner)]).toEqual([
    ['approved'],
    ['approved', 'pending'],
    ['approved', 'pending'],
  ])
})

it('knows where something happened last, for each person among what they may open', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const [fair, shop] = [crypto.randomUUID(), crypto.randomUUID()]
  const projects = [
    { id: fair, workspace_id, name: 'Fair' },
    { id: shop, workspace_id, name: 'A second shop', visibility: 'private' },
  ]
  await owner.client.from('projects').insert(projects).throwOnError()
  // Goes in before the task of the private project, so that the other project has the latest event
  // at first.
  const task = { id: crypto.randomUUID(), workspace_id, title: 'Book the van' }
  await owner.client
    .from('hub_tasks')
    .insert({ ...task, project_id: fair })
    .throwOnError()
  await owner.client.from('hub_tasks').insert({ workspace_id, title: 'Compare rents', project_id: shop }).throwOnError()
  const latest = async ({ client }: typeof owner) =>
    (await client.rpc('latest_project', { p_workspace_id: workspace_id })).data
  // The latest event is in the private shop, which only the owner may open. For the editor the
  // answer is the fair, rather than nothing or an id they cannot use.
  expect([await latest(owner), await latest(editor)]).toEqual([shop, fair])
  const comment = { workspace_id, task_id: task.id, content: 'The small one is enough' }
  await editor.client.from('hub_task_comments').insert(comment).throwOnError()
  // A comment counts as an event as well, also one by somebody else: the owner's answer moves from
  // the shop to the fair.
  expect(await latest(owner)).toBe(fair)
})

it('lets tasks end with a status that now ends them, and go on in another workflow when theirs is deleted', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const [kept, gone, project_id] = [0, 1, 2].map(() => crypto.randomUUID())
  const statuses = ['To do', 'Glazing', 'Done'].map((name) => ({ name, is_done: name === 'Done' }))
  // Both workflows get the same three status names under different ids, so that tasks of the
  // second can find their place in the first.
  for (const id of [kept!, gone!]) {
    await owner.client.from('task_workflows').insert({ id, workspace_id, name: 'Kiln' }).throwOnError()
    const p_statuses = statuses.map((status) => ({ ...status, id: crypto.randomUUID() }))
    await owner.client.rpc('save_task_statuses', { p_workflow_id: id, p_statuses }).throwOnError()
  }
  const project = { id: project_id, workspace_id, name: 'Fair', workflow_id: gone }
  await owner.client.from('projects').insert(project).throwOnError()
  const glazing = await owner.client
    .from('task_workflow_statuses')
    .select('id')
    .match({ workflow_id: gone, name: 'Glazing' })
    .single()
    .throwOnError()
  // The task starts in the middle status, which does not end tasks yet.
  const place = { workspace_id, project_id, workflow_id: gone, workflow_status_id: glazing.data.id }
  await owner.client
    .from('hub_tasks')
    .insert({ ...place, title: 'Cups' })
    .throwOnError()

  // Who made neither is refused, or an approval could be switched off by whoever needs it.
  const ends = async ({ client }: typeof owner, is_done: boolean) =>
    (await client.from('task_workflow_statuses').update({ is_done }).eq('id', glazing.data.id).select('id')).data
  expect(await ends(editor, true)).toEqual([])
  const [own, step] = [crypto.randomUUID(), crypto.randomUUID()]
  const steps = editor.client.from('task_workflow_statuses')
  // Adding a status to somebody else's workflow is refused with 403, unlike the update above,
  // which merely changes nothing.
  expect((await steps.insert({ workspace_id, workflow_id: gone!, name: 'Paid' })).status).toBe(403)
  await editor.client.from('task_workflows').insert({ id: own, workspace_id, name: 'Own' }).throwOnError()
  await steps.insert({ id: step, workspace_id, workflow_id: own, name: 'Paid' }).throwOnError()
  // The way round is shut, too: a status made in one's own workflow cannot be moved into one that
  // belongs to somebody else.
  expect((await steps.update({ workflow_id: gone! }).eq('id', step)).status).toBe(403)
  const task = async () => {
    const read = owner.client.from('hub_tasks')
    // Names the foreign key to follow from the task to its status. The plain status column is read
    // as `state` below, because the joined row already takes the name.
    const status = 'status:task_workflow_statuses!hub_tasks_workflow_status_id_fkey(name, workflow_id)'
    return (await read.select(`state:status, ${status}`).eq('title', 'Cups').single().throwOnError()).data
  }
  // Changes the status only, and the task standing in it has to become done.
  await ends(owner, true)
  expect(await task()).toEqual({ state: 'done', status: { name: 'Glazing', workflow_id: gone } })
  // Taken back before the deletion, so that the task is open again when its workflow goes.
  await ends(owner, false)
  await owner.client.from('task_workflows').delete().eq('id', gone!).throwOnError()
  // The task lands in the status of the same name in the remaining workflow and stays in progress.
  expect(await task()).toEqual({ state: 'in_progress', status: { name: 'Glazing', workflow_id: kept } })
})
