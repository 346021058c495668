/*
 * Loads the company's policies, who has acknowledged them, and the certificates of the staff. The
 * policy texts come from plainPolicies, and the other rows find them by ids built from the title,
 * so the titles written here have to match those it returns. Open, overdue and expired cases are
 * mixed in by name and by position in the lists.
 */
import { plainPolicies } from '~/backend/functions/people/policies/plainPolicies'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

/**
 * The order has an effect: the position decides on which day someone acknowledged and which
 * version they saw.
 */
const staff = [
  'Maya Okafor',
  'Jonas Lind',
  'Priya Raman',
  'Samir Haddad',
  'Aiko Maeda',
  'Elin Berg',
  'Leila Hassan',
  'Oskar Nyman',
  'Nadia Rossi',
  'Freya Holm',
  'Marco Conti',
  'Bilal Khan',
  'Tomas Novak',
  'Ida Solheim',
]

/**
 * The numbers are days: since counts back, until counts ahead. A negative until has passed
 * already, so Marco's licence ran out four days ago, and null means that there is no expiry date.
 */
type Certificate = [name: string, title: string, provider: string, since: number, until: number | null]
const certificates: Certificate[] = [
  ['Bilal Khan', 'Gas kiln operator', 'Norwegian Gas Association', 1080, 15],
  ['Tomas Novak', 'Gas kiln operator', 'Norwegian Gas Association', 380, 715],
  ['Marco Conti', 'Forklift licence', 'Oslo Safety School', 1830, -4],
  ['Samir Haddad', 'First aid', 'Red Cross', 690, 40],
  ['Maya Okafor', 'First aid', 'Red Cross', 350, 380],
  ['Elin Berg', 'Authorised accountant', 'Financial Supervisory Authority', 1400, null],
]

export default sample({
  // 'Health and safety' is at version 2, so its first version is kept in policy_versions. A
  // changed title in the comparisons below would quietly give the default status or version
  // instead.
  rows: (start) => ({
    compliance_policies: plainPolicies('Halden Ceramics').map((policy) => ({
      ...policy,
      id: sampleId(`Policy ${policy.title}`),
      workspace_id: halden,
      status: policy.title === 'Use of computers' ? 'draft' : 'active',
      requires_acknowledgment: true,
      effective_date: start.day(-200),
      review_date: start.day(165),
      version: policy.title === 'Health and safety' ? 2 : 1,
      change_type: 'manual',
    })),
    policy_versions: [
      {
        id: sampleId('First safety policy'),
        workspace_id: halden,
        policy_id: sampleId('Policy Health and safety'),
        version_number: 1,
        title: 'Health and safety',
        category: 'safety',
        content: '## Before you begin\n\nUse a machine only after somebody has shown you how.',
        change_summary: 'Initial version',
        change_type: 'manual',
        created_by: sampleId('Leila Hassan'),
        created_at: start.at(-60, '10:00'),
      },
    ],
    policy_acknowledgments: ['Code of conduct', 'Health and safety', 'Data protection', 'Leave and absence'].flatMap(
      (title, place) =>
        staff.map((name, index) => {
          // place is the position in the list of four titles. Ida has acknowledged only the first,
          // and Maya lacks the second, so 4 of the 56 rows are open.
          const isOpen = (name === 'Ida Solheim' && place > 0) || (name === 'Maya Okafor' && place === 1)
          // Open rows have neither version nor date. Otherwise the day is -55 plus the position,
          // from Maya on day -55 to Ida on day -42. For 'Health and safety' odd positions have
          // seen version 2, so Jonas (1) has it and Priya (2) still has version 1. Ida's due date
          // is three days past, which fits her 'overdue'; the others have nine days left.
          return {
            id: sampleId(`${name} and ${title}`),
            workspace_id: halden,
            policy_id: sampleId(`Policy ${title}`),
            employee_id: sampleId(`Employee ${name}`),
            user_id: sampleId(name),
            status: isOpen ? (name === 'Ida Solheim' ? 'overdue' : 'pending') : 'acknowledged',
            version: isOpen ? null : title === 'Health and safety' && index % 2 ? 2 : 1,
            assigned_at: start.at(-62, '09:00'),
            due_date: start.at(name === 'Ida Solheim' ? -3 : 9, '09:00'),
            acknowledged_at: isOpen ? null : start.at(-55 + index, '12:00'),
          }
        }),
    ),
    training_records: certificates.map(([name, title, provider, since, until]) => ({
      id: sampleId(`${title} of ${name}`),
      workspace_id: halden,
      employee_id: sampleId(`Employee ${name}`),
      title,
      provider,
      category: 'certification',
      completed_date: start.day(-since),
      expiry_date: until === null ? null : start.day(until),
      status: 'completed',
    })),
  }),
})
