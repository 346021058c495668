import { readFile } from 'node:fs/promises'
import { beforeAll, expect, it, vi } from 'vitest'
import { service, type Database } from './database'
import { newDatabase } from './testDatabase'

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
  await expect(work).rejects.toThrow('failed')
  expect(await database.query('select * from notes')).toEqual([])
})

it('refuses a query that comes after its transaction, where other rights hold', async () => {
  const late = await database.transaction(service, async (sql) => ({ sql }))
  await expect(late.sql.query('select * from notes')).rejects.toThrow('ended')
})

it('hears of commits, also after the connection was lost', async () => {
  const heard: string[] = []
  await database.listen('news', (payload) => heard.push(payload))
  await database.query(`select pg_terminate_backend(pid) from pg_stat_activity where query like 'listen%'`)
  await vi.waitFor(async () => {
    await database.query(`select pg_notify('news', 'one')`)
    expect(heard).toContain('one')
  })
})
