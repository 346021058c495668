/*
 * Keeps one module worker and matches what it posts with the promises that callers hold. A
 * question gets a running number and waits in `asked` until an answer with that id arrives. A
 * packed part waits in `parts` under its batch and key, whichever side comes first. Patches go
 * straight to the one listener set through `onPatch`. An error event of the worker rejects all
 * that waits and drops the worker, so the next `ask` starts a new one.
 */
import type { DeskAnswer, DeskNews, DeskOrder } from './deskOrders'

type Patch = Extract<DeskNews, { kind: 'patch' }>

/** The worker in which selections and strokes are worked out. It begins with the first order. */
export type PixelDesk = {
  ask: (order: DeskOrder, transfer?: Transferable[]) => Promise<DeskAnswer>
  /** A part of a layer that a stroke has changed, once it is packed. */
  packed: (batch: number, key: string) => Promise<Blob>
  onPatch: (show: (patch: Patch) => void) => void
  isOpen: () => boolean
  close: () => void
}

type Asked = { resolve: (answer: DeskAnswer) => void; reject: (error: Error) => void }
type Awaited = { blob: Promise<Blob>; resolve: (blob: Blob) => void; reject: (error: Error) => void }

/**
 * Milliseconds that `close` waits for outstanding parts before it terminates the worker anyway.
 */
const patience = 60_000

export function openDesk(): PixelDesk {
  let worker: Worker | undefined
  let show: (patch: Patch) => void = () => undefined
  let last = 0
  const asked = new Map<number, Asked>()
  const parts = new Map<string, Awaited>()

  /** Whichever comes first, the question or the part, waits for the other. */
  function part(batch: number, key: string): Awaited {
    const name = `${batch} ${key}`
    const known = parts.get(name)
    if (known) return known
    let settle: Omit<Awaited, 'blob'> | undefined
    const blob = new Promise<Blob>((resolve, reject) => (settle = { resolve, reject }))
    const nothing = () => undefined
    // The executor above runs synchronously, so `settle` is already set here.
    const made = { blob, ...(settle ?? { resolve: nothing, reject: nothing }) }
    parts.set(name, made)
    return made
  }

  function fail(error: Error): void {
    for (const one of [...asked.values(), ...parts.values()]) one.reject(error)
    asked.clear()
    parts.clear()
    worker?.terminate()
    worker = undefined
  }

  function start(): Worker {
    const started = new Worker(new URL('./deskWorker.ts', import.meta.url), { type: 'module' })
    started.addEventListener('message', ({ data }: MessageEvent<DeskNews>) => {
      if (data.kind === 'patch') show(data)
      else if (data.kind === 'packed') part(data.batch, data.key).resolve(data.packed)
      else {
        const question = asked.get(data.id)
        asked.delete(data.id)
        if (data.answer.problem) question?.reject(new Error(data.answer.problem))
        else question?.resolve(data.answer)
      }
    })
    started.addEventListener('error', ({ message }) => fail(new Error(message)))
    return started
  }

  return {
    ask(order, transfer = []) {
      worker ??= start()
      const id = ++last
      worker.postMessage({ id, order }, transfer)
      // Registering after posting is early enough, since the answer can only arrive as a later
      // event.
      return new Promise((resolve, reject) => asked.set(id, { resolve, reject }))
    },
    packed(batch, key) {
      const { blob } = part(batch, key)
      const forget = () => parts.delete(`${batch} ${key}`)
      // The entry goes whether the blob came or failed; handling both also keeps this side chain
      // from rejecting unhandled.
      blob.then(forget, forget)
      return blob
    },
    onPatch: (next) => (show = next),
    isOpen: () => worker !== undefined,
    close() {
      const closing = worker
      // `isOpen` is false from here on, and a later `ask` starts a fresh worker.
      worker = undefined
      const began = performance.now()
      // What was painted last is still being packed for the last save.
      const end = () => {
        if (parts.size > 0 && performance.now() - began < patience) setTimeout(end, 500)
        else closing?.terminate()
      }
      end()
    },
  }
}
