import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { newDatabase } from '~/backend/server/database/testDatabase'
import type { StoredFiles } from '~/backend/server/storage/storedFiles'
import { loadSamples } from './loadSamples'
import type { Sample } from './sample'

it('writes a changed sample again, except records that are closed by now, and adds a new one to those that are there', async () => {
  const database = await newDatabase()
  await database.script(await readFile('backend/server/database/platform.sql', 'utf8'))
  await database.script(`
    create schema if not exists internal;
    create function key_of(t text) returns text language sql as $$ select 'id' $$;
    create table letters (id int primary key, words text, is_closed boolean not null default false);
    create function keep_letter() returns trigger language plpgsql as $$
    begin raise exception 'This letter is closed' using errcode = '23514'; end $$;
    create trigger keep_letter before update on letters for each row when (old.is_closed) execute function keep_letter();
  `)
  const load = (mark: string, name = 'post', ids = [1, 2, 3]) => {
    const rows = ids.map((id) => ({ id, words: mark }))
    const sample = { rows: () => ({ letters: rows }) } as unknown as Sample
    return loadSamples(database, [{ name, sample, mark }], {} as StoredFiles, new Date(), async () => '', true)
  }
  const words = async () =>
    (await database.query<{ words: string }>('select words from letters order by id')).map((letter) => letter.words)
  await load('old')
  await database.query('update letters set is_closed = true where id = 2')
  await load('new')
  expect(await words()).toEqual(['new', 'old', 'new'])
  // One letter moved to another sample, which is loaded for the first time.
  await load('moved', 'parcels', [3, 4])
  expect(await words()).toEqual(['new', 'old', 'new', 'moved'])
  await database.close()
})
