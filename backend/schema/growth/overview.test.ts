import { expect, it } from 'vitest'
import { backendItself, newTeam, newVisitor } from '~/tools/testPeople'

it('keeps for each person which cards they see, in which order and how wide', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const arrange = (p_widgets: object[]) =>
    people.editor.client
      .rpc('arrange_dashboard', { p_workspace_id: workspaceId, p_widgets: JSON.parse(JSON.stringify(p_widgets)) })
      .throwOnError()
  await arrange([
    { kind: 'contacts', size: 'small' },
    { kind: 'deals', size: 'large' },
  ])
  await arrange([
    { kind: 'deals', size: 'medium' },
    { kind: 'files', size: 'small' },
  ])
  const cards = ({ client }: typeof people.owner) =>
    client
      .from('dashboard_widgets')
      .select('kind, size, position')
      .eq('workspace_id', workspaceId)
      .order('position')
      .throwOnError()
  expect((await cards(people.editor)).data).toEqual([
    { kind: 'deals', size: 'medium', position: 0 },
    { kind: 'files', size: 'small', position: 1 },
    { kind: 'contacts', size: 'small', position: null },
  ])
  expect((await cards(people.owner)).data).toEqual([])
})

it('tells what happened with customers once, what matters most by itself, and money only to those who may see it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client, userId } = people.owner
  const activity = async (wanted: object = {}, by = client) =>
    (await by.rpc('customer_activity', { p_workspace_id: workspace_id, ...wanted }).throwOnError()).data
  const [deal] = (await client.from('hub_deals').insert({ workspace_id, name: 'Cups: 40' }).select('id').throwOnError())
    .data
  await client.from('hub_deals').update({ stage: 'Closed Won' }).eq('id', deal!.id).throwOnError()
  await client
    .from('hub_companies')
    .insert(Array.from({ length: 30 }, (_, index) => ({ workspace_id, name: `Hus ${index}` })))
    .throwOnError()
  await client
    .from('hub_crm_activities')
    .insert({ workspace_id, activity_type: 'CALL', subject: 'Price', contact_id: null })
    .throwOnError()
  const log = (action: string, details: object) => ({ workspace_id, user_id: userId, action, details: { ...details } })
  await client
    .from('activity_log')
    .insert([log('invoice_created', { category: 'finance', entity_type: 'invoice', entity_name: 'K-1' })])
    .throwOnError()

  const lines = await activity()
  expect(lines.map(({ kind, action, title, how_many }) => [kind, action, title, how_many])).toEqual([
    ['invoice', 'invoice_created', 'K-1', 1],
    ['call', 'call', 'Price', 1],
    ['company', 'created', 'Hus 0', 30],
    ['deal', 'won', 'Cups: 40', 1],
    ['deal', 'created', 'Cups: 40', 1],
  ])
  expect((await activity({ p_only_high: true })).map(({ action }) => action)).toEqual(['won'])
  expect((await activity({ p_kinds: ['call'] })).map(({ title }) => title)).toEqual(['Price'])
  const last = lines[2]!
  const earlier = await activity({ p_before: last.happened_at, p_before_id: last.id })
  expect(earlier.map(({ action }) => action)).toEqual(['won', 'created'])
  const rights = { module_permissions: { finance: 'none' } }
  await backendItself().from('memberships').update(rights).eq('user_id', people.editor.userId).throwOnError()
  expect((await activity({}, people.editor.client)).map(({ kind }) => kind)).not.toContain('invoice')
})

it('tells of the team: who was invited, who was removed and the new name', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client } = people.owner
  await client.from('workspace_invitations').insert({ workspace_id, email: 'bo@kiln.example' }).throwOnError()
  await client.from('workspaces').update({ name: 'New kiln' }).eq('id', workspace_id).throwOnError()
  await client
    .from('memberships')
    .update({ left_at: new Date().toISOString() })
    .eq('user_id', people.editor.userId)
    .throwOnError()
  const { data } = await client
    .rpc('customer_activity', { p_workspace_id: workspace_id, p_kinds: ['team'] })
    .throwOnError()
  expect(data.map(({ action, details }) => [action, details])).toEqual([
    ['member_removed', { category: 'team', email: people.editor.email }],
    ['workspace_renamed', { category: 'team', new_name: 'New kiln' }],
    ['invitation_sent', { category: 'team', invited_email: 'bo@kiln.example' }],
  ])
})

it('shows reactions and comments on announcements to colleagues, and to no other company', async () => {
  const [ours, theirs] = await Promise.all([newTeam('owner', 'editor'), newTeam('owner')])
  const { workspaceId: workspace_id } = ours
  const news = { title: 'New glazes', is_draft: false }
  const { data: announcement } = await backendItself()
    .from('platform_announcements')
    .insert(news)
    .select('id')
    .single()
    .throwOnError()
  const about = { workspace_id, announcement_id: announcement.id }
  await ours.people.owner.client
    .from('announcement_reactions')
    .insert({ ...about, reaction: '🎉' })
    .throwOnError()
  await ours.people.owner.client
    .from('announcement_comments')
    .insert({ ...about, content: 'At last' })
    .throwOnError()
  const seenBy = async ({ client }: typeof ours.people.owner) => {
    const tables = ['announcement_reactions', 'announcement_comments'] as const
    const found = await Promise.all(
      tables.map((table) => client.from(table).select('id').eq('announcement_id', announcement.id).throwOnError()),
    )
    return found.map(({ data }) => data.length)
  }
  expect(await seenBy(ours.people.editor)).toEqual([1, 1])
  expect(await seenBy(theirs.people.owner)).toEqual([0, 0])
  const { data: changed } = await ours.people.editor.client
    .from('announcement_comments')
    .update({ content: 'Too late' })
    .eq('announcement_id', announcement.id)
    .select('id')
  expect(changed).toEqual([])
})

it('counts how links are used, also those who did not know the password', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client, userId } = people.owner
  const { data: folder } = await client
    .from('folders')
    .insert({ workspace_id, name: 'Press', user_id: userId })
    .select('id')
    .single()
    .throwOnError()
  const links = Array.from({ length: 3 }, () => ({ id: crypto.randomUUID(), workspace_id, folder_id: folder.id }))
  await client.from('share_links').insert(links).throwOnError()
  const { data: link } = await client.functions.invoke('link-address', {
    body: { kind: 'file', id: links[0]!.id, password: 'celadon' },
  })
  await newVisitor().rpc('open_link', { p_kind: 'file', p_address: link.secret, p_password: 'cobalt' }).throwOnError()
  const { data } = await client.rpc('sharing_analytics', { p_workspace_id: workspace_id }).throwOnError()
  expect(data).toMatchObject({
    activeLinks: 3,
    passwordProtected: 1,
    totalViews: 1,
    failedAttempts: 1,
    recentAccesses: [{ asset_name: 'Press', success: false }],
    topSharedAssets: [{ asset_name: 'Press', link_count: 3, access_count: 1 }],
  })
})
