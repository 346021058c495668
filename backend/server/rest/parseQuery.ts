import { readGroup, readTest } from './parseConditions'
import { readItems, readOrder, readPath } from './parseSelect'
import { Problem } from './problem'
import { embedsOf, nameOf, type Path, type Query } from './query'
import { Reader } from './reader'

/** Names in the address that say something else than a filter. */
const reserved = new Set(['select', 'columns', 'on_conflict'])

/** The query string as a tree. `isArgument` names parameters that belong to a procedure. */
export function parseQuery(search: URLSearchParams, isArgument: (name: string) => boolean = () => false): Query {
  const select = search.get('select')
  const items = select ? parsed(`(${select})`, readItems) : [{ kind: 'all' } as const]
  const query: Query = { items, where: [], order: [] }
  for (const [key, value] of search) {
    if (!reserved.has(key) && !isArgument(key)) addParameter(query, key, value)
  }
  return query
}

function parsed<T>(text: string, read: (reader: Reader) => T): T {
  const reader = new Reader(text)
  const found = read(reader)
  reader.end()
  return found
}

/** `order=…`, `posts.limit=5`, `posts.not.or=(…)`, `posts.title=eq.Hello`. */
function addParameter(query: Query, key: string, value: string): void {
  const names = parsed(key, readKey)
  const path = names.pop() ?? { column: '', steps: [] }
  const name = path.column
  const isGroup = name === 'or' || name === 'and'
  const isNegated = isGroup && names.at(-1)?.column === 'not'
  if (isNegated) names.pop()
  const target = names.reduce((outer, { column }) => embedded(outer, column), query)

  if (isGroup) target.where.push(parsed(value, (reader) => readGroup(reader, name, isNegated)))
  else if (name === 'order') target.order = parsed(`(${value})`, (reader) => reader.list(() => readOrder(reader)))
  else if (name === 'limit' || name === 'offset') target[name] = wholeNumber(name, value)
  else target.where.push(parsed(value, (reader) => readTest(reader, path, false)))
}

function readKey(reader: Reader): Path[] {
  const names: Path[] = []
  do names.push(readPath(reader))
  while (reader.skip('.'))
  return names
}

function embedded(query: Query, name: string): Query {
  const embed = embedsOf(query).find((candidate) => nameOf(candidate) === name)
  if (embed) return embed.query
  throw new Problem(400, 'PGRST108', `'${name}' is not an embedded resource in this request`, {
    hint: `Verify that '${name}' is included in the 'select' query parameter.`,
  })
}

function wholeNumber(name: string, value: string): number {
  if (!/^\d{1,15}$/.test(value)) throw new Problem(400, 'PGRST100', `The ${name} must be a whole number`)
  return Number(value)
}
