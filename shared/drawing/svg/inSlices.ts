/** Short enough that the page answers at once whatever the person does. */
const slice = 12

export type Slicing = {
  signal?: AbortSignal
  /** How far the work is, from 0 to 1. */
  onProgress?: (share: number) => void
}

/** Lets everything else run that waits. A timer would be held up while the tab is in the background. */
export const breathe = () =>
  new Promise<void>((resolve) => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => {
      port1.close()
      resolve()
    }
    port2.postMessage(undefined)
  })

/** For work that waits for its parts anyway: call it after each of them. */
export function createBreather(signal?: AbortSignal): () => Promise<void> {
  let started = performance.now()
  return async () => {
    if (performance.now() - started < slice) return
    await breathe()
    signal?.throwIfAborted()
    started = performance.now()
  }
}

/** Does long work a little at a time. Each of its steps says how far it is. */
export async function inSlices<Result>(
  work: Generator<number, Result>,
  { signal, onProgress }: Slicing = {},
): Promise<Result> {
  for (let started = performance.now(); ;) {
    const { done, value } = work.next()
    if (done) return value
    if (performance.now() - started < slice) continue
    onProgress?.(value)
    await breathe()
    signal?.throwIfAborted()
    started = performance.now()
  }
}
