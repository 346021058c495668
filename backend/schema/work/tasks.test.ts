import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

it('keeps status, pipeline and time of a task in step, from whichever side it is finished', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const [workflow_id, id] = [crypto.randomUUID(), crypto.randomUUID()]
  const [todo, review, done] = [0, 1, 2].map(() => crypto.randomUUID())
  await client.from('task_workflows').insert({ id: workflow_id, workspace_id, name: 'Launch' }).throwOnError()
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
  const change = async (values: { status?: string; workflow_status_id?: string }) => {
    const changed = client.from('hub_tasks').update(values).eq('id', id)
    const { data } = await changed.select('status, workflow_status_id, completed_at').single().throwOnError()
    return [data.status, data.workflow_status_id, data.completed_at !== null]
  }
  expect(await change({ status: 'done' })).toEqual(['done', done, true])
  expect(await change({ status: 'todo', workflow_status_id: review })).toEqual(['todo', review, false])
  expect(await change({ workflow_status_id: done })).toEqual(['done', done, true])
  expect(await change({ status: 'blocked' })).toEqual(['blocked', todo, false])
})

it('lets a viewer finish a task of their own, but neither pass it on nor touch others', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  const tasks = [viewer, owner].map(({ userId }) => ({ workspace_id, title: 'Sweep', assigned_to: userId }))
  await owner.client.from('hub_tasks').insert(tasks).throwOnError()
  const finished = await viewer.client
    .from('hub_tasks')
    .update({ status: 'done' })
    .eq('title', 'Sweep')
    .select('assigned_to')
  expect(finished.data).toEqual([{ assigned_to: viewer.userId }])
  const passedOn = await viewer.client.from('hub_tasks').update({ assigned_to: owner.userId }).eq('title', 'Sweep')
  expect(passedOn.status).toBe(403)
})
