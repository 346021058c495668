/*
 * Loads the staff records: departments, employees, pay history, log entries, a contract template
 * and pay bands. Two lists of tuples feed it, one for Oslo and one for Melbourne, and a shared
 * helper turns a tuple into the columns that both have in common. Ids are derived from names, so
 * managers, history and log entries refer to an employee by building the same text again. Dates
 * are counted back from the start day.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** Since how many days they are here, what they earn in a year, and the street in which they live. */
type Job = [name: string, job: string, department: string, days: number, pay: number, street: string, leader?: string]

/**
 * The last entry names the leader, spelled exactly as in that person's own tuple, because
 * reports_to is built from it. Maya has none and gets null. Pay is for a year, except Ida's 18.45,
 * which is for an hour: the checks on her name below set the frequency to match.
 */
const jobs: Job[] = [
  ['Maya Okafor', 'Founder', 'Management', 3290, 78_400.5, 'Markveien 12'],
  ['Jonas Lind', 'Head of sales', 'Sales', 2380, 64_250.75, 'Toftes gate 31', 'Maya Okafor'],
  ['Priya Raman', 'Sales and marketing', 'Sales', 1115, 52_180.4, 'Vogts gate 8', 'Jonas Lind'],
  ['Samir Haddad', 'Head of operations', 'Operations', 2920, 66_900.25, 'Trondheimsveien 44', 'Maya Okafor'],
  ['Aiko Maeda', 'Glaze designer', 'Studio', 1830, 55_320.6, 'Seilduksgata 5', 'Maya Okafor'],
  ['Elin Berg', 'Accountant', 'Finance', 1460, 57_640.15, 'Sannergata 17', 'Maya Okafor'],
  ['Leila Hassan', 'People manager', 'People', 1210, 58_730.9, 'Herslebs gate 22', 'Maya Okafor'],
  ['Oskar Nyman', 'Shop manager', 'Shop', 980, 47_510.35, 'Thorvald Meyers gate 60', 'Maya Okafor'],
  ['Nadia Rossi', 'Customer support', 'Sales', 640, 44_870.2, 'Darres gate 3', 'Jonas Lind'],
  ['Freya Holm', 'Photographer', 'Studio', 720, 46_290.45, 'Schleppegrells gate 19', 'Maya Okafor'],
  ['Marco Conti', 'Warehouse keeper', 'Operations', 850, 42_360.1, 'Rodeløkka 7', 'Samir Haddad'],
  ['Bilal Khan', 'Kiln operator', 'Operations', 1640, 45_980.65, 'Lakkegata 28', 'Samir Haddad'],
  ['Tomas Novak', 'Kiln operator', 'Operations', 410, 43_750.3, 'Gøteborggata 11', 'Samir Haddad'],
  ['Ida Solheim', 'Apprentice', 'Operations', 62, 18.45, 'Hagegata 40', 'Samir Haddad'],
]
/**
 * Kept apart because these two have no login and belong to another entity, country and currency.
 * Their leaders are in the Oslo list. Departments are collected from the Oslo list only, so a
 * department named just here would get no row in hr_departments.
 */
const melbourne: Job[] = [
  ['Zoë Clarke', 'Sales representative', 'Sales', 530, 81_460.8, '15 Gum Street', 'Jonas Lind'],
  ['Owen Tran', 'Warehouse keeper', 'Operations', 320, 68_290.55, '4 Harbour Road', 'Samir Haddad'],
]

export default sample({
  rows: (start) => {
    // Fills the columns that both lists share; the two callers below add login, email, country,
    // currency and entity. Days are counted back, so Ida's 62 becomes start.day(-62).
    const employee = ([name, job_title, department, days, salary_amount, address_line_1, leader]: Job) => ({
      id: sampleId(`Employee ${name}`),
      workspace_id: halden,
      legal_name: name,
      job_title,
      department,
      address_line_1,
      salary_amount,
      salary_frequency: name === 'Ida Solheim' ? 'hourly' : 'annual',
      start_date: start.day(-days),
      employment_type: name === 'Ida Solheim' ? 'intern' : 'full_time',
      employment_status: 'active',
      time_tracking_enabled: true,
      contracted_hours: name === 'Ida Solheim' || name === 'Freya Holm' ? 32 : 40,
      reports_to: leader ? sampleId(`Employee ${leader}`) : null,
    })
    // The Set drops repeated departments, so the fourteen Oslo tuples give seven rows, and no id
    // comes twice. Employees carry the department as its name, not its id, so the spelling has to
    // agree.
    return {
      hr_departments: [...new Set(jobs.map(([, , name]) => name))].map((name) => ({
        id: sampleId(`Department ${name}`),
        workspace_id: halden,
        name,
      })),
      employees: [
        ...jobs.map((job) => ({
          ...employee(job),
          user_id: sampleId(job[0]),
          email: `${job[0].split(' ')[0]?.toLowerCase()}@halden.example`,
          country: 'NO',
          city: 'Oslo',
          salary_currency: 'EUR',
          entity_id: sampleId('Halden Ceramics AS'),
        })),
        ...melbourne.map((job) => ({
          ...employee(job),
          user_id: null,
          email: `${job[0].split(' ')[0]?.toLowerCase().replace('ë', 'e')}@melbourne.example`,
          country: 'AU',
          city: 'Melbourne',
          salary_currency: 'AUD',
          entity_id: sampleId('Halden Ceramics Pty Ltd'),
        })),
      ],
      employee_compensation_history: [...jobs, ...melbourne].flatMap(([name, , , days, pay]) => {
        // Builds one history entry for the person at hand. The label is part of the id, which
        // keeps 'First pay' and 'Raised pay' of one person apart. The currency depends on whether
        // the name is in the Melbourne list.
        const earned = (id: string, since: number, salary_amount: number, change_reason: string) => ({
          id: sampleId(`${id} of ${name}`),
          workspace_id: halden,
          employee_id: sampleId(`Employee ${name}`),
          effective_date: start.day(-since),
          salary_amount,
          salary_currency: melbourne.some(([one]) => one === name) ? 'AUD' : 'EUR',
          salary_frequency: name === 'Ida Solheim' ? 'hourly' : 'annual',
          change_reason,
        })
        // The raise below is dated 300 days ago, so it must not reach anyone who came after that.
        // With the limit at 700, Nadia (640 days) gets one entry at today's pay, and Freya (720)
        // gets two.
        if (days < 700) return [earned('First pay', days, pay, 'Start')]
        // First pay is 92 % of today's. Multiplying by 92 gives hundredths, which are rounded
        // before the division, so two decimals remain: Maya's 78,400.5 gives 7,212,846 and then
        // 72,128.46.
        const first = Math.round(pay * 92) / 100
        // The raised entry carries the same amount as the employee row, so the history ends at the
        // pay that is shown there.
        return [earned('First pay', days, first, 'Start'), earned('Raised pay', 300, pay, 'Yearly review')]
      }),
      // Nobody writes the log for rows that are loaded.
      hr_audit_log: [...jobs, ...melbourne].map(([name, , , days]) => ({
        id: sampleId(`File of ${name}`),
        workspace_id: halden,
        event_type: 'EMPLOYEE_CREATED',
        entity_type: 'employee',
        entity_id: sampleId(`Employee ${name}`),
        employee_id: sampleId(`Employee ${name}`),
        actor_id: sampleId('Leila Hassan'),
        actor_name: 'Leila Hassan',
        created_at: start.at(-days, '09:00'),
      })),
      employment_arrangements: [
        {
          id: sampleId('Arrangement, full time in Oslo'),
          workspace_id: halden,
          name: 'Full time, Norway',
          contract_type: 'full_time',
          entity_id: sampleId('Halden Ceramics AS'),
          annual_leave_days: 25,
          sick_leave_days: 16,
          maternity_leave_days: 126,
          paternity_leave_days: 105,
          probation_months: 6,
          notice_period_months: 1,
          leave_carry_over: true,
          max_carry_over_days: 10,
          content: `<h1>Employment contract</h1><p>Between {{company_legal_name}}, {{company_address}}, and {{employee_name}}, {{employee_address}}.</p>
<h2>Work</h2><p>{{employee_name}} begins on {{start_date}} as {{job_title}} in {{department}}. The first six months are a trial period.</p>
<h2>Pay</h2><p>{{salary}}. It is paid on the last working day of each month.</p>
<h2>Leave</h2><p>25 working days a year. Public holidays are free.</p>
<h2>End</h2><p>Both sides give one month’s notice. The law of {{governing_law}} applies.</p>`,
        },
      ],
      compensation_bands: [
        { name: 'Operations', min_amount: 38_000, max_amount: 52_000 },
        { name: 'Sales', min_amount: 42_000, max_amount: 66_000 },
        { name: 'Studio', min_amount: 44_000, max_amount: 60_000 },
      ].map(({ name, ...band }) => ({
        ...band,
        id: sampleId(`Pay in ${name}`),
        workspace_id: halden,
        department: name,
        currency: 'EUR',
      })),
    }
  },
})
