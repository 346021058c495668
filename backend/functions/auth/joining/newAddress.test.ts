import { expect, it } from 'vitest'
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
