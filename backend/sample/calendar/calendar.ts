import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Event = {
  title: string
  owner: string
  invited?: string[]
  /** Counted from today, with the last day when there are several. */
  days: [first: number, last?: number]
  /** Without a time it takes whole days. */
  time?: [from: string, until: string]
  location?: string
  category?: string
}

const maya = 'Maya Okafor'

const events: Event[] = [
  { title: 'Kiln maintenance', owner: 'Samir Haddad', invited: [maya, 'Bilal Khan', 'Tomas Novak'], days: [1] },
  {
    title: 'Spring fair, Oslo',
    owner: maya,
    invited: ['Aiko Maeda', 'Oskar Nyman', 'Ida Solheim'],
    days: [5, 7],
    time: ['09:00', '17:30'],
    location: 'Hall 3, booth 214',
  },
  {
    title: 'Quarterly review',
    owner: 'Elin Berg',
    invited: [maya, 'Samir Haddad'],
    days: [7],
    time: ['13:00', '14:00'],
  },
  { title: "Jonas Lind's birthday", owner: maya, days: [12], category: 'birthday' },
  { title: "Freya Holm's birthday", owner: maya, days: [23], category: 'birthday' },
]

function eventRow({ title, owner, invited = [], days, time, ...more }: Event, start: SampleStart) {
  const [first, last = first] = days
  const [from, until] = time ?? ['00:00', '00:00']
  return {
    id: sampleId(`Event ${title}`),
    workspace_id: halden,
    user_id: sampleId(owner),
    title,
    location: more.location,
    category: more.category,
    timezone: 'Europe/Oslo',
    all_day: !time,
    start_time: start.at(first, from),
    end_time: start.at(time ? last : last + 1, until),
    invited_member_ids: invited.map(sampleId),
  }
}

export default sample({
  rows: (start) => ({ mail_calendar_events: events.map((event) => eventRow(event, start)) }),
})
