import { readFile } from 'node:fs/promises'
import { Worker } from 'node:worker_threads'
import type { Engine, Statement } from './engine'

export type Call =
  | { kind: 'query'; statements: Statement[] }
  | { kind: 'script'; text: string }
  | { kind: 'finish'; how: 'commit' | 'rollback' }
  | { kind: 'listen'; channel: string }
  | { kind: 'close' }

export type Answer =
  | { id: number; result?: unknown; problem?: { message: string; code?: string; detail?: string; hint?: string } }
  | { channel: string; payload: string }

type Waiting = { resolve: (result: unknown) => void; reject: (error: unknown) => void }

/** Its program, kept here so that a thread that takes the place of another one is quick from the start. */
let program: Promise<WebAssembly.Module> | undefined

async function readProgram(): Promise<WebAssembly.Module> {
  return WebAssembly.compile(await readFile(new URL('./pglite.wasm', import.meta.resolve('@electric-sql/pglite'))))
}

/**
 * The embedded database in a thread of its own: pages, files and sockets go on while it works, and it can be stopped.
 * Its folder survives that as it survives the end of the whole process.
 */
export async function openEngineAside(folder: string): Promise<Engine> {
  program ??= readProgram()
  const workerData = { folder, program: await program }
  const worker = new Worker(new URL('./engineWorker.js', import.meta.url), { workerData })
  const waiting = new Map<number, Waiting>()
  const listeners = new Map<string, (payload: string) => void>()
  let lastId = 0
  let ended: Error | undefined

  const fail = (reason: Error) => {
    ended ??= reason
    for (const { reject } of waiting.values()) reject(ended)
    waiting.clear()
  }
  const answerTo = <T>(id: number) =>
    new Promise<T>((resolve, reject) => {
      waiting.set(id, { resolve: (result) => resolve(result as T), reject })
    })
  async function ask<T>(call: Call): Promise<T> {
    if (ended) throw ended
    const id = ++lastId
    worker.postMessage({ id, call })
    return answerTo<T>(id)
  }

  worker.on('message', (answer: Answer) => {
    if ('channel' in answer) return listeners.get(answer.channel)?.(answer.payload)
    const { id, result, problem } = answer
    if (problem) waiting.get(id)?.reject(Object.assign(new Error(problem.message), problem))
    else waiting.get(id)?.resolve(result)
    waiting.delete(id)
  })
  worker.on('error', fail)
  worker.on('exit', () => fail(new Error('The database has stopped')))
  await answerTo(0)

  return {
    query: (statements) => ask({ kind: 'query', statements }),
    script: (text) => ask({ kind: 'script', text }),
    finish: (how) => ask({ kind: 'finish', how }),
    async listen(channel, hear) {
      listeners.set(channel, hear)
      await ask({ kind: 'listen', channel })
    },
    async close() {
      if (!ended) await ask({ kind: 'close' })
      await worker.terminate()
    },
    async end(reason) {
      fail(reason)
      await worker.terminate()
    },
    hasEnded: () => ended !== undefined,
  }
}
