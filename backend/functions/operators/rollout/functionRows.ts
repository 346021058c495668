/*
 * Gives operator actions on functions their two shared steps: locking the registry row and writing
 * to the audit log. Passing the same sql to both keeps the change and its record in one
 * transaction.
 */
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

export type FunctionRow = {
  function_slug: string
  status: 'active' | 'deprecated'
  is_protected: boolean
  current_version: number
  /**
   * Null means that current_version answers.
   */
  chosen_version: number | null
}

/** A function, held until the end of the transaction. */
export async function holdFunction(sql: Sql, slug: string): Promise<FunctionRow> {
  // The lock lasts only as long as the transaction, so sql has to belong to one that also makes
  // the change.
  const [row] = await sql.query<FunctionRow>(
    `select function_slug, status, is_protected, current_version, chosen_version from edge_function_registry
     where function_slug = $1 for update`,
    [slug],
  )
  if (!row) throw new FunctionProblem(404, 'There is no function of this name')
  return row
}

type Event = {
  slug: string
  event: string
  severity?: 'info' | 'warning' | 'error'
  actor?: string | null
  details?: object
}

/** Writes down what happened with a function. */
export const noteEvent = (sql: Sql, { slug, event, severity = 'info', actor = null, details = {} }: Event) =>
  sql.query(
    'insert into edge_function_audit_log (function_slug, event, severity, actor_id, details) values ($1, $2, $3, $4, $5)',
    [slug, event, severity, actor, JSON.stringify(details)],
  )
