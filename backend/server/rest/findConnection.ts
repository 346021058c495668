import type { Link } from '~/backend/server/database/catalogue'
import { Problem } from './problem'
import type { Embed } from './query'
import type { Table } from './schemaCache'

type Pairs = [left: string, right: string][]

/** How the rows of one table lead to those of another. */
export type Connection = {
  table: Table
  isMany: boolean
  /** Columns that are equal: the row's own, and those of the other one or of the one between. */
  pairs: Pairs
  /** A table whose rows name one of each. */
  between?: { table: Table; pairs: Pairs }
  /** The row itself holds the foreign key. */
  isOwnKey: boolean
  /** What may choose this connection among several; the first one always does. */
  hints: string[]
}

const zip = (left: string[], right: string[]): Pairs => left.map((name, index) => [name, right[index] ?? ''])

/** The key's name or, where it is a single column, that column. */
const hintsOf = ({ name, columns }: Link) => (columns.length === 1 ? [name, ...columns] : [name])

function toTarget(link: Link, table: Table): Connection {
  const pairs = zip(link.columns, link.target_columns)
  return { table, isMany: false, pairs, isOwnKey: true, hints: hintsOf(link) }
}

function toSource(link: Link, table: Table): Connection {
  const pairs = zip(link.target_columns, link.columns)
  return { table, isMany: !link.is_one, pairs, isOwnKey: false, hints: hintsOf(link) }
}

/** A table joins two others when its primary key holds both foreign keys. */
function across(own: Link, other: Link, between: Table, table: Table): Connection[] {
  if (![...own.columns, ...other.columns].every((name) => between.primary_key.includes(name))) return []
  const connection = {
    table,
    isMany: true,
    pairs: zip(own.target_columns, own.columns),
    between: { table: between, pairs: zip(other.columns, other.target_columns) },
    isOwnKey: false,
    hints: [own.name, between.name],
  }
  return [connection]
}

function connectionsOf(origin: Table): Connection[] {
  const away = origin.links.map(({ link, table }) => toTarget(link, table))
  const back = origin.linksHere.flatMap(({ link, table }) => [
    toSource(link, table),
    ...table.links
      .filter((other) => other.link !== link)
      .flatMap((other) => across(link, other.link, table, other.table)),
  ])
  return [...away, ...back]
}

/**
 * Without a hint the target is a table, or the foreign key or column that leads there. Where a table refers to itself,
 * its name means the rows that point at this one, and the column means the row that this one points at.
 */
function fits({ table, isOwnKey, hints }: Connection, { target, hint }: Embed, origin: Table): boolean {
  if (table.name !== target) return !hint && isOwnKey && hints.includes(target)
  return !(table === origin && isOwnKey) && (!hint || hints.includes(hint))
}

/** A changed schema brings new tables. */
const known = new WeakMap<Table, Map<string, Connection>>()

export function findConnection(origin: Table, embed: Embed): Connection {
  const ofTable = known.get(origin) ?? new Map<string, Connection>()
  known.set(origin, ofTable)
  const wish = `${embed.target}!${embed.hint ?? ''}`
  const connection = ofTable.get(wish) ?? searchConnection(origin, embed)
  ofTable.set(wish, connection)
  return connection
}

function searchConnection(origin: Table, embed: Embed): Connection {
  const found = connectionsOf(origin).filter((connection) => fits(connection, embed, origin))
  const [connection, ...more] = found
  const names = `'${origin.name}' and '${embed.target}'`
  if (!connection) {
    const hint = embed.hint ? ` using the hint '${embed.hint}'` : ''
    throw new Problem(400, 'PGRST200', `Could not find a relationship between ${names} in the schema cache`, {
      details: `Searched for a foreign key between ${names}${hint} in the schema 'public', but found none.`,
    })
  }
  if (more.length > 0) {
    const choices = found.map(({ hints }) => `'${embed.target}!${hints[0]}'`).join(', ')
    throw new Problem(300, 'PGRST201', `Could not embed because more than one relationship was found for ${names}`, {
      hint: `Try changing '${embed.target}' to one of the following: ${choices}.`,
    })
  }
  return connection
}
