import { waitRefusals } from '~/backend/server/plainWords'

/** Far more than pages ask for at once, also those of an office behind one address. */
const mostWaiting = 300

const tooMany = () => Object.assign(new Error(waitRefusals.tooMuchAtOnce), { code: 'PT429' })

/** Whoever has used a lot lets others go first, for a part of that time. */
const weightOfTime = 0.25

const nobodyWorked = { usedLately: () => 0, restOf: () => 0 }

/**
 * Does so many things at a time, while senders take turns: nobody waits for all that another one has asked for, and nobody
 * takes all places. `usedLately` tells for how many milliseconds a sender has worked, and `restOf` how long they have to rest from
 * that. Work without a sender is the backend's own.
 */
export function newTurns(
  places = 1,
  { usedLately, restOf }: Record<'usedLately' | 'restOf', (sender: string) => number> = nobodyWorked,
): <T>(sender: string, work: () => Promise<T>) => Promise<T> {
  /** What lets the next work of a sender begin. */
  const waiting = new Map<string, (() => void)[]>()
  /** When the turn of each one who waits comes, if others are there. */
  const dues = new Map<string, number>()
  const running = new Map<string, number>()
  const mostRunning = Math.ceil(places * 0.75)
  let free = places
  let afterRest: NodeJS.Timeout | undefined

  const dueOf = (sender: string) => Date.now() + weightOfTime * usedLately(sender)
  const count = (sender: string) => running.get(sender) ?? 0

  function begin(sender: string): void {
    free--
    running.set(sender, count(sender) + 1)
  }

  function end(sender: string): void {
    free++
    if (count(sender) > 1) running.set(sender, count(sender) - 1)
    else running.delete(sender)
    goOn()
  }

  /** The one whose turn comes first, and of several the one who stands first in the line. */
  function findNext(): string | undefined {
    let next: string | undefined
    let shortestRest = Infinity
    for (const [sender, due] of dues) {
      if (count(sender) >= mostRunning || (next !== undefined && due >= dues.get(next)!)) continue
      const rest = restOf(sender)
      if (rest === 0) next = sender
      else shortestRest = Math.min(shortestRest, rest)
    }
    clearTimeout(afterRest)
    if (next === undefined && shortestRest < Infinity) afterRest = setTimeout(goOn, shortestRest)
    return next
  }

  function goOn(): void {
    while (free > 0) {
      const sender = findNext()
      if (sender === undefined) return
      const works = waiting.get(sender) ?? []
      const go = works.shift()
      // Whatever else they want comes after everybody who waits now.
      dues.delete(sender)
      if (works.length > 0) dues.set(sender, dueOf(sender))
      else waiting.delete(sender)
      begin(sender)
      go?.()
    }
  }

  /** While a place is free, all who wait have to: they rest, or have enough places. */
  const isFree = (sender: string) =>
    free > 0 && !waiting.has(sender) && count(sender) < mostRunning && restOf(sender) === 0

  const waitForTurn = (sender: string) =>
    new Promise<void>((go, refuse) => {
      const works = waiting.get(sender) ?? []
      if (sender && works.length >= mostWaiting) return refuse(tooMany())
      works.push(go)
      waiting.set(sender, works)
      if (!dues.has(sender)) dues.set(sender, dueOf(sender))
      goOn()
    })

  return async (sender, work) => {
    if (isFree(sender)) begin(sender)
    else await waitForTurn(sender)
    try {
      return await work()
    } finally {
      end(sender)
    }
  }
}
