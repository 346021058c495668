/*
 * Checks the functions around brands over HTTP against a running backend: pages, folders, search,
 * rights, personal files, typefaces and stock pictures. A team of an owner and an auditor, and a
 * stranger outside it, are made once and shared by the tests. Rows are mostly put in directly
 * through backendItself, and then people read or change them by way of the functions.
 */
import { beforeAll, expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newPerson>>
let team: Awaited<ReturnType<typeof newTeam<'owner' | 'auditor'>>>
let stranger: Person
beforeAll(async () => {
  ;[team, stranger] = await Promise.all([newTeam('owner', 'auditor'), newPerson()])
})

/**
 * Sends a string as the query of a GET and an object as the body of a POST. A refusal comes back
 * as its status instead of an error, so tests can compare it. The stranger names the team's
 * workspace too, unless more, which is spread last, replaces a header.
 */
async function ask({ session }: Person, wish: string | object, more: Record<string, string> = {}) {
  const isRead = typeof wish === 'string'
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/brand-assets-api${isRead ? `?${wish}` : ''}`, {
    method: isRead ? 'GET' : 'POST',
    headers: { 'x-service-token': session.access_token, 'x-workspace-id': team.workspaceId, ...more },
    body: isRead ? undefined : JSON.stringify(wish),
  })
  return answer.ok ? answer.json() : { refused: answer.status }
}

it('gives the brand to its workspace in pages, folder by folder, and changes only what was named', async () => {
  const { owner, auditor } = team.people
  const folder = crypto.randomUUID()
  const common = { workspace_id: team.workspaceId, asset_class: 'image', file_url: '/a.png' }
  const backend = backendItself()
  await backend
    .from('brand_hub_folders')
    .insert({ id: folder, workspace_id: team.workspaceId, name: 'Mugs' })
    .throwOnError()
  // The storageKey is there to see later that an update keeps it. Words is a text, which the
  // filter for pictures has to leave out.
  const rows = [
    { ...common, name: 'In a folder', folder_id: folder, data: { storageKey: 'kept' } },
    { ...common, name: 'Loose', folder_id: null, data: null },
    { ...common, name: 'Logo', asset_class: 'logo', folder_id: null, data: null },
    { ...common, name: 'Words', asset_class: 'text', folder_id: null, data: null },
  ]
  await backend.from('brand_hub_assets').insert(rows).throwOnError()
  const namesOf = ({ data, total }: { data: { name: string }[]; total: number }) => [
    data.map(({ name }) => name),
    total,
  ]
  const pictures = 'action=brand-assets&asset_class=image,logo'
  // Three of the four rows are an image or a logo. The logo leads, the loose file follows, and the
  // one in a folder falls to the next page, while the total stays 3.
  expect(namesOf(await ask(auditor, `${pictures}&limit=2`))).toEqual([['Logo', 'Loose'], 3])
  const folders = await ask(auditor, 'action=list-folders&counted=image,logo')
  expect(folders.data).toMatchObject([{ name: 'Mugs', item_count: 1 }])
  // The letter is in In a folder, Loose and Logo. Words has it too, but is of another class.
  expect((await ask(auditor, 'action=search&q=o&asset_class=image,logo&source=brand')).data).toHaveLength(3)
  const above = crypto.randomUUID()
  const parent = { id: above, workspace_id: team.workspaceId, name: 'Shop' }
  await backend.from('brand_hub_folders').insert(parent).throwOnError()
  await backend.from('brand_hub_folders').update({ parent_id: above }).eq('id', folder).throwOnError()
  // Shop holds no file itself; the one found lies in Mugs, which has just been put below it.
  expect(namesOf(await ask(auditor, `${pictures}&below=${above}`))).toEqual([['In a folder'], 1])
  const next = await ask(auditor, `${pictures}&limit=2&offset=2`)
  expect(namesOf(next)).toEqual([['In a folder'], 3])
  // Not refused but empty: naming a workspace does not make its rows visible.
  expect(namesOf(await ask(stranger, pictures))).toEqual([[], 0])

  // The one row of the second page is the file in the folder, the only one with a storageKey.
  const [{ id }] = next.data
  const describe = { action: 'update-brand-asset', id, data: { description: 'A blue mug' } }
  expect(await ask(auditor, describe)).toEqual({ refused: 403 })
  expect(await ask(stranger, describe)).toEqual({ refused: 403 })
  const described = await ask(owner, describe)
  // Only the description was sent, so storageKey and folder must still be there: the data is
  // merged, and columns that were not named stay.
  expect(described.data).toMatchObject({ data: { storageKey: 'kept', description: 'A blue mug' }, folder_id: folder })
  // Capitals find the lower-case word, and in the description, as no name contains it.
  expect((await ask(owner, 'action=search&q=BLUE&source=brand')).data).toMatchObject([{ id, source: 'brand' }])
})

it('keeps a person’s own files to them, and believes the token alone', async () => {
  const { owner, auditor } = team.people
  const made = await ask(owner, { action: 'create-personal-asset', name: 'Sketch', file_url: '/b.png' })
  const folder = await ask(owner, { action: 'create-personal-folder', name: 'Ideas' })
  const move = { action: 'update-personal-asset', id: made.data.id, folder_id: folder.data.id }
  // Being in the same team gives no right to a person's own file. The same move by its owner
  // passes on the next line and leaves the name as it was.
  expect(await ask(auditor, move)).toEqual({ refused: 403 })
  expect((await ask(owner, move)).data).toMatchObject({ name: 'Sketch', folder_id: folder.data.id })
  expect((await ask(auditor, 'action=personal-assets')).total).toBe(0)
  // The auditor's token with the owner's id: the two disagree, which gives 403, while a token that
  // does not hold gives 401 below.
  const posing = { 'x-user-id': owner.userId }
  expect(await ask(auditor, 'action=personal-assets', posing)).toEqual({ refused: 403 })
  expect(await ask(owner, 'action=personal-assets', { 'x-service-token': 'forged' })).toEqual({ refused: 401 })
  expect(await ask(auditor, { action: 'delete-personal-asset', id: made.data.id })).toEqual({ refused: 403 })
  expect(await ask(owner, { action: 'delete-personal-asset', id: made.data.id })).toEqual({ success: true })
})

it('finds typefaces by the names that files have for them, uploads only for their workspace', async () => {
  const { owner } = team.people
  const [family, kit] = [crypto.randomUUID(), crypto.randomUUID()]
  const backend = backendItself()
  const own = { workspace_id: team.workspaceId, name: 'Kiln Sans' }
  await backend
    .from('font_families')
    .insert({ ...own, id: family })
    .throwOnError()
  // The weight is part of each address, so the result shows which variant was picked.
  const variants = [400, 700].map((weight) => {
    const original_file_url = `/kiln-${weight}.woff2`
    return { workspace_id: team.workspaceId, family_id: family, weight, original_file_url }
  })
  await backend.from('font_variants').insert(variants).throwOnError()
  // The first has no uploaded family here and the second is written in lower case, so the kit has
  // to be matched without regard to case and the place must still be 1.
  const fonts = [{ family: 'Golos Text' }, { family: 'kiln sans' }]
  await backend
    .from('brand_kits')
    .insert({ ...own, id: kit, fonts })
    .throwOnError()

  const search = async ({ session }: Person, family: string) => {
    const query = new URLSearchParams({ family, weight: 'Bold' })
    const headers = { authorization: `Bearer ${session.access_token}` }
    const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/font-search-proxy?${query}`, { headers })
    return (await answer.json()).fonts.map((font: { font_family: string; url: string }) => [font.font_family, font.url])
  }
  // A name with a prefix, without its space and with a style at the end still leads to Kiln Sans.
  // The weight asked for separately, Bold, gives the variant of 700, although the name ends in
  // SemiBold.
  expect(await search(owner, 'ABCDEF+KilnSans-SemiBold')).toEqual([['Kiln Sans', '/kiln-700.woff2']])
  // The uploaded family stays with its workspace, while Golos Text below is found by the stranger
  // as well.
  expect(await search(stranger, 'Kiln Sans')).toEqual([])
  expect(await search(stranger, 'GolosText-Regular')).toEqual([['Golos Text', '/fonts/documents.css']])

  const wish = { action: 'list_font_refs', workspace_id: team.workspaceId, brand_kit_id: kit }
  const { data } = await callFunction(owner.client, 'brand-kits-api', wish)
  // One reference for two named fonts: the family without an upload is left out, but its place
  // still counts.
  expect(data).toMatchObject({ refs: [{ font_family_id: family, sort_order: 1 }], fonts: [{ name: 'Kiln Sans' }] })
  expect((await callFunction(stranger.client, 'brand-kits-api', wish)).data.fonts).toEqual([])
})

it('asks the stock provider with the key of the server', async () => {
  // The stranger belongs to no team here, and still gets pictures without sending any key.
  const found = await callFunction(stranger.client, 'pexels-search', { query: 'mug', per_page: 8, page: 1 })
  expect(found).toMatchObject({ isConnected: true, total_results: 3, photos: [{ id: 1 }, { id: 2 }, { id: 3 }] })
  // A query that fails is expected to come back as 502, not as an empty list of photos.
  const { refused } = await callFunction(stranger.client, 'pexels-search', { query: 'broken' })
  expect(refused).toBe(502)
})
