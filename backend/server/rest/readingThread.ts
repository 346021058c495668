import { parentPort, workerData } from 'node:worker_threads'
import { answerFailure } from '~/backend/server/answerFailure'
import { openServerDatabase } from '~/backend/server/database/serverDatabase'
import { packAnswer } from '~/backend/server/packAnswer'
import { answerRest } from './answerRest'
import type { Answered, Asked } from './readers'

const { databaseAddress, signingKey } = workerData
const backend = {
  database: await openServerDatabase(databaseAddress, 3),
  secrets: { signingKey, samplePassword: '' },
}

async function answer({ id, address, method, headers, from }: Asked): Promise<void> {
  const url = new URL(address)
  const request = new Request(url, { method, headers })
  const read = answerRest({ request, url, from }, backend)
  const packed = await packAnswer(request, await read.catch((error) => answerFailure(error, method, url.pathname)))
  const isText = !packed.headers.has('content-encoding')
  const bytes = isText ? undefined : new Uint8Array(await packed.arrayBuffer())
  const body = packed.body && (bytes ?? (await packed.text()))
  const answered: Answered = { id, status: packed.status, headers: [...packed.headers], body }
  parentPort?.postMessage(answered, bytes && [bytes.buffer])
}

const running = new Set<Promise<void>>()
let isEnding = false

parentPort?.on('message', (message: Asked | 'end') => {
  if (message === 'end') isEnding = true
  else {
    const answered = answer(message).finally(() => running.delete(answered))
    running.add(answered)
  }
  if (isEnding) void Promise.allSettled(running).then(() => process.exit())
})
