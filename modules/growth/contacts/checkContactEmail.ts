import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { companyByDomain } from '~/shared/customers/findOrCreateCompany'
import { emailDomain } from '~/packages/core/customers/normalizeDomain'
import { backendClient } from '~/packages/db/backendClient'
import { literal } from '~/shared/records/filters'

const normalized = (email: string) => email.trim().toLowerCase()
const isAddress = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)

/** Whoever has this address already, in whatever case it was written. */
async function contactWithEmail(workspaceId: string, email: string, signal: AbortSignal) {
  const { data } = await backendClient
    .from('hub_contacts')
    .select('id, first_name, last_name, email, phone, avatar_url')
    .eq('workspace_id', workspaceId)
    .is('deleted_at', null)
    .ilike('email', `%${literal(email)}%`)
    .limit(20)
    .abortSignal(signal)
    .throwOnError()
  return data.find((contact) => normalized(contact.email ?? '') === email)
}

/** What a typed mail address tells: who has it already, and whose company it may belong to. */
export function checkContactEmail(workspaceId: string, typed: string) {
  const email = normalized(typed)
  return queryOptions({
    queryKey: ['contact-email-check', workspaceId, email],
    queryFn: async ({ signal }) => {
      const domain = emailDomain(email)
      const [duplicate, company] = await Promise.all([
        isAddress(email) ? contactWithEmail(workspaceId, email, signal) : undefined,
        domain ? companyByDomain(workspaceId, domain) : undefined,
      ])
      return { duplicate, company }
    },
    enabled: workspaceId !== '' && email !== '',
    retry: false,
    // What is offered stays in its place while the next address is looked up, or a click on it would miss.
    placeholderData: keepPreviousData,
    gcTime: 0,
  })
}
