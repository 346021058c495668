import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

const { workspaceId, people } = await newTeam('owner')
const { client } = people.owner

it('always has one default for each kind of report', async () => {
  const add = async (name: string, is_default: boolean, report_type = 'profit_loss') => {
    const row = { workspace_id: workspaceId, name, report_type, is_default, html_content: name }
    await client.from('report_templates').insert(row).throwOnError()
  }
  const defaults = async () => {
    const { data } = await client
      .from('report_templates')
      .select('name')
      .eq('is_default', true)
      .order('name')
      .throwOnError()
    return data.map(({ name }) => name)
  }
  await add('First', false)
  await add('For the bank', true, 'balance_sheet')
  expect(await defaults()).toEqual(['First', 'For the bank'])
  await add('Second', true)
  expect(await defaults()).toEqual(['For the bank', 'Second'])
  await client.from('report_templates').delete().eq('name', 'Second').throwOnError()
  expect(await defaults()).toEqual(['First', 'For the bank'])
})
