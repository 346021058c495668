import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { ticketImportFields } from '~/packages/core/customers/ticketImport'

const uuid = v.pipe(v.string(), v.uuid())
const fields = Object.fromEntries(ticketImportFields.map((name) => [name, v.optional(v.string())]))
const row = v.object({ ...fields, subject: v.pipe(v.string(), v.nonEmpty()) })
const wish = v.object({
  id: uuid,
  workspace_id: uuid,
  /** Of the file. */
  name: v.pipe(v.string(), v.maxLength(300)),
  rows: v.pipe(v.array(row), v.nonEmpty(), v.maxLength(100_000)),
})

/** Takes old tickets, and brings them in while the person does something else. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  const { id, workspace_id, name, rows } = await readBody(request, wish)
  const [allowed] = await asCaller((sql) =>
    sql.query(`select where $1 in (select my_workspaces('support', 'contribute'))`, [workspace_id]),
  )
  if (!allowed) throw new FunctionProblem(403, 'You may not add tickets here')
  // Repeated, a ticket is still the same one.
  const named = rows.map((one) => ({ ...one, id: randomUUID() }))
  await asService(async (sql) => {
    const [begun] = await sql.query(
      `insert into background_jobs (id, user_id, workspace_id, kind, title, subtitle, progress, href)
       values ($1, $2, $3, 'import', $4, 'Tickets', 0, '/customers/support') on conflict (id) do nothing returning id`,
      [id, userId, workspace_id, name],
    )
    if (begun) await runLater(sql, 'import-tickets', { id, workspace_id, user_id: userId, rows: named })
  })
  return { id }
})
