import { quoted } from './quoted'

type Row = { [column: string]: unknown }

/** One operation on a table of a workspace. */
export type TableOperation = {
  table: string
  operation: 'select' | 'insert' | 'update' | 'upsert' | 'delete'
  workspace_id: string
  columns?: string
  count?: string
  data?: Row | Row[]
  on_conflict?: string
  filters?: { column: string; operator: string; value?: unknown }[]
  order?: { column: string; ascending: boolean; nullsFirst: boolean }[]
  limit?: number
  offset?: number
  single?: boolean
  maybe_single?: boolean
  match?: Row
}

const operators: Record<string, string | undefined> = {
  contains: 'cs',
  containedBy: 'cd',
  overlaps: 'ov',
  textSearch: 'fts',
}

function textOf(value: unknown): string {
  return typeof value === 'string' ? value : JSON.stringify(value ?? null)
}

/** A condition as it stands in an address: `in.("a","b")`. */
export function conditionText(operator: string, value: unknown): string {
  if (operator === 'not') {
    const inner = value as { operator?: unknown; value?: unknown } | null
    return `not.${conditionText(String(inner?.operator), inner?.value)}`
  }
  const word = operators[operator] ?? operator
  if (!Array.isArray(value)) return `${word}.${textOf(value)}`
  const list = value.map((one) => quoted(textOf(one))).join(',')
  return operator === 'in' ? `in.(${list})` : `${word}.{${list}}`
}

function searchOf(request: TableOperation): URLSearchParams {
  const {
    operation,
    columns = '*',
    on_conflict,
    workspace_id,
    filters = [],
    match = {},
    order = [],
    limit,
    offset,
  } = request
  const search = new URLSearchParams({ select: columns })
  if (operation === 'insert' || operation === 'upsert') {
    if (on_conflict) search.set('on_conflict', on_conflict)
    return search
  }
  search.set('workspace_id', `eq.${workspace_id}`)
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
export function tableRequest(request: TableOperation, origin: string, authorization: string): Request {
  const { table, operation, workspace_id, data = [], count, single } = request
  const search = searchOf(request)
  const inWorkspace = (values: Record<string, unknown>) => ({ ...values, workspace_id })
  const body = Array.isArray(data) ? data.map(inWorkspace) : inWorkspace(data)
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

export type TableAnswer = {
  status: number
  data: unknown
  error: { message: string; code?: string } | null
  count?: number
}

/** What the table answered, with one row in place of a list where at most one was asked for. */
export async function readTableAnswer(answer: Response, { count, maybe_single }: TableOperation): Promise<TableAnswer> {
  const { status } = answer
  const body: unknown = await answer.json().catch(() => null)
  if (!answer.ok) {
    const { message = 'Request failed', code } = (body ?? {}) as { message?: string; code?: string }
    return { status, data: null, error: { message, code } }
  }
  const total = answer.headers.get('content-range')?.split('/')[1]
  const counted = count && total ? { count: Number(total) } : {}
  if (!maybe_single || !Array.isArray(body)) return { status, data: body, error: null, ...counted }
  const [row = null, ...others] = body
  if (others.length === 0) return { status, data: row, error: null, ...counted }
  return { status: 406, data: null, error: { message: 'More than one row fits', code: 'PGRST116' } }
}
