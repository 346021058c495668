import { mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import type { Database } from '~/backend/server/database/database'
import { newDatabase } from '~/backend/server/database/testDatabase'
import { folderOf, settleFolder } from './filesFolder'

const id = crypto.randomUUID()
const [first, second, third] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
let place = ''
let original: Database
let copy: Database

/** A database that names this folder, and has rows for these files. */
async function databaseWith(versions: string[]): Promise<Database> {
  const database = await newDatabase()
  await database.script(`create schema storage; create table storage.folder (id uuid);
    create table storage.objects (version uuid); insert into storage.folder values ('${id}')`)
  await database.query('insert into storage.objects select unnest($1::uuid[])', [versions])
  return database
}

const filesOf = async (database: Database) => (await readdir(await folderOf(database, place))).toSorted()

beforeAll(async () => {
  place = await mkdtemp(join(tmpdir(), 'zorvex-files-'))
  await mkdir(join(place, 'files', id), { recursive: true })
  for (const version of [first, second, third]) await writeFile(join(place, 'files', id, version), version)
  original = await databaseWith([first, second, third])
  copy = await databaseWith([first, second])
})
afterAll(async () => {
  await Promise.all([original.close(), copy.close()])
  await rm(place, { recursive: true })
})

it('gives a copy of a database files of its own, and leaves those of the original', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  await settleFolder(original, place)
  const own = await settleFolder(copy, place)
  expect(await filesOf(copy)).toEqual([first, second].toSorted())
  await rm(join(own, first))
  await settleFolder(original, place)
  expect(await filesOf(original)).toEqual([first, second, third].toSorted())
  expect(await settleFolder(copy, place)).toBe(own)
})

it('keeps bytes without a row for thirty days, and for good once their row is back', async () => {
  const startAfter = async (days: number) => {
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + days * 86_400_000 })
    await settleFolder(original, place)
    vi.useRealTimers()
    return filesOf(original)
  }
  // An older state of the same database was put back, and the newer one returns.
  await original.query('delete from storage.objects where version = $1', [third])
  expect(await startAfter(0)).toContain(third)
  await original.query('insert into storage.objects values ($1)', [third])
  expect(await startAfter(20)).toContain(third)
  await original.query('delete from storage.objects where version = $1', [third])
  expect(await startAfter(31)).toContain(third)
  expect(await startAfter(60)).toContain(third)
  expect(await startAfter(62)).toEqual([first, second].toSorted())
})
