import { networkOf } from './networkOf'

export type Limiter = {
  /** Counts one more try; false when the key has none left. */
  take: (key: string, now?: number) => boolean
  /** Does not count the last try, which was right. */
  giveBack: (key: string) => void
}

/** Keys may end with the address of a machine. */
const counted = (key: string) => key.replace(/(?<![^ ])[\da-f]*:[\da-f:.]*$/i, networkOf)

/** Allows each key `most` tries in `milliseconds`. Kept in memory: a restart forgives everybody. */
export function limiter(most: number, milliseconds: number): Limiter {
  const tries = new Map<string, number[]>()
  let nextSweep = 0

  const sweep = (now: number) => {
    if (now < nextSweep) return
    nextSweep = now + milliseconds
    for (const [key, times] of tries) if ((times.at(-1) ?? 0) <= now - milliseconds) tries.delete(key)
  }

  return {
    take(name, now = Date.now()) {
      const key = counted(name)
      sweep(now)
      const recent = (tries.get(key) ?? []).filter((time) => time > now - milliseconds)
      if (recent.length >= most) return false
      tries.set(key, [...recent, now])
      return true
    },
    giveBack(key) {
      tries.get(counted(key))?.pop()
    },
  }
}
