import { Problem } from './problem'
import type { Condition, Path, Test } from './query'
import type { Table } from './schemaCache'
import { quote, type Rows } from './statement'

function typeOf(table: Table, column: string): string {
  const type = table.columns.get(column)?.type
  if (type === undefined && !table.computed.has(column)) {
    throw new Problem(400, '42703', `column ${table.name}.${column} does not exist`)
  }
  return type ?? 'unknown'
}

export function writePath({ table, alias, statement }: Rows, { column, steps }: Path): string {
  const type = typeOf(table, column)
  const own = `${alias}.${quote(column)}`
  if (steps.length === 0) return own
  const start = type === 'json' || type === 'jsonb' ? own : `to_jsonb(${own})`
  const write = ({ key, asText }: Path['steps'][number]) =>
    `${asText ? '->>' : '->'} ${statement.bind(key)}::${typeof key === 'number' ? 'int' : 'text'}`
  return `(${start} ${steps.map(write).join(' ')})`
}

const operators: Record<string, string> = {
  eq: '=',
  neq: '<>',
  gt: '>',
  gte: '>=',
  lt: '<',
  lte: '<=',
  like: 'like',
  ilike: 'ilike',
  match: '~',
  imatch: '~*',
  isdistinct: 'is distinct from',
  cs: '@>',
  cd: '<@',
  ov: '&&',
  sl: '<<',
  sr: '>>',
  nxr: '&<',
  nxl: '&>',
  adj: '-|-',
}

const searches: Record<string, string> = {
  fts: 'to_tsquery',
  plfts: 'plainto_tsquery',
  phfts: 'phraseto_tsquery',
  wfts: 'websearch_to_tsquery',
}

/** Groups, counts and references can keep a pattern busy for minutes on a short text. */
const isQuickPattern = (pattern: string) => pattern.length <= 200 && !/[(){}\\]/.test(pattern)

const states = new Set(['null', 'not_null', 'true', 'false', 'unknown'])

function writeTest(rows: Rows, test: Test): string {
  const { bind } = rows.statement
  const { operator, option, value } = test
  const left = writePath(rows, test.path)
  if (Array.isArray(value)) return `${left} = any(${bind(value)})`
  if (operator === 'is') {
    const state = value.toLowerCase()
    if (!states.has(state))
      throw new Problem(400, 'PGRST100', 'After "is" stands null, not_null, true, false or unknown')
    return `${left} is ${state.replace('_', ' ')}`
  }
  const search = searches[operator]
  if (search) {
    const configuration = option ? `${bind(option)}, ` : ''
    const isVector = test.path.steps.length === 0 && typeOf(rows.table, test.path.column) === 'tsvector'
    return `${isVector ? left : `to_tsvector(${configuration}${left})`} @@ ${search}(${configuration}${bind(value)})`
  }
  if (operator.endsWith('match') && !isQuickPattern(value)) {
    throw new Problem(400, 'PGRST100', 'A pattern may have no brackets, braces or backslashes')
  }
  const written = value.replaceAll('*', operator.endsWith('like') ? '%' : '*')
  const right = bind(written)
  return `${left} ${operators[operator]} ${option ? `${option}(${right})` : right}`
}

/** `writeOther` may answer for a name that is no column, such as an embedded record. */
export function writeCondition(
  rows: Rows,
  condition: Condition,
  writeOther: (test: Test) => string | undefined,
): string {
  const not = condition.isNegated ? 'not ' : ''
  if (condition.kind === 'test') return `${not}(${writeOther(condition) ?? writeTest(rows, condition)})`
  const parts = condition.conditions.map((part) => writeCondition(rows, part, writeOther))
  return `${not}(${parts.join(` ${condition.kind} `) || 'true'})`
}
