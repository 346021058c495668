import { expect, it } from 'vitest'
import { askProjects as ask, callFunction, newPerson, newTeam } from '~/tools/testPeople'

const name = { id: 'name', type: 'text', text: 'Ida', x: 10, y: 10 }
const law = { id: 'law', type: 'text', text: 'Org. 912 345 678', x: 10, y: 80 }
const designMetadata = {
  template_permission: { design_deletePage: 'deny' },
  element_permissions: {
    law: { text_editContent: 'deny', text_move: 'deny', text_resize: 'deny', text_delete: 'deny' },
  },
}
const page = (...elements: object[]) => ({ id: 'p1', name: 'Front', width: 100, height: 100, elements })

it('holds guests to the rules of the template, whatever they send', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const [guest, id] = [await newPerson('Ingrid'), crypto.randomUUID()]
  const design = { id, workspace_id: workspaceId, name: 'Card', book_type: 'restricted_design', designMetadata }
  await ask(people.owner, 'POST', { ...design, pages: [page(name, law)] })
  const grant = { design_id: id, email: guest.email, role: 'editor', notify: false }
  expect(await callFunction(people.owner.client, 'grant-design-access', grant)).toEqual({})

  async function save(content: object) {
    const content_storage_key = `${workspaceId}/${id}/${crypto.randomUUID()}.json`
    const file = new Blob([JSON.stringify({ designMetadata, ...content })], { type: 'application/json' })
    await guest.client.storage.from('design-content').upload(content_storage_key, file)
    return (await ask(guest, 'PATCH', { id, action: 'bump-version', content_storage_key })).status
  }
  const refused = [
    { pages: [page(name, { ...law, text: 'Org. 1' })] },
    { pages: [page(name, { ...law, x: 50 })] },
    { pages: [page(name)] },
    { pages: [{ ...page(), id: 'p2' }] },
    { pages: [page(name, law)], designMetadata: {} },
  ]
  for (const content of refused) expect(await save(content)).toBe(403)
  expect(await save({ pages: [page({ ...name, text: 'Åse', x: 30 }, law, { id: 'cup', type: 'circle' })] })).toBe(200)
  expect(await save({ pages: [page(law)] })).toBe(200)
})
