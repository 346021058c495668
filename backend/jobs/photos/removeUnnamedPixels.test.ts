import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { expect, it } from 'vitest'
import type { Backend } from '~/backend/server/backend'
import { service, type Sql } from '~/backend/server/database/database'
import { openEmbeddedDatabase } from '~/backend/server/database/embeddedDatabase'
import { openEngine } from '~/backend/server/database/engine'
import { openStoredFiles } from '~/backend/server/storage/storedFiles'
import removeUnnamedPixels from './remove-unnamed-pixels'

type Preparing = { copyPreparedData: (folder: string) => Promise<void> }

it('keeps all pixels of the sample photos and their templates two weeks later, and removes the others', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'pixels-'))
  const { copyPreparedData }: Preparing = await import(resolve('tools/preparedData.mjs'))
  await copyPreparedData(folder)
  const database = await openEmbeddedDatabase(() => openEngine(join(folder, 'database')))
  const files = await openStoredFiles(database, folder)
  const lost = `${crypto.randomUUID()}/photo-layers/lost.png`
  await database.query(
    `insert into storage.objects (bucket_id, name, version) values ('photo-layers', $1, gen_random_uuid())`,
    [lost],
  )
  await database.query(`update storage.objects set created_at = now() - interval '14 days'`)
  const work = <T>(act: (sql: Sql) => Promise<T>) => database.transaction(service, act)
  await removeUnnamedPixels.run({}, { asService: work, finish: work, backend: { database, files } as Backend })
  const handed = await database.query(
    `select payload -> 'names' as names from internal.jobs where name = 'remove-files'`,
  )
  expect(handed).toEqual([{ names: [lost] }])
  await database.close()
  await rm(folder, { recursive: true })
}, 60_000)
