import { AsyncLocalStorage } from 'node:async_hooks'

/** Far more than pages ask for at once, also those of an office behind one address. */
const mostWaiting = 300

const tooMany = () => Object.assign(new Error('Too many requests at once. Try again in a moment.'), { code: 'PT429' })

/**
 * Does so many things at a time, while senders take turns: nobody waits for all that another one has asked for, and nobody
 * takes all places. Work without a sender is the backend's own.
 */
export function newTurns(places = 1): <T>(sender: string, work: () => Promise<T>) => Promise<T> {
  const waiting = new Map<string, (() => Promise<void>)[]>()
  const running = new Map<string, number>()
  const mostRunning = Math.ceil(places * 0.75)
  let free = places

  const count = (sender: string) => running.get(sender) ?? 0

  function end(sender: string): void {
    free++
    if (count(sender) > 1) running.set(sender, count(sender) - 1)
    else running.delete(sender)
    goOn()
  }

  function goOn(): void {
    for (const [sender, works] of waiting) {
      if (free === 0) return
      if (count(sender) >= mostRunning) continue
      const work = works.shift()
      waiting.delete(sender)
      // Whatever else they want comes after everybody who waits now.
      if (works.length > 0) waiting.set(sender, works)
      free--
      running.set(sender, count(sender) + 1)
      void work?.().then(() => end(sender))
    }
  }

  return (sender, work) =>
    new Promise((resolve, reject) => {
      const works = waiting.get(sender) ?? []
      if (sender && works.length >= mostWaiting) return reject(tooMany())
      works.push(AsyncLocalStorage.bind(async () => work().then(resolve, reject)))
      waiting.set(sender, works)
      goOn()
    })
}
