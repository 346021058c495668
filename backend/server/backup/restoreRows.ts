import { createReadStream } from 'node:fs'
import { schemaOf, type Schema } from '~/backend/server/database/applySchema'
import type { Sql } from '~/backend/server/database/database'
import { rowsOf, type Backup } from './backup'
import { nameOf, quote, readTables, type Table } from './tables'

/** As many signs go into one statement. */
const piece = 2_000_000

const create = (table: Table) =>
  `create table ${nameOf(table)} (${table.columns
    .map(
      ({ name, type, otherwise, is_required }) =>
        `${quote(name)} ${type} ${otherwise} ${is_required ? 'not null' : ''}`,
    )
    .join(', ')})`

/**
 * Gives a database what its schema files don't make, because an older version or a sample did, and takes away the rules that
 * rows from before them need not keep. Answers what follows once the rows are there.
 */
async function matchTables(sql: Sql, { tables, outside }: Backup): Promise<string[]> {
  const here = new Map((await readTables(sql)).map((table) => [nameOf(table), table]))
  const now: string[] = []
  const later: string[] = []
  for (const table of tables) {
    const name = nameOf(table)
    const made = here.get(name)
    const add = (rule: Table['rules'][number]) =>
      `alter table ${name} add constraint ${quote(rule.name)} ${rule.definition}`
    if (!made) {
      now.push(`create schema if not exists ${quote(table.schema)}`, create(table))
      if (table.is_closed) now.push(`alter table ${name} enable row level security`)
      for (const rule of table.rules) (rule.is_link ? later : now).push(add(rule))
      continue
    }
    const columns = new Map(made.columns.map((column) => [column.name, column]))
    for (const { name: column, type, is_required, is_generated } of table.columns) {
      const there = columns.get(column)
      if (!there && !is_generated) now.push(`alter table ${name} add column ${quote(column)} ${type}`)
      if (there?.is_required && !is_required)
        now.push(`alter table ${name} alter column ${quote(column)} drop not null`)
    }
    for (const rule of made.rules) {
      const former = table.rules.find((one) => one.name === rule.name || one.definition === rule.definition)
      if (former?.is_valid) continue
      now.push(`alter table ${name} drop constraint ${quote(rule.name)}`)
      if (former) later.push(add(former))
    }
  }
  for (const statement of now) await sql.query(statement)
  return [...later, ...outside]
}

async function* linesOf(path: string): AsyncGenerator<string> {
  let rest = ''
  for await (const text of createReadStream(path, { encoding: 'utf8', highWaterMark: piece })) {
    const lines = (rest + text).split('\n')
    rest = lines.pop() ?? ''
    yield* lines
  }
}

/** What the tables of a backup were made by. */
export async function schemaIn({ tables }: Backup, folder: string): Promise<Schema> {
  const table = tables.find(({ schema, name }) => nameOf({ schema, name }) === '"internal"."schema_texts"')
  if (!table) throw new Error(`The backup in ${folder} does not say how its tables are made.`)
  const [name, text] = ['name', 'text'].map((column) => table.columns.findIndex((one) => one.name === column))
  const texts: { name: string; text: string }[] = []
  for await (const line of linesOf(rowsOf(folder, table))) {
    const values: string[] = JSON.parse(line)
    texts.push({ name: values[name ?? 0] ?? '', text: values[text ?? 1] ?? '' })
  }
  return schemaOf(texts)
}

async function fillTable(sql: Sql, table: Table, folder: string): Promise<number> {
  const columns = table.columns.filter((column) => !column.is_generated)
  const names = columns.map(({ name }) => quote(name)).join(', ')
  const values = columns.map(({ type }, place) => `v${place}::${type}`).join(', ')
  const given = columns.map((_, place) => `$${place + 1}::text[]`).join(', ')
  const places = columns.map((_, place) => `v${place}`).join(', ')
  const text = `insert into ${nameOf(table)} (${names}) overriding system value select ${values} from unnest(${given}) g (${places})`
  let rows: (string | null)[][] = []
  let length = 0
  let count = 0
  const put = async () => {
    if (rows.length > 0)
      await sql.query(
        text,
        columns.map((_, place) => rows.map((row) => row[place] ?? null)),
      )
    count += rows.length
    rows = []
    length = 0
  }
  for await (const line of linesOf(rowsOf(folder, table))) {
    rows.push(JSON.parse(line))
    length += line.length
    if (length > piece) await put()
  }
  await put()
  return count
}

/** Brings the rows of a backup into tables that the schema files have just made. `sql` is a single connection. */
export async function restoreRows(sql: Sql, backup: Backup, folder: string): Promise<number> {
  // Triggers and links would change, refuse or tell of what is only coming back.
  await sql.query(`set session_replication_role = 'replica'`)
  const later = await matchTables(sql, backup)
  for (const table of await readTables(sql)) await sql.query(`delete from ${nameOf(table)}`)
  let count = 0
  for (const table of backup.tables) count += await fillTable(sql, table, folder)
  for (const { schema, name, last } of backup.sequences) {
    await sql.query(`select setval(to_regclass($1), $2::bigint) where to_regclass($1) is not null`, [
      nameOf({ schema, name }),
      last,
    ])
  }
  for (const statement of later) await sql.query(statement)
  await sql.query(`set session_replication_role = 'origin'`)
  await sql.query('analyze')
  return count
}
