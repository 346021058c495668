import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { expect, it } from 'vitest'
import { service } from '~/backend/server/database/database'
import { openEmbeddedDatabase } from '~/backend/server/database/embeddedDatabase'
import { openEngine } from '~/backend/server/database/engine'
import { atWork } from '~/backend/server/functions/atWork'
import { halden } from '~/backend/server/samples/sample'
import { forEachCompany } from './forEachCompany'
import type { JobCall } from './job'

type Preparing = { copyPreparedData: (folder: string) => Promise<void> }

it('gives each company its turn, whatever goes wrong for one, and tells operators of what took too long', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'companies-'))
  const { copyPreparedData }: Preparing = await import(resolve('tools/preparedData.mjs'))
  await copyPreparedData(folder)
  const database = await openEmbeddedDatabase(() => openEngine(join(folder, 'database')))
  const call = { asService: (work) => database.transaction(service, work) } as Pick<JobCall, 'asService'> as JobCall
  const companies = `select id from unnest('{${halden},broken,much,little}'::text[]) id`
  const follow = (work: Parameters<typeof forEachCompany>[2]) =>
    atWork.run({ name: 'follow-lists', personId: null }, () => forEachCompany(call, companies, work))
  const stuck = () =>
    database.query(`select tries, whose from internal.jobs where name = 'follow-lists' and run_at = 'infinity'`)

  let done: string[] = []
  const work = async (_: unknown, id: string) => {
    done.push(id)
    if (id === halden) throw Object.assign(new Error('canceled'), { code: '57014' })
    if (id === 'broken') throw new Error('A plan without a customer')
    return id === 'much' && done.length < 6
  }
  await expect(follow(work)).rejects.toThrow('A plan without a customer')
  expect(done).toEqual([halden, 'broken', 'much', 'little', 'much', 'much'])
  done = []
  await expect(follow(work)).rejects.toThrow('A plan without a customer')
  expect(await stuck()).toEqual([{ tries: 2, whose: halden }])
  await follow(async () => {})
  expect(await stuck()).toEqual([])
  await database.close()
  await rm(folder, { recursive: true })
}, 60_000)
