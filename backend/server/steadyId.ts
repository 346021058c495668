import { createHash } from 'node:crypto'

/** The same id for the same things, so that what is sent again finds what it has made. */
export function steadyId(...parts: string[]): string {
  const hash = createHash('sha256').update(parts.join(' ')).digest('hex')
  return hash.replace(/^(.{8})(.{4}).(.{3}).(.{3})(.{12}).*$/, '$1-$2-4$3-8$4-$5')
}
