import { expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { member, newPerson } from '~/tools/testPeople'
import { platformOf } from './deviceInfo'
import { feedbackConfigOf } from './feedbackConfig'
import { safeSerialize } from './safeSerialize'
import { attachmentsOf, namedPaste, supportRequestOf, type FilledForm } from './supportRequest'
import { uploadFeedbackAttachments } from './uploadFeedbackAttachments'
import { withoutTokens } from './withoutTokens'

const long = 'The kiln door '.repeat(20)

it.each<[Partial<FilledForm>, string, string]>([
  [{ mode: 'support', type: 'general', subject: ' Hello ' }, 'support', 'Hello'],
  [{ mode: 'support', type: 'bug', label: 'Problem', subject: 'Hello' }, 'support', '[Problem] Hello'],
  [{ mode: 'support', type: 'other', subject: 'Hello' }, 'support', '[other] Hello'],
  [{ mode: 'feature-request', type: 'idea', label: 'Idea', subject: 'Hello' }, 'feature_request', 'Hello'],
  [{ type: 'bug', label: 'Problem', subject: 'Hello' }, 'feedback', 'Hello'],
  [{ type: 'idea', label: 'Idea', subject: 'Hello' }, 'support', '[Idea] Hello'],
  [{ type: 'other', description: long }, 'support', long.slice(0, 80)],
  [{ type: 'other' }, 'support', 'Feedback — feedback'],
])('makes of %o a ticket', (form, type, subject) => {
  const request = supportRequestOf({ mode: 'feedback', type: 'bug', subject: '', description: '', ...form })
  expect(request).toMatchObject({ type, subject })
})

it('keeps the urgency only of problems, and no empty attachments', () => {
  const form = { mode: 'feedback' as const, subject: 'Hello', description: '', priority: 'high' as const }
  expect(supportRequestOf({ ...form, type: 'bug' }).priority).toBe('high')
  expect(supportRequestOf({ ...form, type: 'idea' }).priority).toBeUndefined()
  expect(attachmentsOf({ files: [], screenshotDataUrl: undefined })).toBeUndefined()
})

it('names pasted pictures by their time, unless they have a name', () => {
  const now = new Date(1_000)
  const paste = (name: string, type: string) => namedPaste(new File([''], name, { type }), now).name
  expect([paste('image.png', 'image/svg+xml;x=1'), paste('', ''), paste('cup.png', 'image/png')]).toEqual([
    'pasted-1000.svg+xml',
    'pasted-1000.png',
    'cup.png',
  ])
})

it('writes any value as a text', () => {
  const child = { big: 10n }
  const ring: Record<string, unknown> = { first: child, second: child }
  ring.self = ring
  expect(JSON.parse(safeSerialize(ring))).toEqual({ first: { big: '10' }, second: '[Circular]', self: '[Circular]' })
  const broken = {
    toJSON() {
      throw new Error()
    },
    toString() {
      throw new Error()
    },
  }
  const values = [null, undefined, 5n, Symbol('a'), () => 1, safeSerialize, broken]
  expect(values.map((value) => safeSerialize(value))).toEqual([
    'null',
    'undefined',
    '5',
    'Symbol(a)',
    '[Function anonymous]',
    '[Function safeSerialize]',
    '[unserialisable]',
  ])
  expect(safeSerialize({}, 0)).toBe('[…]')
})

it.each([
  ['GET /x?access_token=abc&page=2', 'GET /x?access_token=[hidden]&page=2'],
  ['{"refresh_token":"a\\"b","name":"Ida"}', '{"refresh_token":[hidden],"name":"Ida"}'],
  ['Authorization: Bearer abc.def-123', 'Authorization: [hidden] [token]'],
  ['sent eyJhbGciOi.eyJzdWIi.c2ln away', 'sent [token] away'],
  ['The token has run out, code 42501', 'The token has run out, code 42501'],
])('leaves no way to sign in within "%s"', (logged, kept) => {
  expect(withoutTokens(logged)).toBe(kept)
})

it.each([
  ['Mozilla/5.0 (Linux; Android 14; Tablet)', 'mobile'],
  ['Mozilla/5.0 (iPad; CPU OS 17)', 'tablet'],
  ['Mozilla/5.0 (X11; Linux)', 'desktop'],
])('takes %s for a %s', (agent, platform) => {
  expect(platformOf(agent)).toBe(platform)
})

it('stores files for the reporter and for support, at addresses that nobody can guess', async () => {
  const person = await newPerson()
  await backendClient.auth.signInWithPassword(person)
  const now = vi.spyOn(Date, 'now').mockReturnValue(5)
  const config = feedbackConfigOf({ capture: { screenshot: false } }, null)
  const files = [new File(['cup'], 'blå kopp.txt', { type: 'text/plain' })]
  const attachments = await uploadFeedbackAttachments({ files, screenshotDataUrl: 'data:image/png;base64,AA' }, config)
  const again = await uploadFeedbackAttachments({ files }, config)
  now.mockRestore()
  expect(attachments).toEqual([expect.objectContaining({ filename: 'blå kopp.txt', size: 3 })])
  const { storage_key = '', bucket = '' } = attachments[0] ?? {}
  expect(again[0]?.storage_key).not.toBe(storage_key)

  const read = async (client: typeof person.client) => (await client.storage.from(bucket).download(storage_key)).data
  const support = await member('nadia')
  expect(await read(support)).toBeNull()
  const body = { subject: 'A broken cup', type: 'feedback', feedback_type: 'bug', attachments }
  const { error } = await person.client.functions.invoke('submit-support-ticket', { body })
  expect(error).toBeNull()
  expect(await (await read(support))?.text()).toBe('cup')
  expect(await read((await newPerson()).client)).toBeNull()
  expect(await (await read(person.client))?.text()).toBe('cup')
})
