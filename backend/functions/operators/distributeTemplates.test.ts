import { expect, it, vi } from 'vitest'
import type { JobCall } from '~/backend/server/jobs/job'
import distribute from '~/backend/jobs/operators/distribute-templates'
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

it('names the workspace that fails, and serves the others', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const workspaces = ['Kiln', 'Locked', 'Shop'].map((name) => ({ id: name, name, style: null }))
  const results: unknown[] = []
  const transaction: JobCall['asService'] = (work) =>
    work({
      query: async <T>(text: string, values: unknown[] = []) => {
        if (text.startsWith('update')) results.push(values[1])
        if (values[0] === 'Locked') throw new Error('It is full')
        return (text.includes('add_system_templates') ? [{ added: 2 }] : workspaces) as T[]
      },
    })
  const call = { asService: transaction, finish: transaction } as JobCall
  await distribute.run({ ...handout, id: 'run' }, call)
  expect(results).toEqual([
    {
      templatesCreated: 4,
      workspacesUpdated: 2,
      sets: [{ name: 'Plain', templates: 4, workspaces: 2 }],
      errors: [{ workspaceId: 'Locked', name: 'Locked', message: 'It is full' }],
    },
  ])
})
