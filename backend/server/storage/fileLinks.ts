import { createHmac } from 'node:crypto'
import { readToken, signToken } from '~/backend/server/auth/tokens'
import type { Secrets } from '~/backend/server/backend'
import type { Caller } from '~/backend/server/database/database'
import { StorageProblem } from './storageProblem'
import type { Place } from './storedObject'

/** Links have a key of their own, so that none can be shown as an access token. */
const linkKey = ({ signingKey }: Secrets) => createHmac('sha256', signingKey).update('links to files').digest('hex')

const subject = ({ bucket, name }: Place) => `${bucket}/${name}`

type Writer = { caller: Caller; replace: boolean }

/** The token of a link that reads one file, or with a writer stores it in that person's name. */
export function signFile(place: Place, seconds: number, secrets: Secrets, writer?: Writer): string {
  const expires = Math.floor(Date.now() / 1000) + seconds
  return signToken({ sub: subject(place), role: writer ? 'write' : 'read', exp: expires, writer }, linkKey(secrets))
}

/** The token of a link behind which somebody's right to the file is asked for each time. */
export function signReader(place: Place, seconds: number, secrets: Secrets, caller: Caller): string {
  const exp = Math.floor(Date.now() / 1000) + seconds
  return signToken({ sub: subject(place), role: 'ask', exp, caller }, linkKey(secrets))
}

function claimsOf(place: Place, token: string, role: string, secrets: Secrets) {
  const claims = readToken(token, linkKey(secrets), new Date())
  if (claims?.sub === subject(place) && claims.role === role) return claims
  throw new StorageProblem(400, 'InvalidJWT', 'The link is not valid or has expired')
}

export function checkReadLink(place: Place, token: string, secrets: Secrets): void {
  claimsOf(place, token, 'read', secrets)
}

export function writerOfLink(place: Place, token: string, secrets: Secrets): Writer {
  return claimsOf(place, token, 'write', secrets).writer as Writer
}

/** Whose right is to be asked for. Nobody's once the link has expired. */
export function readerOfLink(place: Place, token: string, secrets: Secrets): Caller | undefined {
  const claims = readToken(token, linkKey(secrets), new Date())
  return claims?.sub === subject(place) && claims.role === 'ask' ? (claims.caller as Caller) : undefined
}
