import { AsyncLocalStorage } from 'node:async_hooks'
import { connectionOf, type Database } from '~/backend/server/database/database'
import { toText, type Cells } from '~/backend/server/database/values'
import type { Beginning, HelperWish } from './wishes'

/** The database of the server, from a process beside it. What that leaves open when it ends is rolled back there. */
export function databaseOutside(
  ask: <T>(wish: HelperWish) => Promise<T>,
  { isShared, callNow }: { isShared: boolean; callNow: () => number },
): Database & { tell: (channel: string, payload: string) => void } {
  const isInside = new AsyncLocalStorage<boolean>()
  const hearing = new Map<string, Set<(payload: string) => void>>()
  let last = 0

  const checkPlace = () => {
    if (isInside.getStore() && !isShared) throw new Error('Use the connection that the transaction hands you')
  }
  const run = (more: { work?: number; begin?: () => Beginning | undefined }) =>
    connectionOf((query, values = [], isKept) =>
      ask<Cells>({
        query,
        values: values.map(toText),
        isKept,
        call: callNow(),
        work: more.work,
        begin: more.begin?.(),
      }),
    )

  const within =
    (how: Beginning['how']): Database['transaction'] =>
    async (caller, doWork) => {
      checkPlace()
      const work = ++last
      let isBegun = false
      const begin = () => {
        if (isBegun) return undefined
        isBegun = true
        return { how, caller, call: callNow() }
      }
      const end = async (end: 'commit' | 'rollback') => (isBegun ? ask({ end, work }) : undefined)
      try {
        const result = await isInside.run(true, () => doWork(run({ work, begin })))
        const ended = end('commit')
        // Whoever only reads needs no word about the end.
        if (how === 'read') ended.catch(() => {})
        else await ended
        return result
      } catch (error) {
        await end('rollback')
        throw error
      }
    }

  const plain = run({})
  const single = connectionOf(async (...query) => {
    checkPlace()
    return plain.cells(...query)
  })
  return {
    ...single,
    // The server knows for whom this process works.
    forCaller: () => single,
    transaction: within('transaction'),
    read: within('read'),
    once: within('once'),
    async listen(channel, hear) {
      const listeners = hearing.get(channel)
      hearing.set(channel, (listeners ?? new Set()).add(hear))
      if (!listeners) await ask({ listen: channel })
    },
    tell: (channel, payload) => hearing.get(channel)?.forEach((hear) => hear(payload)),
    script: () => Promise.reject(new Error('Only the server runs scripts')),
    alone: () => Promise.reject(new Error('Only the server works alone')),
    close: async () => {},
    isShared,
  }
}
