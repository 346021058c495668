import { constants } from 'node:fs'
import { cp, mkdtemp, readdir, rm, stat, statfs } from 'node:fs/promises'
import { dirname, join } from 'node:path'

const beginning = 'copy-of-database-'

/** One that was forgotten, because whoever wanted it was stopped. */
async function removeOld(folder: string): Promise<void> {
  for (const name of (await readdir(folder)).filter((one) => one.startsWith(beginning))) {
    const { mtimeMs } = await stat(join(folder, name))
    if (Date.now() - mtimeMs > 86_400_000) await rm(join(folder, name), { recursive: true, force: true })
  }
}

async function sizeOf(folder: string): Promise<number> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const files = entries.filter((entry) => entry.isFile())
  const sizes = await Promise.all(files.map(async (file) => (await stat(join(file.parentPath, file.name))).size))
  return sizes.reduce((sum, size) => sum + size, 0)
}

/**
 * Copies the folder of the embedded database beside it while nobody writes there, and answers where to. Whoever wanted the copy
 * deletes it.
 */
export async function copyDatabase(folder: string): Promise<string> {
  const place = dirname(folder)
  await removeOld(place)
  // A database whose disk runs full stops for ever.
  const { bavail, bsize } = await statfs(place)
  if ((await sizeOf(folder)) * 1.5 + 200_000_000 > bavail * bsize)
    throw new Error(`There is not enough space beside ${folder} for the copy that a backup is made from.`)
  const copy = await mkdtemp(join(place, beginning))
  try {
    await cp(folder, copy, { recursive: true, mode: constants.COPYFILE_FICLONE })
    return copy
  } catch (error) {
    await rm(copy, { recursive: true, force: true })
    throw error
  }
}
