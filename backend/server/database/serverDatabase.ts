import pg from 'pg'
import { actAs, identityValues, type Database, type Row, type Sql } from './database'
import { fromText, toText } from './values'

const types = {
  getTypeParser: (type: number) => (value: string) => fromText(value, type),
} as pg.CustomTypesConfig

function sqlOver(runner: pg.Pool | pg.PoolClient): Sql {
  return {
    async query<T = Row>(text: string, values: unknown[] = []) {
      const { rows } = await runner.query({ text, values: values.map(toText), types })
      return rows as T[]
    },
  }
}

/** A PostgreSQL server at `address` (postgres://…). */
export async function openServerDatabase(address: string): Promise<Database> {
  const pool = new pg.Pool({ connectionString: address, max: 20, connectionTimeoutMillis: 5000 })
  // A connection that breaks while idle is replaced by the pool; the next query tells of a lasting fault.
  pool.on('error', () => {})
  const plain = sqlOver(pool)
  await plain.query('select 1')
  const listeners: pg.Client[] = []

  async function inTransaction<T>(work: (connection: pg.PoolClient) => Promise<T>): Promise<T> {
    const connection = await pool.connect()
    try {
      await connection.query('begin')
      const result = await work(connection)
      await connection.query('commit')
      connection.release()
      return result
    } catch (error) {
      const isClean = await connection.query('rollback').then(
        () => true,
        () => false,
      )
      connection.release(!isClean)
      throw error
    }
  }

  return {
    query: plain.query,
    transaction: (caller, work) =>
      inTransaction(async (connection) => {
        const sql = sqlOver(connection)
        await sql.query(actAs, identityValues(caller))
        return work(sql)
      }),
    script: (text) =>
      inTransaction(async (connection) => {
        await connection.query(text)
      }),
    async listen(channel, hear) {
      const client = new pg.Client({ connectionString: address })
      await client.connect()
      client.on('notification', (message) => hear(message.payload ?? ''))
      await client.query(`listen "${channel}"`)
      listeners.push(client)
    },
    async close() {
      await Promise.all(listeners.map((client) => client.end()))
      await pool.end()
    },
  }
}
