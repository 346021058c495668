import { tmpdir } from 'node:os'
import { beforeAll, expect, it } from 'vitest'
import { type Database, service } from '~/backend/server/database/database'
import { atWork } from '~/backend/server/functions/atWork'
import { openSampleCopy } from '~/backend/server/samples/openSampleCopy'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { findFilesIn, freeForFiles } from '~/backend/server/start/freeSpace'
import { saveObject } from './storedObject'
import { storedDetails } from './upload'

let database: Database

beforeAll(async () => {
  database = await openSampleCopy()
  return () => database.close()
}, 60_000)

/** Stores a file of so many gigabytes below the id of a company or a person. */
const store = (folder: string, gigabytes: number) =>
  database.transaction(service, async (sql) => {
    const version = crypto.randomUUID()
    const metadata = storedDetails('', gigabytes * 1e9, '', version)
    const row = { owner_id: null, version, metadata, user_metadata: {} }
    return (await saveObject(sql, { bucket: 'assets', name: `${folder}/${version}` }, row, false)).id
  })
const begin = async (person: string, name: string) => {
  const [made] = await database.query<{ id: string }>(
    `select provision_workspace($1, $2, 'everything', '{"settings": {}}') as id`,
    [person, name],
  )
  return made!.id
}

it('takes the files of a new company up to its share, with all that the same person began, while others go on', async () => {
  const person = sampleId('Priya Raman')
  const [first, second] = [await begin(person, 'Kiln of Priya'), await begin(person, 'Shop of Priya')]
  const kept = await store(first, 6)
  await expect(store(second, 6)).rejects.toThrow('no more room in its first week')
  await store(halden, 12)
  await database.query('delete from storage.objects where id = $1', [kept])
  await store(second, 6)
  // What they bring over from elsewhere is there at once.
  await atWork.run({ name: 'import-drive-folders', personId: null }, () => store(second, 80))
  const used = await database.query('select storage_used_bytes from storage_quotas where workspace_id = any ($1)', [
    [first, second],
  ])
  expect(used.map((row) => Number(row.storage_used_bytes)).toSorted((a, b) => a - b)).toEqual([0, 86e9])
})

it('keeps little for people without a company, and counts what members store for theirs', async () => {
  const stranger = crypto.randomUUID()
  await store(stranger, 0.15)
  await expect(store(stranger, 0.15)).rejects.toThrow('There is no more room for your own files')
  await store(sampleId('Ida Solheim'), 3)
})

it('leaves as much of the disk to all others as strangers fill together', async () => {
  const company = await begin(sampleId('Nadia Rossi'), 'Kiln of Nadia')
  await store(company, 0.1)
  findFilesIn(tmpdir())
  const person = crypto.randomUUID()
  await database.query('insert into internal.personal_storage values ($1, $2)', [person, await freeForFiles()])
  await expect(store(company, 0.1)).rejects.toThrow('no more room for the files of new companies')
  await store(halden, 1)
  findFilesIn('')
})

it('lets the companies of operators store what they like', async () => {
  const [operator] = await database.query<{ user_id: string }>(
    'select user_id from platform_users where is_active limit 1',
  )
  await store(await begin(operator!.user_id, 'Kiln of Operators'), 300)
})
