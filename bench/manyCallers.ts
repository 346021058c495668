import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { mkdtemp, readFile, rm } from 'node:fs/promises'
import { Agent, request, type RequestOptions } from 'node:http'
import { availableParallelism, tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import pg from 'pg'
import { callerOf } from '~/backend/server/auth/tokens'
import { actAs, identityValues, type Database, type Sql } from '~/backend/server/database/database'
import { openServerDatabase } from '~/backend/server/database/serverDatabase'
import { answerRest } from '~/backend/server/rest/answerRest'
import { halden } from '~/backend/server/samples/sample'
import { bench, middleTime } from '~/tools/bench'
import { member } from '~/tools/testPeople'

const tool = (name: string) => import(resolve(`tools/${name}.mjs`))
const callers = 64
const turns = 8
const connectionsOfServer = 16
/** One alone would not get all connections. */
const people = ['maya', 'aiko', 'jonas', 'priya']

/** The processor time in ms of server and database, which this process started, as Linux counts it; elsewhere the time that passed. */
function workOfServers(): number {
  if (!existsSync('/proc/self/stat')) return performance.now()
  const parents = new Map<string, string>()
  const times = new Map<string, number>()
  for (const id of readdirSync('/proc').filter((name) => /^\d+$/.test(name))) {
    try {
      const [, parent, ...rest] = readFileSync(`/proc/${id}/stat`, 'utf8')
        .replace(/^.*\) /s, '')
        .split(' ')
      parents.set(id, parent!)
      times.set(id, 10 * (Number(rest[9]) + Number(rest[10])))
    } catch {
      // It has ended meanwhile.
    }
  }
  const isOurs = (id: string): boolean => {
    const parent = parents.get(id)
    return parent !== undefined && (parent === String(process.pid) || isOurs(parent))
  }
  return [...times].reduce((sum, [id, time]) => sum + (isOurs(id) ? time : 0), 0)
}

/** Of each millisecond, what the servers work while nobody asks. */
let ownWork = 0

async function measureOwnWork(): Promise<void> {
  // What was asked before has ended.
  await setTimeout(1000)
  const [start, before] = [performance.now(), workOfServers()]
  await setTimeout(5000)
  ownWork = (workOfServers() - before) / (performance.now() - start)
}

type Measured = { count: number; seconds: number; work: number }

/** Has all callers at work for a while. */
async function callAll(work: () => Promise<unknown>, sum: Measured, length = 500): Promise<void> {
  const [start, before] = [performance.now(), workOfServers()]
  const call = async () => {
    for (; performance.now() < start + length; sum.count++) await work()
  }
  await Promise.all(Array.from({ length: callers }, call))
  const time = performance.now() - start
  sum.seconds += time / 1000
  sum.work += workOfServers() - before - ownWork * time
}

const none = (): Measured => ({ count: 0, seconds: 0, work: 0 })

/** They take turns, as what else the machine does changes from moment to moment. */
async function compare(...works: (() => Promise<unknown>)[]): Promise<Measured[]> {
  for (const work of works) await callAll(work, none(), 2000)
  const sums = works.map(none)
  for (let turn = 0; turn < turns; turn++) {
    for (const [index, work] of works.entries()) await callAll(work, sums[index]!)
  }
  return sums
}

type Ask = { address: string; options: RequestOptions; body?: string }

const agent = new Agent({ keepAlive: true })

/** Costs the caller less than `fetch`, which would be measured, too. */
const read = ({ address, options, body }: Ask) =>
  new Promise<void>((done, fail) => {
    const asked = request(address, { ...options, agent }, (answer) => {
      if (answer.statusCode && answer.statusCode >= 400) fail(new Error(`${address} answered ${answer.statusCode}`))
      answer.resume().once('end', done)
    })
    asked.once('error', fail).end(body)
  })

type Statement = { text: string; values?: unknown[] }

/** What the server sends to the database for a request. */
async function statementsOf({ address, options, body }: Ask, database: Database, signingKey: string) {
  const statements: Statement[] = []
  const noting = (sql: Sql): Sql => ({
    query(text, values) {
      statements.push({ text, values })
      return sql.query(text, values)
    },
  })
  const noted: Database = {
    ...database,
    read: (caller, work) => database.read(caller, (sql) => work(noting(sql))),
    once: (caller, work) => database.once(caller, (sql) => work(noting(sql))),
    transaction: (caller, work) => database.transaction(caller, (sql) => work(noting(sql))),
  }
  const secrets = { signingKey, samplePassword: '' }
  const asked = new Request(address, { ...(options as RequestInit), body })
  const answer = await answerRest({ request: asked, url: new URL(address), from: '' }, { database: noted, secrets })
  if (!answer.ok) throw new Error(await answer.text())
  return statements
}

const fill = `
  insert into hub_contacts (workspace_id, first_name, last_name, company_id, created_at)
  select $1, 'Person ' || n, 'Lind', (array(select id from hub_companies where workspace_id = $1 limit 50))[n % 50 + 1],
    now() - n * interval '1 minute' from generate_series(1, 100000) n`

/** The last page of them, as it takes when the companies of all rows before it are looked up, too. */
const lastWithAll = `
  select coalesce(json_agg(r), '[]')::text from (
    select t.*, (select row_to_json(c) from (select id, name from hub_companies where id = t.company_id) c) as company
    from hub_contacts t where workspace_id = $1 order by created_at desc, id limit 50 offset 99950) r`

export default bench(async () => {
  const postgres = await (await tool('runPostgres')).runPostgres()
  if (!postgres) return { 'No PostgreSQL is installed here': '–' }
  const folder = await mkdtemp(join(tmpdir(), 'zorvex-bench-'))
  const settings = { DATABASE_URL: postgres.address, PROCESSES: String(Math.ceil(availableParallelism() / 2)) }
  const backend = await (await tool('startBackend')).startBackend(folder, undefined, settings)
  const usual = process.env.TEST_BACKEND
  process.env.TEST_BACKEND = backend.address
  const database = await openServerDatabase(postgres.address)
  try {
    await database.query(fill, [halden])
    await database.query('vacuum analyze')
    const { signingKey } = JSON.parse(await readFile(join(folder, 'secrets.json'), 'utf8'))
    const headersOf = async (name: string) => {
      const { data } = await (await member(name)).auth.getSession()
      const authorization = `Bearer ${data.session?.access_token}`
      return { authorization, 'content-type': 'application/json', 'accept-encoding': 'gzip' }
    }
    const headers = await Promise.all(people.map(headersOf))
    const ask = (path: string, body?: object): Ask => ({
      address: `${backend.address}/rest/v1/${path}`,
      options: { headers: headers[0], method: body ? 'PATCH' : 'GET' },
      body: body && JSON.stringify(body),
    })
    let asker = 0
    const readInTurn = ({ options, ...asked }: Ask) =>
      read({ ...asked, options: { ...options, headers: headers[asker++ % people.length] } })

    const some = await database.query<{ id: string }>('select id from hub_contacts where workspace_id = $1 limit 200', [
      halden,
    ])
    const list = `hub_contacts?select=*,company:hub_companies(id,name)&workspace_id=eq.${halden}&limit=50`
    const newest = `${list}&order=created_at.desc,id`
    // Callers who save the same contact would wait for each other.
    const saveOf = (of: { id: string }, index: number) => ask(`hub_contacts?id=eq.${of.id}`, { city: `Oslo ${index}` })
    const requests = {
      'Pages of 50 contacts with their companies': [ask(newest)],
      'One contact': some.map((of) => ask(`hub_contacts?id=eq.${of.id}`)),
      'Saves of one field': some.map(saveOf),
      Searches: [ask(`rpc/search_workspace?p_workspace_id=${halden}&p_query=nordhem`)],
    }

    const options = '-c timezone=UTC -c jit=off'
    const pool = new pg.Pool({
      connectionString: postgres.address,
      max: connectionsOfServer,
      idleTimeoutMillis: 0,
      options,
    })
    const connections = await Promise.all(Array.from({ length: connectionsOfServer }, () => pool.connect()))
    for (const [index, connection] of connections.entries()) {
      const caller = callerOf(new Request(backend.address, { headers: headers[index % people.length] }), signingKey)!
      await connection.query(actAs.replaceAll(', true)', ', false)'), identityValues(caller))
      connection.release()
    }
    // A server that has just begun still learns its own program, in each of its threads.
    await callAll(() => readInTurn(ask(newest)), none(), 40_000)
    await measureOwnWork()
    const lines: Record<string, string> = {}
    for (const [name, asks] of Object.entries(requests)) {
      const sent: Statement[][] = []
      for (const asked of asks) sent.push(await statementsOf(asked, database, signingKey))
      let turn = 0
      const straight = async () => {
        for (const statement of sent[turn++ % sent.length]!) await pool.query(statement)
      }
      const [ours, bare] = await compare(() => readInTurn(asks[turn++ % asks.length]!), straight)
      const aSecond = ({ count, seconds }: Measured) => Math.round(count / seconds).toLocaleString('en')
      const workOf = ({ count, work }: Measured) => work / count
      const speeds = `${aSecond(ours!)} and ${aSecond(bare!)} a second`
      lines[`${name}: the work of the same SQL sent straight to PostgreSQL, of all that a request makes (${speeds})`] =
        `${Math.round((workOf(bare!) / workOf(ours!)) * 100)} %`
    }

    const first = await middleTime(() => read(ask(newest)))
    const times = async (path: string) => `${((await middleTime(() => read(ask(path)))) / first).toFixed(1)} ×`
    lines['The first of 100,000 contacts by name, against the newest (at most 2)'] = await times(
      `${list}&order=full_name,id`,
    )
    const last = await middleTime(() => read(ask(`${newest}&offset=99950`)))
    const lastAndAll = await middleTime(() => pool.query(lastWithAll, [halden]))
    lines['Their last page, against the same with the companies of all rows before it (at most 50)'] =
      `${Math.round((last / lastAndAll) * 100)} %`
    lines['Their last page, against the first'] = `${(last / first).toFixed(1)} ×`
    await pool.end()
    return lines
  } finally {
    process.env.TEST_BACKEND = usual
    await database.close()
    await backend.stop()
    await postgres.stop()
    await rm(folder, { recursive: true, force: true })
  }
})
