import { beforeAll, expect, it } from 'vitest'
import type { Json } from '~/packages/db/database.types'
import { newTeam, runJobs } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>
beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'viewer')
})
type Person = Pick<(typeof team.people)['owner'], 'client'>

async function newPage(row: object = {}): Promise<string> {
  const page = { workspace_id: team.workspaceId, title: 'Glaze recipes', status: 'published', ...row }
  const { data } = await team.people.owner.client.from('pages').insert(page).select('id').single().throwOnError()
  return data.id
}

const option = (name: string) => ({ id: name.toLowerCase(), name, color: '#2f5fc4' })
const columns: Record<string, object> = {
  cone: { name: 'Cone', field_type: 'number' },
  safe: { name: 'Food safe', field_type: 'checkbox' },
  kiln: { name: 'Kiln', field_type: 'select', config: { options: [option('Small'), option('Big')] } },
  oxides: { name: 'Oxides', field_type: 'multi_select', config: { options: [option('Cobalt'), option('Iron')] } },
  fired: { name: 'Last firing', field_type: 'date' },
}

/** A database with all kinds of columns, whose title column is called `title`. */
async function newDatabase(page: string, rows: object[] = []) {
  const { client } = team.people.owner
  const names = { p_title_column: 'Glaze', p_view: 'Table' }
  const { data: id } = await client.rpc('new_kb_database', { p_page_id: page, ...names }).throwOnError()
  for (const [p_property_id, p_change] of Object.entries(columns)) {
    await client
      .rpc('change_kb_column', { p_database_id: id, p_property_id, p_change: p_change as Json })
      .throwOnError()
  }
  const { data } = await client.from('kb_databases').select('properties').eq('id', id).single().throwOnError()
  const title = (data.properties as { id: string }[])[0]?.id ?? ''
  if (rows.length > 0) {
    await client.from('kb_database_rows').delete().eq('database_id', id).throwOnError()
    const added = rows.map((properties) => ({
      workspace_id: team.workspaceId,
      database_id: id,
      page_id: page,
      properties: properties as Json,
    }))
    await client.from('kb_database_rows').insert(added).throwOnError()
  }
  return { id, title }
}

const rowsOf = async ({ client }: Person, database: string) =>
  (
    await client
      .from('kb_database_rows')
      .select('id, properties')
      .eq('database_id', database)
      .order('sort_order')
      .throwOnError()
  ).data
const write = async ({ client }: Person, p_row_id: string, p_property_id: string, p_value: Json) =>
  (await client.rpc('set_kb_cell', { p_row_id, p_property_id, p_value })).error?.code

it('begins with three rows, and keeps what two people write beside each other', async () => {
  const { owner, editor } = team.people
  const { id, title } = await newDatabase(await newPage())
  const rows = await rowsOf(owner, id)
  expect(rows.map(({ properties }) => properties)).toEqual([{}, {}, {}])
  const row = rows[0]?.id ?? ''
  await Promise.all([write(owner, row, title, 'Oat'), write(editor, row, 'cone', 6), write(owner, row, 'safe', true)])
  expect((await rowsOf(owner, id))[0]?.properties).toEqual({ [title]: 'Oat', cone: 6, safe: true })
  await write(editor, row, 'cone', null)
  expect((await rowsOf(owner, id))[0]?.properties).toEqual({ [title]: 'Oat', safe: true })
})

it('takes into a cell only what fits its column', async () => {
  const { owner } = team.people
  const { id } = await newDatabase(await newPage())
  const row = (await rowsOf(owner, id))[0]?.id ?? ''
  const cases: [column: string, value: Json, fits: boolean][] = [
    ['cone', '6', false],
    ['safe', 'yes', false],
    ['kiln', 'big', true],
    ['kiln', 'none', false],
    ['oxides', ['iron', 'cobalt'], true],
    ['oxides', 'iron', false],
    ['oxides', ['iron', 'gold'], false],
    ['fired', { start: '2026-05-11T00:00:00.000Z' }, true],
    ['fired', { start: 'soon' }, false],
    ['gone', 'x', false],
  ]
  for (const [column, value, fits] of cases)
    expect([column, value, await write(owner, row, column, value)]).toEqual([column, value, fits ? undefined : '23514'])
  const whole = owner.client
    .from('kb_database_rows')
    .update({ properties: { cone: 'x' } })
    .eq('id', row)
  expect((await whole).error?.code).toBe('23514')
})

it('lets two people add choices at once, and brings a deleted column back with its cells', async () => {
  const { owner, editor } = team.people
  const { id, title } = await newDatabase(await newPage(), [{ kiln: 'big' }])
  const change = ({ client }: Person, p_property_id: string, p_change: Json) =>
    client.rpc('change_kb_column', { p_database_id: id, p_property_id, p_change })
  await Promise.all([
    change(owner, 'kiln', { option: option('Gas') }),
    change(editor, 'kiln', { option: option('Wood') }),
  ])
  await change(owner, 'kiln', { is_deleted: true })
  const { data } = await change(owner, 'kiln', { is_deleted: false, name: 'Oven' }).throwOnError()
  type Column = { id: string; name: string; config: { options: { id: string }[] } }
  const kiln = (data as { properties: Column[] }).properties.find((one) => one.id === 'kiln')
  expect(kiln?.name).toBe('Oven')
  expect(kiln?.config.options.map((one) => one.id).toSorted()).toEqual(['big', 'gas', 'small', 'wood'])
  expect((await rowsOf(owner, id))[0]?.properties).toEqual({ kiln: 'big' })
  expect((await change(owner, title, { is_deleted: true })).error?.code).toBe('23514')
})

it('shows a database to those who read its page, and lets only those write who may write there', async () => {
  const { owner, editor, viewer } = team.people
  const page = await newPage()
  const { id } = await newDatabase(page, [{ cone: 6 }])
  const row = (await rowsOf(owner, id))[0]?.id ?? ''
  const change = async ({ client }: Person) =>
    Promise.all([
      write({ client }, row, 'cone', 7),
      client
        .rpc('change_kb_column', { p_database_id: id, p_property_id: 'cone', p_change: { name: 'x' } })
        .then(({ error }) => error?.code),
      client
        .from('kb_database_rows')
        .insert({ workspace_id: team.workspaceId, database_id: id, page_id: page })
        .then(({ error }) => error?.code),
    ])
  const refused = ['42501', '42501', '42501']
  expect([(await rowsOf(viewer, id)).length, await change(viewer)]).toEqual([1, refused])
  expect(await change(editor)).toEqual([undefined, undefined, undefined])
  const share = { p_document_id: page, p_principal_type: 'user', p_principal_id: editor.userId, p_permission: 'view' }
  await owner.client.rpc('share_kb_document', share).throwOnError()
  await owner.client.rpc('restrict_kb_document', { p_document_id: page, p_is_restricted: true }).throwOnError()
  expect([(await rowsOf(editor, id)).length, await change(editor)]).toEqual([2, refused])
  const read = async ({ client }: Person) =>
    (await client.rpc('read_kb_database', { p_database_id: id }).throwOnError()).data
  expect([await rowsOf(viewer, id), await read(viewer)]).toEqual([[], null])
  expect(await read(editor)).toMatchObject({ page_id: page, views: [{ name: 'Table' }], rows: [{}, {}] })
})

it('copies a database with its page, and finds its rows in the text of the page', async () => {
  const { owner } = team.people
  const page = await newPage()
  const { id, title } = await newDatabase(page, [
    { cone: 6, safe: true, kiln: 'big', oxides: ['iron'], fired: { start: '2026-05-11T00:00:00.000Z' } },
  ])
  const row = (await rowsOf(owner, id))[0]?.id ?? ''
  await write(owner, row, title, 'Tenmoku')
  const block = { id: crypto.randomUUID(), after: null, parent_block_id: null, version: null }
  const changes = [{ ...block, block_type: 'database', content: { database_id: id } }]
  await owner.client
    .rpc('write_blocks', { p_page_id: page, p_changes: changes, p_writer: crypto.randomUUID() })
    .throwOnError()
  await runJobs('index-page', new Date(Date.now() + 6000))
  const { data: read } = await owner.client.from('pages').select('plain_text').eq('id', page).single().throwOnError()
  expect(read.plain_text).toBe('Tenmoku: 6, Food safe, Big, Iron, 2026-05-11')

  const { data: copy } = await owner.client.rpc('duplicate_page', { p_page_id: page }).throwOnError()
  const { data: blocks } = await owner.client.from('blocks').select('content').eq('page_id', copy.id).throwOnError()
  const copied = (blocks[0]!.content as { database_id: string }).database_id
  expect(copied).not.toBe(id)
  await write(owner, row, 'cone', 7)
  expect((await rowsOf(owner, copied))[0]?.properties).toMatchObject({ [title]: 'Tenmoku', cone: 6 })
})

it('finds rows while their database is there, and brings it back from the trash when its block was deleted', async () => {
  const { owner, viewer } = team.people
  const page = await newPage()
  const { id, title } = await newDatabase(page)
  await write(owner, (await rowsOf(owner, id))[0]?.id ?? '', title, 'Wollastonite')
  const block = { id: crypto.randomUUID(), after: null, parent_block_id: null, block_type: 'database' }
  const change = async (p_changes: Json) =>
    owner.client.rpc('write_blocks', { p_page_id: page, p_changes, p_writer: block.id }).throwOnError()
  const found = async () => {
    const { data } = await viewer.client
      .rpc('search_workspace', { p_workspace_id: team.workspaceId, p_query: 'wollast' })
      .throwOnError()
    return data.map(({ name, detail }) => [name, detail])
  }
  const trash = async () => {
    const { data } = await owner.client
      .rpc('get_unified_trash', { p_workspace_id: team.workspaceId, p_kind: 'database' })
      .throwOnError()
    return data.filter((one) => one.id === id).map(({ name }) => name)
  }
  await change([{ ...block, version: null, content: { database_id: id } }])
  expect([await found(), await trash()]).toEqual([[['Wollastonite', 'Glaze recipes']], []])
  await change([{ id: block.id, gone: true, version: 1 }])
  expect([await found(), await trash()]).toEqual([[], ['Glaze recipes']])
  await owner.client.rpc('restore_trash_item', { p_kind: 'database', p_id: id }).throwOnError()
  expect([await found(), await trash()]).toEqual([[['Wollastonite', 'Glaze recipes']], []])
  await owner.client.rpc('delete_pages', { p_page_ids: [page] }).throwOnError()
  expect(await found()).toEqual([])
  await owner.client.rpc('restore_trash_item', { p_kind: 'page', p_id: page }).throwOnError()
  expect((await found()).length).toBe(1)
})
