/*
 * Builds the sample rows for contact segments and fills one of them, the visitors of a fair, with
 * contacts. The two dynamic segments carry a filter and get no member rows, while the fair list
 * gets one row for each contact that `fairVisitors` picks. The id of that list is exported,
 * because campaigns and sequences point at it.
 */
import { contactRows } from '~/backend/sample/growth/customers/contacts'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const own = { workspace_id: halden, created_by: sampleId('Priya Raman') }

/** 86 people who left their card: three have unsubscribed since, one address bounced, and one stands there twice. */
export function fairVisitors(start: SampleStart) {
  const { named, shared, others } = contactRows(start)
  // Takes the first contacts in their given order, and fewer if there are not enough. Null is
  // compared strictly, so it finds contacts whose status is null.
  const withStatus = (status: string | null, count: number) =>
    others.filter((one) => one.email && one.email_marketing_status === status).slice(0, count)
  // Picks the first two shared contacts by how their address begins. Both must exist, since their
  // ids are read later.
  const [karin, stina] = shared.filter(({ email }) => email.startsWith('post@'))
  // The parts add up to the 86: 16 + 2 + 31 + 33 + 3 + 1. No contact may be picked twice, because
  // the member's id is made from the contact's.
  return [
    ...named.slice(0, 16),
    karin!,
    stina!,
    ...withStatus('subscribed', 31),
    ...withStatus(null, 33),
    ...withStatus('unsubscribed', 3),
    ...withStatus('bounced', 1),
  ]
}

export const visitorsList = sampleId('Spring fair visitors')

export default sample({
  rows: (start) => ({
    contact_segments: [
      {
        ...own,
        id: sampleId('Shops in Norway'),
        name: 'Shops in Norway',
        description: 'Interior and flower shops that could sell our tableware',
        is_dynamic: true,
        filter_criteria: { industry: ['Shops'], country: ['NO'] },
        created_at: start.at(-80, '10:00'),
      },
      {
        ...own,
        id: sampleId('Hotels and cafés'),
        name: 'Hotels and cafés',
        is_dynamic: true,
        filter_criteria: { industry: ['Hotels', 'Cafés'] },
        created_at: start.at(-78, '10:00'),
      },
      {
        ...own,
        id: visitorsList,
        name: 'Spring fair visitors',
        description: 'Everybody who left a card at our stand in Oslo',
        is_dynamic: false,
        created_at: start.at(-44, '17:20'),
      },
      { ...own, id: sampleId('Press'), name: 'Press', is_dynamic: false, created_at: start.at(-30, '09:00') },
    ],
    segment_members: fairVisitors(start).map(({ id }) => ({
      id: sampleId(`Fair visitor ${id}`),
      segment_id: visitorsList,
      contact_id: id,
      workspace_id: halden,
    })),
  }),
})
