/*
 * Checks against a running backend that a template's rules hold for designs, films and sites,
 * whether a member or a guest sends the change. The tests begin with new people and projects, then
 * go through `save`, which uploads a content file and asks for a new version of it. Others go
 * through the relay for shared editing, through publishing, or straight to tables and storage,
 * where the same rules must not be evaded. The order inside a test matters: an accepted save
 * becomes the state that the next one is compared with, while a refused one leaves the former
 * state in place.
 */
import { toBase64 } from 'lib0/buffer'
import { expect, it } from 'vitest'
import { Doc, encodeStateAsUpdate, encodeStateVector, Map as SharedMap } from 'yjs'
import { askProjects as ask, callFunction, newPerson, newTeam } from '~/tools/testPeople'

const name = { id: 'name', type: 'text', text: 'Ida', x: 10, y: 10 }
const law = { id: 'law', type: 'text', text: 'Org. 912 345 678', x: 10, y: 80 }
/**
 * The rules travel inside the content. `law` is locked in words, place, size and presence, while
 * `name` has no entry and stays free.
 */
const designMetadata = {
  template_permission: { design_deletePage: 'deny' },
  element_permissions: {
    law: { text_editContent: 'deny', text_move: 'deny', text_resize: 'deny', text_delete: 'deny' },
  },
}
/**
 * The fixed id makes each result a new state of the same page, so leaving out an element counts as
 * deleting it.
 */
const page = (...elements: object[]) => ({ id: 'p1', name: 'Front', width: 100, height: 100, elements })

async function shareCard() {
  const { workspaceId, people } = await newTeam('owner')
  const [guest, id] = [await newPerson('Ingrid'), crypto.randomUUID()]
  // It is this `book_type` that makes `holdToRules` compare a design at all. Without it the save
  // would be given back unchecked.
  const design = { id, workspace_id: workspaceId, name: 'Card', book_type: 'restricted_design', designMetadata }
  await ask(people.owner, 'POST', { ...design, pages: [page(name, law)] })
  // The grant covers this one design. The guest is no member of the workspace, so both sides of
  // `isGuestEditor` can be tried on the same card.
  const grant = { design_id: id, email: guest.email, role: 'editor', notify: false }
  expect(await callFunction(people.owner.client, 'grant-design-access', grant)).toEqual({})
  return { workspaceId, owner: people.owner, guest, id }
}

type Person = Awaited<ReturnType<typeof shareCard>>['owner']
type Card = { workspaceId: string; id: string }

/**
 * The upload has to come first, since the request only names the file. `content` is spread after
 * the usual rules, so a test can replace them, while `more` goes into the request and not into the
 * file.
 */
async function save(person: Person, { workspaceId, id }: Card, content: object, more: object = {}) {
  // A new key for each save leaves the earlier files as they were, and `wasBefore` reads those
  // when it looks for a former state.
  const content_storage_key = `${workspaceId}/${id}/${crypto.randomUUID()}.json`
  const file = new Blob([JSON.stringify({ designMetadata, ...content })], { type: 'application/json' })
  await person.client.storage.from('design-content').upload(content_storage_key, file)
  return ask(person, 'PATCH', { id, action: 'bump-version', content_storage_key, ...more })
}

it('holds guests and members to the rules of the template, whatever they send, and names what has to go back', async () => {
  const { guest, owner, ...card } = await shareCard()
  // One by one: other words for `law`, another place, its removal, an empty page `p2` instead of
  // `p1`, and content that drops the rules themselves. As none is stored, all are compared with
  // the card as it began.
  const refused = [
    { pages: [page(name, { ...law, text: 'Org. 1' })] },
    { pages: [page(name, { ...law, x: 50 })] },
    { pages: [page(name)] },
    { pages: [{ ...page(), id: 'p2' }] },
    { pages: [page(name, law)], designMetadata: {} },
  ]
  for (const content of refused) expect(await save(guest, card, content)).toMatchObject({ status: 403 })
  // The owner is held to the same rules. The entry is named after the stored words, not after the
  // "Org. 1" that was sent, and an array has to match in length, so exactly one thing is withheld.
  expect(await save(owner, card, refused[0]!)).toMatchObject({
    status: 403,
    withheld: [{ name: law.text, words: { english: 'Content' } }],
  })
  const cup = { id: 'cup', type: 'circle' }
  // Whatever no rule mentions stays open to a guest: `name` gets new words and moves from x 10 to
  // 30, and `cup` is new.
  expect(await save(guest, card, { pages: [page({ ...name, text: 'Åse', x: 30 }, law, cup)] })).toMatchObject({
    status: 200,
  })
  expect(await save(owner, card, { pages: [page(law)] })).toMatchObject({ status: 200 })
})

it('lets a design be again as it was, and take another template with its rules, but none of them by the back door', async () => {
  const { owner, ...card } = await shareCard()
  const { client } = owner
  const held = {
    ...designMetadata,
    element_permissions: { ...designMetadata.element_permissions, cup: { delete: 'deny' } },
  }
  const cup = { id: 'cup', type: 'circle' }
  const status = async (content: object, more?: object) => (await save(owner, card, content, more)).status
  // This adds `cup` together with a rule against deleting it. The next save drops both, which is
  // withheld when compared with the newest state, and passes because `wasBefore` finds the card as
  // it began.
  expect(await status({ pages: [page(name, law, cup)], designMetadata: held })).toBe(200)
  // What was added can't be deleted, though taken back.
  expect(await status({ pages: [page(name, law)], designMetadata })).toBe(200)
  const rows = client.from('workspace_design_projects')
  const { data: row } = await rows.select('content_storage_key').eq('id', card.id).single()
  const nothing = new Blob(['{}'], { type: 'application/json' })
  const bucket = client.storage.from('design-content')
  // The stored file is what later saves are compared with. If it could be overwritten with an
  // empty object, its rules would be gone for the next comparison.
  const written = await bucket.upload(row?.content_storage_key ?? '', nothing, { upsert: true })
  expect(written.error).not.toBeNull()

  const sign = {
    workspace_id: card.workspaceId,
    scope: 'tenant',
    status: 'published',
    project_type: 'design',
    name: 'Sign',
  }
  const permissions = { design_share: 'deny' }
  const { data: template } = await client
    .from('design_templates')
    .insert({ ...sign, permissions })
    .select('id')
    .single()
  const source_template_id = template?.id
  const other = { pages: [page({ id: 'closed', type: 'text', text: 'Closed' })] }
  // The template differs from the former one, so `followsOther` decides. It wants every 'deny' or
  // true of the template in `template_permission`, and `design_share` is missing there. With
  // `taken` it is present, and the new card passes although `law` is gone.
  expect(await status({ ...other, designMetadata: { source_template_id } }, { source_template_id })).toBe(403)
  const taken = { source_template_id, template_permission: permissions }
  expect(await status({ ...other, designMetadata: taken }, { source_template_id })).toBe(200)
  const mayShare = async () => (await client.rpc('may_hand_out', { project: card.id, act: 'share' })).data
  expect(await mayShare()).toBe(false)
  // No longer following it is nothing that a request decides.
  await ask(owner, 'PATCH', { id: card.id, action: 'bump-version', source_template_id: null })
  // The request above brings no content, so `holdToRules` turned its null into undefined. Here the
  // same is tried on the row itself, and sharing has to stay denied after both.
  await client.from('workspace_design_projects').update({ source_template_id: null }).eq('id', card.id)
  expect(await mayShare()).toBe(false)
})

it('holds all to the rules in what they write together, too', async () => {
  const { owner, guest, id } = await shareCard()
  const ydoc = new Doc()
  const elements = ydoc.getMap<SharedMap<unknown>>('elements:p1')
  const { element_permissions, ...others } = designMetadata
  // In the shared document the rules of each element have a key of their own, such as
  // 'element_permissions law'. `prices` exists only here, not in the card that was saved.
  const fields = {
    ...others,
    'element_permissions law': element_permissions.law,
    'element_permissions prices': { table_editContent: 'deny' },
  }
  for (const [field, value] of Object.entries(fields)) ydoc.getMap('metadata').set(field, value)
  ydoc.getArray('pages').push([new SharedMap(Object.entries({ id: 'p1', name: 'Front', order: 0 }))])
  // Words are kept as `richText`, and both coordinates in one field: `law` gets the place [10, 80,
  // null].
  for (const { id: element, text, x, y, type } of [name, law])
    elements.set(element, new SharedMap(Object.entries({ type, richText: text, place: [x, y, null] })))
  // By hand its words can be written in two places, of which people see the second.
  const tableConfig = { cells: [[{ text: '4.90' }]] }
  elements.set('prices', new SharedMap(Object.entries({ type: 'table', tableConfig, 'cell 0 0': '4.90' })))

  async function write(person: typeof owner, element: string, field: string, value: unknown) {
    // Taken before the change, so that `update` holds nothing but this change, while `whole` holds
    // the document after it.
    const before = encodeStateVector(ydoc)
    elements.get(element)?.set(field, value)
    const [update, whole] = [encodeStateAsUpdate(ydoc, before), encodeStateAsUpdate(ydoc)].map(toBase64)
    const sender = { log: 'first', clientId: 1, sessionId: 'page', version: 0 }
    const body = { action: 'update', designId: id, ...sender, update, whole }
    return callFunction(person.client, 'design-relay', body)
  }
  expect(await write(guest, 'law', 'richText', 'Org. 1')).toEqual({ refused: 422 })
  // A refused change stays in the local document and would be sent again in `whole`, so it is set
  // back before the next call.
  elements.get('law')?.set('richText', law.text)
  expect(await write(guest, 'name', 'richText', '<b>Åse</b>')).toEqual({ ok: true })
  expect(await write(owner, 'name', 'place', [20, 10, null])).toEqual({ ok: true })
  expect(await write(owner, 'law', 'place', [50, 80, null])).toEqual({ refused: 422 })
  elements.get('law')?.set('place', [law.x, law.y, null])
  // `tableConfig` still says 4.90. Only the separate field changes, so looking at the
  // configuration alone would miss it.
  expect(await write(guest, 'prices', 'cell 0 0', '1.00')).toEqual({ refused: 422 })
  elements.get('prices')?.set('cell 0 0', '4.90')
  expect(await write(owner, 'law', 'deleted at', 1)).toEqual({ refused: 422 })
  // The deletion of `law` was not set back, so `whole` holds both deletions here.
  expect(await write(owner, 'name', 'deleted at', 1)).toEqual({ refused: 422 })
})

it('lets no guest answer for all that was written, which nobody would look at', async () => {
  const { owner, guest, id } = await shareCard()
  const say = (person: typeof owner, event: string) => {
    // On a private channel the sender needs a right to the event. A refusal rejects the promise
    // here, unlike the `refused` that `callFunction` gives back.
    const channel = person.client.channel(`design:${id}`, { config: { private: true } })
    return channel.httpSend(event, { update: '' })
  }
  expect(await say(guest, 'yjs-sync-request')).toEqual({ success: true })
  await expect(say(guest, 'yjs-sync-response')).rejects.toThrow('no right')
  expect(await say(owner, 'yjs-sync-response')).toEqual({ success: true })
})

it('holds a film to its template, in what is saved and in how it leaves', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { owner } = people
  const usage = { download: 'allowed', share: 'disabled', allowedExportFormats: ['mp4'] }
  const clipOverrides = [{ clipId: 'logo', overrides: { content: false } }]
  const row = { workspace_id: workspaceId, scope: 'tenant', project_type: 'video', name: 'Opening' }
  const permissions = { defaults: { usage, project: { backgroundColor: false } }, clipOverrides }
  const templates = owner.client.from('design_templates').insert({ ...row, permissions })
  const { data: template } = await templates.select('id').single().throwOnError()
  const id = crypto.randomUUID()
  const begun = { id, workspace_id: workspaceId, name: 'Film', project_type: 'video', source_template_id: template.id }
  expect(await ask(owner, 'POST', begun)).toMatchObject({ status: 200 })
  const write = async (words: string) => {
    const clips = [{ id: 'logo', type: 'text', text: words, startTime: 0, duration: 9 }]
    return (await save(owner, { workspaceId, id }, { tracks: [{ id: 't', clips }], backgroundColor: '#000000' })).status
  }
  // The calls run in this order. The film begins without the clip, so its first words are
  // accepted; then `content: false` refuses others, and the stored words pass again.
  expect([await write('Halden'), await write('Other'), await write('Halden')]).toEqual([200, 403, 200])

  const may = async (act: string, forms?: string[]) =>
    (await owner.client.rpc('may_hand_out', { project: id, act, ...(forms && { forms }) }).throwOnError()).data
  // 'mp4' is among the allowed formats and 'wav' is not, while sharing is disabled whatever the
  // format.
  expect([await may('download', ['mp4']), await may('download', ['wav']), await may('share')]).toEqual([
    true,
    false,
    false,
  ])
  // Setting the shared film by hand would get round the disabled sharing. 42501 is PostgreSQL's
  // code for insufficient privilege.
  const shown = await owner.client.from('video_projects').update({ shared_film: 'film.mp4' }).eq('id', id)
  expect(shown.error?.code).toBe('42501')
})

it('believes no text that only claims to follow the brand, and keeps swear words out', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { owner } = people
  const claim = { workspace_id: workspaceId, asset_class: 'text', name: 'Claim', data: { text: 'Fired slowly' } }
  const { data } = await owner.client.from('brand_hub_assets').insert(claim).select('id').single().throwOnError()
  const rules = { claim: designMetadata.element_permissions.law, name: { swearing: { en: true } } }
  // The snapshot repeats whatever words are given, so the text claims to match its brand asset
  // even where it does not.
  const cardWith = (words: string, person = 'Ida') => {
    const follows = { brandAssetId: data.id, brandAssetSnapshot: words }
    return {
      designMetadata: { element_permissions: rules },
      pages: [page({ ...name, text: person }, { ...law, id: 'claim', text: words, ...follows })],
    }
  }
  const card = { workspaceId, id: crypto.randomUUID() }
  const begun = { id: card.id, workspace_id: workspaceId, name: 'Card', book_type: 'restricted_design' }
  await ask(owner, 'POST', { ...begun, ...cardWith('Fired') })
  const status = async (...words: [string, string?]) => (await save(owner, card, cardWith(...words))).status
  expect(await status('Fired in a hurry')).toBe(403)
  // The words of `claim` are locked, yet these are the ones the brand asset really holds, so the
  // change from "Fired" is allowed.
  expect(await status('Fired slowly')).toBe(200)
  expect(await save(owner, card, cardWith('Fired slowly', 'Ida Bullshit'))).toMatchObject({
    withheld: [{ words: { values: { word: 'Bullshit' } } }],
  })
})

it('holds a site to its template, in what is saved and in what visitors get', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const elements = { headline: { character_number: { max: 20 } }, photo: { editContent: 'deny', delete: 'deny' } }
  const row = { workspace_id: workspaceId, scope: 'tenant', project_type: 'website', name: 'Advice' }
  const made = client.from('design_templates').insert({ ...row, permissions: { elements } })
  const { data: template } = await made.select('id').single().throwOnError()
  const id = crypto.randomUUID()
  await ask(people.owner, 'POST', { id, workspace_id: workspaceId, name: 'Site', project_type: 'website' })
  const bodyWith = (headline: string, photo = '/storage/a.png', mark = ' data-ph="headline"') =>
    `<h1${mark}>${headline}</h1><img data-ph="photo" src="${photo}"><p>Open daily</p>`
  // The site was created without naming a template; the content names it, in place of the card's
  // rules that `save` would add.
  const write = async (html: string) => {
    const designMetadata = { source_template: template.id }
    const content = { designMetadata, pages: [{ id: 'home', slug: '', html }] }
    return (await save(people.owner, { workspaceId, id }, content)).status
  }
  expect(await write(bodyWith('Good advice'))).toBe(200)
  // The headline has 30 characters where 20 are allowed, and the empty mark takes away its
  // `data-ph`. Dropping the mark must not free it from the rule.
  expect(await write(bodyWith('Advice for all who are in need', undefined, ''))).toBe(403)
  expect(await write(bodyWith('Advice'))).toBe(200)
  // Nobody gives it another past by hand, to which it could go back.
  const content = { pages: [{ id: 'home', slug: '', html: bodyWith('Free') }] }
  expect((await client.from('workspace_website_projects').update({ content }).eq('id', id)).error?.code).toBe('42501')
  // `wasBefore` accepts states listed in this table, so a row added by hand could make any content
  // count as a former one.
  const version = { workspace_id: workspaceId, design_id: id, version_number: 90, content_storage_key: 'free.json' }
  expect((await client.from('design_versions').insert(version)).error?.code).toBe('42501')

  const site = { p_id: crypto.randomUUID(), p_workspace_id: workspaceId, p_name: 'Site', p_design_id: id }
  await client.rpc('create_website', { ...site, p_subdomain: `advice-${id.slice(0, 8)}` }).throwOnError()
  const publish = (body: string, slug = '') =>
    callFunction(client, 'publish-website', {
      website_id: site.p_id,
      publication: crypto.randomUUID(),
      version: 1,
      language: 'en',
      pages: [{ slug, document: `<html><body>${body}</body></html>` }],
      frame: '',
    })
  // The saved page has the picture as a path, the published one with the address of the backend in
  // front. Both count as the same picture, but the same path on another host does not.
  const own = `${process.env.TEST_BACKEND}/storage/a.png`
  expect(await publish(bodyWith('Advice', own))).toMatchObject({ subdomain: expect.any(String) })
  expect(await publish(bodyWith('Advice', 'https://other.example/storage/a.png'))).toEqual({ refused: 403 })
  expect(await publish(bodyWith('Advice', own).replace(' data-ph="photo"', ''))).toEqual({ refused: 403 })
  // The only saved page has an empty slug, so there is nothing that a page called 'other' could be
  // compared with.
  expect(await publish(bodyWith('Advice', own), 'other')).toEqual({ refused: 409 })
})
