import { projectWithoutRow } from '~/modules/create/services/access/storedProject'
import 'fake-indexeddb/auto'
import { beforeEach, expect, it } from 'vitest'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { loadDocumentBody } from '~/modules/documents/services/documentBody'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { newTeam } from '~/tools/testPeople'
import { openDocument } from './openDocument'

let workspaceId: string
beforeEach(async () => {
  const team = await newTeam('editor')
  workspaceId = team.workspaceId
  const { session, userId } = team.people.editor
  await backendClient.auth.setSession(session)
  setOmnarSession({ user_id: userId, tenant_id: workspaceId, omnar_access_token: session.access_token })
})

function begin() {
  const project = projectWithoutRow('document', crypto.randomUUID(), workspaceId, 'Untitled')
  const open = openDocument({ project, body: { content: '' }, isNew: true, isReadOnly: false, untitled: 'Untitled' })
  open.editor.mount(document.createElement('div'))
  return { id: project.id, ...open }
}

it('stores a document with its first words, and calls it by them until somebody gives it a name', async () => {
  const { id, editor, session, naming } = begin()
  expect(await session.saveDocument('autosave')).toBeUndefined()
  expect(await fetchDesignProject(id)).toBeNull()

  editor.commands.insertContent('Kiln diary')
  expect(await session.saveDocument('autosave')).toBe(true)
  expect(await fetchDesignProject(id)).toMatchObject({
    name: 'Kiln diary',
    current_version: 1,
    word_count: 2,
    content: { content: '<section><p>Kiln diary</p></section>', isNamedByText: true },
  })
  editor.commands.insertContent(', week 3')
  expect(naming.next()).toBe('Kiln diary, week 3')
  naming.setName('Firings')
  expect(naming.next()).toBeUndefined()
})

it('says of a stored text that cannot be read that it cannot, and never takes it for an empty one', async () => {
  const { id, editor, session } = begin()
  editor.commands.insertContent('Cone 6')
  await session.saveDocument('autosave')
  const { content_storage_key: key } = (await fetchDesignProject(id)) ?? {}
  expect(await loadDocumentBody({ content: 'older', content_storage_key: key })).toBe(
    '<section><p>Cone 6</p></section>',
  )
  await expect(loadDocumentBody({ content_storage_key: `${key}x` })).rejects.toThrow('failed to download')
  const damaged = `${workspaceId}/${id}/damaged.json`
  await backendClient.storage.from('document-bodies').upload(damaged, new Blob(['{"text":"Cone 6"}']))
  await expect(loadDocumentBody({ content_storage_key: damaged })).rejects.toThrow('unparseable')
})
