import { statfs } from 'node:fs/promises'

/**
 * The embedded database stops for ever when it cannot write its log, so nothing is written into the last bit of space, and files end
 * long before that: people go on with what they write.
 */
const reserves = { rows: 100_000_000, files: 2_000_000_000 }

export async function hasSpace(folder: string, what: keyof typeof reserves = 'rows'): Promise<boolean> {
  const { bavail, bsize } = await statfs(folder)
  return bavail * bsize > reserves[what]
}

export async function checkSpace(folder: string): Promise<void> {
  if (!(await hasSpace(folder))) throw Object.assign(new Error('No space left'), { code: 'ENOSPC' })
}
