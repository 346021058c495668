import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import type { Database } from '~/backend/server/database/database'
import { openEmbeddedDatabase } from '~/backend/server/database/embeddedDatabase'
import { openEngine } from '~/backend/server/database/engine'

type Preparing = { copyPreparedData: (folder: string) => Promise<void> }

/** A database of its own for a test, with the sample workspace. It goes once it is closed. */
export async function openSampleCopy(): Promise<Database> {
  const folder = await mkdtemp(join(tmpdir(), 'sample-'))
  const { copyPreparedData }: Preparing = await import(resolve('tools/preparedData.mjs'))
  await copyPreparedData(folder)
  const database = await openEmbeddedDatabase(() => openEngine(join(folder, 'database')))
  return {
    ...database,
    async close() {
      await database.close()
      await rm(folder, { recursive: true })
    },
  }
}
