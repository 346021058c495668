import { expect, it } from 'vitest'
import { backendItself, newTeam, runJobs } from '~/tools/testPeople'

it('asks whoever looks after a supplier in their language to deal with its contract, once for each end', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  await editor!.client.from('profiles').update({ locale: 'de' }).eq('user_id', editor!.userId).throwOnError()
  const id = crypto.randomUUID()
  const row = { id, workspace_id: workspaceId, name: 'Aska', owner_user_ids: [editor!.userId] }
  await owner!.client
    .from('suppliers')
    .insert({ ...row, contract_end_date: '2031-03-05' })
    .throwOnError()
  const tasks = async () => {
    await runJobs('plan-contract-end')
    const { data } = await owner!.client
      .from('hub_tasks')
      .select('title, due_date')
      .match({ workspace_id: workspaceId, source: `supplier ${id}` })
      .is('deleted_at', null)
      .throwOnError()
    return data
  }
  expect(await tasks()).toEqual([{ title: 'Vertrag mit Aska endet am 5. März 2031', due_date: '2031-02-03' }])
  const { data: told } = await editor!.client.from('notifications').select('title').eq('type', 'task_assigned')
  expect(told).toHaveLength(1)
  await owner!.client.from('suppliers').update({ contract_end_date: '2031-04-05' }).eq('id', id).throwOnError()
  expect(await tasks()).toEqual([{ title: 'Vertrag mit Aska endet am 5. April 2031', due_date: '2031-03-06' }])
  await owner!.client.from('suppliers').update({ contract_end_date: null }).eq('id', id).throwOnError()
  expect(await tasks()).toEqual([])
  // Whoever looked after it has left.
  const gone = { workspace_id: workspaceId, user_id: editor!.userId }
  await backendItself().from('memberships').update({ archived: true }).match(gone).throwOnError()
  await owner!.client.from('suppliers').update({ contract_end_date: '2031-05-05' }).eq('id', id).throwOnError()
  expect(await tasks()).toHaveLength(1)
})
