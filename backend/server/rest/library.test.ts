import { readFile } from 'node:fs/promises'
import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { beforeAll, describe, expect, it } from 'vitest'
import ws from 'ws'
import { signToken } from '~/backend/server/auth/tokens'
import type { Database } from '~/backend/server/database/database'
import { newDatabase } from '~/backend/server/database/testDatabase'
import { answerRest } from './answerRest'

let database: Database

const request = (input: RequestInfo | URL, init?: RequestInit, source = database) => {
  const sent = new Request(input, init)
  const secrets = { signingKey: 'key', samplePassword: '' }
  return answerRest({ request: sent, url: new URL(sent.url), from: '' }, { database: source, secrets })
}
const client: SupabaseClient = createClient('http://library.example', 'public', {
  auth: { persistSession: false },
  global: { fetch: (input, init) => request(input, init) },
  realtime: { transport: ws as never },
})

beforeAll(async () => {
  database = await newDatabase()
  await database.script(await readFile('backend/server/database/platform.sql', 'utf8'))
  await database.script(await readFile('backend/schema/helpers/letters.sql', 'utf8'))
  await database.script(await readFile('backend/server/rest/library.sql', 'utf8'))
  return () => database.close()
})

const books = () => client.from('books')
const embedded = () => books().select('id, shelves(name), readers(name)').order('id')
const ids = (query: PromiseLike<{ data: { id: number }[] | null; error: unknown }>) =>
  query.then(({ data, error }) => data?.map(({ id }) => id) ?? error)

describe('reading', () => {
  it.each<[string, string, string, unknown]>([
    ['the record a key names', 'books', 'title, author:authors!author_id(name)', { author: { name: 'Ida Holm' } }],
    [
      'by the key’s column alone',
      'books',
      'translator_id(name), author_id(id)',
      { translator_id: null, author_id: { id: 1 } },
    ],
    [
      'by the key’s name',
      'authors',
      'books!books_translator_id_fkey(title)',
      { books: [{ title: 'Glazes, "cold" (and hot)' }] },
    ],
    ['across a table of pairs', 'books', 'readers(name)', { readers: [{ name: 'Ann' }] }],
    ['one for one', 'readers', 'cards(number)', { cards: { number: 'A-1' } }],
    [
      'rows that point at their own table',
      'shelves',
      'name, shelves(name, shelves(name))',
      { shelves: [{ name: 'Crafts', shelves: [{ name: 'Clay' }] }] },
    ],
    [
      'the row above in the same table',
      'shelves',
      'shelves(parent_id(name))',
      { shelves: [{ parent_id: { name: 'House' } }] },
    ],
    [
      'columns beside the row’s own',
      'books',
      'id, ...shelves(shelf:name, ...parent_id(above:name))',
      { id: 1, shelf: 'Clay', above: 'Crafts' },
    ],
    ['how many there are', 'authors', 'books!author_id(count)', { books: [{ count: 2 }] }],
    [
      'parts of JSON',
      'books',
      'details->>cover, cm:details->size->cm->1, tags->0',
      { cover: 'hard', cm: 30, tags: 'clay' },
    ],
    ['another type', 'books', 'r:pages::text, t0:label', { r: '320', t0: 'Throwing bowls, 320 p.' }],
  ])('embeds and shapes: %s', async (_, table, select, expected) => {
    const { data, error } = await client.from(table).select(select).order('id').limit(1)
    expect(error).toBeNull()
    expect(data?.[0]).toMatchObject(expected as object)
  })

  it.each<[string, (query: ReturnType<typeof embedded>) => ReturnType<typeof embedded>, number[]]>([
    ['quotes, commas and brackets', (query) => query.eq('title', 'Glazes, "cold" (and hot)'), [2]],
    ['the same in a list', (query) => query.in('title', ['Glazes, cold (no)', 'Keeping bees']), [3]],
    ['a tree of conditions', (query) => query.or('pages.lt.100,and(pages.gt.400,not.or(id.eq.1,id.eq.3))'), [2, 3]],
    [
      'quoted values in a tree',
      (query) => query.or('title.eq."Glazes, \\"cold\\" (and hot)",tags.cs.{"hand, wheel"}'),
      [1, 2],
    ],
    ['arrays', (query) => query.overlaps('tags', ['fire', 'water']), [2]],
    ['JSON', (query) => query.contains('details', { size: { cm: [30] } }), [1]],
    ['a value inside JSON', (query) => query.in('details->>cover', ['soft']), [2]],
    ['ranges', (query) => query.rangeAdjacent('years', '[2010,2020)'), [1]],
    ['words', (query) => query.textSearch('words', 'throw & bowl', { config: 'english' }), [1]],
    [
      'words of plain text',
      (query) => query.textSearch('title', 'keep bee', { type: 'plain', config: 'english' }),
      [3],
    ],
    ['any pattern', (query) => query.ilikeAnyOf('title', ['%BEES', 'thr%']), [1, 3]],
    ['absence', (query) => query.not('tags', 'is', null).is('translator_id', null), [1]],
    ['embedded records', (query) => query.eq('shelves.name', 'Clay').not('shelves', 'is', null), [1, 2]],
    ['records across pairs', (query) => query.eq('readers.name', 'Per').not('readers', 'is', null), [2]],
  ])('filters by %s', async (_, filter, expected) => {
    expect(await ids(filter(embedded()))).toEqual(expected)
  })

  it('sorts, filters and cuts embedded records, and sorts by them', async () => {
    const { data } = await client
      .from('authors')
      .select('name, books!author_id(id)')
      .gt('books.pages', 80)
      .order('pages', { referencedTable: 'books', ascending: false })
      .limit(1, { referencedTable: 'books' })
      .order('id')
    expect(data).toEqual([
      { name: 'Ida Holm', books: [{ id: 1 }] },
      { name: 'Bo Lind', books: [{ id: 2 }] },
    ])
    const sorted = books().select('id, shelves(name)').order('shelves(name)', { ascending: false }).order('id')
    expect(await ids(sorted)).toEqual([3, 1, 2])
  })

  it('counts all rows beside a part of them', async () => {
    const page = await books()
      .select('id, authors!author_id!inner(name)', { count: 'exact' })
      .eq('authors.name', 'Ida Holm')
      .range(1, 1)
    expect(page).toMatchObject({ count: 2, data: [{ id: 3 }] })
    expect(await books().select('*', { count: 'exact', head: true })).toMatchObject({ count: 3, data: null })
    expect(await books().select('*', { count: 'estimated', head: true })).toMatchObject({ count: 3 })
    expect((await books().select('id', { count: 'exact' }).range(9, 12)).error).toMatchObject({ code: 'PGRST103' })
  })

  it('adds to the rows of a late page what belongs to them, in their order', async () => {
    const sorted = books().select('id, r:label, shelves(name), ...authors!author_id(author:name)').order('title')
    const { data: all } = await sorted
    expect((await sorted.range(1, 2)).data).toEqual(all?.slice(1))
    const filtered = books().select('id, shelves!inner(name)', { count: 'exact' }).eq('shelves.name', 'Clay')
    expect(await filtered.order('id', { ascending: false }).range(1, 5)).toMatchObject({ count: 2, data: [{ id: 1 }] })
  })

  it('finds tables and columns with any name, and those made since the start', async () => {
    const odd = client.from('odd "name", (x)')
    await odd.insert({ id: 1, 'a "b".c, (d)': 'here' }).throwOnError()
    expect((await odd.select('text:"a \\"b\\".c, (d)"')).data).toEqual([{ text: 'here' }])
    await database.script('create table late (id int); alter table readers add column email text')
    expect((await client.from('late').select()).data).toEqual([])
    expect((await client.from('readers').select('email').limit(1)).data).toEqual([{ email: null }])
  })
})

describe('writing', () => {
  it('keeps defaults for one row, and for many when that is asked', async () => {
    const one = await books().insert({ title: 'One' }).select('id, pages, label, shelves(name)').single()
    expect(one).toMatchObject({ status: 201, data: { id: 11, pages: 100, label: 'One, 100 p.', shelves: null } })
    const rows = [{ title: 'Two', pages: 7 }, { title: 'Three' }]
    expect((await books().insert(rows)).error).toMatchObject({ code: '23502', details: null })
    const { data } = await books().insert(rows, { defaultToNull: false }).select('title, pages')
    expect(data).toEqual([
      { title: 'Two', pages: 7 },
      { title: 'Three', pages: 100 },
    ])
  })

  it('merges or leaves out rows that are there already', async () => {
    const rows = [
      { number: 'A-1', reader_id: 2 },
      { number: 'B-2', reader_id: 1 },
    ]
    const merged = client.from('cards').upsert(rows, { onConflict: 'reader_id' }).select('number').order('number')
    expect((await merged).error).toMatchObject({ code: '23505' })
    const [renamed] = rows.map((row) => ({ ...row, number: 'C-3', reader_id: 1 }))
    const { data } = await client.from('cards').upsert(renamed!, { onConflict: 'reader_id' }).select()
    expect(data).toEqual([{ number: 'C-3', reader_id: 1 }])
    const kept = await client
      .from('loans')
      .upsert({ book_id: 1, reader_id: 1 }, { ignoreDuplicates: true, count: 'exact' })
    expect(kept).toMatchObject({ error: null, count: 0 })
  })

  it('changes and deletes exactly what the filters name', async () => {
    const { data: changed, count } = await client
      .from('long_books')
      .update({ pages: 481 }, { count: 'exact' })
      .gt('pages', 400)
      .select('id')
    expect([changed, count]).toEqual([[{ id: 2 }], 1])
    const upserted = client.from('long_books').upsert({ id: 1, title: 'Throwing bowls', pages: 320 }).select('id')
    expect((await upserted).data).toEqual([{ id: 1 }])
    expect((await books().update({ pages: 1 }).gt('id', 0).select().single()).error).toMatchObject({ code: 'PGRST116' })
    expect(
      (await books().delete().gt('id', 10).setHeader('Prefer', 'handling=strict,max-affected=1')).error,
    ).toMatchObject({ code: 'PGRST124' })
    expect((await books().delete()).error).toMatchObject({ code: '21000' })
    expect(await books().update({}).gt('id', 0).select()).toMatchObject({ data: [], error: null })
    expect(await books().delete({ count: 'exact' }).gt('id', 10)).toMatchObject({ count: 3 })
    expect((await books().select('pages').order('id')).data).toEqual([{ pages: 320 }, { pages: 481 }, { pages: 90 }])
  })

  it('writes where nobody may read, and asks for no more rights than the request', async () => {
    expect((await client.from('drop_box').insert({ id: 1, note: 'x' })).error).toBeNull()
    expect((await client.from('drop_box').insert({ id: 2 }).select()).error).toMatchObject({ code: '42501' })
    expect(await client.from('secrets').select()).toMatchObject({ status: 401, error: { code: '42501' } })
  })

  it('calls procedures, whose rows are read like a table', async () => {
    const found = client.rpc('books_on', { shelf: 'Clay' }).select('id, shelves(name)').gt('pages', 400)
    expect((await found).data).toEqual([{ id: 2, shelves: { name: 'Clay' } }])
    const sum = { tags: ['fire', 'hand, wheel'], extra: { add: 1 } }
    expect((await client.rpc('page_sum', sum).order('pages')).data).toEqual([
      { tag: 'hand, wheel', pages: 321 },
      { tag: 'fire', pages: 482 },
    ])
    const read = client.rpc('page_sum', { tags: ['fire'] }, { get: true, count: 'exact' }).eq('tag', 'fire')
    expect(await read).toMatchObject({ data: [{ pages: 481 }], count: 1 })
    expect(await client.rpc('page_sum', sum, { head: true, count: 'exact' })).toMatchObject({ data: null, count: 2 })
    expect(await client.rpc('lend', { book: 3, reader: 1 })).toMatchObject({ status: 204, data: null })
    expect((await client.rpc('lend', { book: 3, reader: 2 }, { get: true })).error).toMatchObject({ code: '25006' })
    expect(await client.rpc('refuse', { reason: 'No card' })).toMatchObject({
      status: 402,
      error: { message: 'No card', hint: 'Pay first' },
    })
  })
})

describe('refusing', () => {
  it.each([
    ['books?select=id)--', 400, 'PGRST100'],
    ['books?select=id::text;drop table books', 400, 'PGRST100'],
    ['books?select=id::pg_user', 400, '42704'],
    ['books?id=eq.1;delete from books', 400, '22P02'],
    ['books?select=id"; drop table books; --', 400, 'PGRST100'],
    ['books?order=id;select 1', 400, 'PGRST100'],
    ['books?title=like(any).{', 400, '22P02'],
    ['books?title=fts(nowhere).x', 400, '42704'],
    ['books?readers.name=eq.x', 400, 'PGRST108'],
    ['books?select=title%00', 400, '22021'],
    ['books?limit=-1', 400, 'PGRST100'],
    ['books?limit=99999999999999999999', 400, 'PGRST100'],
    ['books?select=authors(name)', 300, 'PGRST201'],
    ['pg_user', 404, 'PGRST205'],
    ['auth.users', 404, 'PGRST205'],
    ['%E0%A4%A', 400, 'PGRST125'],
    ['rpc/pg_read_file?filename=x', 404, 'PGRST202'],
    ['rpc/debts', 401, '42501'],
  ])('%s', async (path, status, code) => {
    const response = await request(`http://library.example/rest/v1/${path}`)
    expect([response.status, (await response.json()).code]).toEqual([status, code])
  })

  it.each<[string, Record<string, unknown>, string]>([
    ['books', { title: 'A', pages: 99_999_999_999 }, 'This number is too large'],
    ['books', { title: 'A', pages: 1.5 }, 'Only whole numbers are possible here'],
    ['books', { title: 'A', pages: -1 }, 'One of these values is not possible here'],
    ['books', { title: null }, 'Something is still missing here'],
    ['readers', { id: 1, name: 'Ann' }, 'This already exists'],
    ['loans', { book_id: 1, reader_id: 999 }, 'There is no such record in this workspace'],
  ])('a row of %s in words for people: %o', async (table, row, words) => {
    expect((await client.from(table).insert(row)).error?.message).toBe(words)
  })

  it.each([
    ['records', `select=${'shelves('.repeat(2000)}`],
    ['conditions', `or=${'(and'.repeat(4000)}`],
  ])('%s nested without end', async (_, search) => {
    const response = await request(`http://library.example/rest/v1/books?${search}`)
    expect(response.status).toBe(400)
  })

  it.each([
    ['nonsense', '{'.repeat(400_000), 400],
    ['ten million parts', '{'.repeat(10_000_000), 413],
    ['deep lists', `{"details":${'['.repeat(100_000)}${']'.repeat(100_000)},"title":"x"}`, 400],
    ['too much', ' '.repeat(40_000_000), 413],
    ['rows that differ', '[{"title":"x"},{"pages":1}]', 400],
  ])('a body of %s', async (_, body, status) => {
    const started = performance.now()
    const token = signToken({ exp: Date.now() / 1000 + 60, role: 'service_role' }, 'key')
    const headers = { authorization: `Bearer ${token}` }
    const response = await request('http://library.example/rest/v1/books', { method: 'POST', headers, body })
    expect(response.status).toBe(status)
    expect(performance.now() - started).toBeLessThan(5000)
  })

  it('lets nothing of 600 mangled requests into a statement but names in quotes', async () => {
    const statements: string[] = []
    const watched: typeof database = {
      ...database,
      read: (caller, work) =>
        database.read(caller, (sql) =>
          work({ query: (text, values) => sql.query(text, (statements.push(text), values)) }),
        ),
    }
    for (const search of mangled(600)) {
      const response = await request(`http://library.example/rest/v1/books?${search}`, undefined, watched)
      const { code = '' } = response.ok ? {} : await response.json()
      // Neither a fault of the server nor a statement that the database cannot read.
      expect([search, response.status < 500, ['42601', '08P01'].includes(code)]).toEqual([search, true, false])
    }
    const outsideQuotes = statements.map((text) => text.replace(/"(?:[^"]|"")*"/g, ''))
    expect(statements.length).toBeGreaterThan(50)
    expect(outsideQuotes.filter((text) => /evil|;|--/i.test(text))).toEqual([])
  })
})

it('answers a thousand rows at most, wherever they stand, and no text that would stop the server', async () => {
  await database.query(`insert into authors values (3, repeat('x', 60000))`)
  await database.query(`insert into books (title, author_id, shelf_id) select 'x', 3, 1 from generate_series(1, 1200)`)
  const onShelf = () => client.from('books').select('id', { count: 'exact' }).eq('shelf_id', 1)
  const { data, count } = await onShelf().limit(5000)
  expect([data?.length, count]).toEqual([1000, 1200])
  expect((await onShelf().range(1000, 1999)).data).toHaveLength(200)
  const { data: shelf } = await client.from('shelves').select('books(id)').eq('id', 1).single()
  expect(shelf?.books).toHaveLength(1000)
  expect((await client.rpc('books_on', { shelf: 'House' }).select('id')).data).toHaveLength(1000)
  expect((await client.rpc('titles')).data).toHaveLength(1000)
  const repeated = client.from('books').select('authors!author_id(name)').eq('shelf_id', 1)
  // On a busy machine its time is over before its length is known.
  expect(['54000', '57014']).toContain((await repeated).error?.code)
})

/** Sound requests with a piece put in or replaced, always the same ones. */
function mangled(count: number): string[] {
  const sound = [
    'select=id,name:title,shelves!inner(name,...parent_id(up:name))&shelves.name=eq.Clay&order=shelves(name).desc,id',
    'select=*,authors!author_id(books!translator_id(count))&or=(pages.gt.3,not.and(title.like.*a*,tags.cs.{clay}))',
    'select=details->size->cm->>0,label,pages::text&details->>cover=in.(hard,"so,ft")&limit=2&offset=1',
    'select=id,readers()&readers=not.is.null&title=plfts(english).bowl&years=ov.[2001,2003)&order=years.asc.nullsfirst',
  ]
  const pieces =
    'evil evil; -- " \' \\ ( ) , . : :: ! -> ->> * ... $1 {} [ not. or= &and= id title count 0 -1 %22 é null'
  let seed = 7
  const below = (limit: number) => (seed = (seed * 48271) % 2147483647) % limit
  const pick = (list: string[]) => list[below(list.length)] ?? ''
  return Array.from({ length: count }, () => {
    const text = pick(sound)
    const place = below(text.length)
    return text.slice(0, place) + pick(pieces.split(' ')) + text.slice(place + below(4) * below(2))
  })
}
