import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

const dayIn = (timeZone: string) => new Intl.DateTimeFormat('sv-SE', { timeZone }).format(new Date())
/** At each moment one of them has another day than the server. */
const zones = ['Pacific/Kiritimati', 'Etc/GMT+12']
const zone = zones.find((one) => dayIn(one) !== dayIn('UTC')) ?? ''

it('lets somebody without an account begin on the day that it is for their company', async () => {
  const { workspaceId: workspace_id } = await newTeam('owner')
  const backend = backendItself()
  await backend
    .from('workspaces')
    .update({ settings: { timezone: zone } })
    .eq('id', workspace_id)
    .throwOnError()
  const today = dayIn(zone)
  const tomorrow = new Date(Date.parse(today) + 86_400_000).toISOString().slice(0, 10)
  const people = [today, tomorrow].map((start_date) => ({
    workspace_id,
    legal_name: 'Åse',
    employment_status: 'active',
    start_date,
  }))
  const made = backend.from('employees').insert(people).select('start_date, employment_status').order('start_date')
  const { data } = await made.throwOnError()
  expect(data.map(({ employment_status }) => employment_status)).toEqual(['active', 'onboarding'])
})

it('counts a task as late once its day is over where the company is', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { userId: assigned_to, client } = people.owner
  const backend = backendItself()
  await backend
    .from('workspaces')
    .update({ settings: { timezone: zone } })
    .eq('id', workspace_id)
    .throwOnError()
  const today = dayIn(zone)
  const yesterday = new Date(Date.parse(today) - 86_400_000).toISOString().slice(0, 10)
  const record = { workspace_id, legal_name: 'Åse', user_id: assigned_to }
  await backend.from('employees').insert(record).throwOnError()
  const done = { workspace_id, title: 'Glaze', assigned_to, status: 'done', completed_at: new Date().toISOString() }
  const tasks = [today, yesterday].map((due_date) => ({ ...done, due_date }))
  await backend.from('hub_tasks').insert(tasks).throwOnError()
  const period = { p_workspace_id: workspace_id, p_from: '2000-01-01', p_to: '2100-01-01' }
  const { data } = await client.rpc('get_team_output', period).throwOnError()
  expect(data).toMatchObject([{ completed: 2, on_time: 1, late: 1 }])
})

it('takes the day of the company for what customers and jobs do, and of the person for what they do', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'hr_admin')
  const backend = backendItself()
  await backend
    .from('workspaces')
    .update({ settings: { timezone: zone } })
    .eq('id', workspace_id)
    .throwOnError()
  const hr = people.hr_admin
  await backend.from('profiles').update({ timezone: zone }).eq('user_id', hr.userId).throwOnError()
  const deal = { workspace_id, name: 'Kiln', stage: 'won' }
  const won = await backend.from('hub_deals').insert(deal).select('actual_close_date').single().throwOnError()
  const offer = { workspace_id, title: 'Kiln', items: [] }
  const quote = await backend.from('quotes').insert(offer).select('issue_date').single().throwOnError()
  const person = {
    id: crypto.randomUUID(),
    workspace_id,
    legal_name: 'Åse',
    start_date: '2020-01-01',
    salary_amount: 100,
  }
  await backend.from('employees').insert(person).throwOnError()
  const raise = {
    p_id: crypto.randomUUID(),
    p_employee_id: person.id,
    p_amount: 200,
    p_currency: 'NZD',
    p_frequency: 'monthly',
    p_from: dayIn(zone),
  }
  await hr.client.rpc('change_pay', raise).throwOnError()
  const record = backend.from('employees').select('salary_amount').eq('id', person.id)
  const paid = await record.single().throwOnError()
  await hr.client.from('employees').update({ salary_amount: 300 }).eq('id', person.id).throwOnError()
  const pays = backend.from('employee_compensation_history').select('effective_date').eq('employee_id', person.id)
  const { data: history } = await pays.eq('salary_amount', 300).throwOnError()
  expect([won.data.actual_close_date, quote.data.issue_date, history[0]?.effective_date]).toEqual(
    Array.from({ length: 3 }, () => dayIn(zone)),
  )
  // Where it is a day earlier, what begins tomorrow by the clock of the server has not begun.
  expect(paid.data.salary_amount).toBe(200)
})
