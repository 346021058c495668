import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

it('keeps the pages that somebody in the workspace uses, or wants to keep, for everybody', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const other = await newTeam('owner')
  const used = async () => {
    const rows = people.viewer.client.from('workspace_nav_items').select('nav_item_id').eq('is_used', true)
    return (await rows.order('nav_item_id').throwOnError()).data?.map((row) => row.nav_item_id)
  }
  const task = { workspace_id: workspaceId, title: 'Fire the kiln' }
  const { client } = people.owner
  await client.from('hub_tasks').insert(task).throwOnError()
  expect(await used()).toEqual([])

  // The first record counts, also where others came before that stand on no page of their own.
  await client
    .from('hub_tasks')
    .insert([task, { ...task, tags: ['asset-request'] }])
    .throwOnError()
  const company = { workspace_id: workspaceId, name: 'Nordhem' }
  await client.from('hub_companies').insert([company, company]).throwOnError()
  await client.from('hub_companies').delete().eq('workspace_id', workspaceId).throwOnError()
  expect(await used()).toEqual(['/brand/requests', '/customers/companies'])

  const keep = { p_workspace_id: workspaceId, p_nav_item_id: '/retail' }
  await people.viewer.client.rpc('keep_nav_item', keep).throwOnError()
  expect(await used()).toContain('/retail')
  // A first venue fills further pages than the one that was kept.
  await client.from('epos_venues').insert({ workspace_id: workspaceId, name: 'Harbour shop' }).throwOnError()
  expect(await used()).toContain('/retail/menu')
  expect((await other.people.owner.client.rpc('keep_nav_item', keep)).error?.code).toBe('42501')
})
