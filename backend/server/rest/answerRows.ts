import type { Sql } from '~/backend/server/database/database'
import { answerWith } from '~/backend/server/packAnswer'
import type { Ask } from './ask'
import { Problem } from './problem'

/** The answer as text, how many rows it has, and how many there are in all. */
type Result = { body: string; length: number; total: number | null }

/** More than one request can store. A thousand rows that each repeat a long text would stop the server for seconds. */
const longestBody = 50_000_000

/** Runs the statement around `rows`, which makes the whole answer. `total` is an expression. */
export async function runRows(
  sql: Sql,
  { preferences, method }: Ask,
  { rows, before = '', total = 'null', isKept }: { rows: string; before?: string; total?: string; isKept?: boolean },
  values: unknown[],
): Promise<Result> {
  const list = preferences.dropsNulls ? 'json_strip_nulls(json_agg(r.*))' : 'json_agg(r.*)'
  const body = method === 'HEAD' ? `''` : `coalesce(${list}::text, '[]')`
  const text = `${before}select case when octet_length(body) <= ${longestBody} then body end as body, length, total
    from (select ${body} as body, count(*)::int as length, ${total}::int as total from (${rows}) r) answer`
  const [result] = await sql.query<Omit<Result, 'body'> & { body: string | null }>(text, values, isKept)
  // The embedded database says nothing where a server names the error.
  if (!result) throw new Problem(400, '54001', 'stack depth limit exceeded')
  const { body: written, ...counts } = result
  if (written === null) throw new Problem(400, '54000', 'The answer is too long. Ask for fewer rows or columns')
  return { body: written, ...counts }
}

/** `total` is undefined when nobody asked for it. */
export function answerRows(
  { preferences, method }: Ask,
  { body, length }: Result,
  { status = 200, offset = 0, total }: { status?: number; offset?: number; total?: number } = {},
): Response {
  if (preferences.isSingle && length !== 1) {
    throw new Problem(406, 'PGRST116', 'Cannot coerce the result to a single JSON object', {
      details: `The result contains ${length} rows`,
    })
  }
  if (total !== undefined && offset > total) {
    throw new Problem(416, 'PGRST103', 'Requested range not satisfiable', {
      details: `An offset of ${offset} was requested, but there are only ${total} rows.`,
    })
  }
  const range = length > 0 ? `${offset}-${offset + length - 1}` : '*'
  const headers = { 'content-type': 'application/json; charset=utf-8', 'content-range': `${range}/${total ?? '*'}` }
  const text = preferences.isSingle ? body.slice(1, -1) : body
  return method === 'HEAD' ? new Response(null, { status, headers }) : answerWith(text, { status, headers })
}
