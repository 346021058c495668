import { withoutZeros } from '~/backend/server/withoutZeros'

/** Both drivers send every value as text, so that the database alone decides about types. */
export function toText(value: unknown): string | null {
  if (value === null || value === undefined) return null
  if (value instanceof Date) return value.toISOString()
  if (Array.isArray(value)) return `{${value.map(toArrayItem).join(',')}}`
  // A text that was cut to a length may end in half an emoji.
  return typeof value === 'string' ? value : withoutZeros(JSON.stringify(value))
}

function toArrayItem(value: unknown): string {
  const text = toText(value)
  if (text === null) return 'NULL'
  return Array.isArray(value) ? text : `"${text.replace(/["\\]/g, '\\$&')}"`
}

/** Rows as the database writes them, so that each value is read only by whoever needs it. */
export type Cells = { columns: { name: string; type: number }[]; rows: (string | null)[][] }

export const rowsOf = ({ columns, rows }: Cells): Record<string, unknown>[] =>
  rows.map((row) =>
    Object.fromEntries(
      columns.map(({ name, type }, place) => {
        const value = row[place] ?? null
        return [name, value === null ? null : fromText(value, type)]
      }),
    ),
  )

const numbers = new Set([20, 21, 23, 26, 700, 701])
const json = new Set([114, 3802])
const textArrays = new Set([1009, 1015, 2951])

/** Times, days and exact numbers stay the text that the database wrote. */
export function fromText(value: string, type: number): unknown {
  if (type === 16) return value === 't' || value === 'true'
  if (numbers.has(type)) return Number(value)
  if (json.has(type)) return JSON.parse(value)
  if (textArrays.has(type)) return parseArray(value)
  return value
}

function parseArray(value: string): (string | null)[] {
  const items = value.slice(1, -1).matchAll(/"((?:[^"\\]|\\.)*)"|([^,]+)/g)
  return Array.from(items, ([, quoted, plain]) => {
    if (quoted !== undefined) return quoted.replace(/\\(.)/g, '$1')
    return plain === 'NULL' || plain === undefined ? null : plain
  })
}
