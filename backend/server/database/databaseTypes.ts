import type { Database } from './database'

type Column = {
  relation: string
  is_view: boolean
  name: string
  type: string
  is_required: boolean
  is_nullable: boolean
  is_generated: boolean
}
type Link = {
  relation: string
  name: string
  columns: string[]
  target: string
  target_columns: string[]
  is_one: boolean
}
type Procedure = {
  name: string
  argument_names: string[]
  argument_types: string[]
  optional: number
  result: string
  is_set: boolean
}

const columnsQuery = `
  select c.relname as relation, c.relkind = 'v' as is_view, a.attname as name, format_type(a.atttypid, null) as type,
    a.attnotnull and not a.atthasdef as is_required, not a.attnotnull as is_nullable, a.attgenerated <> '' as is_generated
  from pg_attribute a join pg_class c on c.oid = a.attrelid
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'p') and a.attnum > 0 and not a.attisdropped
  order by c.relname, a.attname`

const linksQuery = `
  select k.conrelid::regclass::text as relation, k.conname as name, k.confrelid::regclass::text as target,
    array(select attname::text from unnest(k.conkey) n join pg_attribute on attrelid = k.conrelid and attnum = n) as columns,
    array(select attname::text from unnest(k.confkey) n join pg_attribute on attrelid = k.confrelid and attnum = n) as target_columns,
    exists (select from pg_index i where i.indrelid = k.conrelid and i.indisunique and i.indkey::int2[] = k.conkey) as is_one
  from pg_constraint k
  where k.contype = 'f' and k.connamespace = 'public'::regnamespace and k.confrelid in
    (select oid from pg_class where relnamespace = 'public'::regnamespace)
  order by 1, 2`

const proceduresQuery = `
  select p.proname as name, coalesce(p.proargnames[1:p.pronargs], '{}') as argument_names,
    array(select format_type(t, null) from unnest(p.proargtypes) t) as argument_types, p.pronargdefaults as optional,
    format_type(p.prorettype, null) as result, p.proretset as is_set
  from pg_proc p
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and p.prorettype <> 'trigger'::regtype
    and not exists (select from pg_depend d where d.objid = p.oid and d.deptype = 'e')
  order by p.proname`

const numeric = new Set(['smallint', 'integer', 'bigint', 'numeric', 'real', 'double precision'])

function typeOf(type: string, relations: Set<string>): string {
  if (type.endsWith('[]')) return `${typeOf(type.slice(0, -2), relations)}[]`
  if (numeric.has(type)) return 'number'
  if (type === 'boolean') return 'boolean'
  if (type === 'json' || type === 'jsonb') return 'Json'
  if (type === 'void') return 'undefined'
  if (type === 'record') return 'Record<string, unknown>'
  if (relations.has(type)) return `Database['public']['Tables']['${type}']['Row']`
  return 'string'
}

/** The types that the backend client wants, read from the catalogue of a database with the whole schema. */
export async function databaseTypes(database: Database): Promise<string> {
  const columns = await database.query<Column>(columnsQuery)
  const links = await database.query<Link>(linksQuery)
  const procedures = await database.query<Procedure>(proceduresQuery)
  const relations = new Set(columns.map((column) => column.relation))

  const fields = (relation: string, write: (column: Column, type: string) => string) =>
    columns
      .filter((column) => column.relation === relation)
      .map((column) => write(column, typeOf(column.type, relations)))
      .join('; ')
  const describe = (relation: string) => `    ${relation}: {
      Row: { ${fields(relation, ({ name, is_nullable }, type) => `${name}: ${type}${is_nullable ? ' | null' : ''}`)} }
      Insert: { ${fields(relation, (column, type) =>
        column.is_generated
          ? `${column.name}?: never`
          : `${column.name}${column.is_required ? '' : '?'}: ${type}${column.is_nullable ? ' | null' : ''}`,
      )} }
      Update: { ${fields(relation, (column, type) =>
        column.is_generated
          ? `${column.name}?: never`
          : `${column.name}?: ${type}${column.is_nullable ? ' | null' : ''}`,
      )} }
      Relationships: [${links
        .filter((link) => link.relation === relation)
        .map((link) => {
          const { name, columns: from, is_one, target, target_columns } = link
          const words = [`foreignKeyName: '${name}'`, `columns: ${tuple(from)}`, `isOneToOne: ${is_one}`]
          return `{ ${[...words, `referencedRelation: '${target}'`, `referencedColumns: ${tuple(target_columns)}`].join('; ')} }`
        })
        .join(', ')}]
    }`
  const ofKind = (isView: boolean) =>
    [...new Set(columns.filter((column) => column.is_view === isView).map((column) => column.relation))]
      .map(describe)
      .join('\n')

  return `// Written from backend/schema by the checks and the development server. Change the schema, not this file.
export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[]

export type Database = { public: {
  Tables: {\n${ofKind(false)}\n  }
  Views: {\n${ofKind(true)}\n  }
  Functions: {\n${describeProcedures(procedures, relations)}\n  }
  Enums: {}
  CompositeTypes: {}
} }
`
}

const tuple = (names: string[]) => `[${names.map((name) => `'${name}'`).join(', ')}]`

function describeProcedures(procedures: Procedure[], relations: Set<string>): string {
  const unique = new Map(procedures.map((procedure) => [procedure.name, procedure]))
  return [...unique.values()]
    .map(({ name, argument_names: names, argument_types: types, optional, result, is_set }) => {
      const fields = names.map((argument, index) => {
        const mark = index >= names.length - optional ? '?' : ''
        return `${argument}${mark}: ${typeOf(types[index] ?? 'text', relations)}`
      })
      const args = fields.length > 0 ? `{ ${fields.join('; ')} }` : 'never'
      return `    ${name}: { Args: ${args}; Returns: ${typeOf(result, relations)}${is_set ? '[]' : ''} }`
    })
    .join('\n')
}
