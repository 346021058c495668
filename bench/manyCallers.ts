import { mkdtemp, readFile, rm } from 'node:fs/promises'
import { Agent, request, type RequestOptions } from 'node:http'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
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

async function countASecond(work: () => Promise<unknown>): Promise<number> {
  const length = 2000
  const end = performance.now() + length
  let count = 0
  const call = async () => {
    for (; performance.now() < end; count++) await work()
  }
  await Promise.all(Array.from({ length: callers }, call))
  return (count * 1000) / length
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
  const settings = { DATABASE_URL: postgres.address }
  const backend = await (await tool('startBackend')).startBackend(folder, undefined, settings)
  const usual = process.env.TEST_BACKEND
  process.env.TEST_BACKEND = backend.address
  const database = await openServerDatabase(postgres.address)
  try {
    await database.query(fill, [halden])
    await database.query('vacuum analyze')
    const { signingKey } = JSON.parse(await readFile(join(folder, 'secrets.json'), 'utf8'))
    const { data } = await (await member('maya')).auth.getSession()
    const headers = {
      authorization: `Bearer ${data.session?.access_token}`,
      'content-type': 'application/json',
      'accept-encoding': 'gzip',
    }
    const ask = (path: string, body?: object): Ask => ({
      address: `${backend.address}/rest/v1/${path}`,
      options: { headers, method: body ? 'PATCH' : 'GET' },
      body: body && JSON.stringify(body),
    })

    const [one] = await database.query<{ id: string }>('select id from hub_contacts where workspace_id = $1 limit 1', [
      halden,
    ])
    const list = `hub_contacts?select=*,company:hub_companies(id,name)&workspace_id=eq.${halden}&limit=50`
    const newest = `${list}&order=created_at.desc,id`
    const requests = {
      'Pages of 50 contacts with their companies': ask(newest),
      'One contact': ask(`hub_contacts?id=eq.${one?.id}`),
      'Saves of one field': ask(`hub_contacts?id=eq.${one?.id}`, { city: 'Oslo' }),
      Searches: ask(`rpc/search_workspace?p_workspace_id=${halden}&p_query=nordhem`),
    }

    const caller = callerOf(new Request(backend.address, { headers }), signingKey)!
    const options = '-c timezone=UTC -c jit=off'
    const pool = new pg.Pool({ connectionString: postgres.address, max: 20, idleTimeoutMillis: 0, options })
    const connections = await Promise.all(Array.from({ length: 20 }, () => pool.connect()))
    for (const connection of connections) {
      await connection.query(actAs.replaceAll(', true)', ', false)'), identityValues(caller))
      connection.release()
    }
    const lines: Record<string, string> = {}
    for (const [name, asked] of Object.entries(requests)) {
      const statements = await statementsOf(asked, database, signingKey)
      const straight = async () => {
        for (const statement of statements) await pool.query(statement)
      }
      const [ours, bare] = [await countASecond(() => read(asked)), await countASecond(straight)]
      lines[`${name}, against the same SQL sent straight to PostgreSQL (${Math.round(ours)} a second)`] =
        `${Math.round((ours / bare) * 100)} %`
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
