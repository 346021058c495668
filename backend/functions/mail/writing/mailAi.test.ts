import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { halden, sampleId } from '~/backend/server/samples/sample'
import type { Database } from '~/packages/db/database.types'
import { callFunction, member } from '~/tools/testPeople'

type Backend = { address: string; stop: () => Promise<void> }
type Start = (folder: string, script: undefined, settings: Record<string, string>) => Promise<Backend>
const tool = <T>(name: string): Promise<T> => import(resolve(`tools/${name}.mjs`))

let answer = ''
let told: { role: string; content: string }[] = []
const provider = createServer((request, response) => {
  void request.toArray().then((pieces) => {
    told = JSON.parse(Buffer.concat(pieces).toString()).messages
    response.end(JSON.stringify({ choices: [{ message: { content: answer } }] }))
  })
})
let folder: string
let backend: Backend

beforeAll(async () => {
  await new Promise<void>((done) => provider.listen(0, '127.0.0.1', done))
  folder = await mkdtemp(join(tmpdir(), 'zorvex-mail-ai-'))
  await (await tool<{ copyPreparedData: (to: string) => Promise<void> }>('preparedData')).copyPreparedData(folder)
  const AI_GATEWAY_URL = `http://127.0.0.1:${(provider.address() as AddressInfo).port}`
  const { startBackend } = await tool<{ startBackend: Start }>('startBackend')
  backend = await startBackend(folder, undefined, { AI_GATEWAY_URL })
}, 120_000)
afterAll(async () => {
  await backend?.stop()
  provider.closeAllConnections()
  provider.close()
  await rm(folder, { recursive: true, force: true })
})

async function signIn(name: string) {
  const client: SupabaseClient<Database> = createClient(backend.address, 'sb_publishable_local', {
    auth: { persistSession: false },
  })
  const password = process.env.SAMPLE_PASSWORD ?? ''
  await client.auth.signInWithPassword({ email: `${name}@halden.example`, password })
  return client
}

const message_id = sampleId('Mail Price list and delivery plan 0')
const reply = { action: 'suggest_reply', workspace_id: halden, message_id }

it('drafts a reply from the mail, as quoted material, with what the person knows, and leaves no placeholder', async () => {
  const maya = await signIn('maya')
  answer = 'Hi {{name}},\n\nYes.\n\n[Your name]'
  const voiceProfile = {
    tone: 'friendly',
    name: 'Maya',
    knowledgeBaseEnabled: true,
    knowledgeBase: [{ category: 'hours', content: 'Open until 17' }],
  }
  const asked = { ...reply, voiceProfile, customPrompt: 'Yes, but not before Friday' }
  expect(await callFunction(maya, 'mail-ai', asked)).toEqual({ suggestedReply: 'Hi Ingrid,\n\nYes.\n\nMaya' })
  const [task, material] = told
  expect(task).toMatchObject({ role: 'system', content: expect.not.stringContaining('Ingrid') })
  expect(JSON.parse(material?.content ?? '')).toMatchObject({
    email: { from: 'Ingrid Solberg' },
    their_wish: 'Yes, but not before Friday',
    facts: expect.arrayContaining([{ category: 'hours', content: 'Open until 17' }]),
  })

  // Nobody has the mail of a colleague read to them.
  told = []
  expect(await callFunction(await signIn('jonas'), 'mail-ai', reply)).toEqual({ refused: 404 })
  expect(told).toEqual([])
})

it('edits a text, and writes a mail with its subject from a line', async () => {
  const maya = await signIn('maya')
  const compose = { action: 'compose_assist', workspace_id: halden }
  answer = '```html\n<p>Hei</p>\n```'
  const edit = { ...compose, mode: 'edit', subAction: 'translate', language: 'no', text: '<p>Hi</p>' }
  expect(await callFunction(maya, 'mail-ai', edit)).toEqual({ body: '<p>Hei</p>' })
  answer = '{"subject": "Visit", "body": "<p>When?</p>"}'
  const write = { ...compose, mode: 'write_prompt', outcome: 'Agree on a day' }
  expect(await callFunction(maya, 'mail-ai', write)).toEqual({ subject: 'Visit', body: '<p>When?</p>' })
})

it('says that there is no provider', async () => {
  expect(await callFunction(await member('maya'), 'mail-ai', reply)).toEqual({ error: 'No AI provider is connected' })
})
