import { Problem } from './problem'
import type { Embed, Field, Item, Order, Path, Query } from './query'
import type { Reader } from './reader'

/** `column` or `column->key->0->>key`. */
export function readPath(reader: Reader): Path {
  const column = reader.name()
  const steps: Path['steps'] = []
  for (let arrow = reader.match(/->>?/y); arrow; arrow = reader.match(/->>?/y)) {
    const position = reader.match(/-?\d{1,9}(?![^-:,.()])/y)
    const key = position === undefined ? jsonKey(reader) : Number(position)
    steps.push({ key, asText: arrow === '->>' })
  }
  return { column, steps }
}

function jsonKey(reader: Reader): string {
  return reader.quoted() ?? reader.match(/(?:[^-:.,()"]|-(?!>))+/y) ?? reader.fail('a key')
}

/** How many records may stand in one another. Each level can multiply the work of the database by thousands. */
const deepestRecords = 3

/** `*`, `name`, `alias:name::type`, `alias:table!hint!inner(…)` or `...table(…)`, between commas. */
export function readItems(reader: Reader, depth = 0): Item[] {
  if (depth > deepestRecords) throw new Problem(400, 'PGRST100', 'The request is nested too deeply')
  return reader.list(() => readItem(reader, depth))
}

function readItem(reader: Reader, depth: number): Item {
  if (reader.skip('*')) return { kind: 'all' }
  const isSpread = reader.skip('...')
  let path = readPath(reader)
  let alias: string | undefined
  if (!isSpread && !reader.sees('::') && reader.skip(':')) {
    alias = path.column
    path = readPath(reader)
  }
  if (isSpread || reader.sees('!') || reader.sees('(')) {
    const { hint, isInner } = readHints(reader)
    const query: Query = { items: readItems(reader, depth + 1), where: [], order: [] }
    return { kind: 'embed', target: path.column, alias, hint, isInner, isSpread, query }
  }
  return readField(reader, path, alias)
}

function readField(reader: Reader, path: Path, alias: string | undefined): Field {
  const cast = reader.skip('::') ? (reader.match(/[a-z][a-z0-9_ ]*(?:\[\])?/iy) ?? reader.fail('a type')) : undefined
  if (reader.match(/\.(?:sum|avg|count|max|min)\(\)/y)) {
    throw new Problem(400, 'PGRST123', 'Use of aggregate functions is not allowed')
  }
  return { kind: 'field', path, alias, cast }
}

function readHints(reader: Reader): Pick<Embed, 'hint' | 'isInner'> {
  let hint: string | undefined
  let isInner = false
  while (reader.skip('!')) {
    const word = reader.name()
    if (word === 'inner') isInner = true
    else if (word !== 'left') hint = word
  }
  return { hint, isInner }
}

/** `name.desc.nullslast` or, by a column of an embedded record, `table(name).asc`. */
export function readOrder(reader: Reader): Order {
  const path = readPath(reader)
  const isEmbedded = path.steps.length === 0 && reader.skip('(')
  const inner = isEmbedded ? readPath(reader) : path
  if (isEmbedded) reader.expect(')')
  const direction = reader.match(/\.(?:asc|desc)(?![a-z])/y)
  const nulls = reader.match(/\.nulls(?:first|last)/y)
  return {
    path: inner,
    embed: isEmbedded ? path.column : undefined,
    direction: direction === '.desc' ? 'desc' : 'asc',
    nulls: nulls ? `nulls ${nulls.slice('.nulls'.length)}` : '',
  }
}
