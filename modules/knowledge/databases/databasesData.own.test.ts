import { expect, it, vi } from 'vitest'
import type { QueuedWrite } from '~/packages/core/offline/queuedWrite'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { queuedWrites, replayQueuedWrites } from '~/packages/core/offline/writeQueue'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { createDatabase, readDatabase, storeChange } from './databasesData'

const kept = new Map<string, QueuedWrite>()
const mutations = { put: (write: QueuedWrite) => kept.set(write.id, write), delete: (id: string) => kept.delete(id) }
vi.mock('~/packages/core/offline/offlineDatabase', () => ({
  readOffline: async () => [...kept.values()],
  changeOffline: async (_: string[], change: (stores: object) => void) => change({ mutations }),
}))

it('keeps a choice that was made offline before the cells that use it', async () => {
  const { workspaceId, people } = await newTeam('editor')
  await backendClient.auth.setSession(people.editor.session)
  const page = { workspace_id: workspaceId, title: 'Glaze recipes', status: 'published' }
  const { data } = await backendClient.from('pages').insert(page).select('id').single().throwOnError()
  const database = await readDatabase(await createDatabase(data.id, 'Glaze', 'Table'))
  const rows = database?.rows ?? []
  const store = (change: Parameters<typeof storeChange>[1]) => storeChange(database!, change)
  const column = { kind: 'column', propertyId: 'kiln', previous: {} } as const
  const choose = (row: number, value: string) =>
    store({ kind: 'cell', rowId: rows[row]!.id, propertyId: 'kiln', value, previous: null })
  await store({ ...column, next: { name: 'Kiln', field_type: 'select' } })

  const online = vi.spyOn(onlineMonitor, 'online', 'get').mockReturnValue(false)
  await store({ ...column, next: { option: { id: 'big', name: 'Big', color: '#2f5fc4' } } })
  await choose(0, 'big')
  online.mockReturnValue(true)
  // The connection is back, but nothing of it is sent yet.
  await choose(1, 'big')
  await replayQueuedWrites()
  expect(await queuedWrites()).toEqual([])
  const { rows: stored } = (await readDatabase(database!.id))!
  expect(stored?.map(({ properties }) => properties.kiln)).toEqual(['big', 'big', undefined])
})
