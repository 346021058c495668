import { setTimeout } from 'node:timers/promises'
import pg from 'pg'
import {
  actAs,
  identityValues,
  connectionOf,
  runTransaction,
  type Connection,
  type Caller,
  type Database,
  type Sql,
} from './database'
import { inOneTrip } from './oneTrip'
import { checkPause, patienceFor, patiently, restOf, senderOf, usedLately } from './patience'
import { newTurns } from './turns'
import { toText } from './values'

/** The others are for the backend's own work, which never waits for that of senders. */
const partOfSenders = 0.8

const types = {
  getTypeParser: () => (value: string) => value,
} as pg.CustomTypesConfig

const sqlOver = (runner: pg.Pool | pg.ClientBase): Connection =>
  connectionOf(async (text, values = []) => {
    const query = { text, values: values.map(toText), types, rowMode: 'array' as const }
    const { fields, rows } = await runner.query<(string | null)[]>(query)
    return { columns: fields.map(({ name, dataTypeID: type }) => ({ name, type })), rows }
  })

/** The time that a query waits for others counts here, too. */
const rights = `${actAs}, set_config('statement_timeout', $3, true)`
const rightsOf = (caller: Caller) => [...identityValues(caller), 3 * patienceFor(caller)]
const limited = `select set_config('statement_timeout', $1, true)`
const readAs = `${rights}, set_config('transaction_read_only', 'on', true)`

/** Several statements go together only as plain text. */
function beginAs(caller: Caller): string {
  const values = rightsOf(caller).map((value) => pg.escapeLiteral(String(value)))
  return `begin; ${rights.replace(/\$(\d)/g, (_, place) => values[place - 1]!)}`
}

/** While the server compiles a query, which may take it a minute, no time limit ends that query. */
const options = '-c timezone=UTC -c jit=off'

/** A single connection: what is set or begun there holds for all that follows, or that fails. */
export async function connectOnce(address: string): Promise<Connection & { close: () => Promise<void> }> {
  const client = new pg.Client({ connectionString: address, options })
  // Whoever asks next is told.
  client.on('error', () => {})
  await client.connect()
  return { ...sqlOver(client), close: () => client.end() }
}

/** A PostgreSQL server at `address` (postgres://…). */
export async function openServerDatabase(address: string, connections = 16): Promise<Database> {
  const pool = new pg.Pool({
    connectionString: address,
    options,
    max: connections,
    // A new connection has to learn the schema, which takes ten times as long as a page of a list.
    idleTimeoutMillis: 0,
    connectionTimeoutMillis: 5000,
  })
  // A connection that breaks is replaced by the pool, and the query that used it fails; nothing else should.
  pool.on('error', () => {})
  pool.on('connect', (client) => client.on('error', () => {}))
  const plain = sqlOver(pool)
  await plain.query('select 1').catch((error: Error & { code?: string }) => {
    throw new Error(`The database that DATABASE_URL names cannot be used: ${error.message || error.code}`)
  })
  const takeTurn = newTurns(Math.ceil(connections * partOfSenders), { usedLately, restOf })
  const listeners = new Set<pg.Client>()
  let isClosed = false

  /** `begin` may be several statements. */
  async function transaction<T>(begin: string, work: (sql: Sql, connection: pg.PoolClient) => Promise<T>): Promise<T> {
    const connection = await pool.connect()
    const command = (text: string) => connection.query(text).then((result) => result.command)
    let isClean = true
    try {
      await command(begin)
      return await runTransaction(
        sqlOver(connection),
        () => command('commit'),
        (sql) => work(sql, connection),
      )
    } catch (error) {
      isClean = await command('rollback').then(
        () => true,
        () => false,
      )
      throw error
    } finally {
      connection.release(!isClean)
    }
  }

  /** Each query comes after `beginning`, and is a transaction of its own. */
  const singly = (beginning: string, given: unknown[]): Connection =>
    connectionOf(async (text, values, isKept) => {
      const connection = await pool.connect()
      const first = { text: beginning, values: given, isKept: true }
      try {
        return await inOneTrip(connection, first, { text, values, isKept })
      } finally {
        connection.release()
      }
    })

  async function serve<T>(caller: Caller, work: () => Promise<T>): Promise<T> {
    checkPause(caller)
    const served = () => patiently(caller, work)
    const sender = senderOf(caller)
    return sender ? takeTurn(sender, served) : served()
  }

  return {
    ...plain,
    transaction: (caller, work) => serve(caller, () => transaction(beginAs(caller), work)),
    read: (caller, work) => serve(caller, () => work(singly(readAs, rightsOf(caller)))),
    once: (caller, work) => serve(caller, () => work(singly(rights, rightsOf(caller)))),
    forCaller: (caller) =>
      connectionOf((...query) => serve(caller, () => singly(limited, [3 * patienceFor(caller)]).cells(...query))),
    script: (text) =>
      transaction('begin', async (_sql, connection) => {
        await connection.query(text)
      }),
    async listen(channel, hear) {
      const connect = async () => {
        const client = new pg.Client({ connectionString: address })
        client.on('error', () => {})
        client.on('notification', (message) => hear(message.payload ?? ''))
        client.once('end', () => listeners.delete(client) && !isClosed && void connectAgain())
        await client.connect()
        await client.query(`listen "${channel}"`)
        listeners.add(client)
      }
      const connectAgain = async () => {
        while (!isClosed) {
          const isBack = await connect().then(
            () => true,
            () => false,
          )
          // Something may have been missed.
          if (isBack) return hear('')
          await setTimeout(1000)
        }
      }
      await connect()
    },
    isShared: true,
    async alone(work) {
      const connection = await pool.connect()
      try {
        await connection.query(`select pg_advisory_lock(hashtext('alone'))`)
        return await work()
      } finally {
        // Its end gives the turn to the next one, whatever happened.
        connection.release(true)
      }
    },
    async close() {
      isClosed = true
      await Promise.all([...listeners].map((client) => client.end()))
      await pool.end()
    },
  }
}
