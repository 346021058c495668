import { parentPort, workerData } from 'node:worker_threads'
import { getRequestListener } from '@hono/node-server'
import { answerFailure } from '~/backend/server/answerFailure'
import { openServerDatabase } from '~/backend/server/database/serverDatabase'
import { bodyOf, packAnswer } from '~/backend/server/packAnswer'
import { answerRest } from './answerRest'
import type { Answered, Asked } from './readers'

// Gives this thread the answers of the server itself, which cost it a tenth of the usual ones.
getRequestListener(() => new Response())

const { databaseAddress, signingKey } = workerData
const backend = {
  database: await openServerDatabase(databaseAddress, 3),
  secrets: { signingKey, samplePassword: '' },
}

async function answer({ id, address, method, headers, from }: Asked): Promise<void> {
  const url = new URL(address)
  const request = { method, headers: { get: (name: string) => headers.get(name) ?? null }, body: null }
  const read = answerRest({ request, url, from }, backend)
  const packed = await packAnswer(request, await read.catch((error) => answerFailure(error, method, url.pathname)))
  const body = await bodyOf(packed)
  parentPort?.postMessage({ id, status: packed.status, headers: [...packed.headers], body } satisfies Answered)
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
