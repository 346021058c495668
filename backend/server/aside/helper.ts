import { AsyncLocalStorage, createHook } from 'node:async_hooks'
import { writeSync } from 'node:fs'
import { join } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import type { Answer, Backend } from '~/backend/server/backend'
import { answerFunction } from '~/backend/server/functions/answerFunction'
import { answerGateway } from '~/backend/server/gateway/answerGateway'
import type { Job } from '~/backend/server/jobs/job'
import { runJob } from '~/backend/server/jobs/performJob'
import { shareUnit } from '~/backend/server/meetings/mediaUnit'
import { followPlatformKeys } from '~/backend/server/platformKeys/followPlatformKeys'
import { bodyOf, packAnswer } from '~/backend/server/packAnswer'
import { readBuiltFiles } from '~/backend/server/readBuiltFiles'
import { answerRest } from '~/backend/server/rest/answerRest'
import { answerSite } from '~/backend/server/sites/answerSite'
import { openStoredFiles } from '~/backend/server/storage/storedFiles'
import { findWorkersIn } from '~/backend/server/workAside'
import { databaseOutside } from './databaseOutside'
import { newTalk, type Said } from './talk'
import type { AnsweredVisit, AskedVisit, HelperWish, KindsOfJobs, Opening, ServerWish } from './wishes'

// Gives this process the answers of the server itself, which cost it a tenth of the usual ones.
getRequestListener(() => new Response())

// Newer versions of Node have one, and warn that it lacks a file as soon as shared code asks what a browser keeps.
Reflect.deleteProperty(globalThis, 'localStorage')

/** The call whose code runs at this moment stands in a file, for whoever has to end this process. */
const calls = new AsyncLocalStorage<number>()
const noteFile = 4
let noted = 0
function note(call: number | undefined): void {
  if (call === undefined || call === noted) return
  noted = call
  writeSync(noteFile, new Int32Array([call]), 0, 4, 0)
}
createHook({ before: () => note(calls.getStore()) }).enable()

const talk = newTalk<HelperWish>((said) => void process.send?.(said, undefined, undefined, () => {}), fulfil)
process.on('message', (said: Said) => talk.hear(said))
process.on('disconnect', () => process.exit())
// Whoever stops the server by the keyboard stops all its processes; this one ends with the server.
process.on('SIGINT', () => {})
process.on('unhandledRejection', (error) => console.error('[helper] Nobody caught:', error))

/** Answers that go over in pieces, and how to end what nobody waits for. */
const pieces = new Map<number, ReadableStreamDefaultReader<Uint8Array>>()
const leaving = new Map<number, AbortController>()

let backend: Promise<Backend>
let jobs = new Map<string, Job>()
let database: ReturnType<typeof databaseOutside>

async function open({ folder, dataFolder, isShared, jobs: known, ...given }: Opening): Promise<Backend> {
  findWorkersIn(folder)
  database = databaseOutside(talk.ask, { isShared, callNow: () => calls.getStore() ?? 0 })
  shareUnit((unit) => talk.ask({ unit }))
  // It was started with the keys of that moment; later ones follow.
  followPlatformKeys({ database, secrets: given.secrets }).catch((error: unknown) =>
    console.error('[helper] The keys stay as they are:', error),
  )
  if (!known) jobs = await readBuiltFiles(join(folder, 'jobs'))
  return {
    ...given,
    database,
    files: await openStoredFiles(database, dataFolder, false),
    realtime: {
      send: (send, message) => void talk.ask({ send, message }).catch(() => {}),
      countHearers: () => 0,
      present: (present) => talk.ask({ present }),
      upgrade: () => {},
      hear: () => () => {},
      close: () => {},
    },
    workOn: (content) => talk.ask({ content, call: calls.getStore() ?? 0 }),
    services: await readBuiltFiles(join(folder, 'connections')),
    automations: await readBuiltFiles(join(folder, 'automations')),
    jobs: new Map(known),
  }
}

const laterBody = (call: number) =>
  new ReadableStream<Uint8Array>(
    {
      async pull(control) {
        const piece = await talk.ask<Uint8Array | undefined>({ body: call })
        if (piece) control.enqueue(piece)
        else control.close()
      },
    },
    { highWaterMark: 0 },
  )

/** What arrives bit by bit, such as an answer of AI, and files. */
const comesInPieces = (answer: Response) =>
  !/^(text\/(?!event-stream)|application\/(json|javascript|xml))/.test(
    answer.headers.get('content-type') ?? 'text/plain',
  )

const parts: [prefix: string, answer: Answer][] = [
  ['/functions/v1/', answerFunction],
  ['/v1/', answerGateway],
  ['/rest/v1/', answerRest],
]

async function answer(
  call: number,
  { address, method, headers, body, from, place }: AskedVisit,
): Promise<AnsweredVisit> {
  const control = new AbortController()
  leaving.set(call, control)
  const sent = body === 'later' ? laterBody(call) : body
  const init: RequestInit & { duplex: 'half' } = {
    method,
    headers,
    body: sent as BodyInit | null,
    duplex: 'half',
    signal: control.signal,
  }
  const visit = { request: new Request(address, init), url: new URL(address), from, place }
  const [, answerPart = answerSite] = parts.find(([prefix]) => visit.url.pathname.startsWith(prefix)) ?? []
  const answered = await answerPart(visit, await backend)
  const packed = await packAnswer(visit.request, answered)
  const { status } = packed
  if (packed.body && comesInPieces(packed)) {
    pieces.set(call, packed.body.getReader() as ReadableStreamDefaultReader<Uint8Array>)
    return { status, headers: [...packed.headers], body: null, isLong: true }
  }
  leaving.delete(call)
  return { status, headers: [...packed.headers], body: await bodyOf(packed) }
}

async function nextPiece(call: number): Promise<Uint8Array | undefined> {
  const piece = await pieces.get(call)?.read()
  if (piece && !piece.done) return piece.value
  pieces.delete(call)
  leaving.delete(call)
  return undefined
}

function leave(call: number): void {
  leaving.get(call)?.abort()
  leaving.delete(call)
  void pieces
    .get(call)
    ?.cancel()
    .catch(() => {})
  pieces.delete(call)
}

const kindsOfJobs = (): KindsOfJobs =>
  Array.from(jobs, ([name, { everyMinutes, service, isPrompt }]) => [name, { everyMinutes, service, isPrompt }])

function work<Result>(call: number, begin: () => Result): Result {
  return calls.run(call, () => {
    note(call)
    return begin()
  })
}

function fulfil(wish: ServerWish, call: number): unknown {
  if ('visit' in wish) return work(call, () => answer(call, wish.visit))
  if ('job' in wish) return work(call, async () => runJob(jobs.get(wish.job.name)!, wish.job, await backend))
  if ('piece' in wish) return calls.run(wish.piece, () => nextPiece(wish.piece))
  if ('leave' in wish) return leave(wish.leave)
  if ('channel' in wish) return database.tell(wish.channel, wish.payload)
  if ('open' in wish) {
    backend = open(wish.open)
    return backend.then(kindsOfJobs)
  }
}
