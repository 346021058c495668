import { toBase64 } from 'lib0/buffer'
import { expect, it } from 'vitest'
import { Doc, encodeStateAsUpdate, encodeStateVector, Map as SharedMap } from 'yjs'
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

async function shareCard() {
  const { workspaceId, people } = await newTeam('owner')
  const [guest, id] = [await newPerson('Ingrid'), crypto.randomUUID()]
  const design = { id, workspace_id: workspaceId, name: 'Card', book_type: 'restricted_design', designMetadata }
  await ask(people.owner, 'POST', { ...design, pages: [page(name, law)] })
  const grant = { design_id: id, email: guest.email, role: 'editor', notify: false }
  expect(await callFunction(people.owner.client, 'grant-design-access', grant)).toEqual({})
  return { workspaceId, owner: people.owner, guest, id }
}

it('holds guests to the rules of the template, whatever they send', async () => {
  const { workspaceId, guest, id } = await shareCard()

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

it('holds them to the rules in what people write together, too', async () => {
  const { owner, guest, id } = await shareCard()
  const ydoc = new Doc()
  const elements = ydoc.getMap<SharedMap<unknown>>('elements:p1')
  const { element_permissions, ...others } = designMetadata
  const fields = { ...others, 'element_permissions law': element_permissions.law }
  for (const [field, value] of Object.entries(fields)) ydoc.getMap('metadata').set(field, value)
  ydoc.getArray('pages').push([new SharedMap(Object.entries({ id: 'p1', name: 'Front', order: 0 }))])
  for (const { id: element, text, x, y, type } of [name, law])
    elements.set(element, new SharedMap(Object.entries({ type, richText: text, place: [x, y, null] })))

  async function write(person: typeof owner, element: string, field: string, value: unknown) {
    const before = encodeStateVector(ydoc)
    elements.get(element)?.set(field, value)
    const [update, whole] = [encodeStateAsUpdate(ydoc, before), encodeStateAsUpdate(ydoc)].map(toBase64)
    const sender = { log: 'first', clientId: 1, sessionId: 'page', version: 0 }
    const body = { action: 'update', designId: id, ...sender, update, whole }
    return callFunction(person.client, 'design-relay', body)
  }
  expect(await write(guest, 'law', 'richText', 'Org. 1')).toEqual({ refused: 422 })
  elements.get('law')?.set('richText', law.text)
  expect(await write(guest, 'name', 'richText', '<b>Åse</b>')).toEqual({ ok: true })
  expect(await write(owner, 'law', 'place', [20, 80, null])).toEqual({ ok: true })
  expect(await write(guest, 'law', 'place', [50, 80, null])).toEqual({ refused: 422 })
})

it('lets no guest answer for all that was written, which nobody would look at', async () => {
  const { owner, guest, id } = await shareCard()
  const say = (person: typeof owner, event: string) => {
    const channel = person.client.channel(`design:${id}`, { config: { private: true } })
    return channel.httpSend(event, { update: '' })
  }
  expect(await say(guest, 'yjs-sync-request')).toEqual({ success: true })
  await expect(say(guest, 'yjs-sync-response')).rejects.toThrow('no right')
  expect(await say(owner, 'yjs-sync-response')).toEqual({ success: true })
})
