import type { Backend } from '~/backend/server/backend'
import type { KindOfJob } from './job'
import { performJob, type TakenJob } from './performJob'

export type Jobs = {
  /** Begins no more jobs. */
  close: () => void
  /** Leaves what still runs here to another server, or to the next start, which does it at once. */
  giveBack: () => Promise<void>
}

/** More of one kind wait, so that a thousand mails hold up no reminder. */
const mostOfAKind = 2

const nobody = '00000000-0000-0000-0000-000000000000'

/** Repeated jobs count from the first start on, and leave the minute after each start to the people who come. */
const plan = `
  insert into internal.jobs as j (name, key, every, run_at)
  select name, '', minutes * interval '1 minute', now() + minutes * interval '1 minute'
  from json_to_recordset($1) as known (name text, minutes int)
  on conflict (name, key) do update set every = excluded.every,
    run_at = greatest(least(j.run_at, excluded.run_at), now() + interval '1 minute')`

const isDue = 'run_at <= now() and coalesce(locked_until < now(), true)'

/**
 * One job of each name, the oldest of whoever's turn it is after the last one: a thousand mails of one company hold up no other's.
 * Another server passes over those that are being taken.
 */
const take = `
  update internal.jobs j set lock = gen_random_uuid(), locked_until = now() + interval '1 minute', tries = tries + 1,
    asked_again = false
  from (
    select name, latest from unnest($1::text[], $2::uuid[]) as free (name, latest)
    where exists (select from internal.jobs d where d.name = free.name and ${isDue}) offset 0
  ) free cross join lateral (
    with recursive waiting as (
      (select whose from internal.jobs d where d.name = free.name order by whose limit 1)
      union all
      select (select d.whose from internal.jobs d where d.name = free.name and d.whose > w.whose order by d.whose limit 1)
      from waiting w where w.whose is not null
    )
    select first.id from waiting w cross join lateral (
      select id from internal.jobs d where d.name = free.name and d.whose = w.whose and ${isDue}
      order by run_at limit 1 for update skip locked
    ) first
    order by w.whose <= free.latest, w.whose limit 1
  ) due
  where j.id = due.id returning j.id, j.name, j.whose, j.payload, j.tries, j.lock`

const wait = `
  select extract(epoch from min(due.at) - now())::float8 as seconds
  from unnest($1::text[]) as free (name) cross join lateral (
    select greatest(run_at, locked_until) as at from internal.jobs d where d.name = free.name order by run_at limit 1
  ) due`

/** A stop is no failure of the job. */
const leave = `
  with left_over as (update internal.jobs set lock = null, locked_until = null, tries = tries - 1 where lock = any ($1::uuid[]) returning id)
  select pg_notify('jobs', '') from left_over limit 1`

/** Has `run` do the jobs that are due, each on one of the servers that share the database. */
export async function openJobs(
  jobs: Map<string, KindOfJob>,
  backend: Pick<Backend, 'database'>,
  run: (taken: TakenJob) => Promise<void>,
): Promise<Jobs> {
  const { database } = backend
  const running = new Set<TakenJob>()
  /** Whose turn it was last, by the name of the job. */
  const latest = new Map<string, string>()
  let timer: NodeJS.Timeout | undefined
  let isLooking = false
  /** Ends once all that was taken runs. */
  let begun: Promise<number> | undefined
  let isAskedAgain = false
  let isClosed = false

  async function perform(taken: TakenJob): Promise<void> {
    running.add(taken)
    await performJob(taken, backend, run)
    running.delete(taken)
    void look()
  }

  /** Begins what is due, and answers in how many seconds the next one is. */
  async function begin(): Promise<number> {
    const free = [...jobs.keys()].filter((name) => [...running].filter((one) => one.name === name).length < mostOfAKind)
    const due = await database.query<TakenJob>(take, [free, free.map((name) => latest.get(name) ?? nobody)])
    for (const taken of due) {
      latest.set(taken.name, taken.whose)
      void perform(taken)
    }
    if (due.length > 0 && !isClosed) return begin()
    const [next] = await database.query<{ seconds: number | null }>(wait, [free])
    return next?.seconds ?? Infinity
  }

  async function look(): Promise<void> {
    isAskedAgain = true
    if (isLooking) return
    isLooking = true
    clearTimeout(timer)
    let seconds = 60
    while (isAskedAgain && !isClosed) {
      isAskedAgain = false
      // A database that is gone for a moment is asked again in a minute.
      begun = begin().catch(() => 60)
      seconds = await begun
    }
    isLooking = false
    if (!isClosed) timer = setTimeout(() => void look(), Math.min(Math.max(seconds, 0.1), 60) * 1000)
  }

  const repeated = [...jobs].flatMap(([name, { everyMinutes }]) =>
    everyMinutes ? { name, minutes: everyMinutes } : [],
  )
  await database.query(plan, [JSON.stringify(repeated)])
  await database.listen('jobs', () => void look())
  void look()

  return {
    close() {
      isClosed = true
      clearTimeout(timer)
    },
    async giveBack() {
      await begun
      if (running.size > 0) await database.query(leave, [Array.from(running, ({ lock }) => lock)])
    },
  }
}
