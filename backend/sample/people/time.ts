import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

/** From when to when, what was done, and in which project. */
type Piece = [from: string, until: string, words: string, project?: string]

const days: Record<string, Piece[][]> = {
  'Maya Okafor': [
    [
      ['08:30', '11:45', 'Autumn glazes: choose the four colours with Aiko'],
      ['12:30', '16:15', 'Retail offer for Nordhem Living', 'Nordhem launch'],
    ],
    [
      ['08:15', '10:00', 'Budget for the spring fair', 'Spring fair, Oslo'],
      ['10:00', '16:00', 'Visit to the new shop with Oskar'],
    ],
  ],
  'Samir Haddad': [
    [['06:00', '14:30', 'Early shift, kiln two', 'Kiln maintenance']],
    [['06:00', '15:45', 'Repair of the burner with Bilal']],
  ],
  'Bilal Khan': [[['14:00', '22:00', 'Late shift, kilns one and three']]],
  'Tomas Novak': [
    [['06:00', '14:00', 'Early shift, loading']],
    [['22:00', '06:00', 'Night firing of the large bowls']],
  ],
  'Ida Solheim': [[['08:00', '14:30', 'Glazing under instruction']]],
  'Priya Raman': [
    [
      ['09:00', '12:00', 'Photos and texts for the fair', 'Spring fair, Oslo'],
      ['12:45', '17:00', 'Campaign for Nordhem Living', 'Nordhem launch'],
    ],
  ],
  'Jonas Lind': [[['08:00', '16:30', 'Calls with retailers in Bergen', 'Nordhem launch']]],
}

const weekdayOf = (start: SampleStart, offset: number) => new Date(start.day(offset)).getUTCDay() || 7
/** How far the Monday of last week lies back. */
const lastMonday = (start: SampleStart) => -6 - weekdayOf(start, 0)
const workdaysBefore = (start: SampleStart) =>
  Array.from({ length: 14 }, (_, index) => index - 14).filter((offset) => weekdayOf(start, offset) < 6)

const flag = {
  risk: 'medium',
  zeroActivity: true,
  noProductivity: true,
  possibleBot: false,
  confirmedRealDespiteIdle: false,
  note: 'Flagged: no recorded platform activity for the whole session; little or no productive output detected.',
}

function entryRows(start: SampleStart) {
  const entry = (name: string, day: number, [from, until, description, project]: Piece) => {
    const isFlagged = name === 'Tomas Novak' && day === workdaysBefore(start).at(-1)
    return {
      id: sampleId(`Hours of ${name} ${day} ${from}`),
      workspace_id: halden,
      user_id: sampleId(name),
      description,
      source: 'manual',
      project_id: project ? sampleId(project) : null,
      is_billable: project === 'Nordhem launch',
      hourly_rate: project === 'Nordhem launch' ? 95 : null,
      start_time: start.at(day, from),
      end_time: until ? start.at(until <= from ? day + 1 : day, until) : null,
      ai_review_score: isFlagged ? 30 : null,
      internal_flags: isFlagged ? { ...flag, at: start.at(day, until) } : null,
    }
  }
  const past = Object.entries(days).flatMap(([name, patterns]) =>
    workdaysBefore(start).flatMap((day, index) =>
      (patterns[index % patterns.length] ?? []).map((piece) => entry(name, day, piece)),
    ),
  )
  return [...past, { ...entry('Bilal Khan', 0, ['06:00', '', 'Cleaning kiln one']), source: 'timer' }]
}

export default sample({
  rows: (start) => {
    const sheet = (name: string, hours: number, isPaid = false) => ({
      id: sampleId(`Timesheet of ${name}`),
      workspace_id: halden,
      user_id: sampleId(name),
      period_start: start.day(lastMonday(start)),
      period_end: start.day(lastMonday(start) + 6),
      total_seconds: hours * 3600,
      status: isPaid ? 'approved' : 'submitted',
      notes: isPaid ? null : 'On Wednesday I stayed for the delivery',
      reviewed_at: isPaid ? start.at(0, '08:00') : null,
      ready_to_pay: isPaid,
    })
    const entries = entryRows(start)
    return {
      time_entries: entries,
      // The same job writes both.
      time_entry_reviews: entries
        .filter(({ ai_review_score }) => ai_review_score)
        .map(({ id, ai_review_score }) => ({
          time_entry_id: id,
          workspace_id: halden,
          score: ai_review_score,
          feedback: 'It says what you did, but not what came of it',
          suggestions: ['Name the kiln and how many pieces went in'],
        })),
      timesheet_submissions: [sheet('Bilal Khan', 40), sheet('Priya Raman', 36.25, true)],
      overtime_rules: [
        {
          id: sampleId('Overtime Norway'),
          workspace_id: halden,
          name: 'Norway',
          country_code: 'NO',
          daily_threshold_hours: 9,
          weekly_threshold_hours: 40,
          daily_overtime_rate: 1.4,
          weekly_overtime_rate: 1.4,
          max_weekly_hours: 50,
        },
      ],
    }
  },
})
