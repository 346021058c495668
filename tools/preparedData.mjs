import { createHash } from 'node:crypto'
import { existsSync } from 'node:fs'
import { copyFile, cp, mkdir, readdir, readFile, rename, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { checkNames } from './names.mjs'
import { run } from './run.mjs'
import { startBackend } from './startBackend.mjs'

const types = 'packages/db/database.types.ts'
const home = '.build/prepared'
const sources = ['backend/schema', 'backend/sample', 'backend/server/database', 'backend/server/samples']

/** Changes with the schema, the samples, and the day in Oslo from which these count. */
async function preparedName() {
  const hash = createHash('sha256').update(new Date().toLocaleDateString('en', { timeZone: 'Europe/Oslo' }))
  for (const folder of sources) {
    const entries = await readdir(folder, { recursive: true, withFileTypes: true })
    const files = entries.filter((entry) => entry.isFile()).map((entry) => join(entry.parentPath, entry.name))
    for (const file of files.toSorted()) hash.update(file).update(await readFile(file))
  }
  return join(home, hash.digest('hex').slice(0, 16))
}

async function removeOld() {
  for (const name of await readdir(home)) {
    const { mtimeMs } = await stat(join(home, name))
    if (Date.now() - mtimeMs > 3_600_000) await rm(join(home, name), { recursive: true, force: true })
  }
}

/**
 * A data folder with the whole schema and sample workspace, made once for each state of both, because that takes
 * seconds. Also writes the types of the schema. Tests work on copies.
 */
export async function preparedData() {
  checkNames()
  const folder = await preparedName()
  if (!existsSync(folder)) {
    const draft = `${folder}-${process.pid}`
    await mkdir(draft, { recursive: true })
    await removeOld()
    const backend = await startBackend(join(draft, 'data'))
    await backend.stop()
    const written = await run('node .build/backend/writeTypes.js', { DATA_DIR: join(draft, 'data') })
    if (!written.isGood) throw new Error(written.output)
    await copyFile(types, join(draft, 'types.ts'))
    // Another run may have been faster.
    await rename(draft, folder).catch(() => rm(draft, { recursive: true, force: true }))
  }
  const current = await readFile(types, 'utf8').catch(() => '')
  if (current !== (await readFile(join(folder, 'types.ts'), 'utf8'))) await copyFile(join(folder, 'types.ts'), types)
  return join(folder, 'data')
}

export async function copyPreparedData(target) {
  await cp(await preparedData(), target, { recursive: true })
}
