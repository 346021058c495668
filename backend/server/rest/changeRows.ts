import type { Sql } from '~/backend/server/database/database'
import { answerRows, runRows } from './answerRows'
import type { Ask } from './ask'
import { Problem } from './problem'
import { isByKey, type Query } from './query'
import { readNames, readPayload } from './readPayload'
import type { Table } from './schemaCache'
import { newStatement, type Rows } from './statement'
import { writeChange, type Change } from './writeChange'
import { writeRows } from './writeRows'

function readChange({ method, search, body, preferences }: Ask): Change {
  if (method === 'DELETE') return { kind: 'delete' }
  const payload = readPayload(body, search.get('columns'))
  if (method === 'PATCH') return { kind: 'update', payload }
  const { duplicates, fillsDefaults } = preferences
  const columns = readNames(search.get('on_conflict') ?? '')
  return { kind: 'insert', payload, fillsDefaults, duplicates: duplicates && { columns, keeps: duplicates } }
}

/** Changes rows and answers with them if that is asked; otherwise no right to read them is needed. */
export async function changeRows(ask: Ask, sql: Sql, table: Table, query: Query): Promise<Response> {
  const { returns, maxAffected, count } = ask.preferences
  const returnsRows = returns === 'rows'
  const change = readChange(ask)
  const statement = newStatement(ask.language)
  const rows: Rows = { statement, table, alias: 't0' }
  const changed = writeChange(rows, change, query, returnsRows)
  const result = await runRows(
    sql,
    ask,
    {
      before: `with changed as (${changed}) `,
      rows: returnsRows ? writeRows(rows, { ...query, where: [] }, 'changed t0') : 'select from changed',
      total: '(select count(*) from changed)',
      isKept: isByKey(table, query),
    },
    statement.values,
  )
  const total = result.total ?? 0
  if (maxAffected !== undefined && total > maxAffected) {
    throw new Problem(400, 'PGRST124', 'Query result exceeds max-affected preference constraint', {
      details: `The query affects ${total} rows`,
    })
  }
  const status = change.kind === 'insert' ? 201 : 200
  const counted = count ? total : undefined
  if (returnsRows) return answerRows(ask, result, { status, total: counted })
  const headers = { 'content-range': `*/${counted ?? '*'}` }
  return new Response(null, { status: status === 200 ? 204 : status, headers })
}
