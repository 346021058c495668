import { AsyncLocalStorage } from 'node:async_hooks'

/** Far more than pages ask for at once, also those of an office behind one address. */
const mostWaiting = 300

const tooMany = () => Object.assign(new Error('Too many requests at once. Try again in a moment.'), { code: 'PT429' })

/**
 * Does one thing at a time, while senders take turns: nobody waits for all that another one has asked for. Work without a
 * sender is the backend's own.
 */
export function newTurns(): <T>(sender: string, work: () => Promise<T>) => Promise<T> {
  const waiting = new Map<string, (() => Promise<void>)[]>()
  let isBusy = false

  async function goOn(): Promise<void> {
    if (isBusy) return
    isBusy = true
    for (let next = waiting.entries().next().value; next; next = waiting.entries().next().value) {
      const [sender, works] = next
      const work = works.shift()
      waiting.delete(sender)
      // Whatever else they want comes after everybody who waits now.
      if (works.length > 0) waiting.set(sender, works)
      // oxlint-disable-next-line no-await-in-loop -- one thing at a time
      await work?.()
    }
    isBusy = false
  }

  return (sender, work) =>
    new Promise((resolve, reject) => {
      const works = waiting.get(sender) ?? []
      if (sender && works.length >= mostWaiting) return reject(tooMany())
      works.push(AsyncLocalStorage.bind(async () => work().then(resolve, reject)))
      waiting.set(sender, works)
      void goOn()
    })
}
