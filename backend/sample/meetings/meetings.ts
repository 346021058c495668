import { accessSettings } from '~/packages/core/meetings/meetingAccess'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Meeting = {
  title: string
  host: string
  guests: string[]
  at: [day: number, from: string, until: string]
  weeklySince?: number
  isWebinar?: boolean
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

/** On the next Friday, never today: the meetings of today are known. */
const webinar = (start: SampleStart): Meeting => ({
  title: 'Glazing at home',
  host: maya,
  guests: ['Aiko Maeda'],
  at: [(5 - new Date(start.day(0)).getUTCDay() + 7) % 7 || 7, '17:00', '17:45'],
  isWebinar: true,
})

type PastMeeting = {
  title: string
  day: number
  from: string
  until: string
  /** The host first. */
  people: string[]
  /** Who was asked and did not come. */
  missing?: string[]
  guest?: string
}

const [samir, aiko, jonas, elin] = ['Samir Haddad', 'Aiko Maeda', 'Jonas Lind', 'Elin Berg']

/** What was talked about lately, and who came. */
const past: PastMeeting[] = [
  { title: 'Nordhem launch, preparation', day: -1, from: '15:30', until: '15:54', people: [maya, jonas, samir] },
  { title: 'Autumn glazes, first look', day: -2, from: '10:00', until: '10:42', people: [aiko, maya, 'Freya Holm'] },
  {
    title: 'Packaging samples',
    day: -3,
    from: '14:30',
    until: '15:05',
    people: [maya, 'Oskar Nyman'],
    missing: [elin],
  },
  {
    title: 'Shelf displays in oak',
    day: -6,
    from: '09:00',
    until: '09:48',
    people: [jonas, maya],
    guest: 'Ingrid Solberg',
  },
  { title: 'Books of the month', day: -7, from: '11:00', until: '11:31', people: [elin, maya] },
  { title: 'Kiln 3, what broke', day: -8, from: '08:30', until: '08:52', people: [samir, 'Bilal Khan', 'Tomas Novak'] },
  { title: 'Photos for the web shop', day: -10, from: '13:00', until: '13:40', people: ['Freya Holm', aiko] },
  {
    title: 'Spring fair, booth plan',
    day: -13,
    from: '10:00',
    until: '11:04',
    people: [maya, 'Oskar Nyman', 'Ida Solheim'],
  },
  { title: 'Prices for hotels', day: -15, from: '15:00', until: '15:37', people: [jonas, elin, maya] },
  {
    title: 'Shifts in the kiln hall',
    day: -17,
    from: '09:00',
    until: '09:26',
    people: [samir, 'Bilal Khan'],
    missing: ['Tomas Novak'],
  },
  { title: 'New drying racks', day: -21, from: '10:30', until: '11:02', people: [samir, elin], guest: 'Henrik Dahl' },
  { title: 'Plans for the winter', day: -28, from: '13:00', until: '14:12', people: [maya, samir, aiko, jonas, elin] },
]

function pastRow({ title, day, from, until, people: [host = maya] }: PastMeeting, start: SampleStart) {
  return {
    id: sampleId(`Meeting ${title}`),
    workspace_id: halden,
    title,
    meeting_code: codeOf(title),
    status: 'ended',
    host_id: sampleId(host),
    scheduled_at: start.at(day, from),
    started_at: start.at(day, from),
    ended_at: start.at(day, until),
    created_by: sampleId(host),
    created_at: start.at(day - 4, '13:00'),
  }
}

function visitRows({ title, day, from, until, people, missing = [], guest }: PastMeeting, start: SampleStart) {
  const names = [...people, ...missing, ...(guest ? [guest] : [])]
  return names.map((name) => ({
    id: sampleId(`${name} in ${title}`),
    meeting_id: sampleId(`Meeting ${title}`),
    user_id: name === guest ? null : sampleId(name),
    display_name: name,
    role: name === guest ? 'guest' : name === people[0] ? 'host' : 'participant',
    status: missing.includes(name) ? 'invited' : 'joined',
    joined_at: missing.includes(name) ? null : start.at(day, from),
    left_at: missing.includes(name) ? null : start.at(day, until),
  }))
}

/** What was written down there, and is to be done yet. */
const promised = (start: SampleStart) =>
  [
    { text: 'Send Ingrid two samples in oak', assignee: jonas },
    { text: 'Ask the joiner for a price of 40 shelves', assignee: maya },
  ].map(({ text, assignee }) => ({
    id: sampleId(text),
    workspace_id: halden,
    meeting_id: sampleId('Meeting Shelf displays in oak'),
    held_at: start.at(-6, '09:00'),
    created_by: sampleId(jonas),
    created_at: start.at(-6, '09:40'),
    item: {
      id: text.toLowerCase(),
      text,
      type: 'task',
      priority: 'medium',
      dueDate: null,
      assignee,
      assigneeId: sampleId(assignee),
    },
  }))

/** As in the address of the room: three groups of letters. */
function codeOf(title: string): string {
  const letters = sampleId(title)
    .replace(/\W/g, '')
    .replace(/\d/g, (digit) => 'klmnpqrstu'.charAt(Number(digit)))
  return [letters.slice(0, 3), letters.slice(3, 7), letters.slice(7, 10)].join('-')
}

const meetingRow = ({ title, host, at: [day, from], weeklySince = 0, isWebinar }: Meeting, start: SampleStart) => ({
  id: sampleId(`Meeting ${title}`),
  workspace_id: halden,
  title,
  meeting_code: codeOf(title),
  status: 'scheduled',
  host_id: sampleId(host),
  related_deal_id: title.startsWith('Nordhem') ? sampleId('Retail launch, 14 stores') : null,
  scheduled_at: start.at(day - weeklySince * 7, from),
  settings: isWebinar ? { ...accessSettings.workspace, format: 'webinar' } : null,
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
  meeting_link: `/chat/meet/${codeOf(title)}`,
  meeting_provider: 'zorvex',
  timezone: 'Europe/Oslo',
  start_time: start.at(day - weeklySince * 7, from),
  end_time: start.at(day - weeklySince * 7, until),
  recurrence: weeklySince > 0 ? 'weekly' : null,
  invited_member_ids: guests.map(sampleId),
})

/** Maya has answered for her older meetings. One of them was no work. */
const answered = past.filter(({ people, day }) => people.includes(maya) && day < -6)
const isLogged = ({ title }: PastMeeting) => title !== 'Prices for hotels'
const entryOf = ({ title }: PastMeeting) => sampleId(`Hours of ${title}`)

const checkRow = (meeting: PastMeeting, start: SampleStart) => ({
  id: sampleId(`Answer for ${meeting.title}`),
  workspace_id: halden,
  user_id: sampleId(maya),
  meeting_id: sampleId(`Meeting ${meeting.title}`),
  started_at: start.at(meeting.day, meeting.from),
  response: isLogged(meeting) ? 'confirmed' : 'declined',
  time_entry_id: isLogged(meeting) ? entryOf(meeting) : null,
})

function hoursRow(meeting: PastMeeting, start: SampleStart) {
  const [start_time, end_time] = [start.at(meeting.day, meeting.from), start.at(meeting.day, meeting.until)]
  return {
    id: entryOf(meeting),
    workspace_id: halden,
    user_id: sampleId(maya),
    meeting_id: sampleId(`Meeting ${meeting.title}`),
    description: meeting.title,
    start_time,
    end_time,
    duration_seconds: (Date.parse(end_time) - Date.parse(start_time)) / 1000,
    tags: ['meeting'],
    source: 'manual',
  }
}

export default sample({
  rows: (start) => ({
    meetings: [
      ...[...meetings, webinar(start)].map((meeting) => meetingRow(meeting, start)),
      ...past.map((meeting) => pastRow(meeting, start)),
    ],
    video_meeting_participants: [
      ...[...meetings, webinar(start)].flatMap(participantRows),
      ...past.flatMap((meeting) => visitRows(meeting, start)),
    ],
    meeting_guests: past.flatMap(({ title, guest }) =>
      guest
        ? [
            {
              id: sampleId(`Address of ${guest} in ${title}`),
              workspace_id: halden,
              participant_id: sampleId(`${guest} in ${title}`),
              email: `${guest.split(' ')[0]?.toLowerCase()}@nordhem.example`,
            },
          ]
        : [],
    ),
    meeting_promises: promised(start),
    mail_calendar_events: [...meetings, webinar(start)].map((meeting) => eventRow(meeting, start)),
    time_entries: answered.filter(isLogged).map((meeting) => hoursRow(meeting, start)),
    meeting_attendance_checks: answered.map((meeting) => checkRow(meeting, start)),
  }),
})
