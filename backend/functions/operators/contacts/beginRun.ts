import * as v from 'valibot'
import { countOldContacts, knowsGlimmora } from '~/backend/server/connections/glimmora'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { requireOperator } from '~/backend/functions/operators/rollout/requireOperator'
import { rangesFrom, shareRanges, type Range } from './ranges'

type Wanted = { after: number; batchSize: number; maxPages?: number | null; workers?: number }

export const wholeNumber = (least: number, most = Number.MAX_SAFE_INTEGER) =>
  v.pipe(v.number(), v.integer(), v.minValue(least), v.maxValue(most))

async function readRanges(sql: Sql, after: number): Promise<Range[]> {
  const gaps = await sql.query<{ after_id: string; until_id: string }>('select * from migration_gaps()')
  const [top] = await sql.query<{ highest: string | null }>(
    'select upper(internal.migrated_positions()) - 1 as highest',
  )
  const left = gaps.map((gap): [number, number] => [Number(gap.after_id), Number(gap.until_id)])
  return rangesFrom(after, left, Number(top?.highest ?? 0))
}

/** Begins to bring contacts over, by several workers or in one sequence. */
export async function beginRun(call: FunctionCall, { after, batchSize, maxPages = null, workers }: Wanted) {
  await requireOperator(call, 'people.edit')
  if (!knowsGlimmora()) throw new FunctionProblem(503, 'Glimmora cannot be reached from here')
  const size = await countOldContacts()
  if (!('max_id' in size)) throw new ConnectionProblem('unreachable', 'Glimmora')
  return call.asService(async (sql) => {
    await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', ['contact migration'])
    const [current] = await sql.query(`select from migration_runs where status = 'running'`)
    if (current) throw new FunctionProblem(409, 'A migration is running already')
    const ranges = await readRanges(sql, after)
    const [run] = await sql.query<{ id: string }>(
      `insert into migration_runs (status, ranges, batch_size, max_pages) values ('running', $1::jsonb, $2, $3) returning id`,
      [JSON.stringify(ranges), batchSize, maxPages],
    )
    const runId = run!.id
    const shares = workers ? shareRanges(ranges, workers, size.max_id) : []
    for (const share of shares) {
      await sql.query(`insert into migration_workers (run_id, status, ranges) values ($1, 'running', $2::jsonb)`, [
        runId,
        JSON.stringify(share),
      ])
    }
    await runLater(sql, 'bring-contacts', { run: runId }, { key: runId })
    return { runId, workers: shares.length }
  })
}
