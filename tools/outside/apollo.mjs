/** The saved lists of an account at Apollo, with their people. */
const host = 'api.apollo.io'
const lists = [
  { id: 'a1', name: 'Interior buyers', modality: 'contacts', cached_count: 130 },
  { id: 'a2', name: 'Suppliers', modality: 'accounts', cached_count: 8 },
]

const person = (_, index) => ({
  id: `person ${index}`,
  first_name: 'Siv',
  last_name: `Apollo ${index}`,
  title: 'Interior buyer',
  // Some addresses have to be bought there first.
  email: index % 10 === 9 ? 'email_not_unlocked@domain.com' : `siv.${index}@apollo${index % 30}.example`,
  linkedin_url: null,
  organization_name: `Apollo House ${index % 30}`,
  organization: { name: `Apollo House ${index % 30}`, primary_domain: `apollo${index % 30}.example` },
})

export default {
  answers: { [host]: undefined },
  receive(request, path, bytes) {
    const isKnown = request.headers['x-api-key'] === 'apollo-good-kiln'
    if (path === `${host}/v1/auth/health`) return { body: { healthy: true, is_logged_in: isKnown } }
    if (!isKnown) return { status: 401, body: { error: 'Invalid access credentials.' } }
    if (path === `${host}/api/v1/labels`) return { body: lists }
    const { contact_label_ids: ids, page, per_page: size } = JSON.parse(bytes)
    const total = lists.find(({ id }) => id === ids[0])?.cached_count ?? 0
    const people = Array.from({ length: total }, person).slice((page - 1) * size, page * size)
    const pagination = { page, per_page: size, total_entries: total, total_pages: Math.ceil(total / size) }
    return { body: { contacts: people, pagination } }
  },
}
