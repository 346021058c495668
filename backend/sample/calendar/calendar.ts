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
  isPrivate?: boolean
}

const maya = 'Maya Okafor'
const aiko = 'Aiko Maeda'
const samir = 'Samir Haddad'

const events: Event[] = [
  { title: 'Week planning', owner: maya, days: [-3], time: ['09:00', '10:00'] },
  { title: 'Price list', owner: maya, days: [-3], time: ['14:00', '15:00'] },
  { title: 'Approvals with Samir', owner: maya, invited: [samir], days: [-1], time: ['09:30', '10:30'] },
  { title: 'Week review', owner: maya, days: [1], time: ['14:00', '15:00'] },
  { title: 'Glaze tests', owner: aiko, days: [-3], time: ['10:30', '12:00'] },
  { title: 'Test firing', owner: aiko, days: [-1], time: ['11:00', '12:30'] },
  { title: 'Test tiles', owner: aiko, days: [1], time: ['09:30', '11:00'] },
  { title: 'Clay delivery', owner: samir, days: [-2], time: ['13:00', '15:00'] },
  { title: 'Dentist', owner: samir, days: [-1], time: ['11:00', '12:00'], isPrivate: true },
  { title: 'Kiln check', owner: samir, days: [1], time: ['09:00', '12:00'] },
  { title: 'Kiln maintenance', owner: samir, invited: [maya, 'Bilal Khan', 'Tomas Novak'], days: [1] },
  {
    title: 'Spring fair, Oslo',
    owner: maya,
    invited: [aiko, 'Oskar Nyman', 'Ida Solheim'],
    days: [5, 7],
    time: ['09:00', '17:30'],
    location: 'Hall 3, booth 214',
  },
  { title: 'Quarterly review', owner: 'Elin Berg', invited: [maya, samir], days: [7], time: ['13:00', '14:00'] },
]

function eventRow({ title, owner, invited = [], days, time, location, isPrivate }: Event, start: SampleStart) {
  const [first, last = first] = days
  const [from, until] = time ?? ['00:00', '00:00']
  return {
    id: sampleId(`Event ${title}`),
    workspace_id: halden,
    user_id: sampleId(owner),
    title,
    location,
    timezone: 'Europe/Oslo',
    all_day: !time,
    visibility: isPrivate ? 'private' : 'default',
    start_time: start.at(first, from),
    end_time: start.at(time ? last : last + 1, until),
    invited_member_ids: invited.map(sampleId),
  }
}

type Shared = [title: string, day: number, from: string, until: string]
const shared = ([title, day, from, until]: Shared, start: SampleStart) => ({
  id: sampleId(`Shared event ${title}`),
  workspace_id: halden,
  title,
  start_date: start.at(day, from),
  end_date: start.at(day, until),
})

const ofOperations: Shared[] = [
  ['Pickup, Brevik Shipping', 0, '12:30', '13:00'],
  ['Stocktaking', 4, '08:00', '12:00'],
]
const ofCustomers: Shared[] = [
  ['Studio visit, Restaurant Havn', -2, '09:00', '10:30'],
  ['Breakfast bowls, Hotel Marés', -1, '14:00', '15:00'],
]

export default sample({
  rows: (start) => ({
    mail_calendar_events: events.map((event) => eventRow(event, start)),
    calendar_events: ofOperations.map((event) => shared(event, start)),
    hub_calendar_events: ofCustomers.map((event) => shared(event, start)),
  }),
  // One invitation of Maya's is still open, and one of her guests would like another time.
  async afterwards(sql, start) {
    await sql.query(
      `update mail_calendar_event_invitees set status = 'accepted', responded_at = now()
       where workspace_id = $1 and event_id <> $2`,
      [halden, sampleId('Event Quarterly review')],
    )
    await sql.query(
      `update mail_calendar_event_invitees set status = 'proposed', proposed_start = $3, proposed_end = $4
       where event_id = $1 and invitee_user_id = $2`,
      [sampleId('Event Prices for the fair'), sampleId('Elin Berg'), start.at(1, '15:30'), start.at(1, '16:00')],
    )
  },
})
