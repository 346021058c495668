import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

it('tells of leads and deals whoever they concern, unless the workspace has switched that off', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const news = async ({ client }: typeof owner) => {
    const read = client.from('notifications').select('title').eq('workspace_id', workspace_id).order('title')
    return (await read.throwOnError()).data.map(({ title }) => title)
  }
  const { client } = editor
  await client.from('hub_contacts').insert({ workspace_id, first_name: 'Kari', lead_status: 'new' }).throwOnError()
  const deal = { id: crypto.randomUUID(), workspace_id, name: 'Bowls', stage: 'lead', owner_id: owner.userId }
  await client.from('hub_deals').insert(deal).throwOnError()
  expect([await news(owner), await news(editor)]).toEqual([['Bowls is your deal now', 'New lead: Kari'], []])

  const off = { p_workspace_id: workspace_id, p_patch: { crm_notifications: { deal_won: false } } }
  await owner.client.rpc('patch_workspace_settings', off).throwOnError()
  const move = (stage: string) => client.from('hub_deals').update({ stage }).eq('id', deal.id).throwOnError()
  await move('won')
  await move('lost')
  expect(await news(owner)).toEqual(['Bowls is your deal now', 'Deal lost: Bowls', 'New lead: Kari'])
})
