import type { Asking } from '~/backend/server/backend'
import { readPreferences, type Preferences } from './preferences'
import { Problem } from './problem'
import { readBody } from './readPayload'

/** A request as far as it can be read without the schema. */
export type Ask = {
  method: string
  /** A table, or `rpc/` and a procedure. */
  path: string
  search: URLSearchParams
  body: string
  preferences: Preferences
  /** What the browser says of the languages of its reader. */
  language?: string
}

const isReading = (method: string) => method === 'GET' || method === 'HEAD'

export async function readAsk(request: Asking, url: URL): Promise<Ask> {
  const { method, headers } = request
  const schema = headers.get(isReading(method) ? 'accept-profile' : 'content-profile') ?? 'public'
  if (schema !== 'public') throw new Problem(406, 'PGRST106', 'The schema must be one of the following: public')
  // The database ends a statement at a zero byte.
  if (url.href.includes('%00')) throw new Problem(400, '22021', 'invalid byte sequence for encoding "UTF8": 0x00')
  return {
    method,
    path: readPath(url),
    search: withRange(url.searchParams, headers.get('range') ?? ''),
    body: isReading(method) || method === 'DELETE' ? '' : await readBody(request),
    preferences: readPreferences(headers),
    language: headers.get('accept-language') ?? undefined,
  }
}

function readPath(url: URL): string {
  try {
    return decodeURIComponent(url.pathname.slice('/rest/v1/'.length))
  } catch {
    throw new Problem(400, 'PGRST125', 'Invalid path specified in request URL')
  }
}

/** `Range: 0-9` says the same as offset and limit. */
function withRange(search: URLSearchParams, range: string): URLSearchParams {
  const [, from, to] = /^(\d{1,15})-(\d{0,15})$/.exec(range) ?? []
  if (from === undefined || search.has('limit') || search.has('offset')) return search
  search.set('offset', from)
  if (to) search.set('limit', String(Math.max(0, Number(to) - Number(from) + 1)))
  return search
}
