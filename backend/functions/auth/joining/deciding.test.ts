/*
 * Checks requests to join by an approved mail domain, how administrators decide on them, and how
 * access ends. The tests share one team and run in order: requests of earlier tests stay in the
 * table, and the last test ends the editor's access. Most steps call database functions as a
 * particular person, so that the refusals come from the database itself.
 */
import { beforeAll, expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam } from '~/tools/testPeople'

/**
 * Made once for all tests here, so what one of them changes is still there for the next.
 */
let team: Awaited<ReturnType<typeof newTeam<'owner' | 'admin' | 'editor'>>>
beforeAll(async () => {
  team = await newTeam('owner', 'admin', 'editor')
})

/**
 * Read as the backend, past the rights of any person. Oldest first, so at(-1) is the request made
 * last.
 */
const requests = async () => {
  const { data } = await backendItself()
    .from('workspace_join_requests')
    .select('id, email, status, note, requested_role')
    .eq('workspace_id', team.workspaceId)
    .order('created_at')
    .throwOnError()
  return data
}

// Follows one request from a refused attempt to its denial, then a second one that lapses with its
// domain.
it('takes requests from addresses of an approved domain, and tells who comes too late who was first', async () => {
  const { workspaceId: p_workspace_id, people } = team
  const { owner, admin, editor } = people
  const lina = await newPerson('Lina')
  // Gives the error code, or undefined where the request was taken.
  const ask = async () => (await lina.client.rpc('ask_to_join', { p_workspace_id })).error?.code
  const change = (client: typeof lina.client, p_domain: string, p_is_approved: boolean) =>
    client.rpc('change_approved_domain', { p_workspace_id, p_domain, p_is_approved })

  // No domain is approved yet, so asking is refused.
  expect(await ask()).toBe('42501')
  expect((await change(editor.client, 'people.example', true)).error?.code).toBe('42501')
  // A name without a dot is no domain, whoever enters it.
  expect((await change(owner.client, 'people', true)).error?.message).toBe('This is not a domain')
  // Two administrators at the same moment: neither change may overwrite the other. The blank and
  // the capital in the first one must not keep it from matching addresses at people.example.
  const both = await Promise.all([
    change(owner.client, ' People.example', true),
    change(admin.client, 'kiln.example', true),
  ])
  expect(both.map(({ error }) => error)).toEqual([null, null])
  expect(await ask()).toBeUndefined()
  // Whoever runs the platform may approve domains, too, and comes in by none.
  const operator = await newPerson('Kim')
  // Being on the platform's own staff closes this way in, although the address has the approved
  // domain.
  await backendItself().from('platform_users').insert({ user_id: operator.userId, role: 'support' }).throwOnError()
  expect((await operator.client.rpc('ask_to_join', { p_workspace_id })).error?.code).toBe('42501')

  const [first] = await requests()
  // Whoever asks by domain gets the lowest wish, viewer, without having named a role.
  expect(first).toMatchObject({ email: lina.email, status: 'pending', requested_role: 'viewer' })
  const decision = { p_request_id: first!.id }
  expect((await editor.client.rpc('approve_workspace_join_request', decision)).error?.code).toBe('42501')
  // A note of blanks only is stored as null, which the rows show below.
  await admin.client.rpc('deny_workspace_join_request', { ...decision, p_note: '  ' }).throwOnError()
  // The second decision fails and names who decided first, and the row stays denied.
  const late = await owner.client.rpc('approve_workspace_join_request', decision)
  expect(late.error?.message).toBe('admin has denied this request already')
  expect(await requests()).toMatchObject([{ status: 'denied', note: null }])
  const { data: ways } = await lina.client.rpc('my_ways_in')
  expect(ways).toMatchObject({ colleagues: [{ id: p_workspace_id, status: 'denied' }] })
  // A denied person can't simply ask again.
  expect(await ask()).toBe('42501')

  const bo = await newPerson('Bo')
  await bo.client.rpc('ask_to_join', { p_workspace_id }).throwOnError()
  // Answers with the domains that remain. Taking the domain away also cancels the request that was
  // waiting because of it.
  const { data: left } = await change(owner.client, 'people.example', false)
  expect(left).toEqual(['kiln.example'])
  expect((await requests()).at(-1)).toMatchObject({ email: bo.email, status: 'cancelled' })
})

// Tries direct changes to a waiting request as an administrator, of which only dismissing is
// allowed.
it('lets administrators dismiss requests, and never make one of somebody who did not ask', async () => {
  const { workspaceId: p_workspace_id, people } = team
  const { owner, admin } = people
  // The test before took this domain away again.
  await owner.client.rpc('change_approved_domain', { p_workspace_id, p_domain: 'people.example', p_is_approved: true })
  const [asker, stranger] = await Promise.all([newPerson('Dag'), newPerson('Kai')])
  await asker.client.rpc('ask_to_join', { p_workspace_id }).throwOnError()
  const p_request_id = (await requests()).at(-1)!.id
  // Writes to the table itself, not through the functions for deciding, and gives the error code
  // or undefined.
  const change = async (changes: { user_id?: string; requested_role?: string; status?: string }) =>
    (await admin.client.from('workspace_join_requests').update(changes).eq('id', p_request_id)).error?.code
  expect(await change({ user_id: stranger.userId })).toBe('42501')
  expect(await change({ requested_role: 'admin' })).toBe('42501')
  // Approving has to go through its function; setting the status alone would make no member.
  expect(await change({ status: 'approved' })).toBe('42501')
  expect(await change({ status: 'cancelled' })).toBeUndefined()
  const late = await owner.client.rpc('approve_workspace_join_request', { p_request_id })
  expect(late.error?.message).toBe('admin has dismissed this request already')
})

// Stands last, because the shared editor loses access here.
it('tells somebody whose time is over where that was, and spares owners and oneself', async () => {
  const { workspaceId, people } = team
  const { owner, admin, editor } = people
  const everybody = [owner, admin, editor].map(({ userId }) => userId)
  // A moment in the past, so access is over at once.
  const data = { user_ids: everybody, access_ends_at: '2020-07-01T00:00:00Z' }
  const body = { action: 'set_member_access_end', data }
  const end = (client: typeof owner.client) => callFunction(client, `workspace-api?tenant_id=${workspaceId}`, body)
  expect(await end(editor.client)).toEqual({ refused: 403 })
  // Three were named and one was changed: the owner is spared, and so is the admin who asks. Only
  // the editor is left.
  expect(await end(admin.client)).toEqual({ updated: 1 })
  const { data: ways } = await editor.client.rpc('my_ways_in')
  expect(ways).toMatchObject({ ended: [{ name: 'Test kiln', ended_at: '2020-07-01T00:00:00+00:00' }] })
})
