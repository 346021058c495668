import { expect, it } from 'vitest'
import { newPerson, newVisitor } from '~/tools/testPeople'

it('keeps a person signed in across renewals', async () => {
  const { client, session } = await newPerson()
  const { data } = await client.auth.refreshSession()
  expect(data.session!.refresh_token).not.toBe(session.refresh_token)
  const { data: read } = await client.auth.getUser()
  expect(read.user).toMatchObject({ id: session.user.id, user_metadata: { full_name: 'Åse Lund' } })
})

it('gives two tabs that renew at once the same next token', async () => {
  const { session } = await newPerson()
  const renewals = await Promise.all([newVisitor(), newVisitor()].map((tab) => tab.auth.refreshSession(session)))
  const [first, second] = renewals.map(({ data }) => data.session?.refresh_token)
  expect(first).toBeTruthy()
  expect(second).toBe(first)
})

it('ends the other sessions and keeps this one', async () => {
  const { client, email, password } = await newPerson()
  const phone = newVisitor()
  await phone.auth.signInWithPassword({ email, password })
  await client.auth.signOut({ scope: 'others' })
  const { data } = await phone.auth.getSession()
  const headers = { authorization: `Bearer ${data.session?.access_token}` }
  for (const path of ['rest/v1/profiles', 'storage/v1/object/assets/a/b', 'functions/v1/generate-signed-url']) {
    expect([path, (await fetch(`${process.env.TEST_BACKEND}/${path}`, { headers })).status]).toEqual([path, 401])
  }
  expect((await phone.auth.refreshSession()).error).toMatchObject({ code: 'refresh_token_already_used' })
  expect((await client.auth.refreshSession()).error).toBeNull()
})

it('takes a new password and refuses the old one', async () => {
  const { client, email, password } = await newPerson()
  expect((await client.auth.updateUser({ password: 'short' })).error).toMatchObject({ code: 'weak_password' })
  expect((await client.auth.updateUser({ password: 'a better one' })).error).toBeNull()
  expect((await newVisitor().auth.signInWithPassword({ email, password })).error).toMatchObject({
    code: 'invalid_credentials',
  })
  expect((await newVisitor().auth.signInWithPassword({ email, password: 'a better one' })).error).toBeNull()
})
