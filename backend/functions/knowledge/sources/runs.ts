import { createHash } from 'node:crypto'
import { setTimeout } from 'node:timers/promises'
import * as v from 'valibot'
import { callFor } from '~/backend/server/functions/callFor'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { JobCall } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'
import { blockChanges, inFewerBlocks } from './blockChanges'
import type { NewBlock } from './textWriter'

/** A run that brings pages into the wiki, as `kb_ingest_jobs` keeps it. */
export type Run = {
  id: string
  workspace_id: string
  created_by: string
  kind: string
  source: string
  status: string
  wish: unknown
  waiting: unknown
  done: number
  failed: number
  error: string | null
  is_truncated: boolean | null
  wiki_folder_id: string | null
}

type Begin = {
  /** Made by the page, so that a request that is sent again begins nothing new. */
  id?: string
  workspaceId: string
  kind: 'website' | 'confluence' | 'notion'
  /** The same for the same place, whoever asks. */
  source: string
  /** What the folder is called at first. */
  name: string
  wish: object
}

const mayAdd = `select from workspaces where id = $1 and id in (select my_workspaces('knowledge', 'contribute'))`
const closed = `
  select from knowledge_folders where workspace_id = $1 and source = $2 and deleted_at is null and id in (select my_closed_folders('edit'))`

/** Has pages brought over, by a job that goes on whatever happens to the page and to this server. */
export async function beginRun(call: FunctionCall, { id, workspaceId, kind, source, name, wish }: Begin): Promise<Run> {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const [place] = await call.asCaller((sql) => sql.query(mayAdd, [workspaceId]))
  if (!place) throw new FunctionProblem(403, 'You may not add pages here')
  const [shut] = await call.asCaller((sql) => sql.query(closed, [workspaceId, source]))
  if (shut) throw new FunctionProblem(403, 'These pages are in a folder that is for others')
  return call.asService(async (sql) => {
    const values = [
      id ?? crypto.randomUUID(),
      workspaceId,
      call.userId,
      kind,
      source,
      name.slice(0, 200),
      JSON.stringify(wish),
    ]
    const [run] = await sql.query<Run>('select * from internal.begin_ingest($1, $2, $3, $4, $5, $6, $7)', values)
    if (!run) throw new Error('The run was not kept')
    if (run.status === 'running')
      await runLater(sql, `ingest-${kind === 'website' ? kind : 'pages'}`, { id: run.id }, { key: run.id })
    return run
  })
}

const find = 'select * from kb_ingest_jobs where id = $1'
const longestWait = 10 * 60_000

/** Waits until a run has ended, and tells how. It goes on when nobody waits any more. */
export async function resultOf({ asService, request }: FunctionCall, { id }: Run) {
  for (const ends = Date.now() + longestWait; ;) {
    // oxlint-disable-next-line no-await-in-loop -- it looks again and again
    const [run] = await asService((sql) => sql.query<Run>(find, [id]))
    if (!run) throw new FunctionProblem(404, 'This import no longer exists')
    if (run.status === 'failed') throw new FunctionProblem(422, run.error ?? 'Ingestion failed')
    const isOver = run.status !== 'running'
    if (isOver || Date.now() > ends || request.signal.aborted)
      return { jobId: id, pagesCreated: run.done, truncated: run.is_truncated === true, isRunning: !isOver }
    // oxlint-disable-next-line no-await-in-loop
    await setTimeout(400)
  }
}

export type ReadPage = { id: string; url: string; title: string; blocks: NewBlock[]; parent?: string }

/** Puts a page into the wiki, or its new text into the one that is there. */
export async function storePage({ asService }: Pick<JobCall, 'asService'>, run: Run, page: ReadPage): Promise<void> {
  const { blocks: read, ...facts } = page
  const blocks = inFewerBlocks(read)
  const hash = createHash('sha256')
    .update(JSON.stringify([page.title, blocks]))
    .digest('base64url')
  const values = [run.id, JSON.stringify({ ...facts, hash }), JSON.stringify(blockChanges(blocks))]
  await asService((sql) =>
    sql.query('select internal.store_ingested(j, $2, $3) from kb_ingest_jobs j where id = $1', values),
  )
}

export const told = `update kb_ingest_jobs set done = $2, failed = $3, total = greatest(total, $4), waiting = $5 where id = $1`
const ended = `
  update kb_ingest_jobs set status = $2, error = $3, done = greatest(done, $4), failed = $5, total = greatest(done, $4) + $5::int, waiting = $6, is_truncated = $7
  where id = $1 and status = 'running'`

export type Outcome = { done: number; failed: number; error?: string; left?: { places: unknown[] } }

export const runOf = v.object({ id: v.string() })

/** Does the work of a run under the rights that its person has by now, and writes down how it ended. */
export async function performRun(
  id: string,
  jobCall: JobCall,
  work: (run: Run, call: FunctionCall) => Promise<Outcome>,
) {
  const [run] = await jobCall.asService((sql) => sql.query<Run>(find, [id]))
  if (run?.status !== 'running') return
  const call = callFor(run.created_by, jobCall)
  const perform = async (): Promise<Outcome> => {
    const [place] = await call.asCaller((sql) => sql.query(mayAdd, [run.workspace_id]))
    if (!place) throw new FunctionProblem(403, 'You may not add pages here')
    return work(run, call)
  }
  const { done, failed, error, left } = await perform().catch((problem: unknown): Outcome => {
    if (!(problem instanceof FunctionProblem)) console.error('[knowledge]', problem)
    const reason = problem instanceof FunctionProblem ? problem.message : 'Something went wrong on our side'
    return { done: 0, failed: 0, error: reason }
  })
  const status = done === 0 && error ? 'failed' : failed > 0 ? 'partial' : 'completed'
  const waiting = left?.places.length ? JSON.stringify(left) : null
  const values = [id, status, error ?? null, done, failed, waiting, waiting !== null]
  await jobCall.finish((sql) => sql.query(ended, values))
}
