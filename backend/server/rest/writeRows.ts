import { findConnection, type Connection } from './findConnection'
import { Problem } from './problem'
import { embedsOf, nameOf, type Embed, type Field, type Order, type Path, type Query, type Test } from './query'
import type { Table } from './schemaCache'
import { quote, tableName, type Rows } from './statement'
import { writeCondition, writePath } from './writeConditions'

/** Types that a request may turn a column into. */
const castTypes =
  /^(?:text|varchar|citext|uuid|int|int[248]|integer|bigint|smallint|numeric|decimal|real|float[48]?|double precision|bool|boolean|date|time|timetz|timestamp|timestamptz|interval|json|jsonb|bytea)(?:\[\])?$/i

/** More rows than these come in several answers, as on a hosted backend. It counts for embedded rows as well. */
export const mostRows = 1000

/** Writes what a request reads of the rows that `source` brings under the name of `rows`. */
export function writeRows(rows: Rows, query: Query, source: string, joined: string[] = []): string {
  const { items, joins } = writeItems(rows, query)
  return `select ${items} from ${source}${joins}${writeWhere(rows, query, joined)}${writePlace(rows, query)}`
}

/** The rows of a page of a table. What belongs to the rows before a late page is not read: their keys alone are. */
export function writePage(rows: Rows, query: Query, source: string): string {
  const key = rows.table.primary_key.map((column) => `${rows.alias}.${quote(column)}`).join(', ')
  const isCutFirst =
    query.offset &&
    key &&
    embedsOf(query).length > 0 &&
    query.items.every((item) => item.kind !== 'field' || !isCount(rows, item)) &&
    query.order.every((part) => !part.embed)
  if (!isCutFirst) return writeRows(rows, query, source)
  const { items, joins } = writeItems(rows, query)
  const page = `select ${key} from ${source}${writeWhere(rows, query)}${writePlace(rows, query)}`
  return `select ${items} from ${source}${joins} where (${key}) in (${page})${writeOrders(rows, query)}`
}

function writeOrders(rows: Rows, query: Query): string {
  const order = query.order.map((part) => writeOrder(rows, query, part)).join(', ')
  return order && ` order by ${order}`
}

function writePlace(rows: Rows, query: Query): string {
  const limit = query.limit === undefined ? '' : ` limit ${rows.statement.bind(query.limit)}`
  const offset = query.offset ? ` offset ${rows.statement.bind(query.offset)}` : ''
  return `${writeOrders(rows, query)}${limit}${offset}`
}

export function writeWhere(rows: Rows, query: Query, joined: string[] = []): string {
  const connections = new Map(embedsOf(query).map((embed) => [embed, findConnection(rows.table, embed)]))
  const exists = (embed: Embed, connection: Connection) => `exists (${writeEmbedded(rows, embed, connection, 'found')})`
  const aboutEmbed = (test: Test) => {
    const found = [...connections].find(([embed]) => nameOf(embed) === test.path.column)
    if (!found || test.operator !== 'is' || test.value !== 'null') return undefined
    return `not ${exists(...found)}`
  }
  const conditions = [
    ...joined,
    ...query.where.map((condition) => writeCondition(rows, condition, aboutEmbed)),
    ...[...connections].filter(([embed]) => embed.isInner).map((found) => exists(...found)),
  ]
  return conditions.length > 0 ? ` where ${conditions.join(' and ')}` : ''
}

function writeItems(rows: Rows, query: Query): { items: string; joins: string } {
  const joins: string[] = []
  const items = query.items.flatMap((item) => {
    if (item.kind === 'all') return `${rows.alias}.*`
    if (item.kind === 'field') return writeField(rows, item)
    if (item.query.items.length === 0) return []
    const connection = findConnection(rows.table, item)
    if (!item.isSpread) return `${writeEmbed(rows, item, connection)} as ${quote(nameOf(item))}`
    if (connection.isMany) {
      throw new Problem(400, 'PGRST119', `A spread operation on '${item.target}' is not possible`, {
        details: `'${rows.table.name}' and '${item.target}' do not form a many-to-one or one-to-one relationship`,
      })
    }
    const alias = rows.statement.nextAlias()
    joins.push(` left join lateral (${writeEmbedded(rows, item, connection, 'rows')}) ${alias} on true`)
    return `${alias}.*`
  })
  return { items: items.join(', '), joins: joins.join('') }
}

const isCount = ({ table }: Rows, { path }: Field) =>
  path.column === 'count' && path.steps.length === 0 && !table.columns.has('count')

function writeField(rows: Rows, field: Field): string {
  const { path, alias, cast } = field
  if (cast && !castTypes.test(cast)) throw new Problem(400, '42704', `type "${cast}" does not exist`)
  const value = isCount(rows, field) ? 'count(*)' : writePath(rows, path)
  const lastKey = path.steps.findLast(({ key }) => typeof key === 'string')?.key
  return `${value}${cast ? `::${cast}` : ''} as ${quote(alias ?? String(lastKey ?? path.column))}`
}

function writeEmbed(rows: Rows, embed: Embed, connection: Connection): string {
  if (!connection.isMany) return `(select row_to_json(r.*) from (${writeEmbedded(rows, embed, connection, 'rows')}) r)`
  const part = { ...embed, query: { ...embed.query, limit: Math.min(embed.query.limit ?? mostRows, mostRows) } }
  return `(select coalesce(json_agg(r.*), '[]') from (${writeEmbedded(rows, part, connection, 'rows')}) r)`
}

/** The embedded rows of one outer row, or just whether there are any. */
function writeEmbedded(
  outer: Rows,
  { query }: Embed,
  { table, pairs, between }: Connection,
  want: 'rows' | 'found',
): string {
  const { statement } = outer
  const rows: Rows = { statement, table, alias: statement.nextAlias() }
  const equal = (left: string, right: string) => (names: [string, string]) =>
    `${left}.${quote(names[0])} = ${right}.${quote(names[1])}`
  let source = `${tableName(table)} ${rows.alias}`
  let near = rows.alias
  if (between) {
    near = statement.nextAlias()
    const on = between.pairs.map(equal(near, rows.alias)).join(' and ')
    source = `${tableName(between.table)} ${near} join ${source} on ${on}`
  }
  const joined = pairs.map(equal(outer.alias, near))
  if (want === 'found') return `select from ${source}${writeWhere(rows, query, joined)}`
  return writeRows(rows, query, source, joined)
}

/** Names stand where people look for them, "anna" before "Zoe". Keys and codes keep the order of their index. */
const asSorted = ({ statement }: Rows, table: Table, { column, steps }: Path) =>
  steps.length === 0 && /(^|_)(name|title|subject|label)$/.test(column) && table.columns.get(column)?.type === 'text'
    ? ` ${statement.order}`
    : ''

function writeOrder(rows: Rows, query: Query, { path, embed: name, direction, nulls }: Order): string {
  if (!name) return `${writePath(rows, path)}${asSorted(rows, rows.table, path)} ${direction} ${nulls}`
  const embed = embedsOf(query).find((candidate) => nameOf(candidate) === name)
  const connection = embed && findConnection(rows.table, embed)
  if (!connection || connection.isMany) {
    throw new Problem(400, 'PGRST118', `A related order on '${name}' is not possible`, {
      details: `'${name}' is not an embedded record of which each row has one`,
    })
  }
  const value: Embed = { ...embed, query: { items: [{ kind: 'field', path }], where: [], order: [] } }
  return `(${writeEmbedded(rows, value, connection, 'rows')})${asSorted(rows, connection.table, path)} ${direction} ${nulls}`
}
