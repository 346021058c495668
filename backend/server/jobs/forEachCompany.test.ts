import { expect, it, vi } from 'vitest'
import type { Sql } from '~/backend/server/database/database'
import { forEachCompany } from './forEachCompany'
import type { JobCall } from './job'

it('gives each company its turn, whatever goes wrong for one, and goes on with those that have more', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const sql = { query: async () => ['long', 'broken', 'much', 'little'].map((id) => ({ id })) } as unknown as Sql
  const call = { asService: (work) => work(sql) } as Pick<JobCall, 'asService'> as JobCall
  const done: string[] = []
  const ended = forEachCompany(call, '', async (_, id) => {
    done.push(id)
    if (id === 'long') throw Object.assign(new Error('canceled'), { code: '57014' })
    if (id === 'broken') throw new Error('A plan without a customer')
    return id === 'much' && done.length < 6
  })
  await expect(ended).rejects.toThrow('A plan without a customer')
  expect(done).toEqual(['long', 'broken', 'much', 'little', 'much', 'much'])
})
