import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { applySchema, isFormerVersion, readSchema } from './applySchema'
import type { Database } from './database'
import { newDatabase } from './testDatabase'

let folder = ''
let database: Database

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'schema-'))
  database = await newDatabase()
})
afterAll(async () => {
  await database.close()
  await rm(folder, { recursive: true })
})

async function write(name: string, text: string) {
  await mkdir(dirname(join(folder, name)), { recursive: true })
  await writeFile(join(folder, name), text)
}
const apply = async () => applySchema(database, await readSchema(folder, 'select 1'))

it('runs files in any order, only those that changed, and keeps the data', async () => {
  await write('helpers/mark.sql', `create or replace procedure mark(t text) language sql as 'select 1'`)
  await write('a/cups.sql', `create table if not exists cups (id int, glaze int references glazes); call mark('cups')`)
  // Nobody sees beforehand what a block makes.
  await write('b/glazes.sql', 'do $$ begin create table if not exists glazes (id int primary key); end $$')
  expect(await apply()).toEqual(['a/cups.sql', 'b/glazes.sql'])
  await database.query('insert into glazes values (7)')

  await write(
    'b/glazes.sql',
    `create table if not exists glazes (id int primary key);
    alter table glazes add column if not exists name text default 'Cobalt'`,
  )
  expect(await apply()).toEqual(['b/glazes.sql'])
  expect(await database.query('select * from glazes')).toEqual([{ id: 7, name: 'Cobalt' }])
  expect(await apply()).toEqual([])
})

it('leaves one form of a function or procedure whose arguments or answer changed', async () => {
  await write(
    'helpers/mark.sql',
    `create or replace procedure mark(t text, color text default 'red') language sql as 'select 1'`,
  )
  await write('c/count.sql', `create or replace function cup_count() returns int language sql as 'select 1'`)
  expect(await apply()).toHaveLength(3)
  await write('c/count.sql', `create or replace function cup_count() returns text language sql as $$select 'one'$$`)
  await apply()
  await write(
    'c/count.sql',
    `create or replace function cup_count(most int default 1) returns text language sql as $$select 'two'$$`,
  )
  await apply()
  expect(await database.query('select cup_count()')).toEqual([{ cup_count: 'two' }])
})

it('runs what builds on the rules of a table again with it', async () => {
  await write(
    'helpers/parts.sql',
    `create or replace procedure part_table(t text, col text, parent text) language sql as 'select 1'`,
  )
  await write('e/pots.sql', 'create table if not exists pots (id int)')
  await write('e/lids.sql', `create table if not exists lids (id int);\ncall part_table('lids', 'pot_id', 'pots')`)
  await write('e/knobs.sql', `create table if not exists knobs (id int);\ncall part_table('knobs', 'lid_id', 'lids')`)
  await apply()
  await write('e/pots.sql', 'create table if not exists pots (id int, name text)')
  expect(await apply()).toEqual(['e/pots.sql', 'e/lids.sql', 'e/knobs.sql'])
})

it('changes the rows of a table once, however often its file runs', async () => {
  await write('helpers/once.sql', await readFile('backend/schema/helpers/once.sql', 'utf8'))
  const white = `call once('plates: white', $$update plates set glaze = 'white' where glaze is null; select 1$$);`
  // The first run ends after the change, which then counts for nothing.
  await write(
    'f/plates.sql',
    `create table if not exists plates (id int, glaze text);\n${white}\nselect * from saucers;`,
  )
  await expect(apply()).rejects.toThrow('saucers')
  await database.script('create table plates (id int, glaze text); insert into plates values (1, null)')
  await write('f/saucers.sql', 'create table if not exists saucers (id int)')
  await apply()
  await database.query('insert into plates values (2, null)')
  await write('f/plates.sql', `create table if not exists plates (id int, glaze text);\n${white}`)
  expect(await apply()).toEqual(['f/plates.sql'])
  const plates = await database.query('select * from plates order by id')
  expect(plates).toEqual([
    { id: 1, glaze: 'white' },
    { id: 2, glaze: null },
  ])
})

it('knows whether another version has prepared the database since', async () => {
  const former = await readSchema(folder, 'select 1')
  await apply()
  expect(await isFormerVersion(database, former)).toBe(false)
  await write('g/jugs.sql', 'create table if not exists jugs (id int)')
  expect(await isFormerVersion(database, await readSchema(folder, 'select 1'))).toBe(false)
  await apply()
  expect(await isFormerVersion(database, former)).toBe(true)
})

it('names the file that can’t run', async () => {
  await write('d/broken.sql', 'create table broken (id nothing)')
  await expect(apply()).rejects.toThrow('Schema file d/broken.sql: type "nothing" does not exist')
})
