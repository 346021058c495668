import type { Secrets } from '~/backend/server/backend'
import { markOf, readMark } from '~/backend/server/links/marks'

const hour = 60 * 60_000

/** What a visitor carries from one request to the next: it names one thing, and ends after an hour. */
export const passFor = (secrets: Secrets, purpose: 'form visit' | 'intake chat', thing: string): string =>
  markOf(secrets, purpose, `${thing} ${Date.now() + hour}`)

/** What a pass names; undefined once it has ended, or where somebody else wrote it. */
export function readPass(
  secrets: Secrets,
  purpose: 'form visit' | 'intake chat',
  pass: string | null | undefined,
  at = Date.now(),
): string | undefined {
  const [thing, until] = (readMark(secrets, purpose, pass) ?? '').split(' ')
  return Number(until) > at ? thing : undefined
}
