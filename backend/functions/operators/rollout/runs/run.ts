import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** How far a run is. What is left out stays as it was. */
export type Counts = { total?: number; processed?: number; succeeded?: number; failed?: number; skipped?: number }

/** What a long run of the console works with. It may begin anew after a crash, so each step looks whether it is still to be done. */
export type Run = {
  /** The companion app that it works on, by its slug. */
  subject: string
  operation: string
  wishes: Record<string, unknown>
  /** The operator who began it. */
  actor: string | null
  backend: Backend
  /** Writes down how far it is. It throws once somebody has stopped the run. */
  note: (counts: Counts, more?: { line?: string; error?: string }) => Promise<void>
}

/** What the page shows besides the counts, and whether it went wrong although the run came to its end. */
export type Outcome = { result?: object; hasFailed?: boolean }

/** Somebody stopped the run. */
export class Stopped extends Error {}

export type RunKind = 'health' | 'source' | 'catalogue' | 'regions' | 'migrations' | 'cutover' | 'defaults'
type Wanted = { kind: RunKind; subject?: string; operation?: string; wishes?: object }

/** Begins a run beside the page, and answers its id. Of each kind one goes on at a time. */
export async function beginRun(
  { asService }: Pick<FunctionCall, 'asService'>,
  { kind, subject = '', operation = '', wishes = {} }: Wanted,
  actor: string,
): Promise<{ started: true; run_id: string }> {
  const [begun] = await asService((sql) =>
    sql.query<{ id: string | null }>('select internal.begin_operation($1, $2, $3, $4, $5) as id', [
      kind,
      subject,
      operation,
      JSON.stringify(wishes),
      actor,
    ]),
  )
  if (!begun?.id) throw new FunctionProblem(409, 'This is already running. Wait for its end, or stop it')
  return { started: true, run_id: begun.id }
}

const written = `
  update operation_progress set total = coalesce($2, total), processed = coalesce($3, processed), succeeded = coalesce($4, succeeded),
    failed = coalesce($5, failed), skipped = coalesce($6, skipped),
    log = case when $7::text is null or jsonb_array_length(log) >= 1000 then log else log || to_jsonb($7::text) end,
    errors = case when $8::text is null or jsonb_array_length(errors) >= 1000 then errors else errors || to_jsonb($8::text) end
  where id = $1 and status = 'running' returning id`

export const noteIn =
  (database: Sql, id: string): Run['note'] =>
  async ({ total, processed, succeeded, failed, skipped }, { line, error } = {}) => {
    const values = [total, processed, succeeded, failed, skipped, line, error].map((value) => value ?? null)
    const found = await database.query(written, [id, ...values])
    if (found.length === 0) throw new Stopped()
  }
