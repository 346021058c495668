import { readFile } from 'node:fs/promises'
import { expect, it, vi } from 'vitest'
import { newDatabase } from '~/backend/server/database/testDatabase'
import type { StoredFiles } from '~/backend/server/storage/storedFiles'
import { loadSamples } from './loadSamples'
import type { Sample } from './sample'

async function databaseWith(tables: string) {
  const database = await newDatabase()
  await database.script(await readFile('backend/server/database/platform.sql', 'utf8'))
  await database.script(`
    create schema if not exists internal;
    create function key_of(t text) returns text language sql as $$ select 'id' $$;
    ${tables}`)
  return database
}

it('writes a changed sample again, except records that are closed by now, and adds a new one to those that are there', async () => {
  const database = await databaseWith(`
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

it('writes rows without an id once, and leaves changed samples out where the records refuse them at the end', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const database = await databaseWith(`
    create table parcels (id uuid primary key default gen_random_uuid(), weight int);
    create function weigh() returns trigger language plpgsql as $$
    begin if (select sum(weight) from parcels) > 10 then raise exception 'Too heavy'; end if; return null; end $$;
    create constraint trigger weigh after insert or update on parcels deferrable initially deferred
      for each row execute function weigh();
  `)
  const load = (mark: string, weights: number[]) => {
    const sample = { rows: () => ({ parcels: weights.map((weight) => ({ weight })) }) } as unknown as Sample
    return loadSamples(database, [{ name: 'post', sample, mark }], {} as StoredFiles, new Date(), async () => '', true)
  }
  const weights = async () => {
    const parcels = await database.query<{ weight: number }>('select weight from parcels order by weight')
    return parcels.map(({ weight }) => weight)
  }
  await load('old', [2, 4])
  await load('new', [3, 5])
  expect(await weights()).toEqual([3, 5])
  await load('heavy', [3, 9])
  expect(await weights()).toEqual([3, 5])
  await database.close()
})

it('adds new samples to older data, and leaves out only what the records there refuse', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const database = await databaseWith(`
    create table streets (id int primary key);
    create table houses (id int primary key, street int references streets deferrable initially deferred);
  `)
  const load = (samples: { [name: string]: object }) => {
    const named = Object.entries(samples).map(([name, rows]) => ({
      name,
      sample: { rows: () => rows } as unknown as Sample,
      mark: '',
    }))
    return loadSamples(database, named, {} as StoredFiles, new Date(), async () => '')
  }
  await load({ town: { streets: [{ id: 1 }, { id: 2 }] } })
  await database.query('delete from streets where id = 2')
  const at = (...streets: number[]) => streets.map((street) => ({ id: street, street }))
  await load({
    homes: { houses: at(1, 2, 3) },
    shops: { houses: [{ id: 4, street: 3 }] },
    suburb: { streets: [{ id: 3 }] },
  })
  expect(await database.query('select id from houses order by id')).toEqual([{ id: 1 }, { id: 3 }, { id: 4 }])
  await database.close()
})
