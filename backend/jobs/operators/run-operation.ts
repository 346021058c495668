import * as v from 'valibot'
import { noteIn, type Outcome, type Run, type RunKind, Stopped } from '~/backend/functions/operators/rollout/runs/run'
import { catalogueAll } from '~/backend/functions/operators/rollout/runs/catalogueAll'
import { checkAll } from '~/backend/functions/operators/rollout/runs/checkAll'
import { compareAll } from '~/backend/functions/operators/rollout/runs/compareAll'
import { changeDefaults } from '~/backend/functions/operators/companions/changeDefaults'
import { changeRules } from '~/backend/functions/operators/companions/changeRules'
import { compareMigrations } from '~/backend/functions/operators/regions/compareMigrations'
import { syncRegions } from '~/backend/functions/operators/regions/syncRegions'
import { job } from '~/backend/server/jobs/job'

const kinds: Record<RunKind, (run: Run) => Promise<Outcome | void>> = {
  health: checkAll,
  source: compareAll,
  catalogue: catalogueAll,
  regions: syncRegions,
  migrations: compareMigrations,
  cutover: changeRules,
  defaults: changeDefaults,
}

type Begun = Pick<Run, 'subject' | 'operation' | 'wishes'> & { kind: RunKind; started_by: string | null }

const end = `
  update operation_progress set status = $2, completed_at = now(), result = $3,
    errors = case when $4::text is null then errors else errors || to_jsonb($4::text) end
  where id = $1 and status = 'running'`

/** Does a long run of the console. What goes wrong in it is told there, and it is not tried again by itself. */
export default job(v.object({ id: v.string() }), async ({ id }, { backend, asService, finish }) => {
  const [begun] = await asService((sql) =>
    sql.query<Begun>(
      `select kind, subject, operation, wishes, started_by from operation_progress where id = $1 and status = 'running'`,
      [id],
    ),
  )
  if (!begun) return
  const { kind, started_by: actor, ...wanted } = begun
  const note = noteIn(backend.database, id)
  const ended = await kinds[kind]({ ...wanted, actor, backend, note }).then(
    (outcome) => ({
      status: outcome?.hasFailed ? 'failed' : 'completed',
      result: outcome?.result ?? null,
      problem: null,
    }),
    (error: unknown) => {
      if (!(error instanceof Stopped)) console.error(`[operations] ${kind}:`, error)
      return { status: 'failed', result: null, problem: error instanceof Error ? error.message : String(error) }
    },
  )
  // A run that somebody stopped has its end already.
  await finish((sql) => sql.query(end, [id, ended.status, ended.result && JSON.stringify(ended.result), ended.problem]))
})
