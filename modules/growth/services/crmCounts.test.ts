import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { fetchCrmCountsFallback } from './useCrmCounts'

it('counts the same one by one as all at once', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { email, password } = people.owner
  await backendClient.auth.signInWithPassword({ email, password })
  const gone = new Date().toISOString()
  const [past, ahead] = [-1, 1].map((days) => new Date(Date.now() + days * 86_400_000).toISOString())
  const rows = {
    hub_contacts: [{ first_name: 'Bo' }, { first_name: 'Al' }, { first_name: 'Cy', deleted_at: gone }],
    hub_companies: [{ name: 'Havn' }, { name: 'Gone', deleted_at: gone }],
    hub_tasks: [
      { title: 'Call', status: 'todo' },
      { title: 'Done', status: 'done' },
      { title: 'Gone', status: 'todo', deleted_at: gone },
    ],
    mail_calendar_events: [ahead, past].map((at) => ({
      user_id: people.owner.userId,
      title: 'Kiln review',
      meeting_provider: 'zorvex',
      start_time: at,
      end_time: at,
    })),
  }
  for (const [table, all] of Object.entries(rows)) {
    await backendClient
      .from(table as 'hub_contacts')
      .insert(all.map((row) => ({ workspace_id, ...row })))
      .throwOnError()
  }
  const { data } = await backendClient
    .rpc('get_crm_counts_fast', { p_workspace_id: workspace_id })
    .single()
    .throwOnError()
  const { contacts, companies, tasks, meetings } = await fetchCrmCountsFallback(workspace_id)
  expect([contacts, companies, tasks, meetings]).toEqual([2, 1, 1, 1])
  expect([data.contacts_count, data.companies_count, data.tasks_count, data.meetings_count]).toEqual([2, 1, 1, 1])
})
