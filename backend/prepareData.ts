import { mkdir } from 'node:fs/promises'
import { openApplication } from './application'
import { writeDatabaseTypes } from './server/database/databaseTypes'
import { findOpenDoors } from './server/database/findOpenDoors'
import { keepSecrets } from './server/keepSecrets'
import { openDatabase } from './server/start/openDatabase'
import { readSettings } from './server/start/settings'

/** Brings a data folder to the present schema and samples, as a start does, and writes the types of its tables. */
async function prepare(): Promise<string[]> {
  const settings = readSettings(process.env)
  await mkdir(settings.dataFolder, { recursive: true })
  const secrets = await keepSecrets(settings.dataFolder)
  const database = await openDatabase(settings)
  const application = await openApplication(database, secrets, settings)
  application.close()
  await writeDatabaseTypes(database)
  const openDoors = await findOpenDoors(database)
  await database.close()
  return openDoors
}

const problems = await prepare().catch((error: unknown) => [error instanceof Error ? error.message : String(error)])
if (problems.length > 0) console.error(problems.join('\n'))
process.exit(problems.length > 0 ? 1 : 0)
