import { findConnection } from './findConnection'
import { Problem } from './problem'
import type { Query } from './query'
import type { Payload } from './readPayload'
import type { Table } from './schemaCache'
import { quote, tableName, type Rows } from './statement'
import { writeWhere } from './writeRows'

export type Change =
  | { kind: 'insert'; payload: Payload; fillsDefaults: boolean; duplicates?: Duplicates }
  | { kind: 'update'; payload: Payload }
  | { kind: 'delete' }

/** What happens to rows that are there already, by the columns that must not repeat. */
export type Duplicates = { columns: string[]; keeps: 'sent' | 'stored' }

/** Writes the statement that changes the rows; it gives back the columns that `answer` needs, and no others. */
export function writeChange(rows: Rows, change: Change, query: Query, returnsRows: boolean): string {
  const returned = returnsRows ? columnsOf(rows, query) : '1'
  const changesNothing = change.kind === 'update' && change.payload.columns.length === 0
  if (changesNothing) return `select ${returned} from ${tableName(rows.table)} ${rows.alias} where false`
  return `${writeCommand(rows, change, query)} returning ${returned}`
}

function writeCommand(rows: Rows, change: Change, query: Query): string {
  const name = tableName(rows.table)
  if (change.kind === 'insert') return writeInsert(rows, change)
  const where = writeWhere(rows, { ...query, items: [] })
  // A forgotten filter would change every row.
  if (!where) throw new Problem(400, '21000', `${change.kind.toUpperCase()} requires a WHERE clause`)
  if (change.kind === 'delete') return `delete from ${name} ${rows.alias}${where}`
  const sets = settable(rows.table, change.payload.columns).map((column) => `${column} = r.${column}`)
  const from = `json_populate_recordset(null::${name}, ${rows.statement.bind(change.payload.text)}::json) r`
  return `update ${name} ${rows.alias} set ${sets.join(', ')} from ${from}${where}`
}

function writeInsert({ statement, table, alias }: Rows, change: Change & { kind: 'insert' }): string {
  const { payload, fillsDefaults, duplicates } = change
  const name = tableName(table)
  const columns = settable(table, payload.columns)
  const sent = `json_array_elements(${statement.bind(payload.text)}::json) e`
  const values = payload.columns.map((column) => {
    const fallback = fillsDefaults && payload.isPartial && table.columns.get(column)?.fallback
    const value = `r.${quote(column)}`
    return fallback
      ? `case when e.value -> ${statement.bind(column)}::text is null then ${fallback} else ${value} end`
      : value
  })
  const target = columns.length > 0 ? ` (${columns.join(', ')})` : ''
  const rows = `select ${values.join(', ')} from ${sent}, json_populate_record(null::${name}, e.value) r`
  return `insert into ${name} as ${alias}${target} ${rows}${duplicates ? writeDuplicates(table, duplicates, columns) : ''}`
}

function writeDuplicates(table: Table, { columns, keeps }: Duplicates, set: string[]): string {
  const keys = settable(table, columns.length > 0 ? columns : table.primary_key)
  if (keys.length === 0) return keeps === 'stored' ? ' on conflict do nothing' : ''
  const changes = set.map((column) => `${column} = excluded.${column}`).join(', ')
  return ` on conflict (${keys.join(', ')}) do ${keeps === 'stored' || !changes ? 'nothing' : `update set ${changes}`}`
}

/** A name that the table lacks is a typing mistake or an old page's: the message names both. */
function settable(table: Table, names: string[]): string[] {
  const unknown = names.find((name) => !table.columns.has(name))
  if (unknown === undefined) return names.map(quote)
  throw new Problem(400, 'PGRST204', `Could not find the '${unknown}' column of '${table.name}' in the schema cache`)
}

function columnsOf({ table, alias }: Rows, query: Query): string {
  const names = new Set(query.order.map(({ path }) => path.column))
  const hasAll = query.items.some((item) => item.kind === 'all')
  for (const item of query.items) {
    if (item.kind === 'field') names.add(item.path.column)
    if (item.kind === 'embed') for (const [own] of findConnection(table, item).pairs) names.add(own)
  }
  const known = [...names].filter((name) => table.computed.has(name) || (!hasAll && table.columns.has(name)))
  return [...(hasAll ? [`${alias}.*`] : []), ...known.map((name) => `${alias}.${quote(name)}`)].join(', ') || '1'
}
