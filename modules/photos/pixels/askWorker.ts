/** Hears how much of the work is done, from 0 to 1. */
export type HearShare = (share: number) => void

type Asked<Answer> = { resolve: (answer: Answer) => void; reject: (error: Error) => void; hear?: HearShare }

/** What a worker answers to one order, or how much of it is done. */
export type Told<Answer> = { id: number; answer?: Answer; problem?: string; share?: number }

export type AskedWorker<Order, Answer> = {
  ask: (order: Order, transfer?: Transferable[], hear?: HearShare) => Promise<Answer>
  /** Ends at once, for good; what was still asked fails, and what is asked later. */
  close: () => void
}

/** A worker that answers one order after the other. It begins with the first. */
export function askWorker<Order, Answer>(start: () => Worker): AskedWorker<Order, Answer> {
  let worker: Worker | undefined
  let last = 0
  let isClosed = false
  const givenUp = () => new DOMException('The work was given up', 'AbortError')
  const asked = new Map<number, Asked<Answer>>()
  const end = (error: Error) => {
    for (const { reject } of asked.values()) reject(error)
    asked.clear()
    worker?.terminate()
    worker = undefined
  }
  const open = () => {
    const opened = start()
    opened.addEventListener('message', ({ data }: MessageEvent<Told<Answer>>) => {
      const question = asked.get(data.id)
      if (data.share !== undefined) return question?.hear?.(data.share)
      asked.delete(data.id)
      if (data.answer === undefined) question?.reject(new Error(data.problem ?? 'No answer'))
      else question?.resolve(data.answer)
    })
    opened.addEventListener('error', ({ message }) => end(new Error(message)))
    return opened
  }
  return {
    ask(order, transfer = [], hear) {
      if (isClosed) return Promise.reject(givenUp())
      worker ??= open()
      const id = ++last
      worker.postMessage({ id, order }, transfer)
      return new Promise((resolve, reject) => asked.set(id, { resolve, reject, hear }))
    },
    close() {
      isClosed = true
      end(givenUp())
    },
  }
}

/** The other side: answers each order by `work`. */
export function answerOrders<Order, Answer>(
  work: (order: Order, tell: HearShare) => Promise<{ answer: Answer; transfer?: Transferable[] }>,
): void {
  addEventListener('message', ({ data: { id, order } }: MessageEvent<{ id: number; order: Order }>) => {
    work(order, (share) => postMessage({ id, share } satisfies Told<Answer>)).then(
      ({ answer, transfer = [] }) => postMessage({ id, answer } satisfies Told<Answer>, { transfer }),
      (error: unknown) => postMessage({ id, problem: String(error) } satisfies Told<Answer>),
    )
  })
}
