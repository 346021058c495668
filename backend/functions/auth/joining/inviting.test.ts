/*
 * Runs invite-members against real test teams and follows what comes of it: the rows, the mails,
 * the log and the sign-in. Each test makes a team of its own, so limits and invitations don't
 * spill over. Several tests also write to the tables directly, to show that the database keeps the
 * same rules as the function.
 */
import { expect, it } from 'vitest'
import { callFunction, newPerson, newTeam, newVisitor, sentTo } from '~/tools/testPeople'

// Covers who may invite, repeated addresses, and a second invitation that replaces the first.
it('mails invitations that let people in, the latest one only, and skips members', async () => {
  const { workspaceId, people } = await newTeam('admin', 'editor')
  const lina = await newPerson('Lina')
  const invite = (emails: string[], role = 'viewer', by = people.admin) =>
    callFunction(by.client, 'invite-members', {
      workspace_id: workspaceId,
      people: emails.map((email) => ({ email, role })),
    })

  // Refused for lack of rights with 403, whereas the role owner below fails as invalid input with
  // 400.
  expect(await invite([lina.email], 'viewer', people.editor)).toEqual({ refused: 403 })
  expect(await invite([lina.email], 'owner')).toEqual({ refused: 400 })
  // The same address in capitals and in small letters makes one invitation, and the editor is
  // reported as a member instead.
  const { invitations, members } = await invite([lina.email.toUpperCase(), lina.email, people.editor.email])
  expect(invitations).toEqual([expect.objectContaining({ email: lina.email })])
  expect(members).toEqual([people.editor.email])
  // Ends the first invitation and offers another role, so the membership at the end shows which of
  // the two was used.
  await invite([lina.email], 'editor')
  // Two entries for two invitations; the refused attempts above left none.
  const told = people.admin.client.from('activity_log').select('user_id').eq('action', 'invitation_sent')
  expect((await told.throwOnError()).data).toEqual(Array.from({ length: 2 }, () => ({ user_id: people.admin.userId })))

  const mails = (await sentTo(lina.email)).filter(({ link }) => link?.href.includes('accept-invite'))
  // The newest mail comes first.
  const [latest, former] = mails.map(({ link }) => new URL(link.href).searchParams.get('token') ?? '')
  const accept = async (invitation_token = '') =>
    (await callFunction(lina.client, 'accept-invitation', { invitation_token })).status
  // The first link still arrives, but its row was cancelled by the second invitation.
  expect(await accept(former)).toBe('withdrawn')
  expect(await accept(latest)).toBe('ok')
  const { data } = await lina.client.from('memberships').select('role').eq('user_id', lina.userId)
  expect(data).toEqual([{ role: 'editor' }])
})

// Follows a mail that can't be delivered back to the person who invited.
it('tells whoever invited somebody that no server takes the mail', async () => {
  const { workspaceId, people } = await newTeam('admin')
  // A random domain under .example, where no mail server can exist.
  const email = `full@${crypto.randomUUID()}.example`
  const wish = { workspace_id: workspaceId, people: [{ email, role: 'viewer' }] }
  await callFunction(people.admin.client, 'invite-members', wish)
  const told = people.admin.client.from('notifications').select('title, message').eq('type', 'invitation_bounced')
  // Delivery is tried after the answer, so the notice turns up some time later. The pattern asks
  // for at least one character of a reason after the address.
  await expect
    .poll(async () => (await told.throwOnError()).data, { timeout: 15_000 })
    .toEqual([
      { title: 'Invitation delivery failed', message: expect.stringMatching(`^Could not deliver to ${email}: .`) },
    ])
})

// Follows an invitation with a first password: the mail opens the account, and the password alone
// is not enough afterwards.
it('signs in once whoever comes with the mail of an invitation, and then by the first password only whoever reads that mailbox', async () => {
  const { workspaceId, people } = await newTeam('admin')
  const email = `${crypto.randomUUID()}@people.example`
  await callFunction(people.admin.client, 'invite-members', {
    workspace_id: workspaceId,
    people: [{ email, name: 'Lina Dahl', role: 'viewer' }],
    password: 'told by telephone',
  })
  const [mail] = await sentTo(email)
  const query = new URL(mail!.link.href).searchParams
  // A new visitor for each attempt, so that no earlier session helps.
  const signIn = async () => {
    const { error } = await newVisitor().auth.signInWithPassword({ email, password: 'told by telephone' })
    return error?.code
  }
  // The mail must not give away the password, which reaches the person by another way.
  expect(JSON.stringify(mail)).not.toContain('told by telephone')
  // Before the mail is opened the password counts for nothing, and the answer is the same as for a
  // wrong one.
  expect(await signIn()).toBe('invalid_credentials')
  const open = async (name: string) => {
    const { data, error } = await newVisitor().auth.verifyOtp({ token_hash: query.get(name) ?? '', type: 'invite' })
    return data.user?.email ?? error?.code
  }
  // The attempts run one after the other. The invitation's token is no proof for signing in, the
  // proof works once, and its second use fails.
  expect([await open('token'), await open('proof'), await open('proof')]).toEqual(['otp_expired', email, 'otp_expired'])
  const before = (await sentTo(email)).length
  // The password is right now, but a code has to come from the mailbox as well.
  expect(await signIn()).toBe('mailed_code_needed')
  // Compared with the count from before the sign-in, so the invitation itself isn't taken for the
  // mail with the code.
  await expect.poll(async () => (await sentTo(email)).length).toBe(before + 1)
  const [{ code: token } = { code: '' }] = await sentTo(email)
  const { data } = await newVisitor().auth.verifyOtp({ email, token, type: 'email' })
  // Even after the code the account is marked as needing a password of the person's own choice.
  expect(data.user?.app_metadata.needs_password).toBe(true)
})

// Two people invite 15 each at once where 20 an hour are allowed.
it('invites as many as the stored limit allows, however many ask at once, and names the others', async () => {
  const { workspaceId, people } = await newTeam('owner', 'admin')
  const invite = (client: typeof people.owner.client, count: number) => {
    const invited = Array.from({ length: count }, () => ({
      email: `${crypto.randomUUID()}@people.example`,
      role: 'viewer',
    }))
    return callFunction(client, 'invite-members', { workspace_id: workspaceId, people: invited })
  }
  // Were the allowance read by both before either had written, all 30 would pass. The first to
  // come gets 15, the other 5.
  const answers = await Promise.all([invite(people.owner.client, 15), invite(people.admin.client, 15)])
  expect(answers.flatMap(({ invitations }) => invitations)).toHaveLength(20)
  // The 10 over the limit are named, not dropped silently.
  expect(answers.flatMap(({ kept }) => kept)).toHaveLength(10)
  const { data: limits } = await people.owner.client.rpc('check_invite_rate_limit', { p_workspace_id: workspaceId })
  // The day allows more than the hour: 20 are used and 30 are left, yet inviting has to wait.
  expect(limits).toMatchObject({ hourly_allowed: false, hourly_count: 20, daily_allowed: true, daily_remaining: 30 })
  const { error } = await people.owner.client.from('workspace_invitations').delete().eq('workspace_id', workspaceId)
  // Deleting the rows gives no allowance back. An error of the deletion would fail here too, as it
  // is no empty list.
  expect(error ?? (await invite(people.owner.client, 1)).invitations).toEqual([])
})

// Gives an editor the right to invite and shows what that opens and what it doesn't.
it('shows whom a team has invited to those who invite, who can make nobody an administrator', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  // Counts the invitations and log entries that the editor can read. Rows they may not see are
  // left out without an error.
  const seen = async () => {
    const invitations = editor.client.from('workspace_invitations').select('email').throwOnError()
    const log = editor.client.from('activity_log').select('details').eq('action', 'invitation_sent').throwOnError()
    return (await Promise.all([invitations, log])).map(({ data }) => data.length)
  }
  // Written to the table directly, and still logged as sent, as the counts below show.
  await owner.client.from('workspace_invitations').insert({ workspace_id, email: 'bo@kiln.example' }).throwOnError()
  expect(await seen()).toEqual([0, 0])
  // Only prepared here; it is sent once the next line has named the person.
  const seat = owner.client.from('memberships').update({ module_permissions: { members: 'contribute' } })
  await seat.eq('user_id', editor.userId).throwOnError()
  expect(await seen()).toEqual([1, 1])
  const invite = (role: string) => {
    const invited = [{ email: `${crypto.randomUUID()}@people.example`, role }]
    return callFunction(editor.client, 'invite-members', { workspace_id, people: invited })
  }
  // The right to invite doesn't include giving a role above one's own reach.
  expect(await invite('admin')).toEqual({ refused: 403 })
  expect((await invite('viewer')).invitations).toHaveLength(1)
  const refused = { error: { code: '42501' } }
  const own = { workspace_id, email: editor.email, role: 'admin' }
  // The same attempt past the function, straight into the table, is refused by the database, and
  // so is a link with that role.
  expect(await editor.client.from('workspace_invitations').insert(own)).toMatchObject(refused)
  expect(await editor.client.from('workspace_invite_links').insert({ workspace_id, role: 'admin' })).toMatchObject(
    refused,
  )
})

// Tries a role that holds within groups by each way of giving it: invitation, link and change of a
// membership.
it('invites nobody to work within groups without saying which', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client } = people.owner
  const { data: group } = await client
    .from('user_groups')
    .insert({ workspace_id, name: 'Glazing' })
    .select('id')
    .single()
  const role = 'group_contributor'
  // Without group_ids the field is left out of the request, which the function treats like an
  // empty list.
  const invite = (group_ids?: string[]) => {
    const invited = [{ email: `${crypto.randomUUID()}@people.example`, role }]
    return callFunction(client, 'invite-members', { workspace_id, people: invited, group_ids })
  }
  expect(await invite()).toEqual({ refused: 400 })
  expect((await invite([group!.id])).invitations).toHaveLength(1)
  const refused = { error: { message: 'This role holds within groups. Choose at least one' } }
  // The database refuses with the same words as the function.
  expect(await client.from('workspace_invite_links').insert({ workspace_id, role })).toMatchObject(refused)
  // A function, because the same change is sent twice: before and after the editor has a group.
  const change = () => client.from('memberships').update({ role }).eq('user_id', people.editor.userId)
  expect(await change()).toMatchObject(refused)
  // Membership in a group has to come first; only then may the role be given.
  await client.from('user_group_members').insert({ workspace_id, group_id: group!.id, user_id: people.editor.userId })
  expect((await change()).error).toBeNull()
})
