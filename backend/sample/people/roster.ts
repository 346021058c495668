import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const hall = sampleId('Kiln hall')
const store = sampleId('Warehouse')
const shifts = [
  ['Early', 'amber', '06:00', '14:00', hall],
  ['Late', 'blue', '14:00', '22:00', hall],
  ['Night', 'purple', '22:00', '06:00', hall],
  ['Day', 'teal', '08:00', '16:00', store],
] as const

/** Monday to Sunday; E for Early and so on. */
const week: Record<string, string> = {
  'Samir Haddad': 'E E E E E - -',
  'Bilal Khan': 'L L L L L - -',
  'Tomas Novak': 'E E N N - E -',
  'Ida Solheim': 'E E - E - - -',
  'Aiko Maeda': '- L L L - - -',
  'Freya Holm': 'D D D D D - -',
  'Marco Conti': 'D D D D D - -',
}
const duties = ['Read the temperatures', 'Check the gas sensors', 'Sweep around the kilns']
const shiftId = (letter: string) => sampleId(`Shift ${shifts.find(([name]) => name.startsWith(letter))?.[0]}`)

/** What is done in each early shift, and in the one that is under way. */
function dutyRows(start: SampleStart) {
  const row = { workspace_id: halden, shift_id: null, roster_assignment_id: null, is_completed: false }
  const underWay = assignmentRows(start).filter(
    ({ status, shift_id }) => status === 'started' && shift_id === shiftId('E'),
  )
  return duties.flatMap((title, sort_order) => [
    { ...row, id: sampleId(`Duty ${title}`), shift_id: shiftId('E'), title, sort_order },
    ...underWay.map(({ id }) => ({
      ...row,
      id: sampleId(`Duty ${title} today`),
      roster_assignment_id: id,
      title,
      sort_order,
      is_completed: sort_order === 0,
    })),
  ])
}

function assignmentRows(start: SampleStart) {
  const monday = 1 - (new Date(start.day(0)).getUTCDay() || 7)
  /** Who is in, and who came late; all others are still to come. */
  const today: Record<string, { status: string; actual_start: string }> = {
    'Samir Haddad': { status: 'started', actual_start: start.at(0, '06:01') },
    'Marco Conti': { status: 'started', actual_start: start.at(0, '08:20') },
  }
  return [0, 7].flatMap((later) =>
    Object.entries(week).flatMap(([name, letters]) =>
      letters.split(' ').flatMap((letter, index) => {
        const day = monday + later + index
        if (letter === '-') return []
        return [
          {
            id: sampleId(`Shift of ${name} ${later + index}`),
            workspace_id: halden,
            employee_id: sampleId(`Employee ${name}`),
            shift_id: shiftId(letter),
            date: start.day(day),
            ...(day === 0 ? (today[name] ?? { status: 'scheduled' }) : { status: day < 0 ? 'completed' : 'scheduled' }),
          },
        ]
      }),
    ),
  )
}

export default sample({
  rows: (start) => ({
    plotvex_sites: [
      { id: store, workspace_id: halden, name: 'Warehouse', site_type: 'warehouse', city: 'Oslo', country: 'NO' },
    ],
    workforce_shifts: shifts.map(([name, color, start_time, end_time, site_id]) => ({
      id: sampleId(`Shift ${name}`),
      workspace_id: halden,
      name,
      short_code: name.slice(0, 3).toUpperCase(),
      color,
      start_time,
      end_time,
      break_duration_minutes: 30,
      site_id,
    })),
    workforce_roster_assignments: assignmentRows(start),
    workforce_staffing_requirements: [1, 2, 3, 4, 5, 6].flatMap((day) =>
      [
        ['Early', hall, [3, 3, 1, 2, 2, 2][day - 1]],
        ['Late', hall, day === 6 ? 0 : 1],
        ['Day', store, day === 6 ? 0 : 2],
      ].flatMap(([name, site_id, min_staff]) =>
        min_staff
          ? [
              {
                id: sampleId(`Needed ${name} ${day}`),
                workspace_id: halden,
                site_id: String(site_id),
                shift_id: sampleId(`Shift ${name}`),
                day_of_week: day,
                min_staff: Number(min_staff),
              },
            ]
          : [],
      ),
    ),
    workforce_shift_duties: dutyRows(start),
    workforce_swap_requests: [
      {
        id: sampleId('Swap of Tomas'),
        workspace_id: halden,
        roster_assignment_id: sampleId('Shift of Tomas Novak 12'),
        taken_by: sampleId('Employee Ida Solheim'),
        reason: 'My sister gets married',
        status: 'taken',
      },
    ],
    workforce_handover_notes: [
      {
        id: sampleId('Handover kiln two'),
        workspace_id: halden,
        note: 'Kiln two cools slowly. Do not open it before ten.',
        category: 'safety',
        priority: 'high',
        created_by: sampleId('Samir Haddad'),
        created_at: start.at(-1, '14:05'),
      },
    ],
  }),
})
