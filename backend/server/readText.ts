import type { Asking } from './backend'
import { limits } from './limits'

/** Requests of visitors, until a function has checked the link that brought them. */
const short = new WeakSet<Asking>()

export const keepShort = (request: Asking) => short.add(request)
export const allowLong = (request: Asking) => short.delete(request)

/** To open a stream takes longer than to read so much at once. */
const readAtOnce = 100_000

/** The body of a request, read no further than the limit, whatever its header says. Undefined when it is longer. */
export async function readBytes(request: Asking, most: number): Promise<Buffer | undefined> {
  const limit = short.has(request) ? Math.min(most, limits.sentAtOnce.visitor) : most
  const length = Number(request.headers.get('content-length') ?? 0)
  if (length > limit) return undefined
  // A server gives no more of a request than its header says.
  if (length > 0 && length <= readAtOnce && request.arrayBuffer) return Buffer.from(await request.arrayBuffer())
  const parts: Uint8Array[] = []
  let size = 0
  for await (const part of request.body ?? []) {
    size += part.length
    if (size > limit) return undefined
    parts.push(part)
  }
  return Buffer.concat(parts)
}

/** More lists and objects than any record or file has. Reading ten million empty ones takes seconds. */
const mostParts = 500_000

export function hasTooManyParts(bytes: Buffer, most = mostParts): boolean {
  if (bytes.length < most) return false
  let count = 0
  for (let at = 0; at < bytes.length; at++) {
    const sign = bytes[at]
    if ((sign === 0x5b || sign === 0x7b) && ++count > most) return true
  }
  return false
}

/** Undefined also where it would take long to be read as JSON. */
export async function readText(request: Asking, most: number): Promise<string | undefined> {
  const bytes = await readBytes(request, most)
  return bytes && !hasTooManyParts(bytes) ? bytes.toString() : undefined
}

/** Undefined also for what is no JSON. */
export async function readJson(request: Request, most: number): Promise<unknown> {
  try {
    return JSON.parse((await readText(request, most)) ?? '')
  } catch {
    return undefined
  }
}
