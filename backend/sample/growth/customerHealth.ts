import { keepNextSteps } from '~/backend/functions/growth/health/keepNextStep'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/** The last talk with some customers, and how many days ago it was. */
const talks: [company: string, person: string, summary: string, daysAgo: number][] = [
  ['Restaurant Havn', 'Maya Okafor', 'Asked about the soup bowls. Content so far, more plates perhaps in autumn', 96],
  ['Brevik Shipping', 'Jonas Lind', 'Unhappy about the wrong address on two invoices', 68],
  ['Norra Kontor', 'Jonas Lind', 'Wants planters for the second floor, too', 47],
  ['Hotel Marés', 'Jonas Lind', 'Went through the numbers of the new season', 12],
  ['Lindqvist Hotels', 'Jonas Lind', 'Decides after the board has met', 19],
  ['Café Linnea', 'Priya Raman', 'Liked the new glazes, and wants two test tiles', 24],
  ['Kaffehuset Ro', 'Priya Raman', 'Orders again before Christmas', 33],
  ['Museum Nordhavn', 'Priya Raman', 'Asked for a visit with twenty members', 21],
  ['Osteria Bruna', 'Jonas Lind', 'Happy with the pasta plates', 38],
  ['Pensjonat Fjell', 'Jonas Lind', 'Opens again in March', 61],
  ['Atelier Mori', 'Maya Okafor', 'Talked about a shared exhibition', 28],
  ['Solvang Bad', 'Jonas Lind', 'Two soap dishes arrived broken, new ones are on their way', 14],
  ['Lumen Gallery', 'Maya Okafor', 'Shows our vases until February', 26],
  ['Fischer & Daughters', 'Jonas Lind', 'Compares us with a maker in Porto', 52],
  ['Restaurant Aska', 'Maya Okafor', 'Tried the moss plates for a week', 17],
]

export default sample({
  rows: (start) => ({
    hub_communication_logs: talks.map(([company, person, summary, daysAgo]) => ({
      id: sampleId(`Talk with ${company}`),
      workspace_id: halden,
      created_by: sampleId(person),
      type: 'call',
      direction: 'outbound',
      from_number: 'Manual entry',
      to_number: 'Unknown',
      status: 'completed',
      summary,
      company_id: sampleId(company),
      metadata: { manual: true },
      created_at: start.at(-daysAgo, '14:20'),
    })),
    notifications: [
      {
        id: sampleId('Notice Brevik Shipping may leave'),
        workspace_id: halden,
        user_id: sampleId('Maya Okafor'),
        type: 'company_at_risk',
        title: 'Brevik Shipping may leave',
        link: `/customers/companies/${sampleId('Brevik Shipping')}`,
        related_entity_type: 'company',
        related_entity_id: sampleId('Brevik Shipping'),
        created_at: start.at(0, '06:30'),
      },
    ],
  }),
  afterwards: async (sql) => {
    await sql.query('select internal.assess_customers($1)', [halden])
    await keepNextSteps(sql, halden)
  },
})
