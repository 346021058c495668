import { createClient } from '@supabase/supabase-js'
import { expect, it } from 'vitest'
import ws from 'ws'

const password = 'glaze and fire'

function visitor() {
  return createClient(process.env.TEST_BACKEND!, 'sb_publishable_local', {
    auth: { persistSession: false, autoRefreshToken: false },
    realtime: { transport: ws as any },
  })
}

async function newcomer() {
  const client = visitor()
  const email = `${crypto.randomUUID()}@people.example`
  const { data, error } = await client.auth.signUp({ email, password, options: { data: { full_name: 'Åse Lund' } } })
  if (error) throw error
  return { client, email, session: data.session! }
}

it('keeps a person signed in across renewals', async () => {
  const { client, session } = await newcomer()
  const { data } = await client.auth.refreshSession()
  expect(data.session!.refresh_token).not.toBe(session.refresh_token)
  const { data: read } = await client.auth.getUser()
  expect(read.user).toMatchObject({ id: session.user.id, user_metadata: { full_name: 'Åse Lund' } })
})

it('gives two tabs that renew at once the same next token', async () => {
  const { session } = await newcomer()
  const renewals = await Promise.all([visitor(), visitor()].map((tab) => tab.auth.refreshSession(session)))
  const [first, second] = renewals.map(({ data }) => data.session?.refresh_token)
  expect(first).toBeTruthy()
  expect(second).toBe(first)
})

it('ends the other sessions and keeps this one', async () => {
  const { client, email } = await newcomer()
  const phone = visitor()
  await phone.auth.signInWithPassword({ email, password })
  await client.auth.signOut({ scope: 'others' })
  expect((await phone.auth.refreshSession()).error).toMatchObject({ code: 'refresh_token_already_used' })
  expect((await client.auth.refreshSession()).error).toBeNull()
})

it('takes a new password and refuses the old one', async () => {
  const { client, email } = await newcomer()
  expect((await client.auth.updateUser({ password: 'short' })).error).toMatchObject({ code: 'weak_password' })
  expect((await client.auth.updateUser({ password: 'a better one' })).error).toBeNull()
  expect((await visitor().auth.signInWithPassword({ email, password })).error).toMatchObject({
    code: 'invalid_credentials',
  })
  expect((await visitor().auth.signInWithPassword({ email, password: 'a better one' })).error).toBeNull()
})
