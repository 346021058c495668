import type { Caller } from './database/database'
import { newMemoryShare, type MemoryShare } from './memoryShare'
import { lengthOf } from './packAnswer'

/** Shorter answers are many, and gone at once. */
const long = 1_000_000
const shares = new WeakMap<Response, MemoryShare>()

/** Counts a long answer for who asked until it has left: one who takes none of them would fill this process. False: that is too much. */
export function keepAnswer(answer: Response, findCaller: () => Caller | undefined): boolean {
  const length = lengthOf(answer)
  const caller = length < long ? undefined : findCaller()
  if (!caller || caller.role === 'service_role') return true
  const share = newMemoryShare(caller, 'onTheirWay')
  shares.set(answer, share)
  return share.keep(answer, length)
}

/** Its reader has all of it, or has gone. */
export const letGo = (answer: Response | undefined) => answer && shares.get(answer)?.end()
