import { createHmac, timingSafeEqual } from 'node:crypto'
import type { Secrets } from '~/backend/server/backend'

/** There the telephone provider brings the sound of calls that a voice agent answers. */
export const streamPath = '/phones/stream'

/** Proves that we have sent the provider here with this call. */
export const streamPass = ({ signingKey }: Secrets, call: string): string =>
  createHmac('sha256', signingKey).update(`stream of ${call}`).digest('base64url')

export function isStreamPass(secrets: Secrets, call: string, given: unknown): boolean {
  const [expected, said] = [streamPass(secrets, call), String(given)].map((one) => Buffer.from(one))
  return expected!.length === said!.length && timingSafeEqual(expected!, said!)
}
