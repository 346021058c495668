import { Secret, TOTP } from 'otpauth'

export type OneTimeCodeKey = {
  secret: Uint8Array<ArrayBuffer>
  algorithm: 'SHA-1' | 'SHA-256' | 'SHA-512'
  digits: number
  periodSeconds: number
  label?: string
  issuer?: string
}

/** People copy keys in groups, and as they like. */
function bytesOfKey(text: string): Uint8Array<ArrayBuffer> {
  const bytes = Uint8Array.from(Secret.fromBase32(text.replaceAll(/[\s-]/g, '')).bytes)
  if (bytes.length === 0) throw new Error('A key of nothing')
  return bytes
}

const algorithms: Record<string, OneTimeCodeKey['algorithm']> = { SHA256: 'SHA-256', SHA512: 'SHA-512' }

const wholeNumber = (text: string | null, otherwise: number) => {
  const number = Number.parseInt(text ?? '', 10)
  return Number.isNaN(number) ? otherwise : number
}

function readAddress(text: string): OneTimeCodeKey {
  const { searchParams, pathname } = new URL(text)
  const issuer = searchParams.get('issuer')
  return {
    secret: bytesOfKey(searchParams.get('secret') ?? ''),
    algorithm: algorithms[(searchParams.get('algorithm') ?? '').toUpperCase().replace('-', '')] ?? 'SHA-1',
    digits: Math.min(10, Math.max(4, wholeNumber(searchParams.get('digits'), 6))),
    periodSeconds: Math.max(0, wholeNumber(searchParams.get('period'), 30)) || 30,
    label: decodeURIComponent(pathname.replace(/^\/+/, '')),
    ...(issuer !== null && { issuer }),
  }
}

/** What a site shows as a key or behind its picture; null for any other text. */
export function parseOneTimeCodeKey(text: string): OneTimeCodeKey | null {
  const key = text.trim()
  if (!key) return null
  try {
    if (/^otpauth:\/\//i.test(key)) return readAddress(key)
    return { secret: bytesOfKey(key), algorithm: 'SHA-1', digits: 6, periodSeconds: 30 }
  } catch {
    return null
  }
}

/** The code that holds at a moment, and when the next one follows. */
export function oneTimeCodeAt(key: OneTimeCodeKey, now: number): { code: string; endsAt: number } {
  const { secret, algorithm, digits, periodSeconds: period } = key
  const totp = new TOTP({ secret: new Secret({ buffer: secret.buffer }), algorithm, digits, period })
  const length = period * 1000
  return { code: totp.generate({ timestamp: now }), endsAt: (Math.floor(now / length) + 1) * length }
}
