/*
 * Checks what the audit view adds to each event: the state before and after, the session and
 * address it came from, and an id shared by all that was done in one step. People first act
 * through their own clients, then an administrator reads the lines, and often the person who acted
 * reads them too, to see what is held back. The later tests cover sign-ins across two workspaces,
 * and files, links, tasks and portals, where private things must leave no line.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, newVisitor } from '~/tools/testPeople'

it('shows administrators what changed, and from where, with all that was done in the same step', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const contacts = ['Ingrid', 'Henrik'].map((first_name) => ({ id: crypto.randomUUID(), workspace_id, first_name }))
  // Both contacts go in with one request, so their lines must share a correlation_id. The update
  // below is a request of its own and gets another.
  await editor.client.from('hub_contacts').insert(contacts).throwOnError()
  await editor.client.from('hub_contacts').update({ job_title: 'Potter' }).eq('id', contacts[0]!.id).throwOnError()
  // Three changed fields of which only the city may come out again with its value.
  const details = {
    category: 'crm',
    changes: ['api_token', 'iban', 'city'].map((field) => ({ field, oldValue: 'a', newValue: 'b' })),
  }
  await editor.client.from('activity_log').insert({ workspace_id, action: 'account_updated', details }).throwOnError()

  const read = (client: typeof owner.client) =>
    client.from('audit_unified_v').select().eq('workspace_id', workspace_id).eq('actor_id', editor.userId)
  // The two created lines may have the same time, but they are of the same type, so their order
  // does not matter to the list below.
  const { data: events } = await read(owner.client).eq('source', 'activity').order('created_at').throwOnError()
  expect(events.map(({ event_type }) => event_type)).toEqual([
    'contact_created',
    'contact_created',
    'contact_updated',
    'account_updated',
  ])
  const [first, second, changed, told] = events
  expect(first?.correlation_id).toBe(second?.correlation_id)
  expect(first?.correlation_id).not.toBe(changed?.correlation_id)
  // Session and address differ from run to run, so only their presence is checked.
  expect(changed).toMatchObject({
    entity_id: contacts[0]!.id,
    before_state: { job_title: null },
    after_state: { job_title: 'Potter' },
    provider_type: 'otp',
    session_id: expect.any(String),
    ip_address: expect.any(String),
  })
  // The whole state is compared, so a value for api_token or iban would fail here. The metadata
  // may not even mention the iban by name.
  expect(told?.after_state).toEqual({ city: 'b' })
  expect(JSON.stringify(told?.metadata)).not.toContain('iban')

  // Colleagues may read many lines, but not where somebody was.
  const { data: seen } = await read(editor.client).eq('event_type', 'contact_updated').throwOnError()
  expect(seen).toMatchObject([{ after_state: { job_title: 'Potter' }, ip_address: null, session_id: null }])

  // Finds people by what an administrator types, here an email address. The same search by the
  // editor gives nothing, even for their own address.
  const found = async ({ client }: typeof owner, p_search: string) =>
    (await client.rpc('search_workspace_actor_ids', { p_workspace_id: workspace_id, p_search }).throwOnError()).data
  const { data: profile } = await owner.client.from('profiles').select('email').eq('user_id', editor.userId).single()
  expect(await found(owner, profile?.email ?? '')).toEqual([editor.userId])
  expect(await found(editor, profile?.email ?? '')).toEqual([])
})

it('tells from where somebody signed in to administrators where they work, and to no other ones', async () => {
  const [here, there] = await Promise.all([newTeam('owner', 'editor'), newTeam('owner')])
  const { email, password, userId: user_id } = here.people.editor
  // The editor of the first workspace becomes a viewer in the second as well, so one account
  // belongs to both.
  await backendItself()
    .from('memberships')
    .insert({ workspace_id: there.workspaceId, user_id, role: 'viewer' })
    .throwOnError()
  // A separate client signs in with the password, which makes the one sign-in that the lines below
  // speak of.
  const client = newVisitor()
  await client.auth.signInWithPassword({ email, password })
  const told = async ({ workspaceId, people: { owner } }: typeof there) => {
    const asked = owner.client.from('audit_unified_v').select('event_type, provider_type, ip_address')
    return (await asked.match({ workspace_id: workspaceId, actor_id: user_id, source: 'identity' }).throwOnError()).data
  }
  const signedIn = [{ event_type: 'sign_in', provider_type: 'email', ip_address: expect.any(String) }]
  // Membership alone does not pass a sign-in on: the second workspace learns nothing yet.
  expect([await told(here), await told(there)]).toEqual([signedIn, []])
  await callFunction(client, 'omnar-sso-bootstrap', { tenant_id: there.workspaceId })
  // Only after the function was called for the second workspace does its owner see the sign-in.
  // The first still has exactly one line.
  expect([await told(here), await told(there)]).toEqual([signedIn, signedIn])
  const own = await here.people.editor.client.from('identity_audit_log').select('id').throwOnError()
  // The person who signed in cannot read the underlying table either, not even for their own rows.
  expect(own.data).toEqual([])
})

it('tells of files, links, tasks and portals, and of nothing that people keep to themselves', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client, userId } = people.editor
  const [open, own] = [crypto.randomUUID(), crypto.randomUUID()]
  const { data: personal } = await client.rpc('ensure_personal_folder', {
    p_workspace_id: workspace_id,
    p_user_id: userId,
  })
  // One file lies in no folder and the other in the personal folder. Both are created and renamed
  // in the same requests, so only the folder can explain why just one is logged.
  const files = [
    { id: open, folder_id: null },
    { id: own, folder_id: personal },
  ].map((file) => ({ ...file, workspace_id, user_id: userId, name: 'Prices.pdf' }))
  await client.from('assets').insert(files).throwOnError()
  await client.from('assets').update({ name: 'Price list.pdf' }).in('id', [open, own]).throwOnError()
  const link = { id: crypto.randomUUID(), workspace_id, asset_id: open }
  await client.from('share_links').insert(link).throwOnError()
  await client.from('share_links').update({ is_active: false }).eq('id', link.id).throwOnError()
  // The same holds for the tasks: two alike, of which the second is private.
  const tasks = [false, true].map((is_private) => ({
    id: crypto.randomUUID(),
    workspace_id,
    title: 'Fire',
    is_private,
  }))
  await client.from('hub_tasks').insert(tasks).throwOnError()
  await client
    .from('hub_tasks')
    .update({ status: 'done' })
    .in(
      'id',
      tasks.map(({ id }) => id),
    )
    .throwOnError()
  const portal = { id: crypto.randomUUID(), workspace_id, name: 'Press', slug: `press-${crypto.randomUUID()}` }
  await client.from('portals').insert(portal).throwOnError()
  // A refusal would come back as a property of the result, so it is ruled out here, before the log
  // is read.
  expect(await callFunction(client, 'publish-portal', { portal_id: portal.id })).not.toHaveProperty('refused')

  const asked = { p_workspace_id: workspace_id, p_source: 'activity', p_actor_id: userId }
  const { data: lines } = await people.owner.client.rpc('get_unified_audit_log', asked).throwOnError()
  // The log is newest first, so it is reversed into the order of the steps above. The comparison
  // is exact: a line for the personal file or the private task would be one too many. Lines for
  // the link carry the file's name as it was after the renaming.
  expect(lines.map(({ event_type, entity_name }) => `${event_type} ${entity_name}`).toReversed()).toEqual([
    'file_created Prices.pdf',
    'file_renamed Price list.pdf',
    'share_link_created Price list.pdf',
    'share_link_revoked Price list.pdf',
    'task_created Fire',
    'task_completed Fire',
    'portal_created Press',
    'portal_published Press',
  ])
})
