import { createCipheriv, createDecipheriv, createHash, hkdfSync, randomBytes } from 'node:crypto'
import type { Secrets } from '~/backend/server/backend'

/** From the setting, where several copies share a database without their secrets. */
const keyOf = ({ signingKey }: Secrets) =>
  Buffer.from(hkdfSync('sha256', process.env.CONNECTIONS_KEY || signingKey, '', 'connections', 32))

/** Tells keys apart and says nothing of them. */
export const keyMark = (secrets: Secrets): string =>
  createHash('sha256').update(keyOf(secrets)).digest('hex').slice(0, 16)

/** Closes what nobody may read in the database. It opens only again for the row `id`. */
export function seal(secrets: Secrets, id: string, value: object): string {
  const start = randomBytes(12)
  const cipher = createCipheriv('aes-256-gcm', keyOf(secrets), start).setAAD(Buffer.from(id))
  const text = Buffer.concat([cipher.update(JSON.stringify(value)), cipher.final()])
  return Buffer.concat([start, cipher.getAuthTag(), text]).toString('base64')
}

/** Throws where the key is another one, or the row. */
export function unseal<Value>(secrets: Secrets, id: string, sealed: string): Value {
  const bytes = Buffer.from(sealed, 'base64')
  const cipher = createDecipheriv('aes-256-gcm', keyOf(secrets), bytes.subarray(0, 12))
  cipher.setAAD(Buffer.from(id)).setAuthTag(bytes.subarray(12, 28))
  return JSON.parse(Buffer.concat([cipher.update(bytes.subarray(28)), cipher.final()]).toString())
}
