import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { databaseTypes } from './server/database/databaseTypes'
import { openEmbeddedDatabase } from './server/database/embeddedDatabase'
import { findOpenDoors } from './server/database/findOpenDoors'

// Reads a data folder whose server has stopped.
const database = await openEmbeddedDatabase(join(process.env.DATA_DIR ?? '.data', 'database'))
await writeFile('packages/db/database.types.ts', await databaseTypes(database))
const openDoors = await findOpenDoors(database)
await database.close()
if (openDoors.length > 0) {
  console.error(openDoors.join('\n'))
  process.exitCode = 1
}
