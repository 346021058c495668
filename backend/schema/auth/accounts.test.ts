import { expect, it } from 'vitest'
import { codeNow } from '~/backend/server/auth/oneTimeCodes'
import { backendItself, newPerson } from '~/tools/testPeople'

it('gives an account its profile, and knows whether it has a password', async () => {
  const { client, userId, email } = await newPerson('Ingrid Solberg')
  const { data } = await client.from('profiles').select('email, display_name').eq('user_id', userId)
  expect(data).toEqual([{ email, display_name: 'Ingrid Solberg' }])
  expect((await client.rpc('current_user_has_password')).data).toBe(true)
})

it('believes only an operator who entered a code', async () => {
  const { client, userId } = await newPerson()
  await backendItself().from('platform_users').insert({ user_id: userId, role: 'support' }).throwOnError()
  const mark = (p_user_id: string) => client.rpc('mark_super_admin_2fa_verified', { p_user_id })
  expect((await mark(userId)).error).toMatchObject({ code: '42501' })
  const { data: factor } = await client.auth.mfa.enroll({ factorType: 'totp' })
  if (factor?.type !== 'totp') throw new Error('No authenticator')
  const code = codeNow(factor.totp.secret, new Date())
  const { data: verified } = await client.auth.mfa.challengeAndVerify({ factorId: factor.id, code })
  expect(verified?.user.app_metadata).toMatchObject({ is_super_admin: true })
  expect((await mark(crypto.randomUUID())).error).toMatchObject({ code: '42501' })
  expect((await mark(userId)).error).toBeNull()
})

it('makes somebody the owner of an app only by an open invitation to their address', async () => {
  const { client, userId, email } = await newPerson()
  const app_id = crypto.randomUUID()
  const owner = { app_id, user_id: userId, role: 'owner', status: 'active' }
  expect((await client.from('tervo_app_owners').insert(owner)).error).toMatchObject({ code: '42501' })

  const invitation = { id: crypto.randomUUID(), app_id, email, role: 'developer' }
  await backendItself().from('tervo_po_invitations').insert(invitation).throwOnError()
  expect((await client.from('tervo_app_owners').insert(owner)).error).toMatchObject({ code: '42501' })
  const wanted = { ...owner, role: 'developer', permissions: { billing: true } }
  const { data: made } = await client.from('tervo_app_owners').insert(wanted).select('role, permissions')
  expect(made).toEqual([{ role: 'developer', permissions: {} }])

  const answer = { accepted_at: '2020-01-01', accepted_by: userId, role: 'owner' }
  const { data: accepted } = await client.from('tervo_po_invitations').update(answer).eq('id', invitation.id).select()
  expect(accepted).toMatchObject([{ role: 'developer', accepted_by: userId }])
  const more = await client.from('tervo_app_owners').update({ role: 'owner' }).eq('app_id', app_id)
  expect(more.error).toMatchObject({ code: '42501' })
})
