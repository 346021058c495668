import * as v from 'valibot'
import { confluence } from '~/backend/functions/knowledge/sources/confluence'
import { notion } from '~/backend/functions/knowledge/sources/notion'
import {
  type Outcome,
  performRun,
  type ReadPage,
  type Run,
  runOf,
  storePage,
  told,
} from '~/backend/functions/knowledge/sources/runs'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job, type JobCall } from '~/backend/server/jobs/job'

const wish = v.object({ pageIds: v.array(v.string()), siteId: v.optional(v.string(), '') })

/** Reads as the person who began the run: nothing comes over that they may not see. */
async function readerOf(
  { backend }: JobCall,
  { kind, created_by: userId, workspace_id: workspaceId, wish: sent }: Run,
) {
  const connection = await connectionTo(backend, kind, { workspaceId, userId })
  const { siteId } = v.parse(wish, sent)
  const read: (id: string) => Promise<ReadPage> =
    kind === 'confluence' ? (id) => confluence(connection).read(siteId, id) : notion(connection).read
  return read
}

async function readPages(run: Run, jobCall: JobCall): Promise<Outcome> {
  const { pageIds } = v.parse(wish, run.wish)
  const read = await readerOf(jobCall, run)
  const problems: string[] = []
  let done = 0
  for (const id of pageIds) {
    try {
      // oxlint-disable-next-line no-await-in-loop -- those above come first, and services count requests
      await storePage(jobCall, run, await read(id))
      done++
    } catch (error) {
      // Without the connection all others would fail, too.
      if (!(error instanceof FunctionProblem) || (error instanceof ConnectionProblem && error.status === 409))
        throw error
      problems.push(error.message)
    }
    // oxlint-disable-next-line no-await-in-loop
    await jobCall.asService((sql) => sql.query(told, [run.id, done, problems.length, pageIds.length, null]))
  }
  return { done, failed: problems.length, error: problems[0] }
}

/** Brings chosen pages from another wiki into ours. */
export default job(runOf, ({ id }, jobCall) => performRun(id, jobCall, (run) => readPages(run, jobCall)))
