import {
  catalogueMark,
  readCatalogue,
  type Column,
  type Link,
  type Procedure,
  type Relation,
} from '~/backend/server/database/catalogue'
import type { Database } from '~/backend/server/database/database'

export type Table = Omit<Relation, 'columns'> & {
  columns: Map<string, Column>
  /** Functions of one row, which are read like columns. */
  computed: Set<string>
  /** Foreign keys of this table with their targets, and those of other tables that point here. */
  links: { link: Link; table: Table }[]
  linksHere: { link: Link; table: Table }[]
}

export type Schema = {
  mark: string
  tables: Map<string, Table>
  procedures: Map<string, Procedure[]>
}

async function readSchema(database: Database, mark: string): Promise<Schema> {
  const { relations, links, procedures } = await readCatalogue(database)
  const byName = new Map<string, Procedure[]>()
  const tables = new Map(
    relations.map((relation): [string, Table] => {
      const columns = new Map(relation.columns.map((column) => [column.name, column]))
      return [relation.name, { ...relation, columns, computed: new Set(), links: [], linksHere: [] }]
    }),
  )
  for (const procedure of procedures) {
    byName.set(procedure.name, [...(byName.get(procedure.name) ?? []), procedure])
    const [row, ...more] = procedure.arguments
    if (row && more.length === 0 && !procedure.is_set) tables.get(row.type)?.computed.add(procedure.name)
  }
  for (const link of links) {
    const source = tables.get(link.source)
    const target = tables.get(link.target)
    if (!source || !target) continue
    source.links.push({ link, table: target })
    target.linksHere.push({ link, table: source })
  }
  return { mark, tables, procedures: byName }
}

const schemas = new WeakMap<Database, Promise<Schema>>()

/** The schema as it was when last read. */
export function schemaOf(database: Database): Promise<Schema> {
  const known = schemas.get(database)
  if (known) return known
  const read = catalogueMark(database).then((mark) => readSchema(database, mark))
  schemas.set(database, read)
  read.catch(() => schemas.delete(database))
  return read
}

/** For a name that the known schema lacks: reads it again if it changed since; undefined when it did not. */
export async function newerSchema(database: Database, known: Schema): Promise<Schema | undefined> {
  const current = await schemaOf(database)
  if (current !== known) return current
  if ((await catalogueMark(database)) === known.mark) return undefined
  schemas.delete(database)
  return schemaOf(database)
}
