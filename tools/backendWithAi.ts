import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import { resolve } from 'node:path'
import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import type { Database } from '~/packages/db/database.types'

type Backend = { address: string; stop: () => Promise<void> }
type Data = { folder: string; settings: Record<string, string>; remove: () => Promise<void> }
type Start = (folder: string, script: undefined, settings: Record<string, string>) => Promise<Backend>
const tool = <T>(name: string): Promise<T> => import(resolve(`tools/${name}.mjs`))

/** A backend for one test file, with the sample workspace an AI provider that answers as the test says, and further settings. */
export async function backendWithAi(answer: RequestListener, settings: Record<string, string> = {}) {
  const provider = createServer(answer)
  await new Promise<void>((done) => provider.listen(0, '127.0.0.1', done))
  const { ownData } = await tool<{ ownData: () => Promise<Data> }>('ownData')
  const data = await ownData()
  const AI_GATEWAY_URL = `http://127.0.0.1:${(provider.address() as AddressInfo).port}`
  const { startBackend } = await tool<{ startBackend: Start }>('startBackend')
  const backend = await startBackend(data.folder, undefined, { AI_GATEWAY_URL, ...data.settings, ...settings })
  return {
    address: backend.address,
    /** Signs a sample member in, by first name, or anybody by their address. */
    async signIn(name: string) {
      const client: SupabaseClient<Database> = createClient(backend.address, 'sb_publishable_local', {
        auth: { persistSession: false },
      })
      const password = process.env.SAMPLE_PASSWORD ?? ''
      const email = name.includes('@') ? name : `${name}@halden.example`
      const { data } = await client.auth.signInWithPassword({ email, password })
      return { client, headers: { authorization: `Bearer ${data.session?.access_token}` } }
    },
    async stop() {
      await backend.stop()
      provider.closeAllConnections()
      provider.close()
      await data.remove()
    },
  }
}
