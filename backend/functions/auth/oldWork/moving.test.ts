import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, runJobs } from '~/tools/testPeople'

type Client = Awaited<ReturnType<typeof newPerson>>['client']

const move = (client: Client, legacyWorkspaceId: string) =>
  callFunction(client, 'workspace-migration-enqueue', { legacyWorkspaceId })
const lookUp = async (client: Client) => (await callFunction(client, 'legacy-workspaces-lookup', {})).workspaces
const readMove = async (client: Client) =>
  (await client.from('workspace_migration_requests').select().single().throwOnError()).data

it('brings an old workspace over once, and takes back what nobody has touched', async () => {
  const { client } = await newPerson()
  expect(await lookUp(client)).toMatchObject([
    { legacyWorkspaceId: 'halden-studio', name: 'Halden Studio', migrationStatus: 'none', folders: 4, files: 60 },
    { legacyWorkspaceId: 'broken', name: 'Old workshop' },
  ])
  expect(await move(client, 'of somebody else')).toEqual({ refused: 404 })
  const [first, second] = await Promise.all([move(client, 'halden-studio'), move(client, 'halden-studio')])
  expect(first.migrationId).toBeTruthy()
  expect(second).toEqual(first)
  await runJobs('move-workspace')
  const done = await readMove(client)
  expect(done).toMatchObject({
    status: 'completed',
    created_folders: 4,
    imported_assets: 59,
    failed_assets: 1,
    failed_names: ['Note 4.txt'],
  })
  const { data: folders } = await client.from('folders').select('id, name, parent_id').throwOnError()
  const clients = folders.find(({ name }) => name === 'Clients')
  expect(folders.find(({ name }) => name === 'Hotel Mares')?.parent_id).toBe(clients?.id)
  const { data: news } = await client.from('notifications').select('title, workspace_id, link').throwOnError()
  expect(news).toContainEqual({ title: 'Halden Studio has arrived', workspace_id: done.workspace_id, link: '/home' })

  await client.from('assets').update({ name: 'Mine now.txt' }).eq('name', 'Note 1.txt').throwOnError()
  const undo = () => callFunction(client, 'workspace-migration-rollback', { migrationId: done.id })
  expect((await undo()).deleted).toMatchObject({ files: 58 })
  expect((await lookUp(client))[0]).toMatchObject({ name: 'Halden Studio', migrationStatus: 'cancelled' })
  // The next move fills the same workspace, around what stayed.
  expect(await move(client, 'halden-studio')).toEqual(first)
  expect(await undo()).toEqual({ refused: 409 })
  await runJobs('move-workspace')
  expect(await readMove(client)).toMatchObject({ status: 'completed', workspace_id: done.workspace_id })
  const { count } = await client.from('assets').select('id', { count: 'exact', head: true }).throwOnError()
  expect(count).toBe(59)
})

it('offers no workspace that is gone over there, and shows one whose move failed', async () => {
  const { client, userId: user_id } = await newPerson()
  const moves = ['none', 'cancelled', 'failed'].map((status) => ({ user_id, status, legacy_workspace_id: status }))
  await backendItself().from('workspace_migration_requests').insert(moves).throwOnError()
  const shown: { legacyWorkspaceId: string }[] = await lookUp(client)
  expect(shown.map(({ legacyWorkspaceId }) => legacyWorkspaceId).toSorted()).toEqual([
    'broken',
    'failed',
    'halden-studio',
  ])
})

it('says why a move failed, and goes on behind the last whole batch', async () => {
  const { client } = await newPerson()
  await move(client, 'broken')
  await runJobs('move-workspace')
  const failed = await readMove(client)
  expect(failed).toMatchObject({ status: 'failed', imported_assets: 19, failed_assets: 1 })
  expect(failed.error_message).toContain('Glimmora does not answer')
  await move(client, 'broken')
  await runJobs('move-workspace')
  expect(await readMove(client)).toMatchObject({
    status: 'completed',
    imported_assets: 59,
    workspace_id: failed.workspace_id,
  })
})

it('keeps a workspace in step, and what was changed here unless the old data wins', async () => {
  const { client } = await newPerson()
  await move(client, 'halden-studio')
  await runJobs('move-workspace')
  const workspace_id = (await readMove(client)).workspace_id!
  // Over there this one changes all the time.
  await client.from('assets').update({ name: 'Mine.txt' }).eq('name', 'Note 1.txt').throwOnError()
  await client.from('assets').delete().eq('name', 'Note 2.txt').throwOnError()
  await client.from('folders').update({ name: 'Customers' }).eq('name', 'Clients').throwOnError()
  const sync = async (conflict_policy: string) => {
    const schedule = { workspace_id, region: 'us-east', enabled: true, phases: ['folders', 'files'], conflict_policy }
    const due = { ...schedule, next_run_at: new Date().toISOString() }
    await backendItself().from('migration_sync_schedules').upsert(due, { onConflict: 'workspace_id' }).throwOnError()
    await runJobs('sync-moved-workspaces')
    await runJobs('sync-moved-workspace')
    const { data } = await client.from('assets').select('name').in('name', ['Mine.txt', 'Note 1.txt', 'Note 2.txt'])
    return data?.map(({ name }) => name)
  }
  expect(await sync('here_wins')).toEqual(['Mine.txt'])
  expect(await sync('source_wins')).toEqual(['Note 1.txt'])
  const { data: again } = await client.from('folders').select('name').eq('name', 'Clients').throwOnError()
  expect(again).toEqual([])
})
