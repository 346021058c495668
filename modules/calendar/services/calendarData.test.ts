import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newTeam } from '~/tools/testPeople'
import { calendarEventsQuery } from './calendarData'

it('leaves out what a guest has called off, until they can come after all', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { userId, email, password } = people.owner
  await backendClient.auth.signInWithPassword({ email, password })
  const [start_time, end_time] = ['2031-05-14T13:00:00Z', '2031-05-14T13:30:00Z']
  const event = { workspace_id: workspaceId, user_id: userId, title: 'Tour', start_time, end_time }
  const guests = { invitee_emails: ['ingrid@nordhem.example'] }
  const planned = backendClient.from('mail_calendar_events').insert({ ...event, ...guests })
  const { data } = await planned.select('meeting_id').single().throwOnError()
  const shown = async () => {
    const time = { fromISO: start_time, toISO: end_time }
    const events = await new QueryClient().fetchQuery(calendarEventsQuery(workspaceId, userId, time))
    return events.map(({ title }) => title)
  }
  const meeting = (status: string) =>
    backendItself().from('meetings').update({ status }).eq('id', data.meeting_id!).throwOnError()
  expect(await shown()).toEqual(['Tour'])
  await meeting('cancelled')
  expect(await shown()).toEqual([])
  await meeting('scheduled')
  expect(await shown()).toEqual(['Tour'])
})
