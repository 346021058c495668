import { afterAll, beforeAll, expect, it } from 'vitest'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { backendWithAi } from '~/tools/backendWithAi'
import { callFunction, member } from '~/tools/testPeople'

let answer = ''
let told: { role: string; content: string }[] = []
const start = () =>
  backendWithAi((request, response) => {
    void request.toArray().then((pieces) => {
      told = JSON.parse(Buffer.concat(pieces).toString()).messages
      response.end(JSON.stringify({ choices: [{ message: { content: answer } }] }))
    })
  })
let backend: Awaited<ReturnType<typeof start>>
beforeAll(async () => void (backend = await start()), 120_000)
afterAll(() => backend?.stop())

const message_id = sampleId('Mail Price list and delivery plan 0')
const reply = { action: 'suggest_reply', workspace_id: halden, message_id }

it('drafts a reply from the mail, as quoted material, with what the person knows, and leaves no placeholder', async () => {
  const { client: maya } = await backend.signIn('maya')
  answer = 'Hi {{name}},\n\nYes.\n\n[Your name]'
  const voiceProfile = {
    tone: 'friendly',
    name: 'Maya',
    knowledgeBaseEnabled: true,
    knowledgeBase: [{ category: 'hours', content: 'Open until 17' }],
  }
  const asked = { ...reply, voiceProfile, customPrompt: 'Yes, but not before Friday' }
  expect(await callFunction(maya, 'mail-ai', asked)).toEqual({ suggestedReply: 'Hi Ingrid,\n\nYes.\n\nMaya' })
  const [profile, task, material] = told
  expect(profile?.content).toContain('Company Name: Halden Ceramics')
  expect(task).toMatchObject({ role: 'system', content: expect.not.stringContaining('Ingrid') })
  expect(JSON.parse(material?.content ?? '')).toMatchObject({
    email: { from: 'Ingrid Solberg' },
    their_wish: 'Yes, but not before Friday',
    facts: expect.arrayContaining([{ category: 'hours', content: 'Open until 17' }]),
  })

  // People outside are told nothing of what only some colleagues may open.
  await callFunction(maya, 'mail-ai', { ...asked, customPrompt: 'Salary bands, salary bands' })
  expect(told.at(-1)?.content).not.toContain('Salary bands.xlsx')

  // Nobody has the mail of a colleague read to them.
  told = []
  expect(await callFunction((await backend.signIn('jonas')).client, 'mail-ai', reply)).toEqual({ refused: 404 })
  expect(told).toEqual([])
})

it('edits a text, and writes a mail with its subject from a line', async () => {
  const { client: maya } = await backend.signIn('maya')
  const compose = { action: 'compose_assist', workspace_id: halden }
  answer = '```html\n<p>Hei</p>\n```'
  const edit = { ...compose, mode: 'edit', subAction: 'translate', language: 'no', text: '<p>Hi</p>' }
  expect(await callFunction(maya, 'mail-ai', edit)).toEqual({ body: '<p>Hei</p>' })
  expect(told).toHaveLength(2)
  answer = '{"subject": "Visit", "body": "<p>When?</p>"}'
  const write = { ...compose, mode: 'write_prompt', outcome: 'Agree on a day' }
  expect(await callFunction(maya, 'mail-ai', write)).toEqual({ subject: 'Visit', body: '<p>When?</p>' })
  expect(told[0]?.content).toContain('Halden Ceramics')

  const messages = [{ role: 'user', content: 'Our story' }]
  await callFunction(maya, 'ai-proxy', { _action: 'chat', _isForCompany: true, messages })
  expect(told).toEqual([{ role: 'system', content: expect.stringContaining('Halden Ceramics') }, ...messages])
})

it('says that there is no provider', async () => {
  expect(await callFunction(await member('maya'), 'mail-ai', reply)).toEqual({ error: 'AI is not available here yet' })
})
