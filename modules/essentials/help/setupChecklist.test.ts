/*
 * Tests the checklist from both ends: how a stored value is read, and, through the clients of a
 * newly made team, which steps count as done and whose checklist a member can change.
 */
import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'
import { normalizeSetupChecklistState } from './setupChecklist'

it('reads whatever is stored as a state', () => {
  const fresh = normalizeSetupChecklistState(null)
  expect(fresh).toMatchObject({ completed_steps: [], dismissed: false, collapsed: false, completed_at: null })
  expect(normalizeSetupChecklistState(['dismissed'])).toEqual(fresh)
  // Each field is judged alone: the three of a wrong type fall back to the fresh value, and the
  // two sound ones survive.
  const stored = { completed_steps: 'all', dismissed: 'true', collapsed: true, completed_at: 5, last_step_at: 'x' }
  expect(normalizeSetupChecklistState(stored)).toEqual({ ...fresh, collapsed: true, last_step_at: 'x' })
})

it('takes a step for done when its record is there', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const progress = async () => {
    const { data } = await client.rpc('get_setup_progress', { p_workspace_id: workspaceId }).throwOnError()
    return data
  }
  expect(await progress()).toEqual([])
  await client.from('hub_contacts').insert({ workspace_id: workspaceId, first_name: 'Ingrid' }).throwOnError()
  await client.from('workspace_invitations').insert({ workspace_id: workspaceId, email: 'a@b.example' }).throwOnError()
  // An invitation is enough for `team`; nobody has accepted it here.
  expect(await progress()).toEqual(['contact', 'team'])
})

it('lets each member close the checklist for themselves only', async () => {
  const { workspaceId, people } = await newTeam('editor', 'viewer')
  // The viewer's client makes both updates and only the row differs. `select` returns the rows
  // that were changed, so their number tells whether the update took effect.
  const close = (userId: string) =>
    people.viewer.client
      .from('memberships')
      .update({ setup_checklist: { dismissed: true } })
      .match({ workspace_id: workspaceId, user_id: userId })
      .select('user_id')
  expect((await close(people.viewer.userId)).data).toHaveLength(1)
  expect((await close(people.editor.userId)).data ?? []).toHaveLength(0)
})
