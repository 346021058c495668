import { halden, sample, sampleId } from '~/backend/server/samples/sample'

type Job = [name: string, job: string, department: string, leader?: string]

const jobs: Job[] = [
  ['Maya Okafor', 'Founder', 'Management'],
  ['Jonas Lind', 'Head of sales', 'Sales'],
  ['Priya Raman', 'Sales and marketing', 'Sales', 'Jonas Lind'],
  ['Samir Haddad', 'Head of operations', 'Operations'],
  ['Aiko Maeda', 'Glaze designer', 'Studio'],
  ['Elin Berg', 'Accountant', 'Finance'],
  ['Leila Hassan', 'People manager', 'People'],
  ['Oskar Nyman', 'Shop manager', 'Shop'],
  ['Nadia Rossi', 'Customer support', 'Sales', 'Jonas Lind'],
  ['Freya Holm', 'Photographer', 'Studio'],
  ['Marco Conti', 'Warehouse keeper', 'Operations', 'Samir Haddad'],
  ['Bilal Khan', 'Kiln operator', 'Operations', 'Samir Haddad'],
  ['Tomas Novak', 'Kiln operator', 'Operations', 'Samir Haddad'],
  ['Ida Solheim', 'Apprentice', 'Operations', 'Samir Haddad'],
]
const melbourne: Job[] = [
  ['Zoë Clarke', 'Sales representative', 'Sales', 'Jonas Lind'],
  ['Owen Tran', 'Warehouse keeper', 'Operations', 'Samir Haddad'],
]

const employee = ([name, job_title, department, leader = 'Maya Okafor']: Job) => ({
  id: sampleId(`Employee ${name}`),
  workspace_id: halden,
  legal_name: name,
  job_title,
  department,
  employment_type: 'full_time',
  employment_status: 'active',
  reports_to: name === 'Maya Okafor' ? null : sampleId(`Employee ${leader}`),
})

export default sample({
  rows: () => ({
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
        country: 'AU',
        city: 'Melbourne',
        salary_currency: 'AUD',
        entity_id: sampleId('Halden Ceramics Pty Ltd'),
      })),
    ],
  }),
})
