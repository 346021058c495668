import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { beforeAll, expect, it, vi } from 'vitest'
import { sharedLimiter } from '~/backend/server/limiter'
import { applySchema, readSchema } from './applySchema'
import { service, type Caller, type Database } from './database'
import { newDatabase } from './testDatabase'
import { tidyTables } from './tidyTables'

let database: Database

beforeAll(async () => {
  database = await newDatabase()
  await database.script(await readFile('backend/server/database/platform.sql', 'utf8'))
  await database.script('create table notes (id int primary key)')
  return () => database.close()
})

it('keeps nothing of a transaction in which a statement failed', async () => {
  const work = database.transaction(service, async (sql) => {
    await sql.query('insert into notes values (1)')
    await sql.query('insert into notes values (1)').catch(() => {})
  })
  await expect(work).rejects.toThrow('failed: duplicate key')
  expect(await database.query('select * from notes')).toEqual([])
  const later = database.transaction(service, async (sql) => {
    await sql.query('select 1')
    await sql.query('select 1 / 0').catch(() => {})
    await sql.query('insert into notes values (1)')
  })
  await expect(later).rejects.toThrow('failed: division by zero')
})

it('stores a text that was cut in the middle of an emoji', async () => {
  const said = 'Kopper 🍵'.slice(0, -1)
  expect(await database.query(`select $1::jsonb ->> 'said' as said`, [{ said }])).toEqual([{ said: 'Kopper ' }])
})

it('refuses a query that comes after its transaction, where other rights hold', async () => {
  const late = await database.transaction(service, async (sql) => ({ sql }))
  await expect(late.sql.query('select * from notes')).rejects.toThrow('ended')
})

it('finds by the rights of each caller what a kept query reads, also after failures and many others', async () => {
  await database.script(`
    create table letters (id int primary key, reader text);
    insert into letters values (1, 'ann'), (2, 'bo');
    alter table letters enable row level security;
    create policy own on letters to anon using (reader = auth.jwt() ->> 'name')`)
  const find = (caller: Caller, text = 'select id from letters where 1 / (id - $1) is not null order by id') =>
    database.read(caller, (sql) => sql.query(text, [3], true))
  const visitor = (name: string): Caller => ({ role: 'anon', claims: { role: 'anon', name } })
  const readAll = async () => [await find(visitor('ann')), await find(visitor('bo')), await find(service)]
  const all = [[{ id: 1 }], [{ id: 2 }], [{ id: 1 }, { id: 2 }]]
  expect(await readAll()).toEqual(all)
  await database.query('insert into letters values (3, $1)', ['ann'])
  await expect(find(visitor('ann'))).rejects.toThrow('division by zero')
  await expect(find(visitor('ann'), 'select 1 / ($1 - 3)')).rejects.toThrow('division by zero')
  await database.query('delete from letters where id = 3')
  for (let other = 0; other < 60; other++)
    expect(await find(service, `select ${other} as id where $1 = 3`)).toEqual([{ id: other }])
  expect(await readAll()).toEqual(all)

  // A schema that changes while the server runs.
  const named = () =>
    database.read(service, (sql) => sql.query('select reader from letters where id = $1', ['1'], true))
  await named()
  await database.script('alter table letters alter id type text')
  await named().catch(() => undefined)
  expect(await named()).toEqual([{ reader: 'ann' }])
})

it('hears of commits and can look at once, also after the connection was lost', async () => {
  const heard: unknown[] = []
  await database.listen('news', () => void database.query('select id from notes').then((rows) => heard.push(...rows)))
  await database.query(`select pg_terminate_backend(pid) from pg_stat_activity where query like 'listen%'`)
  await database.transaction(service, async (sql) => {
    await sql.query('insert into notes values (7)')
    await sql.query(`select pg_notify('news', '')`)
  })
  await vi.waitFor(() => expect(heard).toContainEqual({ id: 7 }), 5000)
})

it('runs changed schema files again, also when a helper takes other parameters', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'zorvex-schema-'))
  await mkdir(join(folder, 'helpers'))
  const apply = async (type: string, id: string, value: string) => {
    const helper = `create or replace procedure note(id ${type}) language sql as $$ insert into notes values (${id}) $$;`
    await writeFile(join(folder, 'helpers/note.sql'), helper)
    await writeFile(join(folder, 'early.sql'), `call note('${value}'); insert into late values (1);`)
    await writeFile(join(folder, 'later.sql'), 'create table if not exists late (id int);')
    await database.query('delete from notes')
    return applySchema(database, await readSchema(folder, ''))
  }
  expect(await apply('text', 'id::int', '10')).toEqual(['later.sql', 'early.sql'])
  expect(await apply('text', 'id::int', '10')).toEqual([])
  expect(await apply('int[]', 'id[1]', '{20}')).toEqual(['later.sql', 'early.sql'])
  expect(await database.query('select id from notes')).toEqual([{ id: 20 }])
  await rm(folder, { recursive: true })
})

// A database server does it by itself.
it.skipIf(process.env.DATABASE_URL)('counts a table again only after it changed much', async () => {
  await database.script('create table cups as select id from generate_series(1, 5000) id')
  // The database adds up its figures once a second.
  await expect.poll(() => tidyTables(database), { timeout: 10_000 }).toEqual(['public.cups'])
  const [planned] = await database.query<{ reltuples: number }>(`select reltuples from pg_class where relname = 'cups'`)
  expect(planned).toEqual({ reltuples: 5000 })
  expect(await tidyTables(database)).toEqual([])
})

it('counts tries for all servers on it, however many ask at once', async () => {
  const servers = [sharedLimiter('password', 3, 60_000), sharedLimiter('password', 3, 60_000)]
  const all = await Promise.all([...servers, ...servers].map(({ take }) => take(database, 'maya 192.0.2.7')))
  expect(all.toSorted()).toEqual([false, true, true, true])
  await servers[0]!.giveBack(database, 'maya 192.0.2.7')
  expect(await servers[1]!.take(database, 'maya 192.0.2.7')).toBe(true)
  expect(await servers[1]!.take(database, 'maya 192.0.2.7')).toBe(false)
  expect(await servers[1]!.take(database, 'maya 192.0.2.8')).toBe(true)
  await database.query(`update auth.tries set moments = '{yesterday}', ends_at = 'yesterday'`)
  expect(await servers[0]!.take(database, 'maya 192.0.2.7')).toBe(true)
  expect(await database.query('select name from auth.tries')).toEqual([{ name: 'password maya 192.0.2.7' }])
})
