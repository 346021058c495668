import { readFile, rename } from 'node:fs/promises'
import { join } from 'node:path'
import type { Database } from '~/backend/server/database/database'
import { openEmbeddedDatabase } from '~/backend/server/database/embeddedDatabase'
import { openEngineAside } from '~/backend/server/database/engineAside'
import { openServerDatabase } from '~/backend/server/database/serverDatabase'
import type { Settings } from './settings'

export function openDatabase({ databaseAddress, dataFolder }: Settings): Promise<Database> {
  return databaseAddress ? openServerDatabase(databaseAddress) : openFolder(join(dataFolder, 'database'))
}

/** Another version of the database cannot read the folder: then it is kept aside. */
async function openFolder(folder: string): Promise<Database> {
  const open = () => openEmbeddedDatabase(() => openEngineAside(folder))
  try {
    return await open()
  } catch (error) {
    const written = await readFile(join(folder, 'PG_VERSION'), 'utf8').catch(() => undefined)
    if (!written || written.trim() === (await ownVersion())) {
      throw new Error(`The database in ${folder} cannot be opened. Nothing in it was changed.`, { cause: error })
    }
    const aside = `${folder}-${written.trim()}-${Date.now()}`
    await rename(folder, aside)
    console.warn(`The data was written by version ${written.trim()} of the database, which this one cannot read.`)
    console.warn(`It is kept in ${aside}, and Zorvex starts with an empty database.`)
    return open()
  }
}

async function ownVersion(): Promise<string | undefined> {
  const { openEngine } = await import('~/backend/server/database/engine')
  const database = await openEmbeddedDatabase(openEngine)
  const [row] = await database.query<{ version: string }>(
    `select current_setting('server_version_num')::int / 10000 as version`,
  )
  await database.close()
  return row && String(row.version)
}
