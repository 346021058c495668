type Row = Record<string, unknown>
export type RowFilter = (row: Row) => boolean

/** Texts compare as texts, numbers as numbers. */
function compare(value: unknown, wanted: string): number {
  const left = typeof value === 'number' ? value : textOf(value)
  const right = typeof value === 'number' ? Number(wanted) : wanted
  return left < right ? -1 : left > right ? 1 : 0
}

const isSet = (value: unknown) => value !== null && value !== undefined

const textOf = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))

const comparisons: Record<string, (order: number) => boolean> = {
  eq: (order) => order === 0,
  neq: (order) => order !== 0,
  lt: (order) => order < 0,
  lte: (order) => order <= 0,
  gt: (order) => order > 0,
  gte: (order) => order >= 0,
}

/** Filters of pages are short, and reading a long one would keep everybody waiting. */
const longest = 10_000

const unquoted = (text: string) => (text.startsWith('"') ? text.slice(1, -1).replace(/\\(.)/g, '$1') : text)

/** `status=eq.open`, `rank=in.(1,2)`, several with a comma between them. Undefined: the text is none of these. */
export function readRowFilter(text: string): RowFilter | undefined {
  if (text.length > longest) return undefined
  const conditions = text.match(/(?:"(?:[^"\\]|\\.)*"|\([^)]*\)|[^,])+/g)?.map(readCondition) ?? []
  const known = conditions.filter((condition) => condition !== undefined)
  if (known.length === 0 || known.length < conditions.length) return undefined
  return (row) => known.every((fits) => fits(row))
}

function readCondition(text: string): RowFilter | undefined {
  const [, column = '', operator = '', wanted = ''] = /^(\w+)=([a-z]+)\.(.*)$/s.exec(text) ?? []
  const holds = comparisons[operator]
  if (operator === 'in') {
    // Each of thousands of rows may be looked for among thousands of values.
    const texts = new Set(
      wanted
        .slice(1, -1)
        .match(/"(?:[^"\\]|\\.)*"|[^,]+/g)
        ?.map(unquoted),
    )
    const numbers = new Set([...texts].map(Number))
    return ({ [column]: value }) =>
      isSet(value) && (typeof value === 'number' ? numbers.has(value) : texts.has(textOf(value)))
  }
  if (!holds) return undefined
  return (row) => isSet(row[column]) && holds(compare(row[column], unquoted(wanted)))
}
