import type { Sql } from '~/backend/server/database/database'
import { answerRows, runRows } from './answerRows'
import type { Ask } from './ask'
import type { Query } from './query'
import type { Rows } from './writeConditions'
import { writeRows, writeWhere, type Statement } from './writeRows'

/** Up to here the exact count is as quick as the estimate. */
const fewRows = 1000

/** Answers with the rows that `source` brings under the name of `rows`. */
export async function readRows(
  ask: Ask,
  sql: Sql,
  statement: Statement,
  rows: Rows,
  query: Query,
  source: string,
): Promise<Response> {
  const { count } = ask.preferences
  const offset = query.offset ?? 0
  const isPart = query.limit !== undefined || offset > 0
  const written = writeRows(statement, rows, query, source)
  if (!count) return answerRows(ask, await runRows(sql, ask, { rows: written }, statement.values), { offset })

  const all = `select from ${source}${writeWhere(statement, rows, query)}`
  const planned = count === 'exact' ? 0 : await estimate(sql, all, statement.values)
  const isExact = count === 'exact' || (count === 'estimated' && planned <= fewRows)
  const total = isPart && isExact ? `(select count(*) from (${all}) c)` : 'null'
  const result = await runRows(sql, ask, { rows: written, total }, statement.values)
  return answerRows(ask, result, { offset, total: isExact ? (result.total ?? result.length) : planned })
}

async function estimate(sql: Sql, text: string, values: unknown[]): Promise<number> {
  const [row] = await sql.query<{ 'QUERY PLAN': [{ Plan: { 'Plan Rows': number } }] }>(
    `explain (format json) ${text}`,
    values,
  )
  return row?.['QUERY PLAN'][0].Plan['Plan Rows'] ?? 0
}
