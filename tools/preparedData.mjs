import { createHash } from 'node:crypto'
import { cpSync, existsSync, readdirSync, readFileSync } from 'node:fs'
import { copyFile, cp, mkdir, readdir, readFile, rename, rm, stat, utimes } from 'node:fs/promises'
import { join } from 'node:path'
import { checkNames } from './names.mjs'
import { run } from './run.mjs'
import { isGrownFrom } from './schemaChanges.mjs'
import { samplePassword } from './startBackend.mjs'

const types = 'packages/db/database.types.ts'
const home = '.build/prepared'
const schema = 'backend/schema'
const others = [`${schema}/helpers`, 'backend/sample', 'backend/server/database', 'backend/server/samples']

function filesOf(folder) {
  const entries = readdirSync(folder, { recursive: true, withFileTypes: true })
  return entries
    .filter((entry) => entry.isFile() && !entry.name.includes('.test.'))
    .map((entry) => join(entry.parentPath, entry.name))
    .toSorted()
}

function hashOf(first, files) {
  const hash = createHash('sha256').update(first)
  for (const file of files) hash.update(file).update(readFileSync(file))
  return hash.digest('hex').slice(0, 12)
}

/** The tables by their path below a folder of schema files. */
const tablesIn = (folder) =>
  new Map(
    filesOf(folder)
      .filter((file) => file.endsWith('.sql') && !file.startsWith(join(folder, 'helpers')))
      .map((file) => [file.slice(folder.length), readFileSync(file, 'utf8')]),
  )

/** How many files changed since this data was made; undefined if it would keep what a new one would not have. */
function changesSince(folder, tables) {
  const former = tablesIn(join(folder, 'schema'))
  const changed = [...former].filter(([name, text]) => tables.get(name) !== text)
  if (changed.every(([name, text]) => isGrownFrom(text, tables.get(name) ?? '')))
    return changed.length + tables.size - former.size
}

/** The most similar data on which the changed tables can run. */
async function findFormer(base) {
  const tables = tablesIn(schema)
  const isWhole = new RegExp(`^${base}-[0-9a-f]+(-grown)?$`)
  return (await readdir(home))
    .filter((name) => isWhole.test(name))
    .map((name) => ({ folder: join(home, name), changes: changesSince(join(home, name), tables) }))
    .filter(({ changes }) => changes !== undefined)
    .toSorted((left, right) => left.changes - right.changes)[0]?.folder
}

async function removeOld() {
  for (const name of await readdir(home)) {
    const { mtimeMs } = await stat(join(home, name))
    if (Date.now() - mtimeMs > 3_600_000) await rm(join(home, name), { recursive: true, force: true })
  }
}

/** Makes the data in a folder, from `former` data if there is some. Gives back what went wrong. */
async function prepare(folder, former) {
  const draft = `${folder}-${process.pid}`
  await mkdir(draft, { recursive: true })
  if (former) cpSync(join(former, 'data'), join(draft, 'data'), { recursive: true })
  const made = await run('node .build/backend/prepareData.js', {
    DATA_DIR: join(draft, 'data'),
    DATABASE_URL: '',
    SAMPLE_PASSWORD: samplePassword,
  })
  if (!made.isGood) {
    await rm(draft, { recursive: true, force: true })
    return made.output
  }
  await Promise.all([copyFile(types, join(draft, 'types.ts')), cp(schema, join(draft, 'schema'), { recursive: true })])
  // Another run may have been faster.
  await rename(draft, folder).catch(() => rm(draft, { recursive: true, force: true }))
}

/**
 * A data folder with the whole schema and sample workspace, made once for each state of both, because that takes half a
 * minute. Where only tables changed they are applied to data made before, unless `isNew` asks for a first start. Also
 * writes the types of the schema. Tests work on copies.
 */
export async function preparedData({ isNew = false } = {}) {
  checkNames()
  // Samples count from the day in Oslo.
  const day = new Date().toLocaleDateString('en', { timeZone: 'Europe/Oslo' })
  const base = hashOf(day, others.flatMap(filesOf))
  const whole = join(home, `${base}-${hashOf('', filesOf(schema))}`)
  const grown = `${whole}-grown`
  await mkdir(home, { recursive: true })
  const isThere = () => [whole, ...(isNew ? [] : [grown])].find((folder) => existsSync(folder))
  if (!isThere()) {
    await removeOld()
    const former = isNew ? undefined : await findFormer(base)
    if (!former || (await prepare(grown, former))) {
      const problem = await prepare(whole)
      if (problem) throw new Error(problem)
    }
  }
  const folder = isThere()
  await utimes(folder, new Date(), new Date())
  const current = await readFile(types, 'utf8').catch(() => '')
  if (current !== (await readFile(join(folder, 'types.ts'), 'utf8'))) await copyFile(join(folder, 'types.ts'), types)
  return join(folder, 'data')
}

/** Of thousands of files, which Node copies five times as fast while nothing else goes on. */
export async function copyPreparedData(target, from) {
  cpSync(from ?? (await preparedData()), target, { recursive: true })
}
