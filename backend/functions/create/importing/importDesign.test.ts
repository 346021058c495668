import { expect, it } from 'vitest'
import { callFunction, newTeam } from '~/tools/testPeople'

it('keeps a file for whoever opens its design first, and refuses what is not what it says', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const { data } = await client.auth.getSession()
  const send = async (name: string, content: string, more: Record<string, string> = {}) => {
    const form = new FormData()
    const fields = { name: 'Price list', workspace_id: workspaceId, ...more }
    for (const [field, value] of Object.entries(fields)) form.set(field, value)
    form.set('file', new Blob([content]), 'file')
    const headers = { authorization: `Bearer ${data.session?.access_token}` }
    const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/${name}`, {
      method: 'POST',
      headers,
      body: form,
    })
    return { status: answer.status, body: await answer.json() }
  }
  const projects = client.from('workspace_design_projects').select('id, content').eq('workspace_id', workspaceId)
  expect((await send('import-pdf', 'words')).status).toBe(415)
  expect((await send('import-idml', 'PK words')).status).toBe(415)
  expect((await projects.throwOnError()).data).toEqual([])

  const made = await send('import-json', '{"pages": []}', { book_type: 'template', collection_id: 'Cards' })
  expect(made).toMatchObject({ status: 200, body: { name: 'Price list', book_type: 'template' } })
  const storageKey = `${workspaceId}/${made.body.id}/import.json`
  expect((await projects.throwOnError()).data).toMatchObject([
    { content: { designMetadata: { pending_import: { storageKey, kind: 'json' } } } },
  ])
  expect((await client.storage.from('design-content').download(storageKey)).error).toBeNull()
  const template = client.from('design_templates').select('status, category').eq('id', made.body.id).single()
  expect((await template.throwOnError()).data).toEqual({ status: 'draft', category: 'Cards' })

  // Nobody would get a template without pages. A copy keeps the file.
  const publishing = await callFunction(client, 'save-template', { id: made.body.id, publish: true })
  expect(publishing).toEqual({ refused: 409 })
  const copy = { id: crypto.randomUUID(), design_id: made.body.id, name: 'Cards' }
  await callFunction(client, 'save-template', copy)
  const ownFile = `${workspaceId}/${copy.id}/import.json`
  expect((await projects.eq('id', copy.id).throwOnError()).data).toMatchObject([
    { content: { designMetadata: { pending_import: { storageKey: ownFile } } } },
  ])
  expect((await client.storage.from('design-content').download(ownFile)).error).toBeNull()
  const slides = await send('import-pptx', 'PK ppt/presentation.xml')
  expect(slides.body).toMatchObject({ kind: 'presentation' })

  // A Word file is a document by itself, and pages where it becomes a template.
  const letter = await send('import-docx', 'PK word/document.xml', { book_type: 'template' })
  expect(letter.body).toMatchObject({ kind: 'design', book_type: 'template' })
  const layout = await send('import-idml', 'PK designmap.xml', { book_type: 'template' })
  const history = client.from('brand_hub_audit_log').select('entity_id').eq('action', 'template_created')
  expect((await history.eq('workspace_id', workspaceId).throwOnError()).data).toEqual([{ entity_id: layout.body.id }])
})
