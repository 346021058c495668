type Problem = { message: string; code?: string; detail?: string; hint?: string }
export type Said = { ask: number; wish: unknown } | { answers: number; result?: unknown; problem?: Problem }

/** An error keeps only its message on the way to another process, unless it is taken apart. */
function problemOf(error: unknown): Problem {
  if (!(error instanceof Error)) return { message: String(error) }
  const { message, code, detail, hint } = error as Problem
  return { message, code, detail, hint }
}

/** Lets two processes ask each other for things, many at a time. `fulfil` does what the other one wishes. */
export function newTalk<Wish>(say: (said: Said) => void, fulfil: (wish: never, id: number) => unknown) {
  const waiting = new Map<number, { resolve: (result: never) => void; reject: (error: Error) => void }>()
  let last = 0

  async function answer(ask: number, wish: unknown): Promise<void> {
    try {
      say({ answers: ask, result: await fulfil(wish as never, ask) })
    } catch (error) {
      say({ answers: ask, problem: problemOf(error) })
    }
  }

  return {
    /** `number` is the id by which the other side knows this wish. */
    ask<Result>(wish: Wish, number = ++last): Promise<Result> {
      return new Promise((resolve, reject) => {
        waiting.set(number, { resolve, reject })
        say({ ask: number, wish })
      })
    },
    nextNumber: () => ++last,
    hear(said: Said): void {
      if ('ask' in said) return void answer(said.ask, said.wish)
      const { answers, result, problem } = said
      const one = waiting.get(answers)
      waiting.delete(answers)
      if (problem) one?.reject(Object.assign(new Error(problem.message), problem))
      else one?.resolve(result as never)
    },
    isWaiting: () => waiting.size > 0,
    /** The other one has ended. */
    end(reasonFor: (number: number) => Error): void {
      for (const [number, { reject }] of waiting) reject(reasonFor(number))
      waiting.clear()
    },
  }
}
