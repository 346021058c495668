import { readFile } from 'node:fs/promises'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import * as v from 'valibot'
import type { Backend } from '~/backend/server/backend'
import { service, type Database } from '~/backend/server/database/database'
import { newDatabase } from '~/backend/server/database/testDatabase'
import { job, repeatedJob, type Job } from './job'
import { openJobs, type Jobs } from './openJobs'
import { runJob, tooMuch, type TakenJob } from './performJob'
import { runLater } from './runLater'

let database: Database
let open: Jobs[] = []

beforeAll(async () => {
  database = await newDatabase()
  await database.script(await readFile('backend/server/database/platform.sql', 'utf8'))
  await database.script(await readFile('backend/schema/helpers/jobs.sql', 'utf8'))
  await database.script(`create table fired (cup text); grant all on fired to service_role`)
  return () => database.close()
})
afterEach(async () => {
  open.forEach((jobs) => jobs.close())
  open = []
  await database.query('delete from internal.jobs')
  await database.query('delete from fired')
})

/** One more server on the same database. */
const serve = async (jobs: Record<string, Job>) => {
  const backend = { database } as Backend
  const run = (taken: TakenJob) => runJob(jobs[taken.name]!, taken, backend)
  open.push(await openJobs(new Map(Object.entries(jobs)), backend, run))
}
const cup = v.object({ cup: v.string() })
const fire = job(cup, ({ cup }, { finish }) => finish((sql) => sql.query('insert into fired values ($1)', [cup])))
const ask = (name: string, cup: string, when?: Parameters<typeof runLater>[3]) =>
  database.transaction(service, (sql) => runLater(sql, name, { cup }, when))
const fired = async () =>
  (await database.query<{ cup: string }>('select cup from fired order by cup')).map((row) => row.cup)
const waiting = () =>
  database.query('select name, key, payload, tries, last_error from internal.jobs order by name, key')
/** As if so much time had gone by. */
const later = async (time: string) => {
  await database.query(
    'update internal.jobs set run_at = run_at - $1::interval, locked_until = locked_until - $1::interval',
    [time],
  )
  await database.query(`select pg_notify('jobs', '')`)
}

it('runs each job once, whichever of two servers takes it', async () => {
  await serve({ fire })
  await serve({ fire })
  const cups = Array.from({ length: 30 }, (_, index) => `cup ${index + 10}`)
  await Promise.all(cups.map((cup) => ask('fire', cup)))
  await expect.poll(waiting).toEqual([])
  expect(await fired()).toEqual(cups)
})

it('keeps one job for a key, at the time that was asked for last', async () => {
  await serve({ fire })
  await ask('fire', 'early', { key: 'cup 1', at: new Date(Date.now() + 3_600_000) })
  await ask('fire', 'late', { key: 'cup 1', at: new Date(Date.now() + 7_200_000) })
  await later('90 minutes')
  expect(await waiting()).toMatchObject([{ key: 'cup 1', payload: { cup: 'late' } }])
  await later('30 minutes')
  await expect.poll(fired).toEqual(['late'])
})

it('does nothing of a transaction that failed', async () => {
  await serve({ fire })
  const work = database.transaction(service, async (sql) => {
    await runLater(sql, 'fire', { cup: 'cracked' })
    throw new Error('Dropped')
  })
  await expect(work).rejects.toThrow('Dropped')
  expect(await waiting()).toEqual([])
})

it('tries again what failed, and lets it stop no other', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  let isHot = false
  const glaze = job(cup, async ({ cup }, { finish }) => {
    await finish(async (sql) => {
      await sql.query('insert into fired values ($1)', [cup])
      if (!isHot) throw new Error('The kiln is cold')
    })
  })
  await serve({ glaze, fire })
  await ask('glaze', 'blue')
  await ask('glaze', 'green')
  await ask('fire', 'white')
  await expect.poll(fired).toEqual(['white'])
  await expect.poll(waiting).toMatchObject([{ last_error: 'The kiln is cold', tries: 1 }, { tries: 1 }])
  isHot = true
  await later('1 minute')
  await expect.poll(fired).toEqual(['blue', 'green', 'white'])
  expect(await waiting()).toEqual([])
})

it('gives up what ended three times the process that did it', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const crack = job(cup, () => Promise.reject(Object.assign(new Error('Ended'), { code: tooMuch })))
  await serve({ crack })
  await ask('crack', 'blue')
  for (const tries of [4, 8, 10]) {
    await expect.poll(waiting).toMatchObject([{ tries, last_error: expect.stringMatching(/^It took too long/) }])
    await later('20 minutes')
  }
  expect(await waiting()).toMatchObject([{ tries: 10 }])
})

it('repeats a job in its time, however often it failed', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  let runs = 0
  await serve({ sweep: repeatedJob(10, async () => Promise.reject(new Error(`Failure ${++runs}`))) })
  for (let wanted = 1; wanted < 14; wanted++) {
    await later('10 minutes')
    await expect.poll(waiting).toMatchObject([{ last_error: `Failure ${wanted}` }])
  }
})

it.each([
  { end: 'is gone', leave: () => later('2 minutes') },
  { end: 'was stopped', leave: (jobs: Jobs) => jobs.giveBack() },
])('takes over a job whose server $end, and lets that one finish nothing', async ({ leave }) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  let goOn = () => {}
  const stuck = new Promise<void>((resolve) => (goOn = resolve))
  const slow = job(cup, async (_, { finish }) => {
    await stuck
    await finish((sql) => sql.query(`insert into fired values ('by the first')`))
  })
  await serve({ fire: slow })
  await ask('fire', 'by the second')
  await expect.poll(waiting).toMatchObject([{ tries: 1 }])
  const first = open.pop()!
  first.close()
  await leave(first)
  await serve({ fire })
  await expect.poll(fired).toEqual(['by the second'])
  goOn()
  await expect
    .poll(() => vi.mocked(console.error).mock.calls.flat())
    .toEqual(['[jobs] fire: Another server has taken over this job'])
  expect(await fired()).toEqual(['by the second'])
})

it('does a job once more that was asked for while it ran', async () => {
  const seen: string[] = []
  const count = job(cup, async ({ cup }) => {
    seen.push(cup)
    if (seen.length === 1) await ask('count', 'second', { key: 'all' })
  })
  await serve({ count })
  await ask('count', 'first', { key: 'all' })
  await expect.poll(() => seen).toEqual(['first', 'second'])
  await expect.poll(waiting).toEqual([])
})

it('repeats a job in its time, on one server alone', async () => {
  let runs = 0
  const sweep = repeatedJob(10, async () => runs++)
  await serve({ sweep })
  await serve({ sweep })
  await later('9 minutes')
  expect(runs).toBe(0)
  for (const wanted of [1, 2]) {
    await later('10 minutes')
    await expect.poll(() => runs).toBe(wanted)
    await expect.poll(waiting).toMatchObject([{ name: 'sweep', tries: 0 }])
  }
})

it('marks the record of a job that is given up, and no other', async () => {
  await database.script(`create table bowls (id uuid, state text);
    call given_up('fire-bowl', 'bowl_id', $$update bowls set state = 'failed' where id = $1$$)`)
  const [lost, whole] = [crypto.randomUUID(), crypto.randomUUID()]
  await database.query(`insert into bowls values ($1, 'queued'), ($2, 'queued')`, [lost, whole])
  await database.transaction(service, async (sql) => {
    await runLater(sql, 'fire-bowl', { bowl_id: lost })
    await runLater(sql, 'glaze-bowl', { bowl_id: whole })
  })
  await database.query(`update internal.jobs set run_at = 'infinity'`)
  expect(await database.query('select state from bowls order by state')).toEqual([
    { state: 'failed' },
    { state: 'queued' },
  ])
})

it('lets companies take turns, however much one of them wants done', async () => {
  const order: string[] = []
  const glaze = job(v.object({ of: v.string() }), async ({ of }) => void order.push(of))
  const companies = { large: crypto.randomUUID(), small: crypto.randomUUID() }
  await database.transaction(service, async (sql) => {
    for (let cup = 0; cup < 20; cup++) await runLater(sql, 'glaze', { of: 'large', workspace_id: companies.large })
    await runLater(sql, 'glaze', { of: 'small', workspace_id: companies.small })
  })
  await serve({ glaze })
  await expect.poll(() => order.length).toBe(21)
  expect(order.indexOf('small')).toBeLessThan(3)
})
