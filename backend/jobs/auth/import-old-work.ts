import * as v from 'valibot'
import { addDesign, fetchFile, type Receiver, type Write } from '~/backend/functions/auth/oldWork/putInPlace'
import { importTables, type ImportKind } from '~/backend/functions/auth/oldWork/resumeImport'
import { readOldDesigns, readOldFiles } from '~/backend/server/connections/glimmora'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job, type JobCall } from '~/backend/server/jobs/job'

type Import = Receiver & { id: string; legacy_user_id: string; done: number }

type Batch = { total: number; fetches: (() => Promise<Write>)[] }

/** The next things of a person, each to be fetched when its turn comes. */
async function nextBatch(kind: ImportKind, running: Import, call: JobCall): Promise<Batch> {
  if (kind === 'files') {
    const { total, items } = await readOldFiles(running.legacy_user_id, running.done)
    return { total, fetches: items.map((item) => () => fetchFile(call, running, item)) }
  }
  const { total, items } = await readOldDesigns(running.legacy_user_id, running.done)
  return { total, fetches: items.map((item) => async () => (sql) => addDesign(sql, running, item)) }
}

const columns = {
  designs: { total: 'total_designs', done: 'coalesce(imported_count, 0) + coalesce(failed_count, 0)' },
  files: {
    total: 'total_assets',
    done: 'coalesce(imported_count, 0) + coalesce(failed_count, 0) + coalesce(skipped_count, 0)',
  },
}

/** Brings over what a person made at Glimmora, some at a time. Its row counts along, and the next run begins there. */
export default job(v.object({ kind: v.picklist(['designs', 'files']), id: v.string() }), async ({ kind, id }, call) => {
  const { asService, finish } = call
  const [table, { total: totalColumn, done }] = [importTables[kind], columns[kind]]
  const read = async () => {
    const query = `select *, ${done} as done from ${table} where id = $1 and status = 'running'`
    return (await asService((sql) => sql.query<Import>(query, [id])))[0]
  }
  try {
    for (let running = await read(); running; running = await read()) {
      const { total, fetches } = await nextBatch(kind, running, call)
      if (fetches.length === 0) break
      for (const fetch of fetches) {
        const write = await fetch()
        await asService(async (sql) => {
          await write?.(sql)
          const counter = write ? 'imported_count' : 'failed_count'
          await sql.query(
            `update ${table} set ${counter} = coalesce(${counter}, 0) + 1, ${totalColumn} = $2, last_batch_at = now() where id = $1`,
            [id, total],
          )
        })
      }
    }
    const end = `update ${table} set status = 'completed', completed_at = now() where id = $1 and status = 'running'`
    await finish((sql) => sql.query(end, [id]))
  } catch (error) {
    if (!(error instanceof FunctionProblem)) throw error
    // Whoever it belongs to sees why, and goes on when they want.
    const end = `update ${table} set status = 'failed', error_message = $2 where id = $1`
    await finish((sql) => sql.query(end, [id, error.message]))
  }
})
