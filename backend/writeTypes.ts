import { join } from 'node:path'
import { writeDatabaseTypes } from './server/database/databaseTypes'
import { openEmbeddedDatabase } from './server/database/embeddedDatabase'
import { openEngine } from './server/database/engine'
import { findOpenDoors } from './server/database/findOpenDoors'

// Reads a data folder whose server has stopped.
const folder = join(process.env.DATA_DIR ?? '.data', 'database')
const database = await openEmbeddedDatabase(() => openEngine(folder))
await writeDatabaseTypes(database)
const openDoors = await findOpenDoors(database)
await database.close()
if (openDoors.length > 0) {
  console.error(openDoors.join('\n'))
  process.exitCode = 1
}
