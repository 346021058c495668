import { readFile, writeFile } from 'node:fs/promises'
import { applySchema } from './server/database/applySchema'
import { databaseTypes } from './server/database/databaseTypes'
import { openEmbeddedDatabase } from './server/database/embeddedDatabase'
import { findOpenDoors } from './server/database/findOpenDoors'

const database = await openEmbeddedDatabase()
await applySchema(database, 'backend/schema', await readFile('backend/server/database/platform.sql', 'utf8'))
await writeFile('packages/db/database.types.ts', await databaseTypes(database))
const openDoors = await findOpenDoors(database)
await database.close()
if (openDoors.length > 0) {
  console.error(openDoors.join('\n'))
  process.exitCode = 1
}
