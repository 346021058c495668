import { availableParallelism } from 'node:os'
import { performance } from 'node:perf_hooks'
import { Worker } from 'node:worker_threads'
import type { Visit } from '~/backend/server/backend'
import { answerWith } from '~/backend/server/packAnswer'
import { programFile } from '~/backend/server/workAside'

/** A request to read, and the answer to it, on their way between two threads. */
export type Asked = { id: number; address: string; method: string; headers: Map<string, string>; from: string }
export type Answered = {
  id: number
  status: number
  headers: [string, string][]
  body: string | Uint8Array<ArrayBuffer> | null
}

export type Readers = {
  /** Undefined: the request has to be answered here. */
  take: (visit: Visit) => Promise<Response> | undefined
  close: () => void
}

type Waiting = { resolve: (answer: Response) => void; reject: (error: Error) => void }

function toResponse({ status, headers, body }: Answered): Response {
  return body === null ? new Response(body, { status, headers }) : answerWith(body, { status, headers })
}

/** One thread, and whoever waits for it. After a failure the next request begins another one. */
function openReader(workerData: object) {
  const waiting = new Map<number, Waiting>()
  let lastId = 0
  const open = () => {
    const worker = new Worker(programFile('readingThread'), { workerData })
    worker.on('message', (answer: Answered) => {
      waiting.get(answer.id)?.resolve(toResponse(answer))
      waiting.delete(answer.id)
    })
    worker.on('error', (error) => console.error('[backend] A thread that reads failed:', error))
    worker.once('exit', () => {
      for (const { reject } of waiting.values()) reject(new Error('The thread that read this has ended'))
      waiting.clear()
      current = undefined
    })
    return worker
  }
  let current: Worker | undefined = open()
  return {
    count: () => waiting.size,
    ask: (asked: Omit<Asked, 'id'>) =>
      new Promise<Response>((resolve, reject) => {
        waiting.set(++lastId, { resolve, reject })
        current ??= open()
        current.postMessage({ id: lastId, ...asked } satisfies Asked)
      }),
    close: () => current?.postMessage('end'),
  }
}

/** With fewer requests a thread often has to wait for the next one, and to wake up costs it as much as a short answer. */
const enough = 6

/** To hand over the request for a single record takes longer than to answer it. */
const isShort = (url: URL) => /[?&]id=eq\./.test(url.search)

/** Tells whether this thread had hardly a pause lately. */
function watchTime(): { isBusy: () => boolean; stop: () => void } {
  let isBusy = false
  let before = performance.eventLoopUtilization()
  const look = () => {
    const now = performance.eventLoopUtilization()
    isBusy = performance.eventLoopUtilization(now, before).utilization > 0.8
    before = now
  }
  const timer = setInterval(look, 100).unref()
  return { isBusy: () => isBusy, stop: () => clearInterval(timer) }
}

/**
 * Reads rows from a database server in threads of their own, once the thread of the server has no time left: one alone would
 * give back less than half of what the database answers, but needs half as much work for each answer. Undefined on a machine
 * that has no cores for them, or where other processes of the server have them.
 */
export function openReaders(databaseAddress: string, signingKey: string, processes: number): Readers | undefined {
  const count = Math.min(4, Math.floor(availableParallelism() / 2 / processes))
  if (count < 2) return undefined
  const readers = Array.from({ length: count }, () => openReader({ databaseAddress, signingKey }))
  const { isBusy, stop } = watchTime()
  let isClosed = false
  return {
    take({ request, url, from }) {
      const { method } = request
      if (isClosed || !isBusy() || isShort(url) || (method !== 'GET' && method !== 'HEAD')) return undefined
      const quietest = readers.reduce((one, other) => (other.count() < one.count() ? other : one))
      const reader = readers.find((one) => one.count() < enough) ?? quietest
      return reader.ask({ address: url.href, method, headers: new Map(request.headers), from })
    },
    close() {
      isClosed = true
      stop()
      for (const reader of readers) reader.close()
    },
  }
}
