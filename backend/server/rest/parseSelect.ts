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

/** `*`, `name`, `alias:name::type`, `alias:table!hint!inner(…)` or `...table(…)`, between commas. */
export function readItems(reader: Reader): Item[] {
  return reader.list(() => readItem(reader))
}

function readItem(reader: Reader): Item {
  if (reader.skip('*')) return { kind: 'all' }
  const isSpread = reader.skip('...')
  let path = readPath(reader)
  let alias: string | undefined
  if (!isSpread && !reader.sees('::') && reader.skip(':')) {
    alias = path.column
    path = readPath(reader)
  }
  if (isSpread || reader.sees('!') || reader.sees('(')) return readEmbed(reader, path.column, alias, isSpread)
  return readField(reader, path, alias)
}

function readField(reader: Reader, path: Path, alias: string | undefined): Field {
  const cast = reader.skip('::') ? (reader.match(/[a-z][a-z0-9_ ]*(?:\[\])?/iy) ?? reader.fail('a type')) : undefined
  if (reader.match(/\.(?:sum|avg|count|max|min)\(\)/y)) {
    throw new Problem(400, 'PGRST123', 'Use of aggregate functions is not allowed')
  }
  return { kind: 'field', path, alias, cast }
}

function readEmbed(reader: Reader, target: string, alias: string | undefined, isSpread: boolean): Embed {
  let hint: string | undefined
  let isInner = false
  while (reader.skip('!')) {
    const word = reader.name()
    if (word === 'inner') isInner = true
    else if (word !== 'left') hint = word
  }
  const query: Query = { items: readItems(reader), where: [], order: [] }
  return { kind: 'embed', target, alias, hint, isInner, isSpread, query }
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
