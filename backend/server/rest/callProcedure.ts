import type { Sql } from '~/backend/server/database/database'
import { answerWith } from '~/backend/server/packAnswer'
import type { Ask } from './ask'
import { parseQuery } from './parseQuery'
import { Problem } from './problem'
import { parseBody } from './readPayload'
import { readRows } from './readRows'
import type { Schema } from './schemaCache'
import { findProcedure, resultTable, writeCall, type Arguments } from './writeCall'
import { newStatement } from './statement'
import { mostRows } from './writeRows'

/**
 * Calls a procedure. Rows that it gives back are filtered and selected like those of a table. Most serve the rules of rows,
 * which visitors need as well; by themselves they answer visitors only where they say so.
 */
export async function callProcedure(
  ask: Ask,
  name: string,
  schema: Schema,
  sql: Sql,
  isVisitor: boolean,
): Promise<Response> {
  const { method, search, preferences } = ask
  const wantsBody = method !== 'HEAD' && preferences.returns !== 'nothing'
  const sent = method === 'POST' ? sentArguments(ask.body) : namedArguments(search, name, schema)
  const procedure = findProcedure(schema, name, sent.names)
  if (isVisitor && !procedure.is_for_visitors) throw new Problem(401, '42501', 'Sign in first')

  const statement = newStatement(ask.language)
  const source = writeCall(statement, procedure, sent, 't0')
  const table = resultTable(procedure, schema)
  if (table) {
    const query = parseQuery(search, (key) => 'texts' in sent && sent.names.includes(key))
    const isSingle = preferences.isSingle || !procedure.is_set
    const wanted = { ...ask, method: wantsBody ? method : 'HEAD', preferences: { ...preferences, isSingle } }
    const call = { statement, text: source }
    return readRows(wanted, sql, table, query, call)
  }
  const isEmpty = procedure.result === 'void'
  const rows = procedure.is_set ? `(select t0 from ${source} limit ${mostRows}) called (t0)` : source
  const value = procedure.is_set ? `coalesce(json_agg(t0), '[]')` : isEmpty ? 'null' : 'to_json(t0)'
  const text = `select ${value}::text as body from ${rows}`
  const [result] = await sql.query<{ body: string | null }>(text, statement.values)
  if (isEmpty || !wantsBody) return new Response(null, { status: isEmpty ? 204 : 200 })
  return answerWith(result?.body ?? 'null', { headers: { 'content-type': 'application/json; charset=utf-8' } })
}

function sentArguments(body: string): Arguments {
  const sent = parseBody(body || '{}')
  if (typeof sent === 'object' && sent !== null && !Array.isArray(sent)) return { names: Object.keys(sent), json: body }
  throw new Problem(400, 'PGRST102', 'The arguments must be an object')
}

/** Of the names in an address, those that the procedure knows; the others are filters. */
function namedArguments(search: URLSearchParams, name: string, schema: Schema): Arguments {
  const known = schema.procedures.get(name)?.flatMap((one) => one.arguments.map((argument) => argument.name)) ?? []
  return { names: [...new Set(search.keys())].filter((key) => known.includes(key)), texts: search }
}
