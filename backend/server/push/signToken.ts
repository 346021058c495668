import { sign } from 'node:crypto'

const encoded = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url')

/** Keys arrive in settings, which have one line. */
const keyOf = (setting: string) => setting.replaceAll('\\n', '\n')

/** A token by which a push service knows this copy (RFC 7519). */
export function signToken(algorithm: 'RS256' | 'ES256', head: object, claims: object, key: string): string {
  const text = `${encoded({ alg: algorithm, typ: 'JWT', ...head })}.${encoded(claims)}`
  // Where the key is an elliptic one; others take no notice.
  const signature = sign('sha256', Buffer.from(text), { key: keyOf(key), dsaEncoding: 'ieee-p1363' })
  return `${text}.${signature.toString('base64url')}`
}
