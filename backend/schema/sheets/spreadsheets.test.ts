import { expect, it } from 'vitest'
import { askProjects, newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId: workspace_id, people } = await newTeam('owner')
const { client } = people.owner

it('keeps the newest saved workbook in its row, also one with half an emoji', async () => {
  const id = crypto.randomUUID()
  await askProjects(people.owner, 'POST', { id, workspace_id, name: 'Prices', project_type: 'sheet' })
  const save = async (value: string) => {
    const content_storage_key = `${workspace_id}/${id}/${crypto.randomUUID()}.json`
    const content = JSON.stringify({ activeSheetId: 'a', sheets: [{ id: 'a', name: 'A', cells: { A1: { value } } }] })
    const file = new Blob([content], { type: 'application/json' })
    const { error } = await client.storage.from('design-content').upload(content_storage_key, file)
    if (error) throw error
    await askProjects(people.owner, 'PATCH', { id, action: 'bump-version', content_storage_key })
    await runJobs('keep-sheet-data')
    const { data } = await client.from('spreadsheets').select('data').eq('id', id).single().throwOnError()
    return data.data
  }
  expect(await save('Plate')).toMatchObject({ sheets: [{ cells: { A1: { value: 'Plate' } } }] })
  expect(await save('\ud83c Bowl \\u0000')).toMatchObject({
    sheets: [{ cells: { A1: { value: '\ufffd Bowl \\u0000' } } }],
  })
})
