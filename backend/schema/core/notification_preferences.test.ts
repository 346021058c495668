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
  expect(first.mail?.subject).toBe('News: mention, and 1 more')

  const { data: matrix } = await client.rpc('my_notification_preferences').throwOnError()
  const wishes = matrix.flatMap(({ category, ...channels }) =>
    Object.entries(channels).map(([channel, enabled]) => ({
      channel,
      category,
      enabled:
        enabled && !(category === 'mention' && channel === 'email') && !(category === 'task' && channel === 'in_app'),
    })),
  )
  await client.rpc('save_notification_preferences', { p_preferences: wishes }).throwOnError()
  await client.from('notifications').delete().eq('user_id', userId).throwOnError()
  const then = await tell('mention', 'task_done', 'security_sign_in')
  expect(then.inApp).toEqual(['mention', 'security_sign_in'])
  expect(then.mail?.subject).toBe('News: security_sign_in')
})
