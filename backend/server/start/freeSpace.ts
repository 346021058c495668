import { statfs } from 'node:fs/promises'

/**
 * The embedded database stops for ever when it cannot write its log, so nothing is written into the last bit of space, and files end
 * long before that: people go on with what they write.
 */
const reserves = { rows: 100_000_000, files: 2_000_000_000 }

/** So much that nobody fills it within a second. To ask the disk takes longer than all else that a short change needs here. */
const plenty = 10_000_000_000
const plentyUntil = new Map<string, number>()

export async function hasSpace(folder: string, what: keyof typeof reserves = 'rows'): Promise<boolean> {
  if (performance.now() < (plentyUntil.get(folder) ?? 0)) return true
  const { bavail, bsize } = await statfs(folder)
  const free = bavail * bsize
  if (free > plenty) plentyUntil.set(folder, performance.now() + 1000)
  return free > reserves[what]
}

export async function checkSpace(folder: string): Promise<void> {
  if (!(await hasSpace(folder))) throw Object.assign(new Error('No space left'), { code: 'ENOSPC' })
}
