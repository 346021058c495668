import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

it("tells each person what presses them, and nothing of a colleague's", async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const backend = backendItself()
  const of = { workspace_id: workspaceId }
  const deal = { ...of, stage: 'proposal', owner_id: owner.userId, expected_close_date: '2026-05-20' }
  const deals = [
    { ...deal, name: 'small', value: 10 },
    { ...deal, name: 'large', value: 900 },
    { ...deal, name: 'won', value: 5000, stage: 'won' },
  ]
  await backend.from('hub_deals').insert(deals).throwOnError()
  const tasks = [
    { ...of, title: 'late', assigned_to: editor.userId, due_date: '2026-05-13', status: 'todo' },
    { ...of, title: 'due today', assigned_to: editor.userId, due_date: '2026-05-14', status: 'todo' },
    { ...of, title: 'done', assigned_to: owner.userId, due_date: '2026-05-01', status: 'done' },
  ]
  await backend.from('hub_tasks').insert(tasks).throwOnError()
  const approval = { ...of, entity_type: 'deal', approval_type: 'deal_discount', trigger_context: { title: 'Price' } }
  await backend.from('workflow_approvals').insert(approval).throwOnError()

  const factsOf = async ({ client }: typeof owner) => {
    const scope = { p_workspace_id: workspaceId, p_today: '2026-05-14' }
    const { data } = await client.rpc('get_home_facts', scope).throwOnError()
    return data.map(({ fact, label, total }) => [fact, label, total])
  }
  expect(await factsOf(owner)).toEqual([
    ['deal_closing', 'large', 2],
    ['approval', 'Price', 1],
  ])
  expect(await factsOf(editor)).toEqual([['task_overdue', 'late', 1]])
})
