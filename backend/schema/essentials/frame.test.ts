/*
 * Seeds an approval, a running job and a timer for the owner, then compares what read_frame gives
 * the owner, an editor of the same workspace and the owner of another one.
 */
import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

it('tells a person what waits for them, and nobody else', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const elsewhere = await newTeam('owner')
  const { owner, editor } = people
  const backend = backendItself()
  const of = { workspace_id: workspaceId }
  // Naming the owner as approver is what yields the one approval_requested under news; nothing
  // here inserts a notification.
  const approval = { ...of, entity_type: 'deal', approval_type: 'deal_discount', approver_ids: [owner.userId] }
  await backend.from('workflow_approvals').insert(approval).throwOnError()
  await backend
    .from('background_jobs')
    .insert({ user_id: owner.userId, kind: 'export', title: 'Contacts', status: 'running' })
    .throwOnError()
  const timer = { p_id: crypto.randomUUID(), p_workspace_id: workspaceId, p_start: new Date().toISOString() }
  await owner.client.rpc('keep_timer', timer).throwOnError()

  const frameOf = async ({ client }: typeof owner) =>
    (await client.rpc('read_frame', { p_workspace_id: workspaceId }).single().throwOnError()).data
  expect(await frameOf(owner)).toMatchObject({
    approvals: [{ entity_type: 'deal' }],
    jobs: [{ title: 'Contacts' }],
    news: [{ type: 'approval_requested', count: 1 }],
    timers: [{ id: timer.p_id }],
  })
  const nothing = { approvals: [], chat: [], jobs: [], mail: 0, news: [], signings: [], timers: [] }
  expect(await frameOf(editor)).toMatchObject(nothing)
  // A person from another workspace gets the same empty frame, not an error, though the id asked
  // for exists.
  expect(await frameOf(elsewhere.people.owner)).toMatchObject(nothing)
})
