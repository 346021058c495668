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
