import { createClient } from '@supabase/supabase-js'
import type { Database } from '~/packages/db/database.types'

/** A client of the test backend that nobody has signed in on. */
export function newVisitor() {
  return createClient<Database>(process.env.TEST_BACKEND!, 'sb_publishable_local', {
    auth: { persistSession: false, autoRefreshToken: false },
  })
}

type SentMessage = { subject: string; text: string; code: string; link: { href: string } }

/** What was sent to an address, the latest first. */
export async function sentTo(address: string): Promise<SentMessage[]> {
  const path = `${process.env.TEST_BACKEND}/outbox?to=${encodeURIComponent(address)}`
  return (await fetch(path, { headers: { accept: 'application/json' } })).json()
}

/** Signs up a person of their own for a test, and gives back the client on which they are signed in. */
export async function newPerson(name = 'Åse Lund') {
  const client = newVisitor()
  const email = `${crypto.randomUUID()}@people.example`
  const password = 'glaze and fire'
  await client.auth.signUp({ email, password, options: { data: { full_name: name } } })
  const [mail] = await sentTo(email)
  const { data } = await client.auth.verifyOtp({ email, token: mail?.code ?? '', type: 'email' })
  if (!data.session) throw new Error('The new person could not sign in')
  return { client, email, password, session: data.session, userId: data.session.user.id }
}

/** The client of a sample member, by first name. They share the sample workspace with all other tests. */
export async function member(firstName: string) {
  const client = newVisitor()
  const password = process.env.SAMPLE_PASSWORD ?? ''
  const { error } = await client.auth.signInWithPassword({ email: `${firstName}@halden.example`, password })
  if (error) throw error
  return client
}
