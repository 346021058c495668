import { createHmac, timingSafeEqual } from 'node:crypto'
import type { Asking } from '~/backend/server/backend'
import type { Caller } from '~/backend/server/database/database'
import { isId } from '~/packages/core/isId'

export type Claims = { exp: number; [name: string]: unknown }

const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url')

function signatureOf(text: string, key: string): Buffer {
  return createHmac('sha256', key).update(text).digest()
}

export function signToken(claims: Claims, key: string): string {
  const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`
  return `${text}.${signatureOf(text, key).toString('base64url')}`
}

/** The claims of a token that this backend signed and that has not run out. */
export function readToken(token: string, key: string, now: Date): Claims | undefined {
  const [head = '', body = '', signature = ''] = token.split('.')
  const given = Buffer.from(signature, 'base64url')
  const expected = signatureOf(`${head}.${body}`, key)
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return undefined
  const claims: Claims = JSON.parse(Buffer.from(body, 'base64url').toString())
  return claims.exp * 1000 > now.getTime() ? claims : undefined
}

export const visitor: Caller = { role: 'anon', claims: { role: 'anon' } }

/** People send the same token for an hour, and to read it anew would take an eighth of the time for a short answer. */
const holders = new Map<string, { key: string; end: number; holder: Caller }>()
const mostHolders = 1000

/** Who holds a token: a visitor without one, undefined with one that is forged or has run out. */
export function holderOf(token: string | undefined, key: string, now = new Date()): Caller | undefined {
  if (!token?.includes('.')) return visitor
  const known = holders.get(token)
  if (known?.key === key && known.end > now.getTime()) return known.holder
  const claims = readToken(token, key, now)
  if (!claims) return undefined
  const holder = Object.freeze({ role: roleOf(claims), claims: Object.freeze(claims) })
  if (holders.size >= mostHolders) holders.clear()
  holders.set(token, { key, end: claims.exp * 1000, holder })
  return holder
}

function roleOf({ role }: Claims): Caller['role'] {
  // Nobody signs in with the role of the backend: only who knows the signing key can write such a token.
  // A visitor holds one that says no more than where they were let in, such as a meeting.
  return role === 'service_role' || role === 'anon' ? role : 'authenticated'
}

/** What somebody reads whose token has run out and could not be renewed. */
export const sessionEnded = 'This session has ended. Sign in again'

/**
 * `from` is the machine by which visitors are told apart. Who looks at a workspace for support names their view: the database
 * knows whether there is one, and changes nothing for such a request.
 */
export function callerOf(request: Pick<Asking, 'headers'>, key: string, from?: string): Caller | undefined {
  const holder = holderOf(request.headers.get('authorization')?.replace(/^Bearer /, ''), key)
  const view = request.headers.get('x-support-view')
  if (!holder || view === null) return holder && { ...holder, from }
  const support_view = isId(view) ? view : '00000000-0000-0000-0000-000000000000'
  return { ...holder, claims: { ...holder.claims, support_view }, from }
}
