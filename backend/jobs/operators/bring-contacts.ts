import * as v from 'valibot'
import type { Range } from '~/backend/functions/operators/contacts/ranges'
import { readOldContacts } from '~/backend/server/connections/glimmora'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job, type JobCall } from '~/backend/server/jobs/job'

type Task = { run: string; worker: string | null }
type Place = { ranges: Range[]; position: string; batch_size: number; pages: number; max_pages: number | null }

/** Where the work stands, held until the transaction ends: whoever stops or resets the run waits for the batch, or comes first. */
async function readPlace(sql: Sql, { run, worker }: Task): Promise<Place | undefined> {
  const [place] = await sql.query<Place>(
    `select coalesce(w.ranges, r.ranges) as ranges, coalesce(w.current_cursor, r.last_cursor)::text as position, r.batch_size, r.pages, r.max_pages
     from migration_runs r left join migration_workers w on w.run_id = r.id and w.id = $2
     where r.id = $1 and r.status = 'running' and ($2::uuid is null or w.status = 'running') for update of r`,
    [run, worker],
  )
  return place
}

/** The range that comes next, and the position in it. */
function nextRange({ ranges, position, pages, max_pages }: Place) {
  if (max_pages !== null && pages >= max_pages) return undefined
  const reached = Number(position)
  const range = ranges.find(([, until]) => until === null || until > reached)
  return range && { after: Math.max(range[0], reached), until: range[1] }
}

/** Contacts come again where a range is repeated: they then take the place of what is here, and keep the day on which they came. */
const store = `
  with sent as (
    insert into migration_contacts as c (sequential_id, email, legacy_user_id, raw_data)
    select (s ->> 'id')::bigint, s ->> 'email', s ->> 'user_id', s from jsonb_array_elements($1::jsonb) s
    on conflict (sequential_id) do update set email = excluded.email, legacy_user_id = excluded.legacy_user_id, raw_data = excluded.raw_data
    where c.raw_data <> excluded.raw_data
    returning xmax = 0 as is_new)
  select count(*) filter (where is_new)::int as created, count(*) filter (where not is_new)::int as updated from sent`

/** Brings the next page. False where none is left, or the run has ended. */
async function bringPage({ asService }: JobCall, task: Task): Promise<boolean> {
  const place = await asService((sql) => readPlace(sql, task))
  const next = place && nextRange(place)
  if (!next) return false
  const { after, until } = next
  const found = await readOldContacts(after, place.batch_size)
  const items = found.filter(({ id }) => id > after && (until === null || id <= until))
  if (items.length === 0 && until === null) return false
  // What lies behind the range is for others. Without anything more up to there it is done.
  const isOver = items.length === 0 || (until !== null && items.length < found.length)
  const reached = isOver ? until : Math.max(...items.map(({ id }) => id))
  const complete = items.filter(({ email }) => email)
  const text = JSON.stringify(complete, (_, value) => (typeof value === 'string' ? value.replaceAll('\0', '') : value))
  return asService(async (sql) => {
    const current = await readPlace(sql, task)
    if (!current) return false
    // An earlier try is still at it.
    if (current.position !== place.position) return true
    const [stored] = await sql.query<{ created: number; updated: number }>(store, [text])
    const counts = [items.length, stored?.created ?? 0, stored?.updated ?? 0, items.length - complete.length]
    await sql.query(
      `update migration_runs set contacts_fetched = contacts_fetched + $2, contacts_created = contacts_created + $3,
         contacts_updated = contacts_updated + $4, contacts_failed = contacts_failed + $5, last_cursor = greatest(last_cursor, $6::bigint),
         pages = pages + 1, error_message = null where id = $1`,
      [task.run, ...counts, reached],
    )
    await sql.query(
      `update migration_workers set records_processed = records_processed + $2, records_inserted = records_inserted + $3,
         records_updated = records_updated + $4, records_failed = records_failed + $5, current_cursor = $6::bigint where id = $1::uuid`,
      [task.worker, ...counts, reached],
    )
    return true
  })
}

/** Brings all that a worker, or a run without any, has to bring. */
async function work(call: JobCall, task: Task): Promise<void> {
  while (await bringPage(call, task));
  await call.asService((sql) =>
    sql.query(
      `update migration_workers set status = 'completed', completed_at = now() where id = $1::uuid and status = 'running'`,
      [task.worker],
    ),
  )
}

/** Brings contacts of the old platform over. The workers of a run wait for its answers side by side. */
export default job(v.object({ run: v.string() }), async ({ run }, call) => {
  const workers = await call.asService((sql) =>
    sql.query<{ id: string; status: string }>('select id, status from migration_workers where run_id = $1', [run]),
  )
  const left = workers.filter(({ status }) => status === 'running').map(({ id }) => id)
  const tasks: (string | null)[] = workers.length > 0 ? left : [null]
  // One that fails is tried again with the run, once the others have come to their end.
  const ends = await Promise.allSettled(tasks.map((worker) => work(call, { run, worker })))
  const failed = ends.find((end) => end.status === 'rejected')
  if (failed) {
    // Operators see why nothing comes, until the next try brings more.
    const reason = failed.reason instanceof FunctionProblem ? failed.reason.message : 'Something went wrong. Try again.'
    await call.asService((sql) =>
      sql.query(`update migration_runs set error_message = $2 where id = $1 and status = 'running'`, [run, reason]),
    )
    throw failed.reason
  }
  await call.finish((sql) => sql.query(`select internal.end_contact_run($1, 'completed')`, [run]))
})
