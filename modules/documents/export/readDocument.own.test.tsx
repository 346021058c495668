import 'fake-indexeddb/auto'
import { strToU8, zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { storeWaitingText } from '~/modules/documents/import/storeWaitingText'
import { newTeam } from '~/tools/testPeople'
import { readDocument } from './readDocument'

it('reads the Word file of a document that nobody has opened yet', async () => {
  const { workspaceId, people } = await newTeam('editor')
  const { session, userId } = people.editor
  await backendClient.auth.setSession(session)
  setOmnarSession({ user_id: userId, tenant_id: workspaceId, omnar_access_token: session.access_token })
  const relations = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships'
  const words = `<w:document xmlns:w="w"><w:body><w:p><w:r><w:t>Fire at cone 6</w:t></w:r></w:p></w:body></w:document>`
  const file = zipSync({
    '_rels/.rels': strToU8(
      `<Relationships><Relationship Id="a" Type="${relations}/officeDocument" Target="word/document.xml"/></Relationships>`,
    ),
    'word/document.xml': strToU8(words),
  })
  const id = crypto.randomUUID()
  const import_storage_key = `${workspaceId}/${id}/import.docx`
  const project = { id, workspace_id: workspaceId, name: 'Firing plan', project_type: 'document', import_storage_key }
  await backendClient.from('workspace_document_projects').insert(project).throwOnError()
  await backendClient.storage.from('document-bodies').upload(import_storage_key, new Blob([new Uint8Array(file)]))
  const whole = { name: 'Firing plan', html: expect.stringContaining('Fire at cone 6') }
  expect(await readDocument(id)).toMatchObject(whole)

  // A copy has a file of its own, whatever becomes of the first one.
  const copy = crypto.randomUUID()
  await callFunction('docs-backend', { action: 'duplicate', id: copy, copy_of: id, name: 'Second plan' })
  const { data } = await backendClient.from('workspace_document_projects').select('import_storage_key').eq('id', copy)
  expect(data?.[0]?.import_storage_key).toContain(copy)
  expect(await readDocument(copy)).toMatchObject({ ...whole, name: 'Second plan' })

  // Before others are to see it, its text is stored.
  await storeWaitingText(id)
  const stored = await backendClient
    .from('workspace_document_projects')
    .select('content_storage_key')
    .eq('id', id)
    .single()
  expect(stored.data?.content_storage_key).toBeTruthy()
  expect(await readDocument(id)).toMatchObject(whole)
})
