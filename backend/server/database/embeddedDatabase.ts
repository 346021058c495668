import { AsyncLocalStorage } from 'node:async_hooks'
import { PGlite } from '@electric-sql/pglite'
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm'
import { actAs, identityValues, type Database, type Row, type Sql } from './database'
import { fromText, toText } from './values'

type Runner = Pick<PGlite, 'query'>

/** Answers for every type, so that the driver's own conversions never run. */
function forEveryType<T>(convert: T): Record<number, T> {
  return new Proxy({}, { get: () => convert })
}

const conversions = {
  serializers: forEveryType((value: unknown) => toText(value) ?? ''),
  parsers: forEveryType((value: string, type?: number) => fromText(value, type ?? 25)),
}

function sqlOver(runner: Runner): Sql {
  return {
    async query<T = Row>(text: string, values: unknown[] = []) {
      const { rows } = await runner.query<T>(text, values, conversions)
      return rows
    },
  }
}

/** The database of one process, in `folder` or, without one, in memory. */
export async function openEmbeddedDatabase(folder?: string): Promise<Database> {
  const engine = new PGlite({
    dataDir: folder,
    extensions: { pg_trgm },
    initDbStartParams: ['--wal-segsize=1'],
    postgresqlconf: ['shared_buffers = 16MB'],
  })
  await engine.waitReady
  const insideTransaction = new AsyncLocalStorage<boolean>()
  const refuseInside = () => {
    if (insideTransaction.getStore()) throw new Error('Use the connection that the transaction hands you')
  }
  const plain = sqlOver(engine)

  return {
    async query(text, values) {
      refuseInside()
      return plain.query(text, values)
    },
    async transaction(caller, work) {
      refuseInside()
      return engine.transaction(async (connection) => {
        const sql = sqlOver(connection)
        await sql.query(actAs, identityValues(caller))
        return insideTransaction.run(true, () => work(sql))
      })
    },
    async script(text) {
      refuseInside()
      await engine.transaction(async (connection) => {
        await connection.exec(text)
      })
    },
    async listen(channel, hear) {
      await engine.listen(channel, hear)
    },
    close: () => engine.close(),
  }
}
