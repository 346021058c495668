import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { json } from 'node:stream/consumers'
import { afterAll, beforeEach, expect, it } from 'vitest'
import type { Sql } from '~/backend/server/database/database'
import { finishLaunch, launchElsewhere, passOn } from './mailPlatform'
import * as v from 'valibot'

/** A mail platform with three people, of whom each pass queues two. */
const asked: string[] = []
const platform = createServer(async (request, answer) => {
  const { action, offset } = (await json(request)) as { action: string; offset?: number }
  asked.push(offset === undefined ? action : `${action} from ${offset}`)
  const queued = Math.min(2, 3 - (offset ?? 0))
  answer.end(JSON.stringify(action === 'launch' ? { queued, remaining: 3 - (offset ?? 0) - queued } : {}))
})
await new Promise<void>((done) => platform.listen(0, '127.0.0.1', done))
process.env.VELMORA_ADDRESS = `http://127.0.0.1:${(platform.address() as AddressInfo).port}`
afterAll(() => platform.close())

/** What the server is to do later: of one campaign the last wish counts. */
let later: { elsewhere: v.InferOutput<typeof launchElsewhere> } | undefined
const sql = { query: async (_: string, [, payload]: string[]) => ((later = JSON.parse(payload ?? '')), []) }
const call = { asService: <T>(work: (sql: Sql) => Promise<T>) => work(sql as unknown as Sql) }
beforeEach(() => void asked.splice(0))

const launch = { action: 'launch', campaignId: 'c1', offset: 0, operator: { model: 'platform' } }
const goOn = async () => {
  for (let passes = 0; passes < 5 && later; passes++) {
    const { elsewhere } = later
    later = undefined
    // oxlint-disable-next-line no-await-in-loop
    await finishLaunch(call, elsewhere)
  }
}

it.each([
  ['at once', {}, ['launch from 0', 'launch from 2', 'process-queue']],
  ['at a time', { scheduledAt: '2031-01-01T09:00:00Z' }, ['launch from 0', 'launch from 2']],
])(
  'queues everybody for a mail that leaves %s, though its page was closed after the first pass',
  async (_, more, all) => {
    await passOn(call, { ...launch, ...more })
    await goOn()
    expect(asked).toEqual(all)
  },
)

it('goes on with nothing that was paused', async () => {
  await passOn(call, launch)
  await passOn(call, { ...launch, action: 'pause' })
  await goOn()
  expect(asked).toEqual(['launch from 0', 'pause from 0'])
})
