import { backendAddress } from '~/packages/db/backendSettings'

/** The address under which the browser loads a stored picture, film or sound; empty for what is none. */
export function resolveMediaSrc(stored: string | undefined): string {
  if (!stored) return ''
  if (/^(https?:|blob:|data:(image|video|audio)\/)/i.test(stored)) return stored
  if (stored.startsWith('/storage/')) return `${backendAddress}${stored}`
  return stored.startsWith('/') && !stored.startsWith('//') ? stored : ''
}
