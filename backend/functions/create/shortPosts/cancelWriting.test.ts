import type { ServerResponse } from 'node:http'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { backendWithAi } from '~/tools/backendWithAi'

const waiting: ServerResponse[] = []
const start = () => backendWithAi((_request, response) => void waiting.push(response))
let backend: Awaited<ReturnType<typeof start>>
beforeAll(async () => void (backend = await start()), 120_000)
afterAll(() => backend?.stop())

it('keeps no script whose writing was cancelled, unless somebody else says so', async () => {
  const [maya, aiko] = await Promise.all([backend.signIn('maya'), backend.signIn('aiko')])
  const call = ({ headers }: typeof maya, name: string, body: object) =>
    fetch(`${backend.address}/functions/v1/glinto-${name}`, { method: 'POST', headers, body: JSON.stringify(body) })
  const write = async (cancelledBy: typeof maya) => {
    const request_id = crypto.randomUUID()
    const event = { eventTitle: `Kiln ${request_id}`, scheduledDate: '2031-05-14', request_id }
    const answer = call(maya, 'generate-event-script', event)
    await expect.poll(() => waiting.length, { timeout: 20_000 }).toBe(1)
    await call(cancelledBy, 'cancel-writing', { writing_id: request_id })
    const content = JSON.stringify({ headline: 'Kiln', script_content: '[Smile] Hello' })
    waiting.pop()?.end(JSON.stringify({ choices: [{ message: { content } }] }))
    const { status } = await answer
    const posts = maya.client.from('glinto_content_suggestions').select('id').eq('source_event', event.eventTitle)
    return { status, kept: (await posts.throwOnError()).data?.length }
  }
  expect(await write(maya)).toEqual({ status: 409, kept: 0 })
  expect(await write(aiko)).toEqual({ status: 200, kept: 1 })
})
