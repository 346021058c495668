import { createHmac } from 'node:crypto'
import { type Claims, readToken, signToken } from '~/backend/server/auth/tokens'
import type { Secrets } from '~/backend/server/backend'
import { type Caller, service } from '~/backend/server/database/database'
import { StorageProblem } from './storageProblem'
import type { Place } from './storedObject'

/** Links have a key of their own, so that none can be shown as an access token. */
const linkKey = ({ signingKey }: Secrets) => createHmac('sha256', signingKey).update('links to files').digest('hex')

const subject = ({ bucket, name }: Place) => `${bucket}/${name}`

/** A record that opens the files in it to whoever may open it, or a link for people outside as long as it is open. */
export type Opener = { relation: 'studio_projects' | 'design_templates' | 'share_links'; id: string }
export type Reader = {
  caller: Caller
  opener?: Opener
  /** Nobody is asked until then, in seconds: pages show many pictures at once. */
  openUntil?: number
}

type Writer = { caller: Caller; replace: boolean }

/** The token of a link that reads one file, or with a writer stores it in that person's name. */
export function signFile(place: Place, seconds: number, secrets: Secrets, writer?: Writer): string {
  const expires = Math.floor(Date.now() / 1000) + seconds
  return signToken({ sub: subject(place), role: writer ? 'write' : 'read', exp: expires, writer }, linkKey(secrets))
}

/** The token of a link behind which somebody's right to the file is asked for each time. */
export function signReader(place: Place, seconds: number, secrets: Secrets, reader: Reader): string {
  const exp = Math.floor(Date.now() / 1000) + seconds
  return signToken({ sub: subject(place), role: 'ask', exp, ...reader }, linkKey(secrets))
}

/** The person in a session, for a link that holds longer than it. */
export const withoutSession = ({ role, claims }: Caller): Caller =>
  role === 'authenticated'
    ? { role, claims: { role, sub: claims.sub, email: claims.email, kept_link: true } }
    : { role, claims }

/** Printers have so long. Links that once were made for years open nothing. */
const longest = 31 * 24 * 3600

const invalid = () => new StorageProblem(400, 'InvalidJWT', 'The link is not valid or has expired')

function claimsOf(place: Place, token: string, role: string, secrets: Secrets) {
  const claims = readToken(token, linkKey(secrets), new Date())
  if (claims?.sub === subject(place) && claims.role === role) return claims
  throw invalid()
}

export function checkReadLink(place: Place, token: string, secrets: Secrets): void {
  const { exp } = claimsOf(place, token, 'read', secrets)
  if (exp > Date.now() / 1000 + longest) throw invalid()
}

export function writerOfLink(place: Place, token: string, secrets: Secrets): Writer {
  return claimsOf(place, token, 'write', secrets).writer as Writer
}

/** Whose right is to be asked for. Nobody's once the link has expired. */
export function readerOfLink(place: Place, token: string, secrets: Secrets, now = new Date()): Reader | undefined {
  const claims = readToken(token, linkKey(secrets), now)
  if (claims?.sub !== subject(place) || claims.role !== 'ask') return undefined
  const { caller, opener, openUntil = 0 } = claims as Claims & Reader
  return openUntil * 1000 > now.getTime() ? { caller: service } : { caller, opener }
}
