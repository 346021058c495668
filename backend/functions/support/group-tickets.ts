import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limits } from '~/backend/server/limits'

const wish = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  threshold: v.optional(v.pipe(v.number(), v.minValue(0.1), v.maxValue(0.9))),
})

/** Groups tickets that say the same. Many thousand take longer than a person's own questions to the database may. */
export default edgeFunction(async ({ request, asCaller, asService }) => {
  const { workspace_id, threshold } = await readBody(request, wish)
  const [allowed] = await asCaller((sql) =>
    sql.query(`select where $1 in (select my_workspaces('support', 'contribute'))`, [workspace_id]),
  )
  if (!allowed) throw new FunctionProblem(403, 'You may not group these tickets')
  const [run] = await asService(
    (sql) =>
      sql.query<{ tickets_grouped: number; groups_created: number; groups_extended: number }>(
        'select * from run_ticket_similarity_grouping($1, $2)',
        [workspace_id, threshold ?? null],
      ),
    limits.databaseAtOnce.job,
  )
  return run ?? { tickets_grouped: 0, groups_created: 0, groups_extended: 0 }
})
