import { accountOf } from '~/backend/server/account'
import type { Backend } from '~/backend/server/backend'
import { service, type Caller, type Connection } from '~/backend/server/database/database'
import { isTooLong } from '~/backend/server/database/patience'
import { limits } from '~/backend/server/limits'
import { ask as askUnit } from '~/backend/server/meetings/mediaUnit'
import type { Beginning, HelperWish } from './wishes'

/** A transaction of a helper: its connection once it has begun, and its end. */
type Work = {
  call: number
  sql: Promise<Connection>
  finish: (failure?: Error) => void
  ended: Promise<unknown>
  /** A query that took too long, for which its sender has to wait. */
  tooLong?: Error
}

const rolledBack = new Error('Rolled back')

/** Who has asked for a call, and the content of others that it works on. A job has nobody. */
type Asked = { caller?: Caller; content?: string }

/** What the backend does with its own rights takes no longer than the work of whoever it is for may. */
export function workFor(caller: Caller, { caller: asked, content }: Asked = {}): Caller {
  if (caller.role !== 'service_role') return { ...caller, content }
  if (!asked) return { ...caller, patience: caller.patience ?? limits.databaseAtOnce.job }
  if (asked.role === 'service_role') return caller
  return { ...caller, patience: caller.patience ?? limits.databaseAtOnce.everybody, account: accountOf(asked), content }
}

/** Does what a helper may not do by itself. Turns and rights are those of the server's own work. */
export function newFulfiller(
  { database, realtime }: Pick<Backend, 'database' | 'realtime'>,
  askedFor: (call: number) => Asked | undefined,
) {
  const open = new Map<number, Work>()

  function begin(work: number, { how, caller, call }: Beginning): void {
    let finish: Work['finish'] = () => {}
    const wanted = new Promise<void>((resolve, reject) => {
      finish = (failure) => (failure ? reject(failure) : resolve())
    })
    wanted.catch(() => {})
    let ended: Promise<unknown> = wanted
    const sql = new Promise<Connection>((resolve, reject) => {
      ended = database[how](workFor(caller, askedFor(call)), (connection) => {
        resolve(connection as Connection)
        return wanted
      })
      ended.catch(reject)
    })
    sql.catch(() => {})
    open.set(work, { call, sql, finish, ended })
  }

  function workOf(number: number): Work {
    const work = open.get(number)
    if (!work) throw new Error('This transaction has ended')
    return work
  }

  async function end(number: number, how: 'commit' | 'rollback'): Promise<void> {
    const { finish, ended, tooLong } = workOf(number)
    finish(how === 'rollback' ? (tooLong ?? rolledBack) : undefined)
    try {
      await ended
    } catch (error) {
      if (how === 'commit') throw error
    } finally {
      open.delete(number)
    }
  }

  return {
    async fulfil(
      wish: Exclude<HelperWish, { body: number } | { content: string }>,
      tell: (channel: string, payload: string) => void,
    ): Promise<unknown> {
      if ('end' in wish) return end(wish.work, wish.end)
      if ('query' in wish) {
        const { query, values, work, isKept, call } = wish
        if (work !== undefined && wish.begin) begin(work, wish.begin)
        if (work === undefined) return database.forCaller(workFor(service, askedFor(call))).cells(query, values, isKept)
        const within = workOf(work)
        return (await within.sql).cells(query, values, isKept).catch((error: unknown) => {
          if (isTooLong(error)) within.tooLong = error
          throw error
        })
      }
      if ('listen' in wish) return database.listen(wish.listen, (payload) => tell(wish.listen, payload))
      if ('unit' in wish) return askUnit(wish.unit)
      if ('present' in wish) return realtime.present(wish.present)
      if ('send' in wish) realtime.send(wish.send, wish.message)
    },
    /** The calls that hold a transaction. */
    calls: () => Array.from(open.values(), ({ call }) => call),
    /** Rolls back all that is open. */
    fail: (reason: Error) => open.forEach(({ finish }) => finish(reason)),
  }
}
