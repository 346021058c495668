import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

it('lets administrators and those who run a group say who belongs to it, and nobody else', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const [sales, shop] = [crypto.randomUUID(), crypto.randomUUID()]
  const backend = backendItself()
  const groups = [sales, shop].map((id) => ({ id, workspace_id, name: id }))
  await backend.from('user_groups').insert(groups).throwOnError()
  const leader = { workspace_id, group_id: sales, user_id: editor.userId, role: 'admin' }
  await backend.from('user_group_members').insert(leader).throwOnError()

  const change = async ({ client }: typeof owner, group: string, p_adds: boolean, p_from?: string) => {
    const people = { p_group_ids: [group], p_user_ids: [viewer.userId], p_adds, p_from }
    return (await client.rpc('change_group_members', people)).error?.code
  }
  const groupsOfViewer = async () => {
    const rows = viewer.client.from('user_group_members').select('group_id').eq('user_id', viewer.userId)
    return (await rows.throwOnError()).data.map(({ group_id }) => group_id)
  }
  expect(await change(viewer, sales, true)).toBe('42501')
  expect(await change(editor, shop, true)).toBe('42501')
  expect(await change(editor, sales, true)).toBeUndefined()
  expect(await change(editor, shop, true, sales)).toBe('42501')
  expect(await groupsOfViewer()).toEqual([sales])
  expect(await change(owner, shop, true, sales)).toBeUndefined()
  expect(await groupsOfViewer()).toEqual([shop])
})

it.each([
  ['member', { adds: false, edits: false, bins: false }],
  ['contributor', { adds: true, edits: true, bins: false }],
  ['admin', { adds: true, edits: true, bins: true }],
])('lets a %s of a group do this with its files and tasks, whatever they may do elsewhere', async (role, may) => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  const backend = backendItself()
  const [group, folder, file, project, task, alone] = Array.from({ length: 6 }, () => crypto.randomUUID())
  await backend.from('user_groups').insert({ id: group, workspace_id, name: 'Board' }).throwOnError()
  const seat = { workspace_id, group_id: group!, user_id: viewer.userId, role }
  await backend.from('user_group_members').insert(seat).throwOnError()
  const limited = { restrictions: { visible_to_groups: [group!] }, user_id: owner.userId }
  await backend
    .from('folders')
    .insert({ id: folder, workspace_id, name: 'Board', ...limited })
    .throwOnError()
  const minutes = { id: file, workspace_id, name: 'Minutes', folder_id: folder, user_id: owner.userId }
  await backend.from('assets').insert(minutes).throwOnError()
  await backend
    .from('assets')
    .insert({ id: alone, workspace_id, name: 'Offer', ...limited })
    .throwOnError()
  await owner.client.from('projects').insert({ id: project, workspace_id, name: 'Merger' }).throwOnError()
  const access = { p_project_id: project!, p_visibility: 'private', p_members: [], p_group_ids: [group!] }
  await owner.client.rpc('set_project_access', access).throwOnError()
  await owner.client
    .from('hub_tasks')
    .insert({ id: task, workspace_id, title: 'Agenda', project_id: project })
    .throwOnError()

  const { client, userId } = viewer
  const worked = ({ data, error }: { data: unknown[] | null; error: unknown }) => !error && data?.length === 1
  const mine = { workspace_id, name: 'Mine', folder_id: folder, user_id: userId }
  const files = {
    adds: worked(await client.from('assets').insert(mine).select('id')),
    edits: worked(await client.from('assets').update({ title: 'May' }).eq('id', file!).select('id')),
    bins: worked(await client.from('assets').update({ state: 'deleted' }).eq('id', file!).select('id')),
  }
  const fileAlone = {
    edits: worked(await client.from('assets').update({ title: 'June' }).eq('id', alone!).select('id')),
    bins: worked(await client.from('assets').update({ state: 'deleted' }).eq('id', alone!).select('id')),
  }
  expect(fileAlone).toEqual({ edits: may.edits, bins: may.bins })
  const picture = new Blob(['picture'], { type: 'image/webp' })
  const stored = await client.storage.from('assets').upload(`${workspace_id}/assets/${alone}/320.webp`, picture)
  expect(!stored.error).toBe(may.edits)
  const elsewhere = `${crypto.randomUUID()}/assets/${alone}/320.webp`
  expect((await client.storage.from('assets').upload(elsewhere, picture)).error).not.toBeNull()
  const added = { workspace_id, title: 'Print it', project_id: project }
  const gone = { deleted_at: new Date().toISOString() }
  const tasks = {
    adds: worked(await client.from('hub_tasks').insert(added).select('id')),
    edits: worked(await client.from('hub_tasks').update({ priority: 'high' }).eq('id', task!).select('id')),
    bins: worked(await client.from('hub_tasks').update(gone).eq('id', task!).select('id')),
  }
  expect({ files, tasks }).toEqual({ files: may, tasks: may })
  const said = { workspace_id, task_id: task!, content: 'Done by Friday' }
  expect(worked(await client.from('hub_task_comments').insert(said).select('id'))).toBe(may.edits)
  // Nobody opens the project to themselves past their group.
  const opened = { workspace_id, project_id: project!, user_id: userId }
  expect(worked(await client.from('project_member_access').insert(opened).select('id'))).toBe(false)
})
