import { expect, it } from 'vitest'
import { callFunction, newTeam, newVisitor, sentTo } from '~/tools/testPeople'

it('tells candidates which company of a workspace employs them', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const companies = ['Kiln', 'Barro Claro'].map((entity_name) => ({
    id: crypto.randomUUID(),
    workspace_id,
    entity_name,
  }))
  // The first one is the workspace's own.
  for (const company of companies) await client.from('equity_entities').insert(company).throwOnError()
  const jobs = companies.map((company) => ({
    id: crypto.randomUUID(),
    workspace_id,
    entity_id: company.id,
    title: `Potter at ${company.entity_name}`,
    status: 'published',
  }))
  await client.from('job_requisitions').insert(jobs).throwOnError()
  const p_page = { is_open: true, company_name: '', logo_url: '', intro: '' }
  await client.rpc('save_careers_page', { p_workspace_id: workspace_id, p_page }).throwOnError()
  const visitor = newVisitor()
  const ask = (body: object) => callFunction(visitor, `careers?workspace=${workspace_id}`, body)
  const page = await ask({ action: 'view' })
  const named = new Map(page.jobs.map(({ id, company }: { id: string; company: string | null }) => [id, company]))
  expect(jobs.map(({ id }) => named.get(id))).toEqual([null, 'Barro Claro'])
  const thankedBy = async (job: string) => {
    const email = `${crypto.randomUUID()}@candidates.example`
    await ask({ action: 'apply', id: crypto.randomUUID(), job, first_name: 'Siv', last_name: 'Moe', email })
    return (await sentTo(email))[0]?.text.trim().split('\n').at(-1)
  }
  expect(await thankedBy(jobs[0]!.id)).toBe('Test kiln')
  expect(await thankedBy(jobs[1]!.id)).toBe('Barro Claro')
})
