import { readFile, writeFile } from 'node:fs/promises'
import { readCatalogue, type Column, type Link, type Procedure, type Relation } from './catalogue'
import type { Sql } from './database'

const numeric = new Set(['smallint', 'integer', 'bigint', 'numeric', 'real', 'double precision'])

/** Which relations are tables, and which are views. */
type Kinds = Map<string, 'Tables' | 'Views'>

function typeOf(type: string, relations: Kinds): string {
  if (type.endsWith('[]')) return `${typeOf(type.slice(0, -2), relations)}[]`
  if (numeric.has(type)) return 'number'
  if (type === 'boolean') return 'boolean'
  if (type === 'json' || type === 'jsonb') return 'Json'
  if (type === 'void') return 'undefined'
  if (type === 'record') return 'Record<string, unknown>'
  const kind = relations.get(type)
  if (kind) return `Database['public']['${kind}']['${type}']['Row']`
  return 'string'
}

/** Writes the types where the page finds them. An unchanged file stays as it is, or every tool would check it again. */
export async function writeDatabaseTypes(database: Sql): Promise<void> {
  const path = 'packages/db/database.types.ts'
  const text = await databaseTypes(database)
  if (text !== (await readFile(path, 'utf8').catch(() => ''))) await writeFile(path, text)
}

const tuple = (names: string[]) => `[${names.map((name) => `'${name}'`).join(', ')}]`

/** The types that the backend client wants, read from the catalogue of a database with the whole schema. */
async function databaseTypes(sql: Sql): Promise<string> {
  const { relations, links, procedures } = await readCatalogue(sql)
  const names: Kinds = new Map(relations.map(({ name, is_view }) => [name, is_view ? 'Views' : 'Tables']))
  const unique = new Map(procedures.map((procedure) => [procedure.name, describeProcedure(procedure, names)]))
  const ofKind = (isView: boolean) =>
    relations
      .filter((relation) => relation.is_view === isView)
      .map((relation) => describeRelation(relation, links, names))
      .join('\n')

  return `// Written from backend/schema by the checks and the development server. Change the schema, not this file.
export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[]

export type Database = { public: {
  Tables: {\n${ofKind(false)}\n  }
  Views: {\n${ofKind(true)}\n  }
  Functions: {\n${[...unique.values()].join('\n')}\n  }
  Enums: {}
  CompositeTypes: {}
} }
`
}

function describeRelation({ name, columns }: Relation, links: Link[], relations: Kinds): string {
  const fields = (write: (column: Column, type: string) => string) =>
    columns
      .map((column) => write(column, `${typeOf(column.type, relations)}${column.is_nullable ? ' | null' : ''}`))
      .join('; ')
  const isRequired = (column: Column) => !column.is_nullable && column.fallback === null
  const written = (mark: (column: Column) => string) =>
    fields((column, type) =>
      column.is_generated ? `${column.name}?: never` : `${column.name}${mark(column)}: ${type}`,
    )
  return `    ${name}: {
      Row: { ${fields((column, type) => `${column.name}: ${type}`)} }
      Insert: { ${written((column) => (isRequired(column) ? '' : '?'))} }
      Update: { ${written(() => '?')} }
      Relationships: [${links
        .filter((link) => link.source === name)
        .map(describeLink)
        .join(', ')}]
    }`
}

function describeLink({ name, columns, is_one: isOne, target, target_columns: targets }: Link): string {
  return `{ foreignKeyName: '${name}'; columns: ${tuple(columns)}; isOneToOne: ${isOne}; referencedRelation: '${target}'; referencedColumns: ${tuple(targets)} }`
}

function describeProcedure(procedure: Procedure, relations: Kinds): string {
  const { name, arguments: known, result, result_columns: columns, is_set: isSet } = procedure
  const args = known.map((one) => `${one.name}${one.is_optional ? '?' : ''}: ${typeOf(one.type, relations)}`)
  const row = columns.map((column) => `${column.name}: ${typeOf(column.type, relations)}`)
  const returns = row.length > 0 ? `{ ${row.join('; ')} }` : typeOf(result, relations)
  // Tells the client which records may be embedded in what comes back.
  const table = relations.has(result)
    ? `; SetofOptions: { from: '*'; to: '${result}'; isOneToOne: false; isSetofReturn: ${isSet} }`
    : ''
  return `    ${name}: { Args: ${args.length > 0 ? `{ ${args.join('; ')} }` : 'never'}; Returns: ${returns}${isSet ? '[]' : ''}${table} }`
}
