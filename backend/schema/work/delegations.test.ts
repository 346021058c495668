/*
 * Takes one task from being handed to a bot, through a draft written by a job, to a comment that a
 * person has approved. The steps share that task and build on each other: there is no draft before
 * the job has run, and the approval at the end closes the delegation. `read` fetches the task with
 * its delegations and comments, so that each stage is compared in one piece.
 */
import { expect, it } from 'vitest'
import { newTeam, runJobs } from '~/tools/testPeople'

it('lets a bot prepare a draft, which becomes a comment once, as a person has changed it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('admin', 'viewer')
  const { client } = people.admin
  const task = { id: crypto.randomUUID(), workspace_id, title: 'Write the invitation', description: 'For the fair' }
  await client.from('hub_tasks').insert(task).throwOnError()
  const hand = (by: typeof client) => by.rpc('delegate_task', { p_task_id: task.id, p_bot: 'Pia' })
  // The viewer is refused first. The one queued delegation read further down therefore also shows
  // that this call left nothing behind.
  expect((await hand(people.viewer.client)).error).toBeTruthy()
  const { data: id } = await hand(client).throwOnError()
  const read = async () => {
    const { data } = await client
      .from('hub_tasks')
      .select('delegated_to, delegations:task_delegations(status, draft), comments:hub_task_comments(content)')
      .eq('id', task.id)
      .single()
      .throwOnError()
    return data
  }
  expect(await read()).toMatchObject({ delegated_to: 'Pia', delegations: [{ status: 'queued' }] })

  const change = (values: object) => client.from('hub_tasks').update(values).eq('id', task.id).throwOnError()
  // One that comes back from the trash has its draft.
  await change({ deleted_at: new Date().toISOString() })
  // The job runs while the task lies in the trash, and must write the draft all the same.
  await runJobs('draft-for-task')
  await change({ deleted_at: null })
  // Without a provider it follows from the task itself.
  const draft = { text: expect.stringContaining('For the fair') }
  expect(await read()).toMatchObject({ delegations: [{ status: 'needs_approval', draft }] })
  const waits = { p_workspace_id: workspace_id, p_until: new Date().toISOString() }
  const waiting = async () => (await client.rpc('read_catch_up', waits).throwOnError()).data
  expect(await waiting()).toMatchObject([{ drafts: [{ id, title: task.title, bot: 'Pia' }], tasks: [] }])
  // A finished task no longer waits for anybody, so its draft leaves the catch-up.
  await change({ status: 'done' })
  expect(await waiting()).toMatchObject([{ drafts: [] }])
  await change({ status: 'todo' })

  const approve = () => client.rpc('resolve_delegation', { p_id: id!, p_action: 'approve', p_text: 'Come to the fair' })
  // Sent together, as by a double click: exactly one may fail, and one comment may result.
  const answers = await Promise.all([approve(), approve()])
  expect(answers.filter(({ error }) => error)).toHaveLength(1)
  expect(await read()).toMatchObject({
    delegated_to: null,
    delegations: [{ status: 'done' }],
    comments: [{ content: 'Come to the fair' }],
  })
})
