import * as v from 'valibot'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { ForeignRecord } from '~/packages/core/customers/importRows'
import { askService } from './lists/askService'
import { requireSeller } from './lists/requireSeller'

const workspaceId = v.pipe(v.string(), v.uuid())
const request = v.variant('action', [
  v.object({ action: v.literal('get_lists'), workspaceId }),
  v.object({
    action: v.literal('get_people'),
    workspaceId,
    listId: v.string(),
    page: v.pipe(v.number(), v.minValue(1)),
  }),
])

const home = 'https://api.apollo.io/api/v1'
const title = 'Apollo'

type FoundList = { id: string; name: string; modality?: string; cached_count?: number }

type FoundPerson = {
  id: string
  first_name?: string | null
  last_name?: string | null
  title?: string | null
  email?: string | null
  linkedin_url?: string | null
  sanitized_phone?: string | null
  organization_name?: string | null
  organization?: { name?: string | null; primary_domain?: string | null; industry?: string | null } | null
}

function personOf(found: FoundPerson): ForeignRecord & { id: string; industry?: string | null } {
  const { id, first_name, last_name, title: job_title, email, linkedin_url, sanitized_phone, organization } = found
  return {
    id,
    first_name,
    last_name,
    job_title,
    // An address that the workspace has not bought there yet.
    email: email?.startsWith('email_not_unlocked') ? null : email,
    phone: sanitized_phone,
    linkedin_url,
    company: organization?.name ?? found.organization_name,
    company_domain: organization?.primary_domain,
    industry: organization?.industry,
  }
}

/** The saved lists of people that the workspace has at Apollo. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const asked = await readBody(call.request, request)
  await requireSeller(call, asked.workspaceId)
  const apollo = await connectionTo(call.backend, 'apollo', { workspaceId: asked.workspaceId })
  if (asked.action === 'get_lists') {
    const lists: FoundList[] = await askService(apollo, title, `${home}/labels`)
    const ofPeople = lists.filter(({ modality = 'contacts' }) => modality === 'contacts')
    return { lists: ofPeople.map(({ id, name, cached_count = 0 }) => ({ listId: id, name, size: cached_count })) }
  }
  const wanted = { contact_label_ids: [asked.listId], page: asked.page, per_page: 100 }
  const found: { contacts: FoundPerson[]; pagination: { total_pages?: number } } = await askService(
    apollo,
    title,
    `${home}/contacts/search`,
    wanted,
  )
  return { people: found.contacts.map(personOf), pagination: found.pagination }
})
