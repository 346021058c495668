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

it('tells of nothing any more that is gone or that somebody else has now, and asks nobody about it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const unread = async ({ client }: typeof owner) => {
    const read = client.from('notifications').select('title').eq('workspace_id', workspace_id).eq('is_read', false)
    return (await read.order('title').throwOnError()).data.map(({ title }) => title)
  }
  const [bowls, plates, ticket] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  const deal = { workspace_id, stage: 'lead', owner_id: owner.userId }
  const { client } = editor
  await client
    .from('hub_deals')
    .insert([
      { ...deal, id: bowls, name: 'Bowls' },
      { ...deal, id: plates, name: 'Plates' },
    ])
    .throwOnError()
  const help = { id: ticket, workspace_id, subject: 'Broken', assigned_to: owner.userId }
  await client.from('hub_support_tickets').insert(help).throwOnError()
  const question = { workspace_id, entity_type: 'deal', approval_type: 'deal_discount', approver_ids: [owner.userId] }
  await client
    .from('workflow_approvals')
    .insert({ ...question, entity_id: bowls, message: 'A tenth less' })
    .throwOnError()
  expect(await unread(owner)).toEqual([
    'A tenth less waits for your approval',
    'A ticket is yours now',
    'Bowls is your deal now',
    'Plates is your deal now',
  ])
  await client.from('hub_deals').update({ owner_id: editor.userId }).eq('id', plates).throwOnError()
  await client.from('hub_support_tickets').update({ status: 'resolved' }).eq('id', ticket).throwOnError()
  expect(await unread(owner)).toEqual(['A tenth less waits for your approval', 'Bowls is your deal now'])
  await client.from('hub_deals').update({ deleted_at: new Date().toISOString() }).eq('id', bowls).throwOnError()
  expect(await unread(owner)).toEqual([])
  const { data: asked } = await owner.client.from('workflow_approvals').select('status').throwOnError()
  expect(asked).toEqual([{ status: 'cancelled' }])
  // For good it is gone without a way back.
  await client
    .from('workflow_approvals')
    .insert({ ...question, entity_id: plates, message: 'A fifth less' })
    .throwOnError()
  await owner.client.from('hub_deals').delete().eq('id', plates).throwOnError()
  expect(await unread(owner)).toEqual([])
})
