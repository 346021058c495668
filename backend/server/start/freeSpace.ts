import { statfs } from 'node:fs/promises'

/** The embedded database stops for ever when it cannot write its log, so nothing is written into the last bit of space. */
const reserve = 100_000_000

export async function hasSpace(folder: string): Promise<boolean> {
  const { bavail, bsize } = await statfs(folder)
  return bavail * bsize > reserve
}

export async function checkSpace(folder: string): Promise<void> {
  if (!(await hasSpace(folder))) throw Object.assign(new Error('No space left'), { code: 'ENOSPC' })
}
