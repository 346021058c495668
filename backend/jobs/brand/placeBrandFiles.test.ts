import { expect, it } from 'vitest'
import { newTeam, runJobs } from '~/tools/testPeople'

it('takes a file out of the public ones while its folder is for some people, and brings it back', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { client } = people.owner
  const own = { workspace_id: workspaceId }
  const [top, below, group, id] = [0, 1, 2, 3].map(() => crypto.randomUUID()) as [string, string, string, string]
  const folders = [
    { ...own, id: top, name: 'Press kit', parent_id: null },
    { ...own, id: below, name: 'Portraits', parent_id: top },
  ]
  await client.from('brand_hub_folders').insert(folders).throwOnError()
  await client
    .from('user_groups')
    .insert({ ...own, id: group, name: 'Press' })
    .throwOnError()
  const key = `${workspaceId}/brand_hub_assets/${id}/maya.txt`
  await client.storage.from('brand-assets').upload(key, 'Maya')
  const file_url = `/storage/v1/object/public/brand-assets/${key}`
  await client
    .from('brand_hub_assets')
    .insert({ ...own, id, name: 'Maya', folder_id: below, file_url, data: {} })
    .throwOnError()

  const stored = async () => (await client.from('brand_hub_assets').select('file_url, data').single()).data
  const isRead = async (bucket: string, { client: reader } = people.editor) =>
    (await reader.storage.from(bucket).createSignedUrl(key, 60)).data !== null
  const limitTo = (p_group_ids: string[]) => {
    const folder = { p_id: top, p_workspace_id: workspaceId, p_name: 'Press kit', p_group_ids }
    return client.rpc('save_brand_folder', folder).throwOnError()
  }
  expect(await isRead('brand-assets')).toBe(true)
  for (const _ of ['once', 'and again']) {
    await limitTo([group])
    await runJobs('place-brand-files')
    expect(await stored()).toEqual({ file_url: `/storage/v1/object/assets/${key}`, data: { storageKey: key } })
    expect([await isRead('assets'), await isRead('brand-assets')]).toEqual([false, false])
    expect(await isRead('assets', people.owner)).toBe(true)
    await limitTo([])
    await runJobs('place-brand-files')
    expect(await stored()).toEqual({ file_url, data: { storageKey: null } })
  }
})
