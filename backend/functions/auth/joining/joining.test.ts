/*
 * Checks the ways into a workspace from the side of whoever comes in: by invitation, by join link,
 * and back again after leaving. Invitations are mostly written straight into the table, so that
 * their token, state and dates can be chosen. Each test has its own team, and the order of steps
 * within a test matters, as each builds on the state left by the one before.
 */
import { expect, it } from 'vitest'
import { callFunction, backendItself, newPerson, newTeam, newVisitor } from '~/tools/testPeople'
import { invitationHash } from './invitations'

/**
 * The kind of client that both signed-in people and visitors have.
 */
type Client = ReturnType<typeof newVisitor>

/**
 * Stores the hash only and returns the token, the one moment at which it can be had. What is in
 * change overrides the defaults.
 */
async function newInvitation(workspace_id: string, email: string, change: object = {}) {
  const token = crypto.randomUUID()
  const invitation = { workspace_id, email, role: 'editor', token_hash: invitationHash(token), ...change }
  await backendItself().from('workspace_invitations').insert(invitation).throwOnError()
  return token
}

/**
 * Reads as the given client, so an empty list means that they see no membership, not that no row
 * exists.
 */
const roleIn = async (client: Client, userId: string) =>
  (await client.from('memberships').select('role').eq('user_id', userId).throwOnError()).data

// Shows the same invitation to a visitor, a stranger and the invited person, in this order, since
// the last of them uses it up.
it('lets the invited person in, with groups, and nobody else', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const lina = await newPerson('Lina')
  const group = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Studio' }
  await backendItself().from('user_groups').insert(group).throwOnError()
  const invitation_token = await newInvitation(workspaceId, lina.email, {
    created_by: people.owner.userId,
    group_ids: [group.id],
  })

  // Whoever holds the token may look without signing in, but accepting needs an account.
  const details = await callFunction(newVisitor(), 'invitation-details', { invitation_token })
  expect(details).toMatchObject({ status: 'open', email: lina.email, role: 'editor', workspace: { name: 'Test kiln' } })
  expect(details.inviter).toMatchObject({ display_name: 'owner' })
  expect(await callFunction(newVisitor(), 'accept-invitation', { invitation_token })).toEqual({ refused: 401 })
  const stranger = await newPerson()
  // A stranger with the link learns which address it is for and doesn't get in.
  expect(await callFunction(stranger.client, 'accept-invitation', { invitation_token })).toEqual({
    status: 'other_address',
    email: lina.email,
  })

  // Both calls start together. The row is locked while one is at work, so the other finds it
  // accepted and adds no second membership. Sorted, because either may come first.
  const twice = [1, 2].map(() => callFunction(lina.client, 'accept-invitation', { invitation_token }))
  expect((await Promise.all(twice)).map((answer) => answer.status).sort()).toEqual(['accepted', 'ok'])
  expect(await roleIn(lina.client, lina.userId)).toEqual([{ role: 'editor' }])
  const { data: groups } = await lina.client.from('user_group_members').select('group_id')
  expect(groups).toEqual([{ group_id: group.id }])
})

// Each case is one change to a good invitation, and the state it should lead to.
it.each([
  [{ status: 'cancelled' }, 'withdrawn'],
  [{ expires_at: '2020-01-01' }, 'expired'],
])('refuses an invitation with %o', async (change, status) => {
  const { workspaceId } = await newTeam('owner')
  const lina = await newPerson('Lina')
  const invitation_token = await newInvitation(workspaceId, lina.email, change)
  expect(await callFunction(lina.client, 'accept-invitation', { invitation_token })).toMatchObject({ status })
  // Refused must also mean that no membership was made.
  expect(await roleIn(lina.client, lina.userId)).toEqual([])
})

// Follows a request from asking through approval to membership, with attempts by people who may
// not decide.
it('lets a request by a join link wait until somebody with the right decides', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { client: owner } = people.owner
  // The link says owner, but the membership at the end is that of an admin.
  const link = { workspace_id: workspaceId, role: 'owner', require_approval: true }
  const { data: made } = await owner.from('workspace_invite_links').insert(link).select('code').single().throwOnError()
  // An editor sees no links, which shows as an empty list and not as an error.
  const hidden = await people.editor.client.from('workspace_invite_links').select('code')
  expect(hidden.data).toEqual([])

  const lina = await newPerson('Lina')
  const join = () => callFunction(lina.client, 'join-workspace', { code: made.code })
  expect(await join()).toMatchObject({ status: 'requested' })
  // Asked again, the waiting request is reported. No second one is made, as the single notice and
  // the single request below show.
  expect(await join()).toMatchObject({ status: 'requested' })
  const { data: news } = await owner.from('notifications').select('title, link').eq('type', 'member_request')
  expect(news).toEqual([{ title: `${lina.email} asks to join Test kiln`, link: '/settings/team' }])
  const details = await callFunction(lina.client, 'join-link-details', { code: made.code })
  expect(details).toMatchObject({ status: 'open', standing: 'requested' })
  const { data: requests } = await owner.from('workspace_join_requests').select('id, email').throwOnError()
  expect(requests).toMatchObject([{ email: lina.email }])
  const decision = { p_request_id: requests[0]!.id, p_decision: 'approved' }
  // Neither the person who asks nor an editor may approve. This function answers with success
  // false where others give an error.
  for (const client of [lina.client, people.editor.client]) {
    expect((await client.rpc('approve_join_request', decision)).data).toMatchObject({ success: false })
  }
  const tell = (client: Client) => callFunction(client, 'notify-join-decision', { requestId: requests[0]!.id })
  // As long as nothing is decided there is nothing to tell, so even the owner is refused.
  expect(await tell(owner)).toEqual({ refused: 403 })
  expect((await owner.rpc('approve_join_request', decision)).data).toEqual({ success: true })
  // The decision also marks the notice as read.
  const open = owner.from('notifications').select('title').match({ type: 'member_request', is_read: false })
  expect((await open.throwOnError()).data).toEqual([])
  expect([await tell(people.editor.client), await tell(owner)]).toEqual([{ refused: 403 }, { sent: true }])
  // The link now reports the membership instead of asking once more.
  expect(await join()).toMatchObject({ status: 'accepted' })
  expect(await roleIn(lina.client, lina.userId)).toEqual([{ role: 'admin' }])
})

// The link needs no approval, so the first visit admits at once, but a former member has to ask.
it('asks an administrator about somebody who was sent away and comes back by the same link', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client: owner } = people.owner
  const { data: group } = await owner
    .from('user_groups')
    .insert({ workspace_id, name: 'Glazing' })
    .select('id')
    .single()
  // Used for the link and again at the end, to compare the role.
  const within = { role: 'group_contributor', group_ids: [group!.id] }
  const links = owner.from('workspace_invite_links')
  const { data: link } = await links
    .insert({ workspace_id, ...within })
    .select('code')
    .single()
  const lina = await newPerson('Lina')
  const join = () => callFunction(lina.client, 'join-workspace', { code: link?.code })
  expect(await join()).toMatchObject({ status: 'ok' })
  // Archived, the row stays but is no longer live. That is what join finds when they come back.
  await owner.from('memberships').update({ archived: true }).eq('user_id', lina.userId).throwOnError()
  expect(await join()).toMatchObject({ status: 'requested' })
  expect(await roleIn(lina.client, lina.userId)).toEqual([])
  // They may have had another role.
  await backendItself().from('memberships').update({ role: 'viewer' }).eq('user_id', lina.userId).throwOnError()
  // Read as the owner, who is the one to decide. There must be exactly one request, or single
  // gives no data.
  const { data: request } = await owner.from('workspace_join_requests').select('id').single()
  const decision = { p_request_id: request!.id, p_decision: 'approved' }
  expect((await owner.rpc('approve_join_request', decision)).data).toEqual({ success: true })
  // The role comes from the link, not from the old membership, which was set to viewer above.
  expect(await roleIn(lina.client, lina.userId)).toEqual([{ role: within.role }])
})

// Goes through leaving and coming back several times, with invitations made before and after each
// departure.
it('lets nobody who was sent away back in by an older invitation, or into the groups of before', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const backend = backendItself()
  const group = { id: crypto.randomUUID(), workspace_id, name: 'Board' }
  await backend.from('user_groups').insert(group).throwOnError()
  const seat = { workspace_id, group_id: group.id, user_id: editor.userId }
  await backend.from('user_group_members').insert(seat).throwOnError()
  const accept = (invitation_token: string) => callFunction(editor.client, 'accept-invitation', { invitation_token })
  // Made while the editor is still a member, so it is older than the departure.
  const older = await newInvitation(workspace_id, editor.email)
  const left_at = new Date().toISOString()
  await owner.client.from('memberships').update({ left_at }).eq('user_id', editor.userId).throwOnError()
  // Leaving ended the invitation that was still open.
  expect(await accept(older)).toMatchObject({ status: 'withdrawn' })
  const next = await newInvitation(workspace_id, editor.email)
  // Made after the departure, so it works: once to get in, and then it only reports the
  // membership.
  expect([await accept(next), await accept(next)]).toMatchObject([{ status: 'ok' }, { status: 'accepted' }])
  await owner.client.from('memberships').update({ left_at }).eq('user_id', editor.userId).throwOnError()
  // The invitation was accepted, but that membership is over. It doesn't let the same person in a
  // second time.
  expect(await accept(next)).toMatchObject({ status: 'withdrawn' })
  expect(await accept(await newInvitation(workspace_id, editor.email))).toMatchObject({ status: 'ok' })
  const { data: groups } = await editor.client.from('user_group_members').select('group_id').throwOnError()
  // Back as a member, but the seat in the old group did not come back with the membership.
  expect(groups).toEqual([])
  // An unused one does not outlast the day on which their access ends.
  const unused = await newInvitation(workspace_id, editor.email)
  // An hour from now: access still holds, yet the unused invitation is withdrawn at once and can't
  // prolong it.
  const access_ends_at = new Date(Date.now() + 3600_000).toISOString()
  await owner.client.from('memberships').update({ access_ends_at }).eq('user_id', editor.userId).throwOnError()
  expect(await accept(unused)).toMatchObject({ status: 'withdrawn' })
})

// Joining by a link calls admit_member as the service. Called by a signed-in person, here with the
// role of admin for herself, it has to be refused.
it('keeps the step that makes members from clients', async () => {
  const { workspaceId } = await newTeam('owner')
  const eve = await newPerson('Eve')
  const step = { workspace: workspaceId, person: eve.userId, as_role: 'admin', came_by: 'herself' }
  expect((await eve.client.rpc('admit_member', step)).error).toMatchObject({ code: '42501' })
})
