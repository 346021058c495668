import { expect, it } from 'vitest'
import { newPerson, newVisitor } from '~/tools/testPeople'
import { codeNow } from './oneTimeCodes'

/** Somebody who has just set up an authenticator, with the code of the next half minute, as the last one is used up. */
async function personWithAuthenticator(person: Awaited<ReturnType<typeof newPerson>>) {
  const { mfa } = person.client.auth
  const { data: factor } = await mfa.enroll({ factorType: 'totp', friendlyName: 'Phone' })
  if (factor?.type !== 'totp') throw new Error('No authenticator')
  const { secret, qr_code } = factor.totp
  const verified = await mfa.challengeAndVerify({ factorId: factor.id, code: codeNow(secret, new Date()) })
  const nextCode = () => codeNow(secret, new Date(Date.now() + 30_000))
  return { ...person, factorId: factor.id, verified, qr_code, secret, nextCode }
}

it('asks for a code from the moment an authenticator is set up, and hears nobody whose session has ended', async () => {
  const { email, password, factorId, verified, qr_code, secret, nextCode } = await personWithAuthenticator(
    await newPerson(),
  )
  expect(qr_code).toMatch(/^data:image\/svg\+xml;utf-8,<svg[^#]*$/)
  expect(verified.error).toBeNull()

  const client = newVisitor()
  await client.auth.signInWithPassword({ email, password })
  const { mfa } = client.auth
  expect((await mfa.getAuthenticatorAssuranceLevel()).data).toMatchObject({ currentLevel: 'aal1', nextLevel: 'aal2' })
  expect((await mfa.listFactors()).data?.totp).toMatchObject([{ id: factorId, friendly_name: 'Phone' }])
  expect((await client.auth.updateUser({ password: 'without a code' })).error).toMatchObject({
    code: 'insufficient_aal',
  })
  expect((await mfa.unenroll({ factorId })).error).toMatchObject({ code: 'insufficient_aal' })

  const used = await mfa.challengeAndVerify({ factorId, code: codeNow(secret, new Date(Date.now() - 30_000)) })
  expect(used.error).toMatchObject({ code: 'mfa_verification_failed' })
  expect((await mfa.challengeAndVerify({ factorId, code: nextCode() })).error).toBeNull()
  expect((await mfa.getAuthenticatorAssuranceLevel()).data).toMatchObject({ currentLevel: 'aal2' })
  expect((await mfa.unenroll({ factorId })).error).toBeNull()

  // Edge functions often act with the backend's own rights.
  const { data } = await client.auth.getSession()
  const headers = { authorization: `Bearer ${data.session?.access_token}` }
  const call = () => fetch(`${process.env.TEST_BACKEND}/functions/v1/ping`, { headers })
  expect((await call()).status).toBe(200)
  await client.auth.signOut({ scope: 'local' })
  expect((await call()).status).toBe(401)
})

it('lets nobody in by an authenticator that they began while the password was enough', async () => {
  const person = await newPerson()
  const { email, password } = person
  const thief = newVisitor().auth
  await thief.signInWithPassword({ email, password })
  const { data: begun } = await thief.mfa.enroll({ factorType: 'totp', friendlyName: 'Tablet' })
  if (begun?.type !== 'totp') throw new Error('No authenticator')
  await personWithAuthenticator(person)
  await thief.signInWithPassword({ email, password })
  const code = codeNow(begun.totp.secret, new Date())
  const { error } = await thief.mfa.challengeAndVerify({ factorId: begun.id, code })
  expect(error).toMatchObject({ code: 'insufficient_aal' })
})
