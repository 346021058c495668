/** What an account at HubSpot holds. One list breaks off at its second page, every other time. */
const host = 'api.hubapi.com'
const token = 'pat-good-kiln-4f2a'
const lists = [
  { listId: '1', name: 'Fair visitors', objectTypeId: '0-1', size: 230 },
  { listId: '2', name: 'Newsletter, spring', objectTypeId: '0-1', size: 240, breaks: true },
  { listId: '3', name: 'Nobody yet', objectTypeId: '0-1', size: 0 },
  { listId: '4', name: 'Hotels in Norway', objectTypeId: '0-2', size: 120 },
]
const stages = [
  ['appointmentscheduled', 'Appointment scheduled'],
  ['1098440', 'On trial'],
  ['contractsent', 'Contract sent'],
  ['closedwon', 'Closed won'],
  ['closedlost', 'Closed lost'],
]
const broken = new Set()

const person = (id) => {
  const [list, place] = id.split('-')
  return {
    firstname: 'Liv',
    lastname: `Hub ${list}-${place}`,
    email: `liv.${id}@hub${place % 20}.example`,
    phone: null,
    jobtitle: 'Buyer',
    company: `Hub ${place % 20}`,
  }
}
const company = (id) => ({ name: `Hotel Hub ${id}`, domain: `hotel${id}.example`, industry: 'LEISURE_TRAVEL_TOURISM' })

function answer(request, path, body) {
  const url = new URL(request.url, 'http://outside')
  if (path === 'account-info/v3/details') return { portalId: 4711, uiDomain: 'app.hubspot.com' }
  if (path === 'crm/v3/lists/search') {
    const found = lists.filter((list) => list.objectTypeId === body.objectTypeId)
    const shown = found.map(({ listId, name, objectTypeId, size }) => ({
      listId,
      name,
      objectTypeId,
      additionalProperties: { hs_list_size: String(size) },
    }))
    return { lists: shown, hasMore: false, offset: found.length, total: found.length }
  }
  const [, listId] = /^crm\/v3\/lists\/(\d+)\/memberships$/.exec(path) ?? []
  if (listId) {
    const { size, breaks } = lists.find((list) => list.listId === listId)
    const [first, limit] = [Number(url.searchParams.get('after') ?? 0), Number(url.searchParams.get('limit'))]
    if (breaks && first === 100 && !broken.delete(listId)) {
      broken.add(listId)
      return undefined
    }
    const end = Math.min(size, first + limit)
    const results = Array.from({ length: end - first }, (_, index) => ({ recordId: `${listId}-${first + index}` }))
    return { results, ...(end < size && { paging: { next: { after: String(end) } } }) }
  }
  const [, kind] = /^crm\/v3\/objects\/(\w+)\/batch\/read$/.exec(path) ?? []
  if (kind) {
    const read = kind === 'contacts' ? person : company
    return { results: body.inputs.map(({ id }) => ({ id, properties: read(id) })) }
  }
  if (path === 'crm/v3/pipelines/deals') {
    return { results: [{ id: 'default', label: 'Sales', stages: stages.map(([id, label]) => ({ id, label })) }] }
  }
  return undefined
}

export default {
  answers: { [host]: undefined },
  receive(request, path, bytes) {
    if (request.headers.authorization !== `Bearer ${token}`)
      return { status: 401, body: { category: 'INVALID_AUTHENTICATION' } }
    const body = answer(request, path.slice(host.length + 1), bytes.length > 0 ? JSON.parse(bytes) : {})
    return body ? { body } : { status: 500, body: { category: 'INTERNAL_ERROR' } }
  },
}
