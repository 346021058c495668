import { expect, it } from 'vitest'
import { codeNow } from '~/backend/server/auth/oneTimeCodes'
import { backendItself, callFunction, newPerson, newTeam, newVisitor, sentTo } from '~/tools/testPeople'

const newEmail = () => `${crypto.randomUUID()}@people.example`
const tokenOf = (href: string) => new URL(href).searchParams.get('token') ?? ''

it('gives a member another address once that has confirmed it, by a link that signs nobody in', async () => {
  const { workspaceId, people } = await newTeam('owner', 'admin', 'editor')
  const { admin, editor } = people
  const email = newEmail()
  const change = (client: typeof admin.client, targetUserId = editor.userId, wanted = email) =>
    callFunction(client, 'admin-update-user-email', { workspaceId, targetUserId, newEmail: wanted })

  expect(await change(editor.client)).toEqual({ refused: 403 })
  expect(await change(admin.client, people.owner.userId)).toHaveProperty('error')
  expect(await change(admin.client, editor.userId, admin.email)).toEqual({ error: 'Somebody else uses this address' })
  await editor.client.from('profiles').update({ locale: 'no' }).eq('user_id', editor.userId).throwOnError()
  expect(await change(admin.client)).toEqual({ waitsFor: email })
  expect((await sentTo(email))[0]?.subject).toBe('Bekreft den nye adressen din')
  expect((await sentTo(editor.email))[0]?.text).toContain(email)
  expect((await admin.client.rpc('member_new_address', { p_user_id: editor.userId })).data).toBe(email)
  expect((await editor.client.rpc('member_new_address', { p_user_id: editor.userId })).data).toBeNull()

  const again = { workspaceId, userId: editor.userId, action: 'generate_link' }
  expect(await callFunction(editor.client, 'admin-resend-verification', again)).toEqual({ refused: 403 })
  // Whoever has an address confirmed gets what is shared with it, so nobody has that done for a mailbox of others.
  expect(await callFunction(admin.client, 'admin-resend-verification', again)).toEqual({ refused: 403 })
  const domain = { workspace_id: workspaceId, domain: 'people.example', status: 'verified' }
  await backendItself().from('email_domains').insert(domain).throwOnError()
  const { link } = await callFunction(admin.client, 'admin-resend-verification', again)
  const token = tokenOf(link)
  for (const type of ['email', 'invite', 'signup', 'recovery'] as const) {
    const { data } = await newVisitor().auth.verifyOtp({ token_hash: token, type })
    expect(data.session).toBeNull()
  }
  const confirm = () => callFunction(newVisitor(), 'confirm-address', { token })
  expect([await confirm(), await confirm()]).toEqual([{ status: 'confirmed', email }, { status: 'used' }])
  const { data } = await newVisitor().auth.signInWithPassword({ email, password: editor.password })
  expect(data.user?.id).toBe(editor.userId)
})

it('leaves the address of people alone who belong to others as well', async () => {
  const [team, other] = await Promise.all([newTeam('admin', 'editor'), newTeam('owner')])
  const { admin, editor } = team.people
  const seat = { workspace_id: other.workspaceId, user_id: editor.userId, role: 'owner' }
  await backendItself().from('memberships').insert(seat).throwOnError()
  const wish = { workspaceId: team.workspaceId, targetUserId: editor.userId, newEmail: newEmail() }
  expect(await callFunction(admin.client, 'admin-update-user-email', wish)).toHaveProperty('error')
  expect(await sentTo(wish.newEmail)).toEqual([])
})

it('welcomes members in the words of the database, for their administrators alone', async () => {
  const { workspaceId, people } = await newTeam('admin', 'editor')
  const stranger = await newPerson('Eve')
  const wish = { workspaceId, userId: people.editor.userId, userEmail: stranger.email, userName: 'Somebody else' }
  expect(await callFunction(stranger.client, 'send-welcome-email', wish)).toEqual({ refused: 403 })
  expect(await callFunction(people.admin.client, 'send-welcome-email', wish)).toEqual({ sent: true })
  expect((await sentTo(people.editor.email))[0]?.text).toContain('Hello editor')
  const profile = backendItself().from('profiles').update({ locale: 'nb-NO' })
  await profile.eq('user_id', people.editor.userId).throwOnError()
  await callFunction(people.admin.client, 'send-welcome-email', wish)
  expect((await sentTo(people.editor.email))[0]?.text).toContain('har du rollen Redaktør')
})

it('gives nobody an account that may do more than they', async () => {
  const { workspaceId, people } = await newTeam('owner', 'admin', 'editor')
  const { owner, admin, editor } = people
  const manager = { module_permissions: { members: 'manage' } }
  await owner.client.from('memberships').update(manager).eq('user_id', editor.userId).throwOnError()
  const wish = { workspaceId, targetUserId: admin.userId, newEmail: newEmail() }
  expect(await callFunction(editor.client, 'admin-update-user-email', wish)).toHaveProperty('error')
  expect(await callFunction(editor.client, 'remove-second-factor', { userId: admin.userId })).toEqual({ refused: 403 })
  expect(await sentTo(wish.newEmail)).toEqual([])
})

it('changes one’s own address for whoever knows the password, once it is confirmed', async () => {
  const [person, other] = await Promise.all([newPerson('Nora Vik'), newPerson('Ben Hart')])
  const email = newEmail()
  const change = (newEmail: string, password = person.password) =>
    callFunction(person.client, 'change-own-email', { newEmail, password })
  expect(await change(email, 'a guess')).toEqual({ status: 'wrong_password' })
  // Only the mail tells whose it is.
  expect(await change(other.email)).toEqual({ status: 'waits', email: other.email })
  expect((await sentTo(other.email))[0]?.subject).toBe('You already have an account')
  expect((await sentTo(person.email))[0]?.text).toContain(other.email)
  expect(await change(email)).toEqual({ status: 'waits', email })
  expect((await sentTo(person.email))[0]?.text).toContain(email)
  const link = (await sentTo(email))[0]?.link?.href ?? ''
  expect(await callFunction(newVisitor(), 'confirm-address', { token: tokenOf(link) })).toMatchObject({ email })
  const { data } = await newVisitor().auth.signInWithPassword({ email, password: person.password })
  expect(data.user?.id).toBe(person.userId)
})

it('lets somebody in again who has lost their phone, and whoever waited with their password out', async () => {
  const { people } = await newTeam('owner', 'admin', 'editor')
  const { admin, editor } = people
  const { data: factor } = await editor.client.auth.mfa.enroll({ factorType: 'totp', friendlyName: 'Phone' })
  if (factor?.type !== 'totp') throw new Error('No authenticator')
  const code = codeNow(factor.totp.secret, new Date())
  await editor.client.auth.mfa.challengeAndVerify({ factorId: factor.id, code })
  const waiting = newVisitor()
  await waiting.auth.signInWithPassword(editor)
  const remove = (client: typeof admin.client, userId = editor.userId) =>
    callFunction(client, 'remove-second-factor', { userId })
  expect(await remove(waiting)).toEqual({ refused: 403 })
  expect(await remove(admin.client, people.owner.userId)).toEqual({ refused: 403 })
  expect(await remove(admin.client)).toEqual({ removed: 1 })
  expect((await sentTo(editor.email))[0]?.subject).toBe('Your second factor was removed')
  const places = (client: typeof admin.client) => client.from('workspaces').select('id')
  expect((await places(waiting)).data ?? []).toEqual([])
  const again = newVisitor()
  await again.auth.signInWithPassword(editor)
  expect((await places(again)).data).toHaveLength(1)
})
