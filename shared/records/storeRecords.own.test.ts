import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { deleteRecords, storeChanges } from './storeRecords'
import type { RecordRow } from './recordKind'

it('changes more records than one request answers, and deletes more than one address can name', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  await backendClient.auth.signInWithPassword(people.owner)
  const ids = Array.from({ length: 1100 }, () => crypto.randomUUID())
  const rows = ids.map((id, index) => ({ id, workspace_id, name: `Studio ${index}` }))
  await backendClient.from('hub_companies').insert(rows).throwOnError()
  const kind = {
    kind: 'company',
    table: 'hub_companies' as const,
    nameOf: ({ id }: RecordRow) => id,
    words: { notCreated: '', deleted: String },
  }
  const changes = ids.map((id) => ({ id, industry: 'Ceramics' }))
  expect(await storeChanges<RecordRow & { industry: string | null }>(kind, changes, new Map())).toHaveLength(1100)
  expect(await deleteRecords<RecordRow>(kind, ids)).toHaveLength(1100)
})
