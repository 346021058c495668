import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const session = sampleId('Times for the fair')

/** Who has time, by the day of the week and the hour in Oslo. */
const guests: [name: string, email: string, hours: [day: number, hour: number][]][] = [
  [
    'Ingrid Solberg',
    'ingrid@nordhem.example',
    [
      [0, 10],
      [0, 11],
      [2, 13],
      [3, 9],
      [3, 10],
    ],
  ],
  [
    'Henrik Dahl',
    'henrik@nordhem.example',
    [
      [0, 11],
      [1, 14],
      [3, 10],
      [3, 11],
    ],
  ],
  [
    'Clara Marés',
    'clara@hotelmares.example',
    [
      [0, 11],
      [2, 13],
      [3, 10],
    ],
  ],
]

/** Maya looks for a time with people outside; three have answered. */
export default sample({
  rows: (start) => ({
    mail_scheduling_sessions: [
      {
        id: session,
        workspace_id: halden,
        created_by: sampleId('Maya Okafor'),
        title: 'Stand at the fair',
        first_day: start.day(5),
        timezone: 'Europe/Oslo',
        invited: [...guests.map(([, email]) => email), 'samuel@brevik.example'],
      },
    ],
    mail_group_participants: guests.map(([name, email, hours]) => ({
      id: sampleId(`Times of ${name}`),
      workspace_id: halden,
      session_id: session,
      name,
      email,
      timezone: 'Europe/Oslo',
      available_slots: hours.map(([day, hour]) => ({
        start: start.at(5 + day, `${String(hour).padStart(2, '0')}:00`),
        end: start.at(5 + day, `${hour + 1}:00`),
      })),
    })),
  }),
})
