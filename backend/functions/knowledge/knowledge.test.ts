import { strToU8, zipSync } from 'fflate'
import { beforeAll, expect, it } from 'vitest'
import { callFunction, newTeam, runJobs } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer' | 'member'>>>
let stranger: Awaited<ReturnType<typeof newTeam<'owner'>>>
beforeAll(async () => {
  ;[team, stranger] = await Promise.all([newTeam('owner', 'editor', 'viewer', 'member'), newTeam('owner')])
})
type Person = Pick<(typeof team.people)['owner'], 'client' | 'session'>

async function ask({ session }: Person, method: string, query: object) {
  const search = new URLSearchParams({ workspaceId: team.workspaceId, ...query })
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/knowledge-documents?${search}`, {
    method,
    headers: { authorization: `Bearer ${session.access_token}` },
  })
  const isJson = answer.headers.get('content-type')?.includes('json')
  return { status: answer.status, answer: isJson ? await answer.json() : await answer.text() }
}

async function add(person: Person, title: string, file: Blob | string, folder_id?: string) {
  const entity_id = crypto.randomUUID()
  const row = { entity_type: 'file', entity_id, folder_id, status: 'placeholder', metadata: { title } }
  await person.client
    .from('rag_indexed_documents')
    .insert({ workspace_id: team.workspaceId, ...row })
    .throwOnError()
  const body = typeof file === 'string' ? new Blob([file], { type: 'text/plain' }) : file
  const { error } = await person.client.storage.from('documents').upload(`${team.workspaceId}/${entity_id}`, body)
  if (error) throw error
  await runJobs('read-document')
  return entity_id
}

const found = async ({ client }: Person, question: string) => {
  const body = { workspace_id: team.workspaceId, question }
  const { passages } = await callFunction(client, 'knowledge-search', body)
  return passages.map(({ title }: { title: string }) => title)
}

const word = (text: string) =>
  new Blob([zipSync({ 'word/document.xml': strToU8(`<w:p><w:r><w:t>${text}</w:t></w:r></w:p>`) })], {
    type: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  })

it('reads what people upload, and finds it by its words and its name', async () => {
  const { editor, viewer } = team.people
  await add(editor, 'Celadon, cone 10.docx', word('Sieve the celadon twice &amp; fire it in reduction.'))
  await add(editor, 'Test tiles.jpg', new Blob(['x'], { type: 'image/jpeg' }))
  await add(editor, 'Ash glazes.pdf', new Blob(['%PDF-1.4 broken'], { type: 'application/pdf' }))
  const { answer } = await ask(viewer, 'GET', {})
  expect(
    answer.documents.map(({ name, status, metadata }: { name: string; status: string; metadata: object }) => [
      name,
      status,
      'extraction_error' in metadata && metadata.extraction_error,
    ]),
  ).toEqual([
    ['Ash glazes.pdf', 'error', 'The PDF is damaged'],
    ['Test tiles.jpg', 'empty', false],
    ['Celadon, cone 10.docx', 'indexed', false],
  ])
  expect(await found(viewer, 'How often do we sieve a celadon?')).toEqual(['Celadon, cone 10.docx'])
  expect(await found(viewer, 'test tile')).toEqual(['Test tiles.jpg'])
  expect(await ask(stranger.people.owner, 'GET', {})).toMatchObject({ answer: { totalCount: 0 } })
})

it('keeps a restricted document from everybody who was not let in, by whatever way', async () => {
  const { owner, editor, viewer, member } = team.people
  const id = await add(editor, 'Salary bands.txt', 'The senior throwers earn more cobalt.')
  const sees = async (person: Person) => {
    const { data: passages } = await person.client.from('kb_passages').select('id').like('body', '%senior throwers%')
    const { data: records } = await person.client.rpc('search_workspace', {
      p_workspace_id: team.workspaceId,
      p_query: 'salary',
    })
    const { data: log } = await person.client.from('activity_log').select('id').eq('details->>name', 'Salary bands.txt')
    return {
      list: (await ask(person, 'GET', { search: 'throwers' })).answer.totalCount,
      answers: (await found(person, 'What do senior throwers earn?')).length,
      passages: passages?.length,
      search: records?.length,
      download: (await ask(person, 'GET', { documentId: id, action: 'download' })).status,
      log: (log?.length ?? 0) > 0,
    }
  }
  const nothing = { list: 0, answers: 0, passages: 0, search: 0, download: 404, log: false }
  const all = { list: 1, answers: 1, passages: 1, search: 1, download: 200, log: true }
  expect(await sees(viewer)).toEqual(all)

  const restrict = { documentId: id, action: 'sync-restriction', isRestricted: 'true' }
  expect(await ask(viewer, 'PUT', restrict)).toMatchObject({ status: 403 })
  expect(await ask(editor, 'PUT', restrict)).toMatchObject({ status: 200 })
  expect([await sees(viewer), await sees(editor), await sees(owner)]).toEqual([nothing, all, all])

  const share = (person: Person, to: { userId: string }, p_permission: string) =>
    person.client.rpc('share_kb_document', {
      p_document_id: id,
      p_principal_type: 'user',
      p_principal_id: to.userId,
      p_permission,
    })
  expect((await share(viewer, viewer, 'view')).data).toMatchObject({ success: false })
  expect((await share(editor, stranger.people.owner, 'view')).data).toMatchObject({ success: false })
  expect((await share(editor, viewer, 'view')).data).toEqual({ success: true })
  expect([await sees(viewer), await sees(member)]).toEqual([all, nothing])
  // Nor does the question who manages it tell its name.
  expect((await member.client.rpc('managed_knowledge', { p_id: id })).data).toMatchObject({ name: null })
  const closed = `${process.env.TEST_BACKEND}/rest/v1/rpc/my_closed_documents`
  const headers = { authorization: `Bearer ${member.session.access_token}` }
  expect(await fetch(closed, { method: 'POST', headers })).toMatchObject({ status: 404 })
  const rename = { documentId: id, action: 'rename', title: 'Open to all.txt' }
  expect(await ask(viewer, 'PUT', rename)).toMatchObject({ status: 404 })
  // Neither does a page open it past the procedure.
  await editor.client
    .from('rag_indexed_documents')
    .update({ metadata: { title: 'Salary bands.txt', is_restricted: false } })
    .eq('entity_id', id)
  expect(await sees(member)).toEqual(nothing)
})

it('shares a folder, and closes it to everybody else', async () => {
  const { editor, viewer, member } = team.people
  const { data: folder } = await editor.client
    .from('document_folders')
    .insert({ workspace_id: team.workspaceId, name: 'People', owner_id: editor.userId })
    .select('id')
    .single()
    .throwOnError()
  await add(editor, 'Holidays.txt', 'Everybody rests in July.', folder.id)
  const seen = async (person: Person) => (await ask(person, 'GET', { folderId: folder.id })).answer.totalCount
  const to = { p_document_id: folder.id, p_principal_type: 'user', p_principal_id: viewer.userId }
  await editor.client.rpc('share_kb_document', { ...to, p_permission: 'view' })
  expect([await seen(viewer), await seen(member)]).toEqual([1, 1])
  // That everybody may open it still gives nobody more than their role.
  await expect(add(member, 'Rota.txt', 'Ida fires on Monday.', folder.id)).rejects.toThrow()

  const { data: shares } = await editor.client.from('acl').select('id, principal_type').eq('resource_id', folder.id)
  const everyone = shares?.find(({ principal_type }) => principal_type === 'workspace')
  await editor.client.rpc('revoke_kb_document_share', { p_share_id: everyone?.id ?? '' })
  expect([await seen(viewer), await seen(member), await seen(editor)]).toEqual([1, 0, 1])
  const { data: log } = await viewer.client.from('activity_log').select('action').eq('details->>folder_id', folder.id)
  expect(log?.map(({ action }) => action).toSorted()).toEqual([
    'asset_uploaded',
    'folder_access_revoked',
    'folder_created',
    'folder_share',
  ])
  await expect(add(viewer, 'Rota.txt', 'Ida fires on Monday.', folder.id)).rejects.toThrow()
  await editor.client.rpc('share_kb_document', { ...to, p_permission: 'edit' })
  await add(viewer, 'Rota.txt', 'Ida fires on Monday.', folder.id)
  expect(await seen(editor)).toBe(2)
  const { error } = await editor.client.from('document_folders').delete().eq('id', folder.id)
  expect(error?.message).toBe('The folder is not empty')

  // Who may only read a folder does not change it either, whatever their role gives them elsewhere.
  await editor.client.rpc('share_kb_document', { ...to, p_permission: 'manage' })
  const own = shares?.find(({ principal_type }) => principal_type === 'user')
  await viewer.client.rpc('update_kb_document_share', { p_share_id: own?.id ?? '', p_permission: 'view' })
  const rename = editor.client.from('document_folders').update({ name: 'Everybody' }).eq('id', folder.id)
  expect((await rename.select('id')).data).toEqual([])
})
