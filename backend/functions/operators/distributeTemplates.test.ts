import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam } from '~/tools/testPeople'

const template = (documentType: string) => ({
  documentType,
  name: `Plain ${documentType}`,
  category: 'sales',
  html: 'x',
})
const handout = {
  defaultSetId: 'plain',
  templateSets: [{ id: 'plain', name: 'Plain', templates: [template('invoice'), template('letter')] }],
}

it('gives all workspaces what they lack, once, and only for those who run the platform', async () => {
  const [operator, { workspaceId, people }] = await Promise.all([newPerson('Robin'), newTeam('owner')])
  const backend = backendItself()
  await backend.from('platform_users').insert({ user_id: operator.userId, role: 'super_admin' }).throwOnError()
  const own = { workspace_id: workspaceId, name: 'Own invoice', template_type: 'invoice', html_content: 'Ours' }
  await people.owner.client.from('hub_proposal_templates').insert(own).throwOnError()
  const ask = (client = operator.client) =>
    callFunction(client, 'distribute-templates', { ...handout, id: crypto.randomUUID() })
  expect(await ask(people.owner.client)).toEqual({ refused: 403 })

  const distribute = async () => {
    const { id } = (await ask()) as { id: string }
    await expect
      .poll(
        async () => {
          const found = operator.client.from('background_jobs').select('status').eq('id', id)
          return (await found.single().throwOnError()).data.status
        },
        { timeout: 60_000, interval: 300 },
      )
      .toBe('done')
  }
  const names = async () => {
    const found = people.owner.client.from('hub_proposal_templates').select('name').eq('workspace_id', workspaceId)
    return (await found.order('name').throwOnError()).data.map(({ name }) => name)
  }
  const all = ['Own invoice', 'Plain invoice', 'Plain letter']
  await distribute()
  expect(await names()).toEqual(all)
  await distribute()
  expect(await names()).toEqual(all)
})
