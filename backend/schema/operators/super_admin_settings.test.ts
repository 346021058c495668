import { expect, it } from 'vitest'
import { backendItself, newPerson, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

it('mails an event of the platform to the operators who chose it, for as long as they run it', async () => {
  const backend = backendItself()
  const people = await Promise.all([newPerson('Robin'), newPerson('Kim'), newPerson('Toni')])
  const [chosen, other, former] = people
  await backend
    .from('platform_users')
    .insert(people.map(({ userId: user_id }) => ({ user_id })))
    .throwOnError()
  const listen = ({ client, userId: user_id }: (typeof people)[number], choice: object) =>
    client
      .from('super_admin_settings')
      .insert({ user_id, ...choice })
      .throwOnError()
  const admin_notification_email = `${crypto.randomUUID()}@people.example`
  await listen(chosen, { notify_enterprise_leads: true, admin_notification_email })
  await listen(other, { notify_payments: true })
  await listen(former, { notify_enterprise_leads: true })
  await backend.from('platform_users').update({ is_active: false }).eq('user_id', former.userId).throwOnError()

  const request = { name: 'Åse Lund', email: other.email, message: 'We are 400 people' }
  await newVisitor().from('chat_leads').insert(request).throwOnError()
  await runJobs('tell-operators')
  expect(await sentTo(admin_notification_email)).toMatchObject([
    { subject: 'Åse Lund asks about the platform', text: 'We are 400 people' },
  ])
  for (const { email } of [other, former]) {
    expect((await sentTo(email)).filter(({ subject }) => subject.includes('asks about'))).toEqual([])
  }
})

it('warns of a workspace that invites far more than others, until an operator has dealt with it', async () => {
  const backend = backendItself()
  const operator = await newPerson('Robin')
  await backend.from('platform_users').insert({ user_id: operator.userId, role: 'operations' }).throwOnError()
  const teams = await Promise.all(Array.from({ length: 3 }, () => newTeam()))
  const [loud] = teams.map(({ workspaceId }) => workspaceId)
  const counts = teams.map(({ workspaceId: workspace_id }, at) => ({ workspace_id, daily_count: at === 0 ? 900 : 2 }))
  await backend.from('invite_rate_limits').insert(counts).throwOnError()
  const warnings = async () => {
    await runJobs('count-workspaces', new Date(Date.now() + 2 * 86_400_000))
    const { data } = await operator.client.rpc('get_open_warnings').throwOnError()
    return data.filter(({ workspace_id }) => teams.some(({ workspaceId }) => workspaceId === workspace_id))
  }
  const [warning, ...others] = await warnings()
  expect([warning, others]).toMatchObject([{ workspace_id: loud, kind: 'invites', amount: 900 }, []])
  const { data } = await operator.client.from('abuse_flags').update({ resolved: true }).eq('id', warning!.id).select()
  expect(data).toHaveLength(1)
  expect(await warnings()).toEqual([])
})
