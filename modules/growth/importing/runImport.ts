import type { QueryClient } from '@tanstack/react-query'
import { invalidateCompanyQueries } from '~/shared/customers/invalidateCompanyQueries'
import { invalidateContactQueries } from '~/shared/customers/invalidateContactQueries'
import type { ImportKind } from '~/packages/core/customers/importRows'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { whenOnline } from '~/packages/core/offline/whenOnline'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { normalizeBackendError } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import type { ReadyRows } from './importFile'
import { asRun, importRunQuery, type ImportRun } from './importsData'

type Row = Database['public']['Tables']['import_runs']['Row']

/** Brings in the next rows of a source. What is asked again with the same number counts once. */
export type NextBatch = (run: ImportRun, batch: number) => Promise<{ run: Row; isLast: boolean }>

export type ImportOrder = {
  workspaceId: string
  userId: string
  kind: ImportKind
  source: 'csv' | 'hubspot' | 'apollo'
  /** Of the file or list. */
  name: string
  total: number
  segmentId?: string
  next: NextBatch
  onEnd?: (run: ImportRun) => void
}

const batchSize = 500

async function sendRows(run: ImportRun, batch: number, { rows, refusals }: ReadyRows): Promise<Row> {
  const asked = { p_run_id: run.id, p_batch: batch, p_rows: rows, p_refusals: refusals }
  const { data } = await backendClient
    .rpc(run.kind === 'companies' ? 'import_companies' : 'import_contacts', asked)
    .throwOnError()
  return data
}

/** The rows of a file or a choice, some hundred at a time. */
export function rowsInBatches({ rows, refusals }: ReadyRows): NextBatch {
  const count = Math.max(1, Math.ceil(Math.max(rows.length, refusals.length) / batchSize))
  return async (run, batch) => {
    const [first, end] = [batch * batchSize, (batch + 1) * batchSize]
    const part = { rows: rows.slice(first, end), refusals: refusals.slice(first, end) }
    return { run: await sendRows(run, batch, part), isLast: batch === count - 1 }
  }
}

/** Pages that the browser reads itself, each of them one batch. */
export function pagesInBatches(readPage: (page: number) => Promise<ReadyRows & { isLast: boolean }>): NextBatch {
  return async (run, batch) => {
    const { isLast, ...ready } = await readPage(batch + 1)
    return { run: await sendRows(run, batch, ready), isLast }
  }
}

/** A list at HubSpot, which the backend brings over page by page. */
export function hubspotList(workspaceId: string, kind: ImportKind, listId: string): NextBatch {
  const action = kind === 'companies' ? 'import_company_list' : 'import_list'
  let cursor: string | undefined
  return async ({ id: runId }, batch) => {
    const asked = { workspaceId, action, listId, cursor, runId, batch }
    const { run, nextCursor } = await callFunction('hubspot-lists', asked)
    if (!run) throw new Error('HubSpot: the import is gone')
    cursor = nextCursor
    return { run, isLast: cursor === undefined }
  }
}

const mostTries = 6

/** A connection may be lost for a while, and a server start anew; what the backend refuses, it refuses again. */
async function persistently<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  for (let tries = 1; ; tries++) {
    await whenOnline()
    try {
      return await ask()
    } catch (error) {
      if (onlineMonitor.online && (tries === mostTries || !isNetworkFailure(error))) throw error
      await new Promise((resolve) => setTimeout(resolve, tries * 1000))
    }
  }
}

const holdPage = (event: BeforeUnloadEvent) => event.preventDefault()
let running = 0

function holdPageOpen() {
  if (running++ === 0) window.addEventListener('beforeunload', holdPage)
  return () => {
    if (--running === 0) window.removeEventListener('beforeunload', holdPage)
  }
}

async function bringIn(queryClient: QueryClient, first: ImportRun, { next, onEnd }: ImportOrder): Promise<void> {
  const letGo = holdPageOpen()
  const show = (row: Row) => {
    const run = asRun(row)
    queryClient.setQueryData(importRunQuery(run.id).queryKey, run)
    return run
  }
  const end = async (changes: { status: string; problem?: string }) => {
    const stored = backendClient.from('import_runs').update(changes).eq('id', first.id).eq('status', 'running')
    const { data } = await stored.select().maybeSingle().throwOnError()
    if (data) onEnd?.(show(data))
  }
  try {
    for (let batch = 0, isLast = false, run = first; !isLast && run.status === 'running'; batch++) {
      const answer = await persistently(() => next(run, batch))
      run = show(answer.run)
      isLast = answer.isLast
    }
    await persistently(() => end({ status: 'done' }))
  } catch (error) {
    const problem = isNetworkFailure(error) ? 'unreachable' : normalizeBackendError(error).message
    await end({ status: 'failed', problem }).catch(() => undefined)
  } finally {
    letGo()
    invalidateContactQueries(queryClient, first.workspace_id, { includeDashboard: true })
    invalidateCompanyQueries(queryClient)
    for (const queryKey of [['import-run', first.id], ['contact-segments']])
      void queryClient.invalidateQueries({ queryKey })
  }
}

/** Begins an import and answers it at once. It goes on by itself, whatever page is opened. */
export async function startImport(queryClient: QueryClient, order: ImportOrder, jobTitle: string): Promise<ImportRun> {
  const { workspaceId: workspace_id, userId: user_id, kind, source, name, total, segmentId } = order
  const id = crypto.randomUUID()
  const job = { id, user_id, workspace_id, kind: 'import', title: name, subtitle: jobTitle, progress: 0 }
  const row = { id, workspace_id, kind, source, name, total, segment_id: segmentId }
  const [{ data }] = await Promise.all([
    backendClient.from('import_runs').insert(row).select().single().throwOnError(),
    backendClient
      .from('background_jobs')
      .insert({ ...job, href: `/customers/${kind}?import=${id}` })
      .throwOnError(),
  ])
  const run = asRun(data)
  queryClient.setQueryData(importRunQuery(id).queryKey, run)
  void bringIn(queryClient, run, order)
  return run
}
