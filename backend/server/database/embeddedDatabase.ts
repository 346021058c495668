import { AsyncLocalStorage } from 'node:async_hooks'
import { PGlite } from '@electric-sql/pglite'
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm'
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto'
import { actAs, identityValues, runTransaction, type Database, type Row, type Sql } from './database'
import { tidyTables } from './tidyTables'
import { fromText, toText } from './values'

/** Answers for every type, so that the driver's own conversions never run. */
function forEveryType<T>(convert: T): Record<number, T> {
  return new Proxy({}, { get: () => convert })
}

const conversions = {
  serializers: forEveryType((value: unknown) => toText(value) ?? ''),
  parsers: forEveryType((value: string, type?: number) => fromText(value, type ?? 25)),
}

function sqlOver(engine: PGlite): Sql {
  return {
    async query<T = Row>(text: string, values: unknown[] = []) {
      const { rows } = await engine.query<T>(text, values, conversions)
      return rows
    },
  }
}

/** The database of one process, in `folder` or, without one, in memory. */
export async function openEmbeddedDatabase(folder?: string): Promise<Database> {
  const engine = new PGlite({
    dataDir: folder,
    extensions: { pg_trgm, pgcrypto },
    initDbStartParams: ['--wal-segsize=1'],
    postgresqlconf: ['shared_buffers = 16MB'],
  })
  await engine.waitReady
  const plain = sqlOver(engine)
  const insideTransaction = new AsyncLocalStorage<boolean>()
  let last: Promise<unknown> = Promise.resolve()

  /** There is one connection: each piece of work waits for those before it. */
  function alone<T>(work: () => Promise<T>): Promise<T> {
    if (insideTransaction.getStore()) throw new Error('Use the connection that the transaction hands you')
    const result = last.then(work)
    last = result.catch(() => {})
    return result
  }

  const command = (text: string) => engine.exec(text).then(([answer]) => answer?.command)

  function transaction<T>(work: (sql: Sql) => Promise<T>): Promise<T> {
    return alone(async () => {
      try {
        return await runTransaction(plain, command, (sql) => insideTransaction.run(true, () => work(sql)))
      } catch (error) {
        // A value that is nested too deeply makes the next command fail, whichever it is.
        await command('rollback').catch(() => command('rollback'))
        throw error
      }
    })
  }

  const query = async <T>(text: string, values?: unknown[]) => alone(() => plain.query<T>(text, values))
  // A fault here waits for the next time; whoever uses the database will hear of it.
  const tidying = setInterval(() => void tidyTables({ query }).catch(() => {}), 20_000).unref()

  return {
    query,
    transaction: async (caller, work) =>
      transaction(async (sql) => {
        await sql.query(actAs, identityValues(caller))
        return work(sql)
      }),
    script: async (text) =>
      transaction(async () => {
        await engine.exec(text)
      }),
    listen: async (channel, hear) =>
      alone(async () => {
        await engine.listen(channel, hear)
      }),
    async close() {
      clearInterval(tidying)
      await engine.close()
    },
  }
}
