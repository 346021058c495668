import { mkdtemp, rm, readFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { applySchema, readSchema } from '~/backend/server/database/applySchema'
import type { Database } from '~/backend/server/database/database'
import { openEmbeddedDatabase } from '~/backend/server/database/embeddedDatabase'
import { openEngine } from '~/backend/server/database/engine'
import { newDatabase } from '~/backend/server/database/testDatabase'
import { sweep } from './sweep'

type Preparing = { copyPreparedData: (folder: string) => Promise<void> }
const schema = async () => readSchema('backend/schema', await readFile('backend/server/database/platform.sql', 'utf8'))
let folder = ''
let database: Database

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'sweep-'))
  if (process.env.DATABASE_URL) {
    database = await newDatabase()
    await applySchema(database, await schema())
  } else {
    const { copyPreparedData }: Preparing = await import(resolve('tools/preparedData.mjs'))
    await copyPreparedData(folder)
    database = await openEmbeddedDatabase(() => openEngine(join(folder, 'database')))
  }
})
afterAll(async () => {
  await database.close()
  await rm(folder, { recursive: true })
})

it('keeps every table, link and function of a company from people of another one', async () => {
  expect(await sweep(database)).toEqual([])
}, 600_000)

it('keeps the rules of all tables when the file of one on which others build runs again', async () => {
  const rules = () =>
    database.query(`select polrelid::regclass::text, polname, pg_get_expr(polqual, polrelid), pg_get_expr(polwithcheck, polrelid)
      from pg_policy order by 1, 2`)
  const before = await rules()
  const changed = ['support/hub_support_tickets.sql', 'knowledge/acl.sql']
  await database.query('delete from internal.schema_files where name = any($1)', [changed])
  await applySchema(database, await schema())
  expect(await rules()).toEqual(before)
}, 60_000)
