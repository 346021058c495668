import { expect, it } from 'vitest'
import { backendItself, newPerson, runJobs, sentTo } from '~/tools/testPeople'

const soon = () => new Date(Date.now() + 10 * 60_000)

it('tells each kind of news only where its person wants it, and never hides what is about their safety', async () => {
  const { client, email, userId } = await newPerson()
  const tell = async (...types: string[]) => {
    const rows = types.map((type) => ({ user_id: userId, type, title: `News: ${type}` }))
    await backendItself().from('notifications').insert(rows).throwOnError()
    await runJobs('mail-notifications', soon())
    const { data } = await client.from('notifications').select('type').order('type').throwOnError()
    return { inApp: data.map(({ type }) => type), mail: (await sentTo(email))[0] }
  }
  const first = await tell('mention', 'task_done', 'task_mention')
  expect(first.inApp).toEqual(['mention', 'task_done', 'task_mention'])
  // All came at the same moment.
  expect(first.mail?.subject).toMatch(/^News: \w+, and 2 more$/)

  const { data: matrix } = await client.rpc('my_notification_preferences').throwOnError()
  const wishes = matrix.flatMap(({ category, ...channels }) =>
    Object.entries(channels).map(([channel, enabled]) => ({
      channel,
      category,
      enabled:
        enabled && !(category === 'mention' && channel === 'email') && !(category === 'task' && channel !== 'push'),
    })),
  )
  await client.rpc('save_notification_preferences', { p_preferences: wishes }).throwOnError()
  await client.from('notifications').delete().eq('user_id', userId).throwOnError()
  const then = await tell('mention', 'task_done', 'security_sign_in')
  expect(then.inApp).toEqual(['mention', 'security_sign_in'])
  expect(then.mail?.subject).toBe('News: security_sign_in')
})

it('mails news in the language and by the clock of their reader', async () => {
  const { client, email, userId } = await newPerson()
  const profile_updates = { locale: 'no', timezone: 'America/New_York' }
  await client.functions.invoke('omnar-sdk-profile-update', { body: { profile_updates } })
  const details = { start_time: '2026-12-24T14:00:00Z', end_time: '2026-12-24T15:00:00Z' }
  const rows = [
    { type: 'calendar_invite', title: 'Bo invites you to Glazes', message: 'Thursday', details },
    { type: 'mention', title: 'Bo mentioned you', message: 'Fire the cups', details: null },
  ]
  await backendItself()
    .from('notifications')
    .insert(rows.map((row) => ({ ...row, user_id: userId })))
    .throwOnError()
  await runJobs('mail-notifications', soon())
  const [mail] = await sentTo(email)
  expect(mail?.subject).toMatch(/^Bo (inviterer deg til Glazes|nevnte deg), og 1 til$/)
  expect(mail?.text).toMatch(/24\. des\. 2026, 09:00.10:00/)
})
