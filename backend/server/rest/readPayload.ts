import type { Asking } from '~/backend/server/backend'
import { readText } from '~/backend/server/readText'
import { withoutZeros } from '~/backend/server/withoutZeros'
import { Problem } from './problem'
import { Reader } from './reader'

/** The rows that a request sends: their text as a JSON list, which the database reads, and the columns they set. */
export type Payload = { text: string; columns: string[]; isPartial: boolean }

/** Documents and long imports fit; what is larger belongs into a bucket. */
export const largestBody = 32 * 1024 * 1024

const malformed = (message: string) => new Problem(400, 'PGRST102', message)

export async function readBody(request: Asking): Promise<string> {
  const text = await readText(request, largestBody)
  if (text === undefined) throw new Problem(413, 'PGRST102', 'The request is too large')
  return withoutZeros(text)
}

export function parseBody(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    throw malformed('Empty or invalid json')
  }
}

const isRow = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export function readPayload(text: string, named: string | null): Payload {
  const body = parseBody(text)
  const rows: unknown[] = Array.isArray(body) ? body : [body]
  if (!rows.every(isRow)) throw malformed('The body must be an object or a list of objects')
  const columns = named === null ? Object.keys(rows[0] ?? {}) : readNames(named)
  const has = (row: object) => columns.every((name) => Object.hasOwn(row, name))
  const isPartial = !rows.every(has)
  if (named === null && (isPartial || rows.some((row) => Object.keys(row).length !== columns.length))) {
    throw malformed('All object keys must match')
  }
  return { text: Array.isArray(body) ? text : `[${text}]`, columns, isPartial }
}

/** Column names between commas. */
export function readNames(text: string): string[] {
  const reader = new Reader(`(${text})`)
  const names = reader.list(() => reader.name())
  reader.end()
  return names
}
