/*
 * Checks the quarters, objectives and project links of one team, with three roles looking at the
 * same rows. The quarters come first because the objective needs the id of one, and the link needs
 * a key result of that objective. Reads that are not allowed come back empty, while writes that
 * are not allowed come back with an error.
 */
import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

it('keeps this quarter and the next, and of a private project only its people know what it serves', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const quarters = () => viewer.client.rpc('get_okr_cycles', { p_workspace_id: workspace_id }).throwOnError()
  // Two first visits at once must not make the quarters twice: the third call still finds two.
  await Promise.all([quarters(), quarters()])
  const { data } = await quarters()
  expect(data.map(({ is_current }) => is_current)).toEqual([false, true])

  const id = crypto.randomUUID()
  const goal = { p_id: id, p_workspace_id: workspace_id, p_cycle_id: data[1]!.id, p_title: 'Full shelves' }
  const write = (client: typeof owner.client) =>
    client.rpc('create_objective', { ...goal, p_key_results: ['14 stores', ' '] })
  expect((await write(viewer.client)).error).not.toBeNull()
  await write(editor.client).throwOnError()
  // The same id again, as after a lost answer: no error, and no second key result.
  await write(editor.client).throwOnError()
  const results = await viewer.client.from('hub_key_results').select('id, title').eq('objective_id', id).throwOnError()
  expect(results.data).toMatchObject([{ title: '14 stores' }])

  const project = { id: crypto.randomUUID(), workspace_id, name: 'Secret shop', visibility: 'private' }
  await owner.client.from('projects').insert(project).throwOnError()
  const link = { workspace_id, key_result_id: results.data[0]!.id, project_id: project.id }
  // The editor cannot open the private project, and so may not link to it either.
  expect((await editor.client.from('hub_okr_project_links').insert(link)).error).not.toBeNull()
  await owner.client.from('hub_okr_project_links').insert(link).throwOnError()
  const seenBy = async ({ client }: typeof owner) =>
    (await client.from('hub_okr_project_links').select('id')).data?.length
  expect([await seenBy(owner), await seenBy(editor)]).toEqual([1, 0])
  const deleted_at = new Date().toISOString()
  await owner.client.from('projects').update({ deleted_at }).eq('id', project.id).throwOnError()
  // With its project in the trash the link is hidden even from the owner. It is not lost:
  // restoring the project brings it back without a new insert.
  expect(await seenBy(owner)).toBe(0)
  await owner.client.from('projects').update({ deleted_at: null }).eq('id', project.id).throwOnError()
  expect(await seenBy(owner)).toBe(1)
})
