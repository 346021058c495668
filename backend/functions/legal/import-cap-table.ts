import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limits } from '~/backend/server/limits'

const rows = v.array(v.looseObject({}))
const wish = v.object({
  entity_id: v.pipe(v.string(), v.uuid()),
  register: v.object({
    classes: rows,
    plans: rows,
    holders: rows,
    filled: rows,
    grants: rows,
    transactions: rows,
  }),
})

/** Brings the register of another system into that of a company. Thousands of rows take longer than a person's own request may. */
export default edgeFunction(async ({ request, asCaller, asService }) => {
  const { entity_id, register } = await readBody(request, wish)
  const [company] = await asCaller((sql) =>
    sql.query(
      `select from equity_entities where id = $1 and workspace_id in (select my_workspaces('finance', 'manage'))`,
      [entity_id],
    ),
  )
  if (!company) {
    throw new FunctionProblem(403, 'Only people who manage the finances can change who owns the company')
  }
  const bringIn = (sql: Sql) => sql.query('select import_cap_table($1, $2)', [entity_id, JSON.stringify(register)])
  await asService(bringIn, limits.databaseAtOnce.job)
  return { success: true }
})
