import { expect, it } from 'vitest'
import { askProjects, callFunction, newTeam, newVisitor, runJobs } from '~/tools/testPeople'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
const { client } = people.owner

it('keeps the newest saved workbook in its row, also one with half an emoji', async () => {
  const id = crypto.randomUUID()
  await askProjects(people.owner, 'POST', { id, workspace_id, name: 'Prices', project_type: 'sheet' })
  const save = async (sheets: object) => {
    const content_storage_key = `${workspace_id}/${id}/${crypto.randomUUID()}.json`
    const content = JSON.stringify({ activeSheetId: 'a', ...sheets })
    const file = new Blob([content], { type: 'application/json' })
    const { error } = await client.storage.from('design-content').upload(content_storage_key, file)
    if (error) throw error
    await askProjects(people.owner, 'PATCH', { id, action: 'bump-version', content_storage_key })
    await runJobs('keep-sheet-data')
    const { data } = await client.from('spreadsheets').select('data').eq('id', id).single().throwOnError()
    return data.data
  }
  const named = { sheets: [{ id: 'a', cells: { A1: { value: 'Plate' } } }] }
  expect(await save(named)).toEqual({ activeSheetId: 'a', ...named })
  const [broken, whole] = ['\ud83c Bowl \\u0000', '\ufffd Bowl \\u0000']
  const total = { value: 2, formula: '=1+1' }
  const sheetsByRow = [
    {
      id: 'a',
      cells: [
        [0, [null, broken]],
        [8, [total]],
      ],
    },
  ]
  const sheets = [{ id: 'a', cells: { B1: { value: whole }, A9: total } }]
  expect(await save({ sheetsByRow })).toEqual({ activeSheetId: 'a', sheets })
})

it.each(['sheets', 'sheetsByRow'])('gives visitors nothing of hidden sheets in a file with %s', async (form) => {
  const id = crypto.randomUUID()
  await askProjects(people.owner, 'POST', { id, workspace_id, name: 'Offer', project_type: 'sheet' })
  const sheet = (name: string, more = {}) => ({
    id: name,
    name,
    cells: form === 'sheets' ? { A1: { value: name } } : [[0, [name]]],
    ...more,
  })
  const sheets = [sheet('Costs', { isHidden: true }), sheet('Prices')]
  const content_storage_key = `${workspace_id}/${id}/1.json`
  const file = new Blob([JSON.stringify({ activeSheetId: 'Prices', [form]: sheets })], { type: 'application/json' })
  await client.storage.from('design-content').upload(content_storage_key, file)
  await askProjects(people.owner, 'PATCH', { id, action: 'bump-version', content_storage_key })
  const access = { p_design_id: id, p_who_can_access: 'anyone', p_default_role: 'viewer' }
  const rest = { p_discoverable_via_search: false, p_viewers_can_export: true }
  await client.rpc('upsert_design_access_settings', { ...access, ...rest }).throwOnError()
  const link = { id: crypto.randomUUID(), workspace_id, design_id: id }
  await client.from('design_share_links').insert(link).throwOnError()
  const { secret } = await callFunction(client, 'link-address', { kind: 'design', id: link.id })
  const shown = await callFunction(newVisitor(), 'resolve-shared-design-assets', { share_token: secret })
  expect(shown).toMatchObject({ content: { activeSheetId: 'Prices', [form]: [{ name: 'Prices' }] } })
  expect(shown.content_url).toBeFalsy()
  expect(JSON.stringify(shown)).not.toMatch('Costs')
})

it('lists a workbook among the personal files, and renames, moves and bins it in both places', async () => {
  const id = crypto.randomUUID()
  await askProjects(people.owner, 'POST', { id, workspace_id, name: 'Costs', project_type: 'sheet' })
  const seen = async () => {
    const file = client.from('assets').select('name, state, web_edit_url, folder:folders(name, is_personal)')
    const sheet = client.from('spreadsheets').select('name, trashed_at, is_archived, folder_id')
    const [{ data: one }, { data: other }] = await Promise.all([
      file.eq('source_id', id).single().throwOnError(),
      sheet.eq('id', id).single().throwOnError(),
    ])
    return [one, { ...other, trashed_at: other.trashed_at !== null }]
  }
  const change = (values: object) => client.from('assets').update(values).eq('source_id', id).throwOnError()
  const web_edit_url = `/create/sheet?id=${id}`
  const [personal, open] = [{ is_personal: true }, { trashed_at: false, folder_id: null }]
  expect(await seen()).toMatchObject([{ name: 'Costs', state: 'active', web_edit_url, folder: personal }, open])

  await change({ name: 'Costs of May', state: 'deleted' })
  expect(await seen()).toMatchObject([
    { folder: personal },
    { name: 'Costs of May', trashed_at: true, folder_id: null },
  ])
  await client.from('spreadsheets').update({ trashed_at: null, name: 'Costs of June' }).eq('id', id).throwOnError()
  expect(await seen()).toMatchObject([{ name: 'Costs of June', state: 'active', folder: personal }, open])

  const folder = { id: crypto.randomUUID(), workspace_id, name: 'Kiln' }
  await client.from('folders').insert(folder).throwOnError()
  await change({ folder_id: folder.id })
  expect(await seen()).toMatchObject([{ folder: { name: 'Kiln' } }, { folder_id: folder.id }])
  await client.from('spreadsheets').update({ folder_id: null }).eq('id', id).throwOnError()
  expect(await seen()).toMatchObject([{ folder: personal }, open])

  // Whoever may only look changes neither.
  await people.viewer.client.from('assets').update({ name: 'Mine' }).eq('source_id', id)
  expect(await seen()).toMatchObject([{ name: 'Costs of June' }, { name: 'Costs of June' }])
  await client.from('spreadsheets').delete().eq('id', id).throwOnError()
  expect((await client.from('assets').select('id').eq('source_id', id).throwOnError()).data).toEqual([])
})
