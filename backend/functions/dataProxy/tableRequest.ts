/*
 * Checks a described table operation and turns it into one HTTP request in the manner of
 * PostgREST. The schema settles the shape and the defaults, searchOf writes the address with the
 * help of conditionText, and tableRequest adds the body and headers. The workspace enters as a
 * condition for select, update and delete, and as a value in the rows that are written. The
 * request is only built here; sending it is left to whoever asked for it.
 */
import * as v from 'valibot'

/** A column or a value inside its JSON, and none of the words that mean something else in an address. */
const column = v.pipe(
  v.string(),
  v.regex(
    /^(?!(?:select|columns|on_conflict|order|limit|offset|and|or|not)$)[a-z_][a-z0-9_]*(?:->>?[a-z0-9_]+)*$/i,
    'is no column',
  ),
)
const row = v.record(v.string(), v.unknown())

/** One operation on a table of a workspace, as pages send it. */
export const proxyRequest = v.object({
  table: v.pipe(v.string(), v.regex(/^[a-z_][a-z0-9_]*$/, 'is no table')),
  operation: v.picklist(['select', 'insert', 'update', 'upsert', 'delete']),
  workspace_id: v.pipe(v.string(), v.uuid()),
  columns: v.optional(v.string(), '*'),
  count: v.optional(v.picklist(['exact', 'planned', 'estimated'])),
  data: v.optional(v.union([v.array(row), row])),
  on_conflict: v.optional(v.string()),
  filters: v.optional(
    v.array(v.object({ column: v.union([column, v.literal('')]), operator: v.string(), value: v.unknown() })),
    [],
  ),
  order: v.optional(v.array(v.object({ column, ascending: v.boolean(), nullsFirst: v.boolean() })), []),
  limit: v.optional(v.number()),
  offset: v.optional(v.number()),
  single: v.optional(v.boolean()),
  maybe_single: v.optional(v.boolean()),
  match: v.optional(v.record(column, v.unknown()), {}),
})
export type ProxyRequest = v.InferOutput<typeof proxyRequest>

/**
 * Operators that are spelled otherwise in an address. One that is not listed passes through as it
 * came, so `eq` stays `eq` while `contains` becomes `cs`.
 */
const operators: Record<string, string | undefined> = {
  contains: 'cs',
  containedBy: 'cd',
  overlaps: 'ov',
  textSearch: 'fts',
}
/**
 * Quotes keep a comma within a value from splitting the list, and inner quotes and backslashes are
 * escaped: `a"b` becomes `"a\"b"`.
 */
const quoted = (value: unknown) => `"${textOf(value).replace(/["\\]/g, '\\$&')}"`

/**
 * Strings stay bare and everything else becomes JSON: 5 gives `5`, and both undefined and null
 * give `null`.
 */
function textOf(value: unknown): string {
  return typeof value === 'string' ? value : JSON.stringify(value ?? null)
}

/** A condition as it stands in an address: `in.("a","b")`. */
export function conditionText(operator: string, value: unknown): string {
  // The value holds a condition of its own, which is written by the same function: operator `in`
  // with a and b inside gives `not.in.("a","b")`.
  if (operator === 'not') {
    const inner = value as { operator?: unknown; value?: unknown } | null
    return `not.${conditionText(String(inner?.operator), inner?.value)}`
  }
  const word = operators[operator] ?? operator
  // A value that is no array gets no brackets, not even for `in`, so such a text has to bring its
  // own.
  if (!Array.isArray(value)) return `${word}.${textOf(value)}`
  const list = value.map(quoted).join(',')
  return operator === 'in' ? `in.(${list})` : `${word}.{${list}}`
}

function searchOf(request: ProxyRequest): URLSearchParams {
  const { operation, columns, on_conflict, workspace_id, filters, match, order, limit, offset } = request
  const search = new URLSearchParams({ select: columns })
  // Writing new rows has nothing to filter, so the search ends here. Their workspace is set in the
  // body by tableRequest instead.
  if (operation === 'insert' || operation === 'upsert') {
    if (on_conflict) search.set('on_conflict', on_conflict)
    return search
  }
  search.set('workspace_id', `eq.${workspace_id}`)
  // Appending keeps several conditions on one column side by side, such as `gte.5` and `lt.9`. It
  // also leaves the workspace condition above in place when a filter names that column too.
  for (const { column: name, operator, value } of filters) {
    if (operator === 'or') search.append('or', `(${textOf(value)})`)
    else search.append(name, conditionText(operator, value))
  }
  for (const [name, value] of Object.entries(match)) search.append(name, conditionText('eq', value))
  const terms = order.map((term) => {
    return `${term.column}.${term.ascending ? 'asc' : 'desc'}.${term.nullsFirst ? 'nullsfirst' : 'nullslast'}`
  })
  if (terms.length > 0) search.set('order', terms.join(','))
  if (limit !== undefined) search.set('limit', String(limit))
  if (offset !== undefined) search.set('offset', String(offset))
  return search
}

const methods = { select: 'GET', insert: 'POST', upsert: 'POST', update: 'PATCH', delete: 'DELETE' }

/** The same operation as a request for the table itself, bound to the workspace that it names. */
export function tableRequest(request: ProxyRequest, origin: string, authorization: string): Request {
  const { table, operation, workspace_id, data = [], count, single } = request
  const search = searchOf(request)
  // The workspace comes last in the spread, so it replaces one that the row itself may have
  // brought.
  const inWorkspace = (values: Record<string, unknown>) => ({ ...values, workspace_id })
  const body = Array.isArray(data) ? data.map(inWorkspace) : inWorkspace(data)
  // Rows may differ in their keys, so the union of them is named: `{a: 1}` and `{b: 2}` give
  // `"a","workspace_id","b"`. Together with `missing=default`, a row without one of these gets the
  // column's default instead of null.
  if (Array.isArray(body)) search.set('columns', [...new Set(body.flatMap(Object.keys))].map(quoted).join(','))
  const wishes = [
    'return=representation',
    'missing=default',
    ...(count ? [`count=${count}`] : []),
    ...(operation === 'upsert' ? ['resolution=merge-duplicates'] : []),
  ]
  return new Request(`${origin}/rest/v1/${table}?${search}`, {
    method: methods[operation],
    headers: {
      authorization,
      prefer: wishes.join(','),
      accept: single ? 'application/vnd.pgrst.object+json' : 'application/json',
    },
    body: operation === 'select' || operation === 'delete' ? undefined : JSON.stringify(body),
  })
}
