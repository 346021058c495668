import { createClient } from '@supabase/supabase-js'
import type { Database } from '~/packages/db/database.types'

/** The real client against the backend of this test run, signed out. */
export function visitor() {
  return createClient<Database>(process.env.TEST_BACKEND ?? '', 'sb_publishable_local', {
    auth: { persistSession: false, autoRefreshToken: false },
  })
}

/** The client of a sample member, by first name. They share the sample workspace with all other tests. */
export async function member(firstName: string) {
  const client = visitor()
  const password = process.env.SAMPLE_PASSWORD ?? ''
  const { error } = await client.auth.signInWithPassword({ email: `${firstName}@halden.example`, password })
  if (error) throw error
  return client
}
