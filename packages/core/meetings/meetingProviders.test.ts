import { expect, it } from 'vitest'
import { toCalendarMeeting } from './calendarMeeting'
import { detectMeetingProvider } from './meetingProviders'

it.each([
  ['https://Meet.Google.com/abc-defg-hij', 'Google Meet', true],
  ['https://us02web.zoom.us/j/1', 'Zoom', true],
  ['https://teams.live.com/meet/9', 'Teams', true],
  ['/chat/meet/abc-defg-hij', 'Zorvex', false],
  ['https://kiln.example/chat/huddle/1', 'Zorvex', false],
  ['https://video.example/room', 'Online', true],
  ['', undefined, undefined],
])('knows the service behind %j', (link, name, recordable) => {
  const provider = detectMeetingProvider(link)
  expect([provider?.name, provider?.recordable]).toEqual([name, recordable])
})

it('reads events of Google Calendar, whole days and links in any place', () => {
  const day = toCalendarMeeting({
    id: 'a',
    start: { date: '2026-05-14' },
    end: { date: '2026-05-15' },
    location: 'Kaigata 2',
  })
  expect(day).toMatchObject({ id: 'google-a', title: 'Meeting', isAllDay: true, url: null })
  expect([day.start, day.end]).toEqual([new Date(2026, 4, 14), new Date(2026, 4, 15)])
  const entryPoints = [
    { entryPointType: 'phone', uri: 'tel:1' },
    { entryPointType: 'video', uri: 'https://meet.example/x' },
  ]
  const start = { dateTime: '2026-05-14T09:00:00+02:00' }
  expect(
    toCalendarMeeting({ id: 'b', start, location: 'https://zoom.us/j/1', conferenceData: { entryPoints } }),
  ).toMatchObject({ url: 'https://meet.example/x', isAllDay: false, end: null })
  expect(toCalendarMeeting({ id: 'c', start, location: 'https://zoom.us/j/1' }).url).toBe('https://zoom.us/j/1')
})
