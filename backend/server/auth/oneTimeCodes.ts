import { Secret, TOTP } from 'otpauth'

const period = 30

const totp = (secret: string, label = '') =>
  new TOTP({ issuer: 'Zorvex', label, secret: Secret.fromBase32(secret), period })

export function newSecret(): string {
  return new Secret({ size: 20 }).base32
}

/** What an authenticator reads from the picture. */
export function secretAddress(secret: string, account: string): string {
  return totp(secret, account).toString()
}

export function codeNow(secret: string, now: Date): string {
  return totp(secret).generate({ timestamp: now.getTime() })
}

/**
 * The half minute that a code belongs to, one early or late for clocks that differ. Undefined for a wrong code and for
 * one that is not newer than `lastStep`.
 */
export function stepOfCode(secret: string, code: string, lastStep: number | null, now: Date): number | undefined {
  const timestamp = now.getTime()
  const difference = totp(secret).validate({ token: code, timestamp, window: 1, afterCounter: lastStep })
  return difference === null ? undefined : Math.floor(timestamp / 1000 / period) + difference
}
