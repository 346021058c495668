/*
 * Builds the sample rows for two mail sequences: one for after a fair, with four steps and nine
 * people at different points in it, and a short one for new retailers. `afterFair` holds the steps
 * and `runs` how far each person has come, and `rows` derives status, sent steps and dates from
 * both. The sequence for the fair is stored first and activated in `afterwards`.
 */
import { contactRows } from '~/backend/sample/growth/customers/contacts'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { visitorsList } from './segments'

const own = { workspace_id: halden, created_by: sampleId('Priya Raman') }
/**
 * In minutes, the unit of `delay_minutes`, so `3 * day` is 4320.
 */
const day = 1440

const afterFair = [
  {
    name: 'Thank you',
    delay_minutes: 60,
    subject: 'It was good to meet you, {{contact.first_name}}',
    body: `Hello {{contact.first_name}},

Thank you for stopping at our stand in Oslo. Here is the price list that you asked about: https://halden.example/prices

If one of the glazes stayed in your mind, answer this mail and I will put two test tiles in the post.

Priya, Halden Ceramics`,
  },
  {
    name: 'Five glazes',
    delay_minutes: 3 * day,
    subject: 'The five glazes from the fair',
    body: `Hello {{contact.first_name}},

Moss, Ember, Fjord, Oat and Smoke: all five go in the dishwasher, and all five fit the bowls that you may have already.

See them side by side: https://halden.example/glazes/autumn

Priya`,
  },
  {
    name: 'What others do with it',
    delay_minutes: 7 * day,
    subject: 'How a café in Bergen sets its tables',
    body: `Hello {{contact.first_name}},

Havn has used our plates for two years now. They told us what breaks, what does not, and what their guests ask about.

Read it in three minutes: https://halden.example/stories/havn

Priya`,
  },
  {
    name: 'Invitation',
    delay_minutes: 14 * day,
    subject: 'Come and see the kilns',
    body: `Hello {{contact.first_name}},

If you are in Oslo, come by. The studio is open on Thursdays, and the coffee is ready from nine.

Choose a time: https://halden.example/visit

Priya`,
  },
]
/**
 * Made from the step's name, so the names within the sequence have to differ. The steps and the
 * lists of sent steps both use it.
 */
const stepId = (name: string) => sampleId(`After the spring fair: ${name}`)

/** How many mails each has got, and how many days ago the last one. */
const runs = [
  [1, 1],
  [1, 2],
  [2, 3],
  [2, 5],
  [3, 4],
  [3, 9],
  [3, 11],
  [4, 6],
  [2, 8],
]

export default sample({
  rows: (start) => {
    const { others } = contactRows(start)
    // Nine people for the nine entries of `runs`, matched by place. They come after the first 31
    // subscribed contacts, which are the ones that `fairVisitors` takes.
    const people = others.filter((one) => one.email && one.email_marketing_status === 'subscribed').slice(40, 49)
    return {
      hub_email_sequences: [
        {
          ...own,
          id: sampleId('After the spring fair'),
          name: 'After the spring fair',
          description: 'For everybody who left a card at the stand',
          list_id: visitorsList,
          from_email: 'hello@halden.example',
          revision: 1,
          created_at: start.at(-43, '10:20'),
        },
        {
          ...own,
          id: sampleId('Welcome, new retailers'),
          name: 'Welcome, new retailers',
          trigger_type: 'manual',
          from_email: 'hello@halden.example',
          revision: 1,
          created_at: start.at(-6, '14:05'),
        },
      ],
      hub_sequence_steps: [
        ...afterFair.map((step, index) => ({
          ...step,
          id: stepId(step.name),
          sequence_id: sampleId('After the spring fair'),
          workspace_id: halden,
          position: index + 1,
        })),
        {
          id: sampleId('Welcome, new retailers: first'),
          sequence_id: sampleId('Welcome, new retailers'),
          workspace_id: halden,
          position: 1,
          name: 'First order',
          subject: 'Your first order, step by step',
        },
      ],
      hub_sequence_enrollments: people.map((person, index) => {
        // A person without an entry in `runs` would count as having got nothing.
        const [sent = 0, days = 0] = runs[index] ?? []
        // The last person shows somebody who was taken out. This is checked before the number of
        // mails, so it wins over "finished".
        const hasLeft = index === people.length - 1
        // Whoever has got as many mails as there are steps is finished, here the entry [4, 6].
        // Sent steps are the first ones in order, so [2, 3] has "Thank you" and "Five glazes". The
        // enrollment lies four days for each mail before the last one: [4, 6] began on day -22.
        // The earliest, [3, 11], began on day -23, still after the sequence was created on day
        // -43.
        return {
          id: sampleId(`After the spring fair, ${person.id}`),
          sequence_id: sampleId('After the spring fair'),
          workspace_id: halden,
          contact_id: person.id,
          email: person.email!.toLowerCase(),
          status: hasLeft ? 'ended' : sent === afterFair.length ? 'finished' : 'active',
          ended_reason: hasLeft ? 'stopped' : null,
          sent_steps: afterFair.slice(0, sent).map(({ name }) => stepId(name)),
          last_sent_at: start.at(-days, '10:15'),
          created_at: start.at(-days - 4 * sent, '09:15'),
        }
      }),
    }
  },
  // Only now, so that the people of the list do not begin it.
  afterwards: async (sql) => {
    // The same text as in `rows`, so both statements meet the stored sequence. The one for new
    // retailers is not activated.
    const id = sampleId('After the spring fair')
    // Takes date and user from the row itself, so the sequence counts as active since it was
    // created and not since the sample was loaded.
    await sql.query(
      `update hub_email_sequences set status = 'active', activated_at = created_at, activated_by = created_by where id = $1`,
      [id],
    )
    // Runs after the update, so it finds the sequence already active.
    await sql.query('select internal.plan_sequence($1)', [id])
  },
})
