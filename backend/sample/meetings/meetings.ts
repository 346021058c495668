import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Meeting = {
  title: string
  host: string
  guests: string[]
  at: [day: number, from: string, until: string]
  weeklySince?: number
}

const maya = 'Maya Okafor'

const meetings: Meeting[] = [
  {
    title: 'Kiln schedule, weekly',
    host: 'Samir Haddad',
    guests: [maya, 'Bilal Khan', 'Tomas Novak', 'Aiko Maeda'],
    at: [0, '09:30', '10:00'],
    weeklySince: 3 * 52,
  },
  { title: 'Nordhem Living: store launch', host: maya, guests: ['Jonas Lind'], at: [0, '11:00', '12:00'] },
  { title: 'Glaze review with Aiko', host: 'Aiko Maeda', guests: [maya], at: [0, '14:15', '15:00'] },
  { title: 'Prices for the fair', host: maya, guests: ['Oskar Nyman', 'Elin Berg'], at: [0, '16:00', '16:30'] },
]

/** As in the address of the room: three groups of letters. */
function codeOf(title: string): string {
  const letters = sampleId(title)
    .replace(/\W/g, '')
    .replace(/\d/g, (digit) => 'klmnpqrstu'.charAt(Number(digit)))
  return [letters.slice(0, 3), letters.slice(3, 7), letters.slice(7, 10)].join('-')
}

const meetingRow = ({ title, host, at: [day, from], weeklySince = 0 }: Meeting, start: SampleStart) => ({
  id: sampleId(`Meeting ${title}`),
  workspace_id: halden,
  title,
  meeting_code: codeOf(title),
  status: 'scheduled',
  host_id: sampleId(host),
  related_deal_id: title.startsWith('Nordhem') ? sampleId('Retail launch, 14 stores') : null,
  scheduled_at: start.at(day - weeklySince * 7, from),
  created_by: sampleId(host),
  created_at: start.at(day - 6, '13:00'),
})

const participantRows = ({ title, host, guests }: Meeting) =>
  [host, ...guests].map((name) => ({
    id: sampleId(`${name} in ${title}`),
    meeting_id: sampleId(`Meeting ${title}`),
    user_id: sampleId(name),
    display_name: name,
    role: name === host ? 'host' : 'participant',
    status: 'invited',
  }))

/** Everybody who is asked finds the meeting in the calendar. A series stands there by its first date. */
const eventRow = ({ title, host, guests, at: [day, from, until], weeklySince = 0 }: Meeting, start: SampleStart) => ({
  id: sampleId(`Event ${title}`),
  workspace_id: halden,
  user_id: sampleId(host),
  title,
  meeting_id: sampleId(`Meeting ${title}`),
  meeting_code: codeOf(title),
  timezone: 'Europe/Oslo',
  start_time: start.at(day - weeklySince * 7, from),
  end_time: start.at(day - weeklySince * 7, until),
  recurrence: weeklySince > 0 ? 'weekly' : null,
  invited_member_ids: guests.map(sampleId),
})

export default sample({
  rows: (start) => ({
    meetings: meetings.map((meeting) => meetingRow(meeting, start)),
    video_meeting_participants: meetings.flatMap(participantRows),
    mail_calendar_events: meetings.map((meeting) => eventRow(meeting, start)),
  }),
})
