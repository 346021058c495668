import { createECDH, createHmac, createPrivateKey, sign } from 'node:crypto'
import type { Backend, Secrets } from '~/backend/server/backend'

/** Push services know this server by a key of its own, which lasts as long as its secrets. */
function keyOf({ signingKey }: Secrets) {
  const secret = createHmac('sha256', signingKey).update('web push').digest()
  const key = createECDH('prime256v1')
  key.setPrivateKey(secret)
  return { secret, point: key.getPublicKey() }
}

/** Browsers subscribe for it, and take messages from nobody else. */
export const publicPushKey = (secrets: Secrets): string => keyOf(secrets).point.toString('base64url')

const encoded = (claims: object) => Buffer.from(JSON.stringify(claims)).toString('base64url')
const halfDay = 12 * 3600

/** Proves to a push service that a message is from this server (RFC 8292). */
export function pushAuthorization(
  { secrets, address }: Pick<Backend, 'secrets' | 'address'>,
  endpoint: string,
): string {
  const { secret, point } = keyOf(secrets)
  const [d, x, y] = [secret, point.subarray(1, 33), point.subarray(33)].map((part) => part.toString('base64url'))
  const key = createPrivateKey({ format: 'jwk', key: { kty: 'EC', crv: 'P-256', d, x, y } })
  const contact = address.startsWith('https:') ? address : `mailto:server@${new URL(address).hostname}`
  const claims = { aud: new URL(endpoint).origin, exp: Math.floor(Date.now() / 1000) + halfDay, sub: contact }
  const text = `${encoded({ typ: 'JWT', alg: 'ES256' })}.${encoded(claims)}`
  const signature = sign('sha256', Buffer.from(text), { key, dsaEncoding: 'ieee-p1363' })
  return `vapid t=${text}.${signature.toString('base64url')}, k=${publicPushKey(secrets)}`
}
