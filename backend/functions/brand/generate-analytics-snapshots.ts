import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  /** A day that is over, by the clock of the workspace. */
  target_date: v.pipe(v.string(), v.isoDate()),
})

/** Sums up one day of a workspace for Insights. Done again it says the same. */
export default edgeFunction(async (call) => {
  const { workspace_id, target_date } = await readBody(call.request, body)
  const [place] = await call.asCaller((sql) =>
    sql.query<{ is_over: boolean }>(
      `select $2::date < (now() at time zone internal.zone_of($1))::date as is_over where $1 in (select my_workspaces('assets', 'manage'))`,
      [workspace_id, target_date],
    ),
  )
  if (!place) throw new FunctionProblem(403, 'You may not fill in days here')
  if (!place.is_over) throw new FunctionProblem(422, 'This day is not over yet')
  await call.asService((sql) => sql.query('select internal.take_snapshots($1, $2)', [workspace_id, target_date]))
  return { target_date }
})
