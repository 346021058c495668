import { expect, it } from 'vitest'
import type { JsonObject } from '~/packages/db/jsonObject'
import { velmoraMailClient } from './velmoraClient'

/** A platform that gives these answers to `launch`, the last one again and again. */
function platform(...answers: JsonObject[]) {
  const asked: string[] = []
  const send = async (action: string, payload: JsonObject = {}) => {
    const launched = asked.filter((one) => one.startsWith('launch')).length
    asked.push(action === 'launch' ? `launch from ${Number(payload.offset)}` : action)
    return action === 'launch' ? (answers[launched] ?? answers.at(-1) ?? {}) : {}
  }
  return { asked, client: velmoraMailClient({ read: send, send }) }
}
const stuck = { queued: 0, remaining: 5 }

it.each([
  ['ends at once without anybody', [{}], {}, 0, ['launch from 0', 'process-queue']],
  ['gives up after three empty passes', [stuck], {}, 0, [...Array<string>(3).fill('launch from 0'), 'process-queue']],
  [
    'counts empty passes anew, and goes on where it is told',
    [stuck, { queued: 10, remaining: 5, continueOffset: 40 }, { queued: 5, remaining: 0, status: 'queued' }],
    { scheduledAt: '2031-01-01T09:00:00Z' },
    15,
    ['launch from 0', 'launch from 0', 'launch from 40'],
  ],
])('%s', async (_, answers, payload, total, wanted) => {
  const { asked, client } = platform(...answers)
  expect(await client.sending.launch(payload)).toMatchObject({ totalQueued: total })
  expect(asked).toEqual(wanted)
})
