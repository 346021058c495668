import { expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newTeam } from '~/tools/testPeople'

it('leaves what was shared out of a closed place to whom it belongs: colleagues read it, or change its pages', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const backend = backendItself()
  const newFolder = async (row: object) => {
    const folder = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Fair', ...row }
    await backend.from('folders').insert(folder).throwOnError()
    return folder.id
  }
  const open = await newFolder({})
  const own = await newFolder({ is_personal: true, user_id: owner.userId })
  const share = async (role: string, project: object) => {
    const id = crypto.randomUUID()
    await askProjects(owner, 'POST', { id, name: role, workspace_id: workspaceId, pages: [], ...project })
    const grant = { design_id: id, email: editor.email, role, notify: false }
    expect(await callFunction(owner.client, 'grant-design-access', grant)).toEqual({})
    return id
  }
  const letter = { project_type: 'document' }
  const poster = { folder_id: own }
  const read = [await share('viewer', letter), await share('viewer', poster)]
  const edited = [await share('editor', letter), await share('editor', poster)]
  const all = [...read, ...edited]

  const place = { action: 'move', projects: all.map((id) => ({ id, folder_id: open })) }
  expect(await callFunction(editor.client, 'studio-project-lifecycle', place)).toMatchObject({ skipped: all })
  expect(await askProjects(editor, 'PATCH', { ids: all, action: 'delete' })).toMatchObject({ skipped: all })
  for (const table of ['workspace_document_projects', 'workspace_design_projects'] as const) {
    const rows = () => editor.client.from(table)
    const renamed = await rows().update({ name: 'Mine' }).in('id', all).select('id').throwOnError()
    expect(renamed.data).toEqual([{ id: expect.toBeOneOf(edited) }])
    expect((await rows().update({ folder_id: open }).in('id', all)).error?.code).toBe('42501')
    expect((await rows().delete().in('id', all).select('id').throwOnError()).data).toEqual([])
  }
  for (const design_id of read) {
    const more = { design_id, email: editor.email, role: 'editor', notify: false }
    expect(await callFunction(editor.client, 'grant-design-access', more)).toEqual({ refused: expect.any(Number) })
    const grants = editor.client.from('canvas_design_collaborators')
    expect((await grants.update({ role: 'editor' }).match({ design_id }).select('id').throwOnError()).data).toEqual([])
    const link = { design_id, workspace_id: workspaceId }
    expect((await editor.client.from('design_share_links').insert(link)).error?.code).toBe('42501')
    expect((await editor.client.from('design_access_settings').insert(link)).error?.code).toBe('42501')
  }
  expect(await askProjects(owner, 'PATCH', { ids: all, action: 'delete' })).toMatchObject({ skipped: [] })
  expect(await askProjects(editor, 'PATCH', { ids: all, action: 'erase' })).toMatchObject({ erased: [], skipped: all })
})

it('keeps protected documents from being deleted by others', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const folder = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Rules' }
  await backendItself().from('folders').insert(folder).throwOnError()
  const row = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'House rules', folder_id: folder.id }
  const documentsOf = ({ client }: typeof people.owner) => client.from('workspace_document_projects')
  await documentsOf(people.owner)
    .insert({ ...row, is_protected: true })
    .throwOnError()
  const remove = async (who: typeof people.owner) =>
    (await documentsOf(who).delete().eq('id', row.id).select('id').throwOnError()).data.length
  expect([await remove(people.editor), await remove(people.owner)]).toEqual([0, 1])
})

it('opens a workbook to its author alone, until they open it for the team, and to administrators once they have left', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'department_admin')
  const { owner, editor, department_admin: colleague } = people
  const id = crypto.randomUUID()
  await askProjects(editor, 'POST', { id, name: 'Salaries', workspace_id: workspaceId, project_type: 'sheet' })
  const open = async ({ client }: typeof owner, p_is_open: boolean) =>
    (await client.rpc('open_for_team', { p_project_id: id, p_is_open })).error?.code
  const seers = async () => {
    const rows = await Promise.all(
      [owner, editor, colleague].map(({ client }) => client.from('studio_projects').select('id').eq('id', id)),
    )
    return rows.map(({ data }) => data?.length)
  }
  expect(await seers()).toEqual([0, 1, 0])
  expect(await open(colleague, true)).toBe('42501')
  await open(editor, true)
  expect(await seers()).toEqual([1, 1, 1])
  expect(await open(colleague, false)).toBe('42501')
  await open(editor, false)
  expect(await seers()).toEqual([0, 1, 0])
  const left = { left_at: new Date().toISOString() }
  await backendItself().from('memberships').update(left).match({ user_id: editor.userId }).throwOnError()
  expect(await seers()).toEqual([1, 0, 0])
  await open(owner, true)
  expect(await seers()).toEqual([1, 0, 1])
})

it('lets whoever only reads in a folder of their group begin, copy and move nothing into it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const backend = backendItself()
  const [group, folder, plan, own] = Array.from({ length: 4 }, () => crypto.randomUUID())
  await backend.from('user_groups').insert({ id: group, workspace_id, name: 'Board' }).throwOnError()
  const seat = { workspace_id, group_id: group!, user_id: editor.userId }
  await backend.from('user_group_members').insert(seat).throwOnError()
  const become = (role: string) =>
    backend
      .from('user_group_members')
      .update({ role })
      .match({ group_id: group, user_id: editor.userId })
      .throwOnError()
  const limited = { restrictions: { visible_to_groups: [group!] }, user_id: owner.userId }
  await backend
    .from('folders')
    .insert({ id: folder, workspace_id, name: 'Board', ...limited })
    .throwOnError()
  await askProjects(owner, 'POST', { id: plan, name: 'Plan', workspace_id, pages: [], folder_id: folder })
  await askProjects(editor, 'POST', { id: own, name: 'Own', workspace_id, pages: [] })

  const rows = () => editor.client.from('workspace_design_projects')
  const add = async (wanted: object) => {
    const id = crypto.randomUUID()
    await askProjects(editor, 'POST', { id, ...wanted })
    const { data } = await rows().select('folder_id, is_for_team').eq('id', id).single().throwOnError()
    return data
  }
  const begin = () => add({ name: 'New', workspace_id, pages: [], folder_id: folder })
  const copy = () => add({ copy_of: plan })
  const place = { action: 'move', projects: [{ id: own, folder_id: folder }] }
  const move = () => callFunction(editor.client, 'studio-project-lifecycle', place)

  await become('member')
  expect(await begin()).toEqual({ folder_id: null, is_for_team: true })
  expect(await askProjects(editor, 'POST', { id: crypto.randomUUID(), copy_of: plan })).toMatchObject({ status: 403 })
  expect(await move()).toMatchObject({ skipped: [own] })
  const past = { workspace_id, name: 'Past the page', folder_id: folder }
  expect((await rows().insert(past)).error?.code).toBe('42501')
  expect((await rows().update({ folder_id: folder }).eq('id', own!)).error?.code).toBe('42501')

  await become('contributor')
  expect([await begin(), await copy()].map(({ folder_id }) => folder_id)).toEqual([folder, folder])
  expect(await move()).toMatchObject({ skipped: [] })
})
