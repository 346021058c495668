import { expect, it } from 'vitest'
import type { Json } from '~/packages/db/database.types'
import { newTeam } from '~/tools/testPeople'

it('changes only the settings that are named, also when two people do so at once', async () => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner', 'admin', 'editor')
  const { owner, admin, editor } = people
  const patch = ({ client }: typeof owner, p_patch: Json) =>
    client.rpc('patch_workspace_settings', { p_workspace_id, p_patch })
  await patch(owner, { crm_mode: 'b2b', company_details: { legal_name: 'Halden', days: [1, 2] }, old: 1 })
  await Promise.all([
    patch(owner, { company_details: { country: 'NO', days: [3] }, old: null }).throwOnError(),
    patch(admin, { company_details: { legal_name: 'Halden AS' } }).throwOnError(),
    admin.client.rpc('set_workspace_setting', { p_workspace_id, p_key: 'discovery', p_value: false }).throwOnError(),
  ])
  expect((await patch(editor, { crm_mode: 'b2c' })).status).toBe(403)
  expect((await owner.client.from('workspaces').update({ settings: {} }).eq('id', p_workspace_id)).status).toBe(403)
  const read = async () => (await editor.client.from('workspaces').select('settings').single().throwOnError()).data
  const company_details = { legal_name: 'Halden AS', country: 'NO', days: [3] }
  expect(await read()).toEqual({ settings: { crm_mode: 'b2b', discovery: false, company_details } })

  const p_value = { legal_name: 'Havn' }
  await owner.client.rpc('set_workspace_setting', { p_workspace_id, p_key: 'company_details', p_value }).throwOnError()
  expect((await read()).settings).toHaveProperty('company_details', p_value)
})

it('writes events in the name of whoever calls', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const { client, userId } = people.viewer
  const event = { p_workspace_id: workspaceId, p_event_type: 'deal_created', p_actor_id: people.owner.userId }
  const { data: id } = await client.rpc('record_event', event).throwOnError()
  const read = ({ client }: typeof people.owner) =>
    client.from('events').select('id, event_type, actor_id').throwOnError()
  // What happened names records that not everybody may see.
  expect((await read(people.viewer)).data).toEqual([])
  const { data } = await read(people.owner)
  expect(data).toEqual([{ id, event_type: 'DEAL_CREATED', actor_id: userId }])
})

it('gives each document a number of its own, and each person one folder', async () => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner', 'editor')
  const { client, userId: p_user_id } = people.editor
  const ask = { p_workspace_id, p_prefix: 'QT' }
  const numbers = await Promise.all(Array.from({ length: 5 }, () => client.rpc('next_document_number', ask)))
  expect(numbers.map(({ data }) => data).sort()).toEqual(['QT-00001', 'QT-00002', 'QT-00003', 'QT-00004', 'QT-00005'])

  const folders = await Promise.all(
    [1, 2].map(() => client.rpc('ensure_personal_folder', { p_workspace_id, p_user_id })),
  )
  expect(folders[0]?.data).toBeTruthy()
  expect(folders[1]?.data).toBe(folders[0]?.data)
  const foreign = await client.rpc('ensure_personal_folder', { p_workspace_id, p_user_id: people.owner.userId })
  expect(foreign.data).toBeNull()
})
