import { expect, it } from 'vitest'
import { openEmbeddedDatabase } from './embeddedDatabase'
import { openEngine } from './engine'
import { tidyTables } from './tidyTables'

it('counts a table again only after it changed much', async () => {
  const database = await openEmbeddedDatabase(openEngine)
  await database.script('create table cups as select id from generate_series(1, 5000) id')
  // The database adds up its figures once a second.
  await expect.poll(() => tidyTables(database), { timeout: 10_000 }).toEqual(['public.cups'])
  const [planned] = await database.query<{ reltuples: number }>(`select reltuples from pg_class where relname = 'cups'`)
  expect(planned).toEqual({ reltuples: 5000 })
  expect(await tidyTables(database)).toEqual([])
  await database.close()
  // A database made from nothing takes its time on a busy machine.
}, 90_000)
