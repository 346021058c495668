import { expect, it } from 'vitest'
import { backendItself, newPerson, runJobs } from '~/tools/testPeople'

it('ends designs whose page was closed while it made them, and none that goes on', async () => {
  const { client, userId } = await newPerson()
  const heardOf = (title: string, minutes: number) => {
    const updated_at = new Date(Date.now() - minutes * 60_000).toISOString()
    return { user_id: userId, kind: 'design', title, progress: 40, updated_at }
  }
  const rows = [heardOf('closed', 6), heardOf('open', 2)]
  await backendItself().from('background_jobs').insert(rows).throwOnError()
  await runJobs('end-lost-designs')
  const { data } = await client.from('background_jobs').select('title, status').order('title').throwOnError()
  expect(data).toEqual([
    { title: 'closed', status: 'failed' },
    { title: 'open', status: 'running' },
  ])
})
