import { randomUUID } from 'node:crypto'
import { cp, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import pg from 'pg'
import { copyPreparedData, preparedData } from './preparedData.mjs'
import { run } from './run.mjs'
import { samplePassword } from './startBackend.mjs'

const newFolder = () => mkdtemp(join(tmpdir(), 'zorvex-'))
const addressOf = (database) => new URL(database, process.env.DATABASE_URL).href

/** The database that those of all backends are copied from. */
const first = 'prepared'

/** Where its files lie while there is no server of databases. */
let data

/** Makes the schema and the sample workspace, once for a test run. Gives back how to take away what only that run needs. */
export async function prepareAll() {
  if (!process.env.DATABASE_URL) {
    data = await preparedData()
    return async () => {}
  }
  const folder = await newFolder()
  await command(`create database ${first}`)
  const settings = { DATA_DIR: folder, DATABASE_URL: addressOf(first), SAMPLE_PASSWORD: samplePassword }
  const made = await run('node .build/backend/firstData.js', settings)
  if (!made.isGood) throw new Error(made.output)
  process.env.PREPARED_FILES = folder
  return () => rm(folder, { recursive: true, force: true })
}

async function command(text) {
  const client = new pg.Client({ connectionString: addressOf('template1') })
  await client.connect()
  await client.query(text).finally(() => client.end())
}

/**
 * The data of one backend: servers that shared a database would do each other's jobs, with other files, keys and services. Gives back its
 * folder, the settings that lead to its database, and how to take both away.
 */
export async function ownData() {
  const folder = await newFolder()
  // A server that is just ending may still write there.
  const removeFolder = () => rm(folder, { recursive: true, force: true, maxRetries: 10 })
  if (!process.env.DATABASE_URL) {
    await copyPreparedData(folder, data)
    return { folder, settings: {}, remove: removeFolder }
  }
  const name = `own_${randomUUID().slice(0, 8)}`
  await command(`create database ${name} template ${first} strategy file_copy`)
  await cp(process.env.PREPARED_FILES, folder, { recursive: true })
  return {
    folder,
    settings: { DATABASE_URL: addressOf(name) },
    async remove() {
      await command(`drop database ${name} with (force)`)
      await removeFolder()
    },
  }
}
