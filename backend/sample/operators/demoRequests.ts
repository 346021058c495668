/*
 * Fills three lists of people who got in touch from outside: demo requests, feature wishes and
 * sign-ups for a report. Short tuples hold what differs, and `rows` turns them into table rows,
 * adding the fixed `source` of each list. Times are kept as a day offset and a clock time, so the
 * entries keep their distance from the start day that `start.at` counts from.
 */
import { sample, sampleId } from '~/backend/server/samples/sample'

/**
 * `at` is spread into `start.at`, so its order of day and clock matters. Zero is the start day and
 * -14 lies two weeks before it. A request without a message, such as that of Lukas Brandt, passes
 * `undefined` on.
 */
type Request = [name: string, email: string, at: [day: number, clock: string], status: string, message?: string]

const requests: Request[] = [
  ['Sofie Dahlgren', 'sofie@norrskenglas.example', [0, '08:14'], 'new', 'Can we see how orders from shops come in?'],
  [
    'Mateo Ruiz',
    'mateo@talleres-ruiz.example',
    [-1, '16:40'],
    'new',
    'We are 35 people in three workshops, and each keeps its own lists of customers, orders and hours. We would like to see how one system could hold all of that, and how long it takes to bring over what we have. Thursday or Friday morning would suit us best. Two of us speak only Spanish.',
  ],
  ['Hanna Kowalska', 'hanna@drukarnia.example', [-2, '11:05'], 'in_progress', 'A demo for the print room, please.'],
  [
    'Peter Aalto',
    'peter.aalto@laituri.example',
    [-3, '09:30'],
    'reviewing',
    'Our accountant asks whether the books follow the Finnish rules, whether bank files can be taken in each night, and who may see the pay of others. Last year we changed systems in the middle of the books, and nobody wants that again.\n\nIf all three work, we begin with the new year.',
  ],
  ['Amina Yusuf', 'amina@freshloaf.example', [-5, '13:20'], 'contacted', 'Does the till work without a connection?'],
  ['Lukas Brandt', 'l.brandt@brandt-moebel.example', [-9, '10:45'], 'completed'],
  [
    'Chloé Martin',
    'chloe@atelier-martin.example',
    [-14, '15:10'],
    'declined',
    'Only for one person, and free of charge.',
  ],
  [
    'Best Rankings',
    'offers@top-rankings.example',
    [-15, '03:02'],
    'spam',
    'First place in all searches within a week!!!',
  ],
]

/**
 * The address comes before the time, and the optional description has to stay last. `Request[2]`
 * borrows the day and clock pair, so a change to that pair reaches the wishes and sign-ups too.
 */
type Wish = [title: string, area: string, email: string, at: Request[2], description?: string]

const wishes: Wish[] = [
  [
    'Print shelf labels from the stock list',
    'shop',
    'orders@norrskenglas.example',
    [-1, '09:12'],
    'Forty at a time, on the rolls that we have.',
  ],
  ['Sign on behalf of a colleague on leave', 'documents', 'peter.aalto@laituri.example', [-6, '14:30']],
]

/**
 * Both people also stand among the requests. Their ids do not clash, because the text given to
 * `sampleId` begins with "Report for" here and with "Demo request of" there.
 */
const signUps: [name: string, email: string, company: string, at: Request[2]][] = [
  ['Mateo Ruiz', 'mateo@talleres-ruiz.example', 'Talleres Ruiz', [-2, '18:05']],
  ['Hanna Kowalska', 'hanna@drukarnia.example', 'Drukarnia Kowalska', [-8, '07:50']],
]

/**
 * Ids come from the name or the title alone. A second request under the same name would therefore
 * get the same id as the first, even with another address or day.
 */
export default sample({
  rows: (start) => ({
    chat_leads: requests.map(([name, email, at, status, message]) => ({
      id: sampleId(`Demo request of ${name}`),
      name,
      email,
      message,
      status,
      source: 'demo',
      created_at: start.at(...at),
    })),
    feature_requests: wishes.map(([title, area, email, at, description]) => ({
      id: sampleId(`Wish: ${title}`),
      title,
      description,
      email,
      area,
      source: 'everything-page',
      created_at: start.at(...at),
    })),
    roi_signups: signUps.map(([name, email, company, at]) => ({
      id: sampleId(`Report for ${name}`),
      name,
      email,
      company,
      source: 'roi-report',
      created_at: start.at(...at),
    })),
  }),
})
