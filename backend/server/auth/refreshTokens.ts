import { createHmac, timingSafeEqual } from 'node:crypto'

/** A used token still answers for these milliseconds: two tabs may renew at once. */
const grace = 10_000

export type RefreshToken = { sessionId: string; number: number }

/** The tokens of a session that were replaced lately: number to the time in milliseconds. */
export type Replaced = Record<string, number>

function sealOf(text: string, key: string): string {
  return createHmac('sha256', key).update(`refresh:${text}`).digest('base64url')
}

export function writeRefreshToken({ sessionId, number }: RefreshToken, key: string): string {
  const text = `${sessionId}_${number}`
  return `${text}_${sealOf(text, key)}`
}

/** Undefined for a text that this backend did not write. */
export function readRefreshToken(token: string, key: string): RefreshToken | undefined {
  const [, text = '', sessionId = '', number, seal = ''] = /^(([0-9a-f-]{36})_(\d{1,9}))_([\w-]{43})$/.exec(token) ?? []
  const expected = sealOf(text, key)
  if (seal.length !== expected.length || !timingSafeEqual(Buffer.from(seal), Buffer.from(expected))) return undefined
  return { sessionId, number: Number(number) }
}

/** What a session becomes when one of its tokens is used; undefined: the token was used before, so it was stolen. */
export function useToken(
  number: number,
  session: { token_number: number; replaced: Replaced },
  now: number,
): { token_number: number; replaced: Replaced } | undefined {
  const recent = Object.fromEntries(Object.entries(session.replaced).filter(([, at]) => now - at < grace))
  if (number === session.token_number) return { token_number: number + 1, replaced: { ...recent, [number]: now } }
  return number in recent ? { token_number: session.token_number, replaced: recent } : undefined
}
