import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, runJobs } from '~/tools/testPeople'

async function newOperator() {
  const person = await newPerson()
  await backendItself()
    .from('platform_users')
    .insert({ user_id: person.userId, role: 'super_admin', is_active: true })
    .throwOnError()
  return person.client
}

it('brings all contacts by workers and pages, and again what a reversed run had brought', async () => {
  const client = await newOperator()
  const { client: stranger } = await newPerson()
  const count = async () => {
    const { count: all } = await client
      .from('migration_contacts')
      .select('id', { count: 'exact', head: true })
      .throwOnError()
    return all
  }
  const gaps = async () => (await client.rpc('migration_gaps').throwOnError()).data
  const latest = async () => {
    const runs = client.from('migration_runs').select().order('started_at', { ascending: false }).limit(1)
    return (await runs.single().throwOnError()).data
  }
  const inSequence = (afterId: number, maxPages: number | null) =>
    callFunction(client, 'sync-migration-contacts', { testMode: false, batchSize: 500, afterId, maxPages })
  const byWorkers = (rangeStart: number, who = client) =>
    callFunction(who, 'migration-coordinator', { workerCount: 4, batchSize: 400, rangeStart, rangeEnd: null })

  expect(await byWorkers(0, stranger)).toEqual({ refused: 403 })
  await client.rpc('reset_migration_data').throwOnError()
  expect(await callFunction(client, 'get-migration-stats', {})).toMatchObject({ status: 'ok', total_contacts: 5000 })

  await inSequence(0, 2)
  expect(await byWorkers(0)).toEqual({ refused: 409 })
  await runJobs('bring-contacts')
  const first = await latest()
  expect(first).toMatchObject({ status: 'completed', contacts_created: 1000, last_cursor: 1000 })

  // Stopped before anything has come, a run leaves all of its ranges.
  await byWorkers(1000)
  await client.rpc('stop_contact_migration').throwOnError()
  expect((await client.rpc('stop_contact_migration')).error?.message).toBe('No running migration to stop')
  await runJobs('bring-contacts')
  expect(await latest()).toMatchObject({ status: 'failed', error_message: 'Manually stopped by user' })
  expect(await count()).toBe(1000)

  await byWorkers(1000)
  await runJobs('bring-contacts')
  expect(await latest()).toMatchObject({ status: 'completed', contacts_created: 4000, last_cursor: 5000 })
  expect([await count(), await gaps()]).toEqual([5000, []])

  expect((await client.rpc('reverse_migration_run', { p_run_id: first.id }).throwOnError()).data).toBe(1000)
  expect(await gaps()).toEqual([{ after_id: 0, until_id: 1000 }])
  await byWorkers(0)
  await runJobs('bring-contacts')
  expect(await latest()).toMatchObject({ contacts_fetched: 1000, contacts_created: 1000 })
  expect([await count(), await gaps()]).toEqual([5000, []])

  const { data: segments } = await client.rpc('migration_segment_counts').throwOnError()
  expect(segments.reduce((sum, { contact_count }) => sum + contact_count, 0)).toBe(5000)
})
