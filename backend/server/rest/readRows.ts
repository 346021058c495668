import type { Sql } from '~/backend/server/database/database'
import { answerRows, runRows } from './answerRows'
import type { Ask } from './ask'
import { isByKey, type Query } from './query'
import type { Table } from './schemaCache'
import { newStatement, tableName, type Rows, type Statement } from './statement'
import { mostRows, writePage, writeRows, writeWhere } from './writeRows'

/** Up to here the exact count is as quick as the estimate. */
const fewRows = 1000

/** A procedure whose rows are read instead of the table's; the statement holds its arguments. */
type Call = { statement: Statement; text: string }

export async function readRows(ask: Ask, sql: Sql, table: Table, query: Query, call?: Call): Promise<Response> {
  const { count } = ask.preferences
  const offset = query.offset ?? 0
  const estimate = count && count !== 'exact' && !call ? await estimateRows(sql, table, query) : 0
  const isExact = count !== 'planned' && estimate <= fewRows
  const statement = call?.statement ?? newStatement(ask.language)
  const rows: Rows = { statement, table, alias: 't0' }
  // A procedure that is counted and read runs only once.
  const before = call && `with called as (select t0.* from ${call.text}) `
  const source = call ? 'called t0' : `${tableName(table)} t0`
  const limit = Math.min(query.limit ?? mostRows, mostRows)
  // Where the answer holds all rows they are not counted once more.
  const writeTotal = () => {
    const all = `(select count(*) from ${source}${writeWhere(rows, query)})`
    return offset > 0 ? all : `case when count(*) < ${limit} then count(*) else ${all} end`
  }
  const result = await runRows(
    sql,
    ask,
    {
      before,
      rows: (call ? writeRows : writePage)(rows, { ...query, limit }, source),
      total: count && isExact ? writeTotal() : undefined,
      isKept: !call && isByKey(table, query),
    },
    statement.values,
  )
  const total = isExact ? (result.total ?? result.length) : estimate
  return answerRows(ask, result, { offset, total: count && total })
}

/** What the database expects to find, without looking. */
async function estimateRows(sql: Sql, table: Table, query: Query): Promise<number> {
  const statement = newStatement()
  const where = writeWhere({ statement, table, alias: 't0' }, query)
  const [row] = await sql.query<{ 'QUERY PLAN': [{ Plan: { 'Plan Rows': number } }] }>(
    `explain (format json) select from ${tableName(table)} t0${where}`,
    statement.values,
  )
  return row?.['QUERY PLAN'][0].Plan['Plan Rows'] ?? 0
}
